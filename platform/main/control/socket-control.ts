/*
 * Answers commands that arrive as JSON over a WebSocket and sends notices the other way. Each
 * command is looked up by name among the registered handlers, and its answer carries the same
 * `id`, so answers may leave in a different order than the commands came. Messages made before the
 * socket opens wait in a queue.
 */
import { toDisposable } from '@corvantile/framework/disposable';
import type { Control } from './control.types';

interface Command {
  id: number;
  command: string;
  args: unknown[];
}

/** Handlers can be set and notices given from the first moment; nothing travels before `connect`. */
export class SocketControl implements Control {
  readonly #handlers = new Map<string, (...args: never) => unknown>();
  readonly #unsent: string[] = [];
  readonly #url: string;
  #socket: WebSocket | undefined;

  constructor(url: string) {
    this.#url = url;
  }

  connect(): void {
    const socket = (this.#socket = new WebSocket(this.#url));
    // Sends the queue in the order it was filled and empties it in the same step.
    socket.onopen = () => this.#unsent.splice(0).forEach((text) => socket.send(text));
    socket.onmessage = ({ data }) => void this.#run(JSON.parse(String(data)) as Command);
  }

  handle<Args extends unknown[]>(command: string, handler: (...args: Args) => unknown): Disposable {
    this.#handlers.set(command, handler);
    return toDisposable(() => this.#handlers.delete(command));
  }

  notify(topic: string, payload?: unknown): void {
    this.#send({ topic, payload });
  }

  async #run({ id, command, args }: Command): Promise<void> {
    try {
      const handler = this.#handlers.get(command);
      if (!handler) throw new Error(`unknown command ${command}`);
      // Sending is inside the `try` too, so a result that JSON cannot express, such as a circular
      // one, is answered as an error.
      this.#send({ id, result: await handler(...(args as never)) });
    } catch (error) {
      this.#send({ id, error: String(error) });
    }
  }

  #send(message: object): void {
    const text = JSON.stringify(message);
    // A socket that is still connecting throws on `send`, so its messages must wait for `onopen`.
    if (!this.#socket || this.#socket.readyState === WebSocket.CONNECTING) this.#unsent.push(text);
    else this.#socket.send(text);
  }
}
