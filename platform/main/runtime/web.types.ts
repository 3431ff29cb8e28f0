import type { EventSource } from '@corvantile/framework/emitter';

export type RequestDecision =
  /** The referrer is for a request that has none, as from a page that is a file. */
  { action: 'pass'; referrer?: string } | { action: 'cancel' } | { action: 'redirect'; url: string };

export interface RequestHooks {
  /** Only addresses that match one of these (`*` any text, `?` one character) wait for `beforeRequest`. */
  urlPatterns: string[];
  beforeRequest(request: { method: string; url: string }): RequestDecision;
  /** Set on the response of every main-frame document. */
  mainFrameResponseHeaders: Record<string, string>;
}

export type SchemeHandler = (request: Request) => Response | Promise<Response>;

export interface Cookie {
  name: string;
  value: string;
}

export interface Cookies extends EventSource<{ changed: [name: string] }> {
  get(filter: { url: string; name: string }): Promise<Cookie[]>;
}

/** The web context that all windows share. */
export interface Web {
  readonly cookies: Cookies;
  /** Call it before the first window opens. */
  setRequestHooks(hooks: RequestHooks): void;
  /** Serves `app://<host>/…`, byte ranges included. */
  handleAppScheme(handler: SchemeHandler): Disposable;
}
