import { once } from 'node:events';
import { type AddressInfo, connect } from 'node:net';
import { createServer } from 'node:tls';
import { CertificateRoot } from './certificates';

/** A virus scanner, or a company's network: it reads all TLS, and answers with certificates of its own making. */
export class TlsReader implements AsyncDisposable {
  readonly root = new CertificateRoot('Stand-in scanner');
  readonly #owned = new AsyncDisposableStack();

  /** Gives the secure address at which it hands a site's answers on. */
  async standBefore({ origin }: { origin: string }): Promise<string> {
    const port = Number(new URL(origin).port);
    // By name, since its certificates can hold no address.
    const door = createServer(this.root.issue('localhost'), (caller) => {
      const site = connect(port, '127.0.0.1');
      caller.on('error', () => site.destroy()).pipe(site);
      site.on('error', () => caller.destroy()).pipe(caller);
    });
    this.#owned.use(door);
    await once(door.listen(0, '127.0.0.1'), 'listening');
    return `https://localhost:${(door.address() as AddressInfo).port}`;
  }

  [Symbol.asyncDispose](): Promise<void> {
    return this.#owned.disposeAsync();
  }
}
