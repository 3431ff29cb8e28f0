/*
 * Gives callers raw protocol access to a page over a session opened on demand. The promise of that
 * session is the only state: it is set as soon as attaching begins, `send` waits for it, and
 * emptying it is what detaches.
 */
import type { PageDebugger } from '../../page.types';
import type { Session } from '../devtools/session';
import { HostEmitter } from '../host-emitter';

export class BrowserPageDebugger extends HostEmitter<{ detached: [] }> implements PageDebugger {
  readonly #openSession: () => Promise<Session>;
  #session: Promise<Session> | undefined;

  constructor(openSession: () => Promise<Session>) {
    super();
    this.#openSession = openSession;
  }

  isAttached(): boolean {
    return this.#session !== undefined;
  }

  async attach(): Promise<void> {
    // Later calls share the opening under way, and its failure too.
    if (this.#session) return this.#session.then(() => {});
    const opening = (this.#session = this.#openSession());
    try {
      (await opening).onClose(() => this.#session === opening && this.detach());
    } catch (error) {
      if (this.#session === opening) this.#session = undefined;
      throw error;
    }
  }

  detach(): void {
    const opening = this.#session;
    if (!opening) return;
    // Emptied before the session ends, so that its `onClose` finds another value and `detached` is
    // told once.
    this.#session = undefined;
    opening.then(
      (session) => session.root.post('Target.detachFromTarget', { sessionId: session.id }),
      () => {},
    );
    this.emit('detached');
  }

  async send<Result = unknown>(method: string, params?: object): Promise<Result> {
    if (!this.#session) throw new Error('the debugger is not attached');
    return (await (await this.#session).sendUntyped(method, params)) as Result;
  }
}
