import { once } from 'node:events';
import { createServer, type IncomingMessage, request } from 'node:http';
import { type AddressInfo, connect, type Socket } from 'node:net';

const DOMAIN = 'behind-proxy.example';

/** A company's only way out. Through it, sites of this computer are reached by names that nobody else knows. */
export class ForwardProxy implements AsyncDisposable {
  /** The hosts that it was asked for. */
  readonly askedHosts = new Set<string>();
  readonly #server = createServer();
  readonly #callers = new Set<Socket>();

  static async start(): Promise<ForwardProxy> {
    const proxy = new ForwardProxy();
    await once(proxy.#server.listen(0, '127.0.0.1'), 'listening');
    return proxy;
  }

  private constructor() {
    this.#server.on('connect', ({ url }: IncomingMessage, caller: Socket) => {
      this.#callers.add(caller);
      const site = connect(this.#portOf(`http://${url}`), '127.0.0.1', () => {
        caller.write('HTTP/1.1 200 OK\r\n\r\n');
        site.pipe(caller);
      });
      site.on('error', () => caller.destroy());
      caller.on('error', () => site.destroy()).pipe(site);
    });
    this.#server.on('request', (asked, answer) => {
      const { method, headers, url = '' } = asked;
      const { pathname, search } = new URL(url);
      const onward = { host: '127.0.0.1', port: this.#portOf(url), path: pathname + search, method, headers };
      const site = request(onward, (given) => {
        given.pipe(answer.writeHead(given.statusCode ?? 502, given.headers));
      });
      asked.pipe(site.on('error', () => answer.destroy()));
    });
  }

  get origin(): string {
    return `http://127.0.0.1:${(this.#server.address() as AddressInfo).port}`;
  }

  /** What a secure site's certificate must be for. */
  static readonly siteNames = `*.${DOMAIN}`;

  /** Where to ask for what lies at a local address. */
  static addressOf(localAddress: string): string {
    return localAddress.replace(/127\.0\.0\.1:(\d+)/, `port-$1.${DOMAIN}`);
  }

  async [Symbol.asyncDispose](): Promise<void> {
    this.#server.closeAllConnections();
    for (const caller of this.#callers) caller.destroy();
    await this.#server[Symbol.asyncDispose]();
  }

  /** Nobody listens at port 1, to which an unknown name leads. */
  #portOf(address: string): number {
    const { hostname } = new URL(address);
    this.askedHosts.add(hostname);
    return hostname.endsWith(DOMAIN) ? Number(/\d+/.exec(hostname)) : 1;
  }
}
