/*
 * Gives a bridge script its channels to the main process and to the page's own world. Calls to the
 * main process leave through one host line; what comes back is either an event, handed to the
 * channel's listeners, or an answer, matched by its number to the promise that waits for it. A
 * second link carries exposed values and raised errors into the page and brings the page's
 * failures back.
 */
import { HostLine, type RuntimeMessage } from './host-line';
import { type Answer, type BridgeMessage, JOIN_EVENT, type StubMessage } from './host-protocol';
import type { PageError, PageRuntime } from './page-runtime.types';
import { linkWorlds, type WorldLink } from './world-link';

type Listener = (...args: unknown[]) => void;

/** Call it once, as the bridge script loads: the page's own scripts must not be there yet. */
export function connectPageRuntime(): PageRuntime {
  return new BrowserPageRuntime();
}

class BrowserPageRuntime implements PageRuntime {
  readonly #host = new HostLine((message) => this.#receive(message));
  readonly #page = joinPageWorld((message) => this.#hearPage(message));
  /**
   * A list is replaced and never changed in place, so a listener may unsubscribe while its channel
   * is being told: the current round still runs over the old list.
   */
  readonly #listeners = new Map<string, readonly Listener[]>();
  readonly #invocations = new Map<number, (answer: Answer) => void>();
  readonly #errorListeners: ((error: PageError) => void)[] = [];
  readonly #rejectionListeners: ((reason: unknown) => void)[] = [];
  #lastId = 0;

  /**
   * Initializers run from top to bottom, so this must stay below the host line.
   */
  readonly argv = this.#host.argv;

  constructor() {
    // The debugging protocol has no event for cookies; secure pages do.
    if ('cookieStore' in window) cookieStore.addEventListener('change', () => this.#host.post(['cookies']));
  }

  send(channel: string, ...args: unknown[]): void {
    this.#host.post(['send', channel, args]);
  }

  sendSync(channel: string, ...args: unknown[]): unknown {
    const [ok, value] = this.#host.ask(channel, args);
    if (!ok) throw new Error(value);
    return value;
  }

  /**
   * Posting comes before the promise is made, so arguments that cannot be encoded throw at once
   * and leave no entry behind. Without an answer the promise stays pending.
   */
  invoke(channel: string, ...args: unknown[]): Promise<unknown> {
    const id = ++this.#lastId;
    this.#host.post(['invoke', channel, args, id]);
    return new Promise((resolve, reject) => {
      this.#invocations.set(id, ([ok, value]) => (ok ? resolve(value) : reject(new Error(value))));
    });
  }

  on(channel: string, listener: Listener): () => void {
    // The wrapper gives each registration an identity of its own: a listener added twice is called
    // twice, and stopping one leaves the other.
    const own: Listener = (...args) => listener(...args);
    const current = () => this.#listeners.get(channel) ?? [];
    this.#listeners.set(channel, [...current(), own]);
    return () =>
      void this.#listeners.set(
        channel,
        current().filter((other) => other !== own),
      );
  }

  exposeGlobal(name: string, value: unknown): void {
    this.#page.post(['expose', name, value] satisfies BridgeMessage);
  }

  raiseInPage(error: unknown): void {
    try {
      this.#page.post(['raise', error] satisfies BridgeMessage);
    } catch {
      // What cannot cross to the page is reported in this world instead.
      reportError(error);
    }
  }

  setZoomFactor(factor: number): void {
    this.#host.post(['zoom', factor]);
  }

  onPageError(listener: (error: PageError) => void): void {
    this.#errorListeners.push(listener);
  }

  onUnhandledRejection(listener: (reason: unknown) => void): void {
    this.#rejectionListeners.push(listener);
  }

  #receive(message: RuntimeMessage): void {
    if (message[0] === 'send') return callEach(this.#listeners.get(message[1]) ?? [], message[2]);
    // An answer with an unknown number is ignored, and the entry goes after its first answer.
    this.#invocations.get(message[1])?.(message[2]);
    this.#invocations.delete(message[1]);
  }

  #hearPage([kind, value]: StubMessage): void {
    if (kind === 'error') callEach(this.#errorListeners, [value as PageError]);
    else callEach(this.#rejectionListeners, [value]);
  }
}

/**
 * The event is dispatched synchronously, so a stub that listens has taken the port before this
 * returns.
 */
function joinPageWorld(receive: (message: StubMessage) => void): WorldLink {
  const port = new EventTarget();
  const link = linkWorlds(port, 'bridge', (message) => receive(message as StubMessage));
  dispatchEvent(new MouseEvent(JOIN_EVENT, { relatedTarget: port }));
  return link;
}

/**
 * One listener's exception is reported and does not keep the others from being called.
 */
function callEach<Args extends unknown[]>(listeners: readonly ((...args: Args) => void)[], args: Args): void {
  for (const listener of listeners) {
    try {
      listener(...args);
    } catch (error) {
      reportError(error);
    }
  }
}
