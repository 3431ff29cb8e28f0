/** What the browser host and its half in the page agree on. */

/** The bridge script's world, and the names that the host and the page half give each other there. */
export const BRIDGE_WORLD = 'corvantile';
export const POST_BINDING = '__corvantilePost';
export const RECEIVER = '__corvantileReceive';
export const HOST_GLOBAL = '__corvantileHost';

/** The event with which the bridge script hands its port to the stub in the page's world. */
export const JOIN_EVENT = 'corvantile-join';

/** Reserved names: requests to them are answered by the host and never reach a network. */
export const SYNC_ORIGIN = 'https://sync.corvantile.invalid';
/** Where a page posts what it says as it leaves, on the reserved host or its own. Never reaches a network either. */
export const LAST_WORDS_PATH = '/corvantile-last-words';
/** `app://lol/x` is also `https://lol.app.corvantile.invalid/x`, for the requests that refuse a custom scheme. */
export const APP_ALIAS_DOMAIN = '.app.corvantile.invalid';
/** And on the origin of the page that it may be read by, `https://page.example/corvantile-app/lol/x`. */
export const APP_ALIAS_PATH = '/corvantile-app/';

export interface HostGlobal {
  readonly argv: string[];
  /** Stands still until the host has answered the last synchronous request. */
  waitInDebugger(): string | undefined;
}

export type Answer = [ok: true, value: unknown] | [ok: false, message: string];

export type PageMessage =
  /** The first of each document. The secret, which no script of the page knows, stands before its last words. */
  | [kind: 'begin', secret: string]
  | [kind: 'send', channel: string, args: unknown[]]
  | [kind: 'invoke', channel: string, args: unknown[], id: number]
  | [kind: 'sync', channel: string, args: unknown[], ticket: string]
  | [kind: 'zoom', factor: number]
  | [kind: 'cookies']
  /** Sent in two ways, of which one or both may arrive. */
  | [kind: 'last', number: number, message: PageMessage];

export type HostMessage =
  | [kind: 'send', channel: string, args: unknown[]]
  | [kind: 'answer', id: number, answer: Answer]
  /** A published record, which later messages name by its number until it is forgotten. */
  | [kind: 'keep', id: number, record: object]
  | [kind: 'forget', id: number];

/** Between the two worlds of a page. */
export type StubMessage = [kind: 'error', error: object] | [kind: 'rejection', reason: unknown];
export type BridgeMessage = [kind: 'expose', name: string, value: unknown] | [kind: 'raise', error: unknown];
