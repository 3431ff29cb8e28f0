import { type KeyObject, X509Certificate } from 'node:crypto';
import { once } from 'node:events';
import { Agent, type RequestOptions } from 'node:https';
import type { Duplex } from 'node:stream';
import { connect, type TLSSocket } from 'node:tls';

const LOOPBACK = '127.0.0.1';
const HANDSHAKE_LIMIT_MS = 15_000;

/**
 * The one trust rule for the client's API, its socket and the game's live data: the peer is on this computer, and
 * the game maker's root has signed its certificate. A request gets its connection only after that check, so
 * another program on the port never sees a byte of it.
 *
 * Only the signature counts. The game's certificate has lapsed before, and its names and strength are not ours
 * to choose.
 */
export class LocalApiAgent extends Agent implements Disposable {
  readonly #rootKey: KeyObject | undefined;
  readonly #handshakes = new Set<TLSSocket>();

  /** Without a root certificate (PEM), nobody is trusted. */
  constructor(rootCertificate: string) {
    super({ keepAlive: true });
    this.#rootKey = rootCertificate ? new X509Certificate(rootCertificate).publicKey : undefined;
  }

  override createConnection(
    { host, port }: RequestOptions,
    done?: (error: Error | null, socket: Duplex) => void,
  ): undefined {
    this.#connect(host, Number(port)).then(
      (socket) => done?.(null, socket),
      (error: Error) => done?.(error, undefined as never),
    );
  }

  [Symbol.dispose](): void {
    for (const socket of this.#handshakes) socket.destroy(new Error('the app is ending'));
    this.destroy();
  }

  async #connect(host: RequestOptions['host'], port: number): Promise<TLSSocket> {
    if (host !== LOOPBACK) throw new Error(`refused ${host}: the game is only ever at ${LOOPBACK}`);
    const rootKey = this.#rootKey;
    if (!rootKey) throw new Error('the deployment has no GAME_ROOT_CERTIFICATE');
    const socket = await this.#shakeHands(port);
    if (socket.getPeerX509Certificate()?.verify(rootKey)) return socket;
    socket.destroy();
    throw new Error(`refused port ${port}: its certificate is not the game's`);
  }

  async #shakeHands(port: number): Promise<TLSSocket> {
    const socket = connect({ host: LOOPBACK, port, rejectUnauthorized: false }).setNoDelay();
    const giveUp = () => socket.destroy(new Error(`no TLS handshake within ${HANDSHAKE_LIMIT_MS} ms`));
    socket.setTimeout(HANDSHAKE_LIMIT_MS, giveUp);
    this.#handshakes.add(socket);
    try {
      await once(socket, 'secureConnect');
    } finally {
      this.#handshakes.delete(socket);
    }
    return socket.setTimeout(0, giveUp);
  }
}
