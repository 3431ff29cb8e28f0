import { once } from 'node:events';
import { createServer, get, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { type Timers, withTimeLimit } from '@corvantile/framework/time/waits';
import { captureSentry } from '../../core/error-reports/error-reports';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import { OAUTH_PING_TIMEOUT_MS } from './auth-settings';

const logger = getLogger(LoggingCategory.AuthService);

const NO_PORT = 'unable start HTTP server for authorization, all ports busy';

/**
 * Where the browser delivers the answer of a sign-in. Whatever it asks, it is sent on to `redirectUrl`. Any web page can
 * call it, so it is open only while an answer is awaited.
 */
export class LoopbackServer implements AsyncDisposable {
  readonly #clock: Timers;
  readonly #redirectUrl: string;
  readonly #onRequest: (url: URL) => void;
  readonly #server = createServer((request, response) => this.#answer(request, response));
  #wasPinged = false;
  #port = 0;

  constructor(clock: Timers, redirectUrl: string, onRequest: (url: URL) => void) {
    this.#clock = clock;
    this.#redirectUrl = redirectUrl;
    this.#onRequest = onRequest;
    this.#server.on('error', (error) => logger.error('OAuth server error:', error));
  }

  /** 0 while the server does not work. */
  get port(): number {
    return this.#port;
  }

  /** Takes the first of the ports that works, unless it is open already. Never rejects. */
  async open(ports: readonly number[]): Promise<void> {
    if (this.#port) return;
    for (const port of ports) if (await this.#tryPort(port)) return;
    logger.error(NO_PORT);
    captureSentry(NO_PORT, new Error('No available ports found'));
  }

  async close(): Promise<void> {
    this.#port = 0;
    if (!this.#server.listening) return;
    const closed = once(this.#server.close(), 'close');
    this.#server.closeAllConnections();
    await closed;
  }

  async [Symbol.asyncDispose](): Promise<void> {
    await this.close();
  }

  async #tryPort(wanted: number): Promise<boolean> {
    try {
      await once(this.#server.listen(wanted, '127.0.0.1'), 'listening');
    } catch {
      logger.info(`Port ${wanted} is busy`);
      return false;
    }
    const { port } = this.#server.address() as AddressInfo;
    if (await this.#answersAsLocalhost(port)) {
      this.#port = port;
      logger.info(`Authorization Http Server running on ${port} port`);
      return true;
    }
    logger.info(`Port ${port} is answered by another server`);
    await this.close();
    return false;
  }

  /** The browser will ask `localhost`, where another program may hold the same port on the IPv6 address. */
  async #answersAsLocalhost(port: number): Promise<boolean> {
    this.#wasPinged = false;
    try {
      await withTimeLimit(this.#clock, OAUTH_PING_TIMEOUT_MS, (signal) => ping(port, signal));
    } catch (error) {
      logger.error('unable to ping server for authorization', error);
    }
    return this.#wasPinged;
  }

  #answer({ url: target }: IncomingMessage, response: ServerResponse): void {
    if (target === '/ping') {
      if (!this.#wasPinged) logger.info('OAuth server is working');
      this.#wasPinged = true;
      response.writeHead(204, { 'Cache-Control': 'no-store', Connection: 'close' }).end();
      return;
    }
    const url = URL.parse(`http://localhost${target}`);
    if (url) this.#onRequest(url);
    response.writeHead(302, { Location: this.#redirectUrl }).end();
  }
}

function ping(port: number, signal: AbortSignal): Promise<unknown> {
  return new Promise((resolve, reject) => {
    const options = { signal, agent: false };
    get(`http://localhost:${port}/ping`, options, (answer) => resolve(answer.destroy())).on('error', reject);
  });
}
