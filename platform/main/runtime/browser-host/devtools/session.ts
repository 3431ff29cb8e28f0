import { toDisposable } from '@corvantile/framework/disposable';
import type { ProtocolMapping } from 'devtools-protocol/types/protocol-mapping.js';
import { isolated } from '../isolated';

type Commands = ProtocolMapping.Commands;
type Events = ProtocolMapping.Events;
type Listener = (...params: never) => void;

/** In pieces, a large part that is UTF-8 already reaches the pipe without being copied. */
export type JsonText = string | readonly (string | Buffer)[];

export interface Transport {
  readonly root: Session;
  session(id: string): Session;
  write(session: Session, method: string, paramsJson: JsonText): void;
  request(session: Session, method: string, params: unknown): Promise<unknown>;
  rejectPending(session: Session, why: string): void;
}

/** The line to one target: the browser, a page, a frame in another process or a worker. */
export class Session {
  readonly id: string;
  readonly #transport: Transport;
  readonly #listeners = new Map<string, Set<Listener>>();
  readonly #closeListeners = new Set<() => void>();
  #anyListener: ((event: string, params: unknown) => void) | undefined;
  #isClosed = false;

  constructor(transport: Transport, id: string) {
    this.#transport = transport;
    this.id = id;
  }

  /** The session of the browser itself. */
  get root(): Session {
    return this.#transport.root;
  }

  get isClosed(): boolean {
    return this.#isClosed;
  }

  send<M extends keyof Commands>(
    method: M,
    ...params: Commands[M]['paramsType']
  ): Promise<Commands[M]['returnType']> {
    return this.#transport.request(this, method, params[0]) as Promise<Commands[M]['returnType']>;
  }

  /** Sends a command whose answer, a refusal included, changes nothing for the caller. */
  post<M extends keyof Commands>(method: M, ...params: Commands[M]['paramsType']): void {
    this.#transport.write(this, method, JSON.stringify(params[0] ?? {}));
  }

  /** Like `post`, for parameters that are JSON text already. */
  postJson(method: keyof Commands, paramsJson: JsonText): void {
    this.#transport.write(this, method, paramsJson);
  }

  /** For a command that a caller outside the host names. */
  sendUntyped(method: string, params?: object): Promise<unknown> {
    return this.#transport.request(this, method, params);
  }

  /** The awaited, plain-data value of an expression in a page's own world. */
  async evaluate<Result>(expression: string): Promise<Result> {
    const { result, exceptionDetails: failure } = await this.send('Runtime.evaluate', {
      expression,
      awaitPromise: true,
      returnByValue: true,
    });
    if (failure)
      throw new Error(failure.exception?.description ?? String(failure.exception?.value ?? failure.text));
    return result.value as Result;
  }

  /** The session that a `Target.attachedToTarget` event names. */
  child(sessionId: string): Session {
    return this.#transport.session(sessionId);
  }

  /** Listeners end with the session. */
  on<E extends keyof Events>(event: E, listener: (...params: Events[E]) => void): Disposable {
    const listeners = this.#listeners.get(event) ?? new Set();
    this.#listeners.set(event, listeners.add(listener));
    return toDisposable(() => listeners.delete(listener));
  }

  /** For the one who passes all events on. */
  onAny(listener: (event: string, params: unknown) => void): void {
    this.#anyListener = listener;
  }

  onClose(listener: () => void): Disposable {
    this.#closeListeners.add(listener);
    return toDisposable(() => this.#closeListeners.delete(listener));
  }

  listenerCount(): number {
    return this.#listeners.values().reduce((count, { size }) => count + size, this.#closeListeners.size);
  }

  /** A crashed page answers nothing until it is loaded again. */
  rejectPending(why: string): void {
    this.#transport.rejectPending(this, why);
  }

  emit(event: string, params: unknown): void {
    this.#anyListener?.(event, params);
    for (const listener of this.#listeners.get(event) ?? [])
      isolated(() => Reflect.apply(listener, undefined, [params]));
  }

  end(): void {
    this.#isClosed = true;
    this.#listeners.clear();
    for (const listener of this.#closeListeners) isolated(listener);
    this.#closeListeners.clear();
  }
}
