import { once } from 'node:events';
import {
  createServer,
  type IncomingHttpHeaders,
  type IncomingMessage,
  type Server,
  type ServerResponse,
} from 'node:http';
import { createServer as createSecureServer } from 'node:https';
import type { AddressInfo, Socket } from 'node:net';
import { buffer } from 'node:stream/consumers';
import { setTimeout as delay } from 'node:timers/promises';
import { type WebSocket, WebSocketServer } from 'ws';
import type { ServerIdentity } from './certificates';

export interface SiteRequest {
  method: string;
  url: URL;
  headers: IncomingHttpHeaders;
  body: Buffer;
}

/** A route answers with a response, or writes to `raw` itself and gives nothing. */
export type Route = (request: SiteRequest, raw: ServerResponse) => Response | void | Promise<Response | void>;

/** `refuse` answers 503, `hang-up` drops the connection as a lost network does, `stall` never answers. */
export type Fault =
  | 'refuse'
  | 'hang-up'
  | 'stall'
  | 'garbage'
  | { status: number }
  | { instead: (raw: ServerResponse) => ReturnType<Route> }
  | { lateUntil: Promise<unknown> }
  | { lateMs: number };

const MOST_KEPT_REQUESTS = 20_000;

/** One outside server on a loopback port of its own. It remembers what it is asked and can be told to misbehave. */
export class Site implements AsyncDisposable {
  readonly server: Server;
  /** How often it has been called, also by those who then sent nothing. */
  connectionCount = 0;
  readonly #connections = new Set<Socket>();
  readonly #routes = new Map<string, Route>();
  readonly #faults = new Map<string, Fault>();
  readonly #requests: SiteRequest[] = [];
  #origin = '';
  #port = 0;

  /** With an identity it speaks TLS. Without a port it takes a free one. */
  static async start({
    identity,
    port = 0,
  }: { identity?: ServerIdentity; port?: number } = {}): Promise<Site> {
    const site = new Site(identity ? createSecureServer(identity) : createServer());
    await once(site.server.listen(port, '127.0.0.1'), 'listening');
    site.#port = (site.server.address() as AddressInfo).port;
    site.#origin = `${identity ? 'https' : 'http'}://127.0.0.1:${site.#port}`;
    return site;
  }

  private constructor(server: Server) {
    this.server = server;
    server.on('connection', (connection) => {
      this.connectionCount++;
      this.#connections.add(connection.on('close', () => this.#connections.delete(connection)));
    });
    server.on('request', (request, response) => {
      this.#serve(request, response).catch((error: unknown) => {
        if (response.headersSent) response.destroy();
        else response.writeHead(500).end(String(error));
      });
    });
  }

  get port(): number {
    return this.#port;
  }

  get origin(): string {
    return this.#origin;
  }

  /** `pattern` is a path, or a beginning of one followed by `*`. The first that fits answers. Gives the address. */
  route(pattern: string, route: Route): string {
    this.#routes.set(pattern, route);
    return this.origin + pattern;
  }

  /** Takes WebSocket upgrades, which count as requests. Under `stall` one is never answered, under any other fault refused. */
  acceptSockets(isAdmitted: (request: SiteRequest) => boolean, adopt: (socket: WebSocket) => void): void {
    const sockets = new WebSocketServer({ noServer: true });
    this.server.on('upgrade', (incoming, connection, head) => {
      connection.on('error', () => {});
      const request = this.#remember(incoming, head);
      const fault = firstFitting(this.#faults, request);
      if (fault === 'stall') return;
      if (fault) connection.end('HTTP/1.1 503 Service Unavailable\r\n\r\n');
      else if (!isAdmitted(request)) connection.end('HTTP/1.1 401 Unauthorized\r\n\r\n');
      else sockets.handleUpgrade(incoming, connection, head, (socket) => adopt(socket.on('error', () => {})));
    });
  }

  /** Until `behave` is called. */
  misbehave(fault: Fault, pattern = '*'): void {
    this.#faults.set(pattern, fault);
  }

  behave(): void {
    this.#faults.clear();
  }

  requests(pattern = '*'): SiteRequest[] {
    return this.#requests.filter(({ url }) => fits(pattern, url.pathname));
  }

  dropConnections(): void {
    for (const connection of this.#connections) connection.destroy();
  }

  async [Symbol.asyncDispose](): Promise<void> {
    this.dropConnections();
    await this.server[Symbol.asyncDispose]();
  }

  #remember({ method = 'GET', headers, url }: IncomingMessage, body: Buffer): SiteRequest {
    const request = { method, headers, url: new URL(this.origin + url), body };
    if (this.#requests.push(request) > MOST_KEPT_REQUESTS) this.#requests.shift();
    return request;
  }

  async #serve(incoming: IncomingMessage, raw: ServerResponse): Promise<void> {
    const request = this.#remember(incoming, await buffer(incoming));
    const response = await this.#answer(request, raw);
    if (!response) return;
    const body = Buffer.from(await response.arrayBuffer());
    raw.writeHead(response.status, [...response.headers].flat()).end(body);
  }

  #answer(request: SiteRequest, raw: ServerResponse): Promise<Response | void> {
    return answerWithFault(firstFitting(this.#faults, request), raw, () => {
      const route = firstFitting(this.#routes, request);
      return route ? route(request, raw) : new Response('Not found', { status: 404 });
    });
  }
}

/** What a server with this fault makes of the answer that it would otherwise give. */
export async function answerWithFault(
  fault: Fault | undefined,
  raw: ServerResponse,
  answer: () => ReturnType<Route>,
): Promise<Response | void> {
  if (fault === 'stall') return;
  if (fault === 'hang-up') return void raw.destroy();
  if (fault === 'refuse') return new Response('Service unavailable', { status: 503 });
  if (fault === 'garbage') return new Response('<html>{"not json');
  if (fault && 'status' in fault) return new Response(null, fault);
  if (fault && 'instead' in fault) return fault.instead(raw);
  await lateness(fault);
  return answer();
}

/** Settles when a server with this fault may answer. */
export async function lateness(fault: Fault | undefined): Promise<void> {
  if (typeof fault !== 'object' || 'status' in fault || 'instead' in fault) return;
  await ('lateMs' in fault ? delay(fault.lateMs, undefined, { ref: false }) : fault.lateUntil);
}

export function jsonBody<Body>({ body }: SiteRequest): Body {
  return JSON.parse(body.toString()) as Body;
}

export function html(text: string): Response {
  return new Response(text, { headers: { 'content-type': 'text/html; charset=utf-8' } });
}

function fits(pattern: string, path: string): boolean {
  return pattern.endsWith('*') ? path.startsWith(pattern.slice(0, -1)) : path === pattern;
}

function firstFitting<Value>(table: Map<string, Value>, { url }: SiteRequest): Value | undefined {
  return [...table].find(([pattern]) => fits(pattern, url.pathname))?.[1];
}
