export interface PageError {
  message: string;
  /** Empty when the error has none. */
  stack: string;
  filename: string;
  lineno: number;
  colno: number;
}

/** Marks a function for `exposeGlobal`: its call never fails the page, not even over what cannot be copied. */
export function neverThrowing<Args extends unknown[]>(run: (...args: Args) => void): (...args: Args) => void {
  return Object.assign(run, { neverThrows: true });
}

/**
 * What a bridge script has of the runtime, in its own world beside the page. Values cross as structured clones.
 *
 * A published record arrives frozen, and as the same object each time. In this world, frozen promises that
 * nothing inside will change: such a value crosses to the page's world once, and is copied there for each use.
 */
export interface PageRuntime {
  /** The window's page arguments. */
  readonly argv: readonly string[];

  /**
   * All three throw at once on what cannot be cloned. What is sent as the page leaves still reaches the main process,
   * perhaps after the next page's first words.
   */
  send(channel: string, ...args: unknown[]): void;
  sendSync(channel: string, ...args: unknown[]): unknown;
  invoke(channel: string, ...args: unknown[]): Promise<unknown>;
  /** Gives the function that stops listening. */
  on(channel: string, listener: (...args: unknown[]) => void): () => void;

  /** The page gets its own copy: proxies for functions, in both directions, and copies of data. */
  exposeGlobal(name: string, value: unknown): void;
  setZoomFactor(factor: number): void;
  /** Makes a failure that was caught here an uncaught error of the page. Never throws. */
  raiseInPage(error: unknown): void;
  /** The page's own failures, which a listener in the bridge script's world would not hear. */
  onPageError(listener: (error: PageError) => void): void;
  onUnhandledRejection(listener: (reason: unknown) => void): void;
}
