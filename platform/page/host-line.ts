import {
  type Answer,
  HOST_GLOBAL,
  type HostGlobal,
  type HostMessage,
  type PageMessage,
  POST_BINDING,
  RECEIVER,
  SYNC_ORIGIN,
} from './host-protocol';
import { decode, encode } from './wire-codec';

interface BridgeWorld {
  [HOST_GLOBAL]: HostGlobal;
  [POST_BINDING](text: string): void;
  [RECEIVER](text: string): void;
}

const world = globalThis as unknown as BridgeWorld;

/** The page's end of the line to the main process. */
export class HostLine {
  readonly argv = world[HOST_GLOBAL].argv;
  readonly #receive: (message: HostMessage) => void;
  /** What arrived while the page stood still in the debugger, where the host can still run code. */
  #held: string[] | undefined;
  #mayRequest = true;

  constructor(receive: (message: HostMessage) => void) {
    this.#receive = receive;
    world[RECEIVER] = (text) => this.#deliver(text);
  }

  post(message: PageMessage): void {
    world[POST_BINDING](encode(message));
  }

  /**
   * The question goes the usual way, which keeps it in order and tells the host who asks. Only the
   * answer is fetched, under a ticket that the page's own scripts cannot guess.
   */
  ask(channel: string, args: unknown[]): Answer {
    const ticket = crypto.getRandomValues(new Uint32Array(4)).join('-');
    this.post(['sync', channel, args, ticket]);
    const text = this.#requestAnswer(ticket) ?? this.#waitInDebugger();
    return text ? (decode(text) as Answer) : [false, `no answer on '${channel}'`];
  }

  #requestAnswer(ticket: string): string | undefined {
    if (!this.#mayRequest) return undefined;
    try {
      const request = new XMLHttpRequest();
      request.open('GET', `${SYNC_ORIGIN}/${ticket}`, false);
      request.send();
      return request.responseText;
    } catch {
      // The page's content security policy forbids it.
      this.#mayRequest = false;
      return undefined;
    }
  }

  #waitInDebugger(): string | undefined {
    if (!this.#held) {
      this.#held = [];
      queueMicrotask(() => this.#release());
    }
    return world[HOST_GLOBAL].waitInDebugger();
  }

  #release(): void {
    const held = this.#held ?? [];
    this.#held = undefined;
    for (const text of held) this.#deliver(text);
  }

  #deliver(text: string): void {
    if (this.#held) this.#held.push(text);
    else this.#receive(decode(text) as HostMessage);
  }
}
