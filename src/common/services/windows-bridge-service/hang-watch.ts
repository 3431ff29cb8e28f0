/*
 * Keeps the time of the last heartbeat for each page id and compares those times with the clock at
 * every ping. A page enters the table with its first heartbeat, so one that has sent none is not
 * judged. Sleep, a lost child process and a long gap between checks renew the times and leave the
 * entries in place. A page found stuck leaves the table before the callback gets it, so it is
 * named once unless it beats again.
 */
import { Channel } from '@corvantile/framework/bridge/channels';
import type { Clock } from '@corvantile/framework/time/clock';
import type { Runtime } from '@corvantile/platform/runtime/runtime.types';
import type { AppWindow } from '@corvantile/platform/runtime/window.types';

const PING_PERIOD_MS = 5000;
/**
 * The comparison is strict and made once per ping, so a page that last answered at 0 s passes at
 * 30 s and is named at 35 s.
 */
const HANG_MS = 30_000;
/** A longer gap between two checks means that the machine slept, whether or not anybody said so. */
const SLEEP_GAP_MS = 10_000;

export interface StuckWindow {
  window: AppWindow;
  windowKey: string | null;
  silentMs: number;
}

/** Pings every window and names those that are on the screen and have stopped answering. */
export class HangWatch implements Disposable {
  readonly #beats = new Map<number, { windowKey: string | null; at: number }>();
  readonly #owned = new DisposableStack();
  readonly #runtime: Runtime;
  readonly #clock: Clock;
  readonly #onStuck: (stuck: StuckWindow) => void;
  #suspended = false;
  #checkedAt: number;

  constructor(runtime: Runtime, clock: Clock, onStuck: (stuck: StuckWindow) => void) {
    this.#runtime = runtime;
    this.#clock = clock;
    this.#onStuck = onStuck;
    this.#checkedAt = clock.monotonic();
    this.#owned.use(
      runtime.messages.on(Channel.Heartbeat, ({ page }, key) =>
        this.#beats.set(page.id, { windowKey: typeof key === 'string' ? key : null, at: clock.monotonic() }),
      ),
    );
    // The silence of a browser that froze and was replaced is not the fault of its pages.
    this.#owned.use(runtime.app.on('child-process-gone', () => this.#renewBeats()));
    this.#owned.use(clock.on('suspend', () => (this.#suspended = true)));
    this.#owned.use(
      clock.on('resume', () => {
        this.#suspended = false;
        this.#renewBeats();
      }),
    );
    this.#owned.use(clock.every(PING_PERIOD_MS, () => this.#check()));
  }

  [Symbol.dispose](): void {
    this.#owned.dispose();
  }

  #renewBeats(): void {
    for (const beat of this.#beats.values()) beat.at = this.#clock.monotonic();
  }

  #check(): void {
    if (this.#suspended) return;
    const { windows, messages } = this.#runtime;
    const now = this.#clock.monotonic();
    // Must run before the time of the last check is overwritten and before the loop, which then
    // finds no silence at all.
    if (now - this.#checkedAt > SLEEP_GAP_MS) this.#renewBeats();
    this.#checkedAt = now;

    const pages = windows.all().map(({ page }) => page);
    messages.send(pages, Channel.Ping);
    for (const [pageId, beat] of this.#beats) {
      const window = windows.fromPageId(pageId);
      // A page with leave to be silent starts its full 30 s again once that leave ends.
      if (window?.page.mayBeSilent()) beat.at = now;
      const { windowKey, at } = beat;
      const isStuck = window && now - at > HANG_MS && window.isVisible() && !window.isMinimized();
      // A hidden or minimized window keeps its entry. A Map allows deletion while it is being
      // walked.
      if (!window || isStuck) this.#beats.delete(pageId);
      if (isStuck) this.#onStuck({ window, windowKey, silentMs: now - at });
    }
  }
}
