/**
 * The line over which the stand-ins play what the platform cannot have on this machine (games, keys, a tray)
 * and end-to-end stories look into the app. Only a build made for the stand-ins has one. Values are JSON.
 */
export interface Control {
  /** Only the instance that holds the lock takes the line. */
  connect(): void;
  /** Commands are named `<topic>.<verb>`; the awaited result or the failure is the answer. */
  handle<Args extends unknown[]>(command: string, handler: (...args: Args) => unknown): Disposable;
  /** Tells the stand-ins of something that the app did. */
  notify(topic: string, payload?: unknown): void;
}
