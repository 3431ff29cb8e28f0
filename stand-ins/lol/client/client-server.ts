import { dispose } from '@corvantile/framework/disposable';
import { LcuUri } from '@corvantile/game-lol/client/lcu-uri';
import type { WebSocket } from 'ws';
import type { ServerIdentity } from '../../kit/certificates';
import { type Route, Site, type SiteRequest } from '../../kit/site';
import { clientError } from './answers';
import type { Resources } from './resources';

const TOPIC = 'OnJsonApiEvent';
const SOCKET_PATH = '/';
const SUBSCRIPTION = JSON.stringify([5, TOPIC]);

/** One run of the client's local API: HTTPS and a secure socket on one port, behind one password. */
export class ClientServer implements AsyncDisposable {
  readonly site: Site;
  readonly password: string;
  /** Every text that a socket has sent. */
  readonly heard: string[] = [];
  readonly #subscribers = new Set<WebSocket>();
  readonly #changes: Disposable;

  static async start(identity: ServerIdentity, password: string, resources: Resources, answer: Route) {
    return new ClientServer(await Site.start({ identity }), password, resources, answer);
  }

  private constructor(site: Site, password: string, resources: Resources, answer: Route) {
    this.site = site;
    this.password = password;
    const isAdmitted = ({ headers }: SiteRequest) =>
      headers.authorization === `Basic ${btoa(`riot:${password}`)}`;
    site.route('*', (request, raw) =>
      isAdmitted(request) ? answer(request, raw) : clientError(401, 'Unauthorized'),
    );
    site.acceptSockets(isAdmitted, (socket) => this.#adopt(socket));
    this.#changes = resources.on('change', (change) => this.sendFrame(JSON.stringify([8, TOPIC, change])));
  }

  /** How many sockets are told of changes. */
  get subscriberCount(): number {
    return this.#subscribers.size;
  }

  /**
   * Whether an app has subscribed, and asked since for what it had missed. A match that leaps on before that would have
   * the app hear of its present before its past.
   */
  get isFollowed(): boolean {
    const asked = this.site.requests().map(({ url }) => url.pathname);
    const hasCaughtUp = asked.lastIndexOf(LcuUri.FLOW_SESSION) >= asked.lastIndexOf(SOCKET_PATH);
    return this.#subscribers.size === 1 && hasCaughtUp;
  }

  /** Any text, sound or not. */
  sendFrame(text: string): void {
    for (const socket of this.#subscribers) socket.send(text);
  }

  /** Without a closing handshake; the REST API goes on. */
  dropSockets(): void {
    for (const socket of this.#subscribers) socket.terminate();
  }

  async [Symbol.asyncDispose](): Promise<void> {
    dispose(this.#changes);
    await this.site[Symbol.asyncDispose]();
  }

  #adopt(socket: WebSocket): void {
    socket.on('close', () => this.#subscribers.delete(socket));
    socket.on('message', (data: Buffer) => {
      this.heard.push(data.toString());
      if (data.toString() !== SUBSCRIPTION) return;
      this.#subscribers.add(socket);
      // The real client confirms with an empty frame.
      socket.send('');
    });
  }
}
