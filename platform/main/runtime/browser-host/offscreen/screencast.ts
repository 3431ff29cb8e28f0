import { dispose } from '@corvantile/framework/disposable';
import type { Session } from '../devtools/session';
import { realTime } from '../real-time';

/** Two changes this close together are taken for something that keeps moving. */
const MOVING_WITHIN_MS = 450;
/** Unpaced, one spinner costs three cores: every frame is the whole window, encoded anew. */
const PAUSE_MS = 300;
const HURRIED_PAUSE_MS = 15;
const HURRY_MS = 500;

/**
 * The frames of one page. The browser sends one at each start and at each change, so stopping it for a moment
 * limits their number and still loses no last state.
 */
export class Screencast implements Disposable {
  readonly #session: Session;
  readonly #onFrame: (png: Uint8Array) => void;
  readonly #frames: Disposable;
  #waiting: (() => void)[] = [];
  #last: string | undefined;
  #changedAt = -Infinity;
  #hurriedUntil = -Infinity;
  #pause: Disposable | undefined;

  constructor(session: Session, onFrame: (png: Uint8Array) => void) {
    this.#session = session;
    this.#onFrame = onFrame;
    this.#frames = session.on('Page.screencastFrame', ({ data, sessionId }) => {
      // At once: the browser drops frames while it waits for this, the last of a burst among them.
      session.post('Page.screencastFrameAck', { sessionId });
      if (data !== this.#last) this.#take(data);
      this.#release();
    });
    this.#start();
  }

  hurry(): void {
    const wasHurried = realTime.monotonic() < this.#hurriedUntil;
    this.#hurriedUntil = realTime.monotonic() + HURRY_MS;
    if (this.#pause && !wasHurried) this.#start();
  }

  /** Settles with a frame made after this call, changed or not. */
  async fresh(): Promise<void> {
    dispose(this.#pause);
    await this.#session.send('Page.stopScreencast');
    await new Promise<void>((resolve) => {
      this.#waiting.push(resolve);
      this.#start();
    });
  }

  [Symbol.dispose](): void {
    dispose(this.#pause);
    dispose(this.#frames);
    this.#session.post('Page.stopScreencast');
    this.#release();
  }

  #start(): void {
    dispose(this.#pause);
    this.#pause = undefined;
    this.#session.post('Page.startScreencast', { format: 'png' });
  }

  #take(data: string): void {
    const now = realTime.monotonic();
    if (now - this.#changedAt < MOVING_WITHIN_MS && !this.#pause) {
      this.#session.post('Page.stopScreencast');
      this.#pause = realTime.after(now < this.#hurriedUntil ? HURRIED_PAUSE_MS : PAUSE_MS, () =>
        this.#start(),
      );
    }
    this.#last = data;
    this.#changedAt = now;
    this.#onFrame(Buffer.from(data, 'base64'));
  }

  #release(): void {
    for (const resolve of this.#waiting.splice(0)) resolve();
  }
}
