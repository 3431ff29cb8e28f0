import { once } from 'node:events';
import { createServer, type IncomingHttpHeaders, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { buffer } from 'node:stream/consumers';
import { setTimeout as delay } from 'node:timers/promises';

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
  readonly server = createServer((request, response) => {
    this.#serve(request, response).catch((error: unknown) => {
      if (response.headersSent) response.destroy();
      else response.writeHead(500).end(String(error));
    });
  });
  readonly #routes = new Map<string, Route>();
  readonly #faults = new Map<string, Fault>();
  readonly #requests: SiteRequest[] = [];
  #origin = '';

  static async start(): Promise<Site> {
    const site = new Site();
    await once(site.server.listen(0, '127.0.0.1'), 'listening');
    site.#origin = `http://127.0.0.1:${(site.server.address() as AddressInfo).port}`;
    return site;
  }

  get origin(): string {
    return this.#origin;
  }

  /** `pattern` is a path, or a beginning of one followed by `*`. The first that fits answers. Gives the address. */
  route(pattern: string, route: Route): string {
    this.#routes.set(pattern, route);
    return this.origin + pattern;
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

  async [Symbol.asyncDispose](): Promise<void> {
    this.server.closeAllConnections();
    await this.server[Symbol.asyncDispose]();
  }

  async #serve(incoming: IncomingMessage, raw: ServerResponse): Promise<void> {
    const { method = 'GET', headers } = incoming;
    const request = {
      method,
      headers,
      url: new URL(this.origin + incoming.url),
      body: await buffer(incoming),
    };
    if (this.#requests.push(request) > MOST_KEPT_REQUESTS) this.#requests.shift();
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
