import { dispose } from '@corvantile/framework/disposable';
import type { Session } from '../devtools/session';
import { realTime } from '../real-time';

/** Two changes this close together are taken for something that keeps moving. */
const MOVING_WITHIN_MS = 450;
/** Unpaced, one spinner costs three cores: every frame is the whole window, encoded anew. */
const PAUSE_MS = { least: 300, most: 900 };
/** The pause is this many times what a frame took, so that a slow or busy computer gives no larger share. */
const PAUSE_PER_EFFORT = 5;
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
  /** Those who wait get a frame that was made after this, by the browser's clock, which is the computer's. */
  #restartedAt = -Infinity;
  #last: string | undefined;
  #changedAt = -Infinity;
  /** When the last pause ended, until the frame that follows it. */
  #resumedAt: number | undefined;
  #hurriedUntil = -Infinity;
  #pause: Disposable | undefined;

  constructor(session: Session, onFrame: (png: Uint8Array) => void) {
    this.#session = session;
    this.#onFrame = onFrame;
    this.#frames = session.on('Page.screencastFrame', ({ data, sessionId, metadata }) => {
      if (data !== this.#last) this.#take(data);
      this.#resumedAt = undefined;
      // After a stop, so that no further frame is encoded, but never late: meanwhile a browser that does not yet
      // know `sendLastFrame` drops frames.
      session.post('Page.screencastFrameAck', { sessionId });
      const takenAt = (metadata.timestamp ?? Infinity) * 1000;
      if (takenAt >= this.#restartedAt) this.#release();
      // Taken before the restart, and encoded since. The browser sends one at each start.
      else if (this.#waiting.length > 0) this.#start();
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
    this.#restartedAt = realTime.now();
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
    if (this.#pause) this.#resumedAt = realTime.monotonic();
    dispose(this.#pause);
    this.#pause = undefined;
    this.#session.post('Page.startScreencast', { format: 'png', maxFramesInFlight: 1, sendLastFrame: true });
  }

  #take(data: string): void {
    const now = realTime.monotonic();
    const isMoving = this.#resumedAt !== undefined || now - this.#changedAt < MOVING_WITHIN_MS;
    if (isMoving && !this.#pause) {
      this.#session.post('Page.stopScreencast');
      this.#pause = realTime.after(this.#pauseMs(now), () => this.#start());
    }
    this.#last = data;
    this.#changedAt = now;
    this.#onFrame(Buffer.from(data, 'base64'));
  }

  #pauseMs(now: number): number {
    if (now < this.#hurriedUntil) return HURRIED_PAUSE_MS;
    const effortMs = now - (this.#resumedAt ?? now);
    return Math.min(Math.max(effortMs * PAUSE_PER_EFFORT, PAUSE_MS.least), PAUSE_MS.most);
  }

  #release(): void {
    for (const resolve of this.#waiting.splice(0)) resolve();
  }
}
