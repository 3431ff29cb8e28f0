/** What the browser host and its half in the page agree on. */

/** The bridge script's world, and the names that the host and the page half give each other there. */
export const BRIDGE_WORLD = 'corvantile';
export const POST_BINDING = '__corvantilePost';
export const RECEIVER = '__corvantileReceive';
export const HOST_GLOBAL = '__corvantileHost';

/** The event with which the bridge script hands its port to the stub in the page's world. */
export const JOIN_EVENT = 'corvantile-join';

/** For pages whose own origin has no requests. */
export const RESERVED_ORIGIN = 'https://corvantile.invalid';

/** What lies below the host's private path, on the reserved origin or on a page's own. */
export const PrivatePath = {
  /** Followed by the ticket of a synchronous question. */
  Answer: 'answer/',
  /** Takes what a page says as it leaves. */
  LastWords: 'last-words',
  /** `app/lol/x` is `app://lol/x`, for the requests that refuse a custom scheme. */
  App: 'app/',
} as const;

/** The host can give an answer only whole, so a long file of the app scheme is read in parts of this size. */
export const PART_BYTES = 1024 * 1024;

export interface HostGlobal {
  readonly argv: string[];
  readonly privatePath: string;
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
