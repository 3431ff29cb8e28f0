import {
  type Answer,
  HOST_GLOBAL,
  type HostGlobal,
  type HostMessage,
  type PageMessage,
  POST_BINDING,
  PrivatePath,
  RECEIVER,
  RESERVED_ORIGIN,
} from './host-protocol';
import { decode, encode } from './wire-codec';

export type RuntimeMessage = Extract<HostMessage, { 0: 'send' | 'answer' }>;

interface BridgeWorld {
  [HOST_GLOBAL]: HostGlobal;
  [POST_BINDING](text: string): void;
  [RECEIVER](text: string): void;
}

const world = globalThis as unknown as BridgeWorld;

/** The page's end of the line to the main process. */
export class HostLine {
  readonly argv = world[HOST_GLOBAL].argv;
  readonly #receive: (message: RuntimeMessage) => void;
  /**
   * Messages arrive even while the page stands still in a debugger. They wait: no callback would reach the
   * page's world, and a hung page that is paused for its call stack must not answer pings. Each is then told in
   * a turn of its own, as without a pause, so that what awaits an answer has seen it before the next event. The
   * first stays here while it is told, since its listener may cause the next pause.
   */
  readonly #held: string[] = [];
  readonly #turns = new MessageChannel();
  readonly #pauseProbe = new EventTarget();
  readonly #kept = new Map<number, object>();
  #mayRequest = true;
  readonly #secret = newTicket();
  #isLeaving = false;
  #lastWords = 0;

  constructor(receive: (message: RuntimeMessage) => void) {
    this.#receive = receive;
    this.#pauseProbe.addEventListener('probe', (event) => event.preventDefault());
    this.#turns.port1.onmessage = () => this.#tellHeld();
    world[RECEIVER] = (text) => this.#deliver(text);
    // Before any listener of the page itself.
    addEventListener('pagehide', () => (this.#isLeaving = true), true);
    this.post(['begin', this.#secret]);
  }

  post(message: PageMessage): void {
    const text = encode(this.#isLeaving ? ['last', ++this.#lastWords, message] : message);
    world[POST_BINDING](text);
    if (this.#isLeaving) this.#requestToo(text);
  }

  /**
   * The question goes the usual way, which keeps it in order and tells the host who asks. Only the
   * answer is fetched, under a ticket that the page's own scripts cannot guess.
   */
  ask(channel: string, args: unknown[]): Answer {
    if (this.#isLeaving) return [false, 'the page is leaving'];
    const ticket = newTicket();
    this.post(['sync', channel, args, ticket]);
    const text = this.#requestAnswer(ticket) ?? world[HOST_GLOBAL].waitInDebugger();
    return text ? (decode(text) as Answer) : [false, `no answer on '${channel}'`];
  }

  #requestAnswer(ticket: string): string | undefined {
    if (!this.#mayRequest) return undefined;
    try {
      const request = new XMLHttpRequest();
      const { privatePath } = world[HOST_GLOBAL];
      request.open('GET', RESERVED_ORIGIN + privatePath + PrivatePath.Answer + ticket, false);
      request.send();
      return request.responseText;
    } catch {
      // The page's content security policy forbids it.
      this.#mayRequest = false;
      return undefined;
    }
  }

  /**
   * When the next document is already there, the browser has cut the usual way. When the window closes, that is the
   * surer one. A page's last requests may have 64 KB in all.
   */
  #requestToo(text: string): void {
    const init = {
      method: 'POST',
      mode: 'no-cors',
      keepalive: true,
      body: `${this.#secret} ${text}`,
    } as const;
    // A content security policy may know no origin but the page's own. There is no time left for a second try.
    const hasPolicy =
      !this.#mayRequest || document.querySelector('meta[http-equiv="content-security-policy" i]');
    const origin = hasPolicy ? location.origin : RESERVED_ORIGIN;
    fetch(origin + world[HOST_GLOBAL].privatePath + PrivatePath.LastWords, init).catch(() => {});
  }

  #deliver(text: string): void {
    if (this.#held.length === 0 && !this.#isPaused()) return this.#read(text);
    if (this.#held.push(text) === 1) this.#turns.port2.postMessage(null);
  }

  #tellHeld(): void {
    try {
      this.#read(this.#held[0]!);
    } finally {
      this.#held.shift();
      if (this.#held.length > 0) this.#turns.port2.postMessage(null);
    }
  }

  #read(text: string): void {
    const message = decode(text, this.#kept) as HostMessage;
    if (message[0] === 'keep') this.#kept.set(message[1], Object.freeze(message[2]));
    else if (message[0] === 'forget') this.#kept.delete(message[1]);
    else this.#receive(message);
  }

  /** The browser calls no event listener of a paused page. */
  #isPaused(): boolean {
    return this.#pauseProbe.dispatchEvent(new Event('probe', { cancelable: true }));
  }
}

function newTicket(): string {
  return crypto.getRandomValues(new Uint32Array(4)).join('-');
}
