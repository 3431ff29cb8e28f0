import type { EventSource } from '@corvantile/framework/emitter';
import type { Cancellable } from './app.types';
import type { Outcome } from './outcome';
import type { PageDocument } from './page-document';

/** The load error of a navigation that another one replaced or that was cancelled. */
export const ERR_ABORTED = -3;
/** That of a load of which nothing has come for too long. */
export const ERR_TIMED_OUT = -7;
/** That of a load that leads out of the window's `bridgeScope`, where no page of the app's is. */
export const ERR_UNSAFE_REDIRECT = -311;

export type GoneReason =
  | 'crashed'
  | 'oom'
  | 'killed'
  | 'launch-failed'
  | 'integrity-failure'
  | 'abnormal-exit'
  | 'clean-exit';

export interface GoneDetails {
  reason: GoneReason;
  exitCode: number;
  /** Why it never came to be. */
  error?: string;
  /** The window has gone from the screen too: a reload opens it anew, and with the focus. */
  isWindowGone?: boolean;
}

export interface LoadFailure {
  code: number;
  desc: string;
  url: string;
  /** Nobody is told of other frames. */
  isMainFrame: true;
  /** Absent where no server has answered. */
  status?: number | undefined;
}

export interface Frame {
  readonly id: string;
  /** Null for the main frame. */
  readonly parentId: string | null;
  readonly name: string;
  readonly url: string;
}

export interface PageEvents {
  /** A page of the app's is there as a whole, but for pictures and frames. It may be its server's page for an error. */
  'dom-ready': [errorStatus?: number];
  'load-finished': [];
  /**
   * The window has no whole page of the app's, and none is on its way: it could not be had, broke off, was silent for
   * 30 s, led elsewhere, or was stopped.
   */
  'load-failed': [failure: LoadFailure];
  /** The server's answer for the main frame is a page of its own for an error. From status 500 on, the load fails too. */
  'error-status': [status: number, url: string];
  /** The page itself wants to leave for another document, or is redirected on its way; `load` and `reload` don't ask. */
  'will-navigate': [url: string, event: Cancellable];
  /** The page asked for a new window, which it never gets. A frame of another origin is heard only after a click. */
  'new-window': [url: string];
  'frame-created': [frame: Frame];
  'navigation-started': [
    navigation: { url: string; isSameDocument: boolean; isMainFrame: boolean; frame: Frame },
  ];
  /** The main frame has a new document. Comes before any message of that document. */
  navigated: [url: string];
  'navigated-in-page': [url: string, isMainFrame: boolean];
  'process-gone': [details: GoneDetails];
  unresponsive: [];
  destroyed: [];
}

/** A session of the browser's debugging protocol, apart from the host's own. */
export interface PageDebugger extends EventSource<{ detached: [] }> {
  isAttached(): boolean;
  attach(): Promise<void>;
  detach(): void;
  send<Result = unknown>(method: string, params?: object): Promise<Result>;
}

/** The contents of one window. It outlives reloads and crashes, and ends with its window. */
export interface Page extends EventSource<PageEvents> {
  readonly id: number;
  readonly debugger: PageDebugger;
  /** The newest that runs the bridge script. */
  readonly document: PageDocument | undefined;

  isDestroyed(): boolean;
  getUrl(): string;
  /** The address that `load` was last given, until its document has arrived or has failed. */
  getPendingUrl(): string | undefined;
  /** Whether it is about to give way to its next document. Until then it gets no message and answers none. */
  isNavigating(): boolean;
  /**
   * Whether it may answer nothing for as long as it likes: it waits for the server of its next document, or for the
   * user's answer to its `alert`, `confirm` or `prompt`, or stands at a breakpoint of open developer tools.
   */
  mayBeSilent(): boolean;
  /** A web or `file:` address. Settles when the load has finished; a failure is also sent as `load-failed`. */
  load(url: string): Promise<void>;
  reload(): void;

  getZoomFactor(): number;
  setZoomFactor(factor: number): void;
  repaint(): void;
  /** The rules win over the page's own, until it navigates. */
  insertCss(css: string): Promise<void>;
  openDevTools(): Outcome;
  isDevToolsOpen(): boolean;

  /** Runs in the page's own world and gives the plain-data value of the expression, awaited. */
  evaluate<Result = unknown>(expression: string): Promise<Result>;
  /** What the main frame runs right now, also while it hangs; null when it runs nothing. */
  collectCallStack(): Promise<string | null>;
  /** The main frame first. */
  frames(): Frame[];
  /** The operating system's id of the process of a frame, by default the main frame; null when it has none. */
  processId(frameId?: string): Promise<number | null>;
}
