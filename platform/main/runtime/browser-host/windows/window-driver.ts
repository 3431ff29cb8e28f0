import { dispose } from '@corvantile/framework/disposable';
import type { Rect } from '@corvantile/framework/geometry';
import { sleep } from '@corvantile/framework/time/waits';
import type { Protocol } from 'devtools-protocol';
import type { Target } from '../browser/browser';
import { realTime } from '../real-time';

export type WindowState = 'normal' | 'maximized' | 'minimized';

export interface Placement {
  bounds: Rect;
  state: WindowState;
}

export interface DrivenWindow {
  /** With the bounds that it has in the normal state. */
  wish(): Placement;
  onSeen(seen: Placement, isByUser: boolean): void;
  refreshDisplays(): Promise<void>;
  /** Asks the system to bring it back from being minimised; false where only the browser can, which takes the focus. */
  showWithoutFocus(): boolean;
}

/** The browser tells nobody when the user moves a window. */
const POLL_MS = 1000;
/** A moving window is looked at more often, so that its last place is known should the user close it next. */
const QUICK_POLL_MS = 150;
/** A window manager animates, and may correct what it was asked. */
const SETTLE_MS = 700;
const STATE_ATTEMPTS = 12;
const STATE_RETRY_MS = 40;
/** What the browser's conversions between scaled displays add or lose. */
const ROUNDING = 2;

/** Brings the browser's window to where the app wants it, and reports where it really is. */
export class WindowDriver {
  readonly #target: Target;
  readonly #window: DrivenWindow;
  #windowId = 0;
  #seen: Placement | undefined;
  #placedAt: Rect | undefined;
  #isBusy = false;
  #isStale = false;
  #wantsFocus = false;
  /** While the browser's window may still be on its way to what it was last asked. */
  #settlesAt: number | undefined;

  constructor(target: Target, window: DrivenWindow) {
    this.#target = target;
    this.#window = window;
    const timer = realTime.every(POLL_MS, () => this.#run(() => this.#poll()));
    target.session.onClose(() => dispose(timer));
  }

  /** Calls in one turn of the event loop, or during one round with the browser, count as one. */
  update({ focus = false } = {}): void {
    this.#isStale = true;
    this.#wantsFocus ||= focus;
    this.#run(async () => {});
  }

  /** Moves the browser's window behind the app's back, as the user would. */
  async playDrag(bounds: Rect): Promise<void> {
    while (this.#isBusy) await sleep(realTime, STATE_RETRY_MS);

    await this.#exclusively(async () => {
      await this.#place(bounds);
      this.#report(await this.#look(), bounds, true);
    });
  }

  #run(work: () => Promise<void>): void {
    // It fails only when the window has gone, which the page reports.
    if (!this.#isBusy) this.#exclusively(work).catch(() => {});
  }

  async #exclusively(work: () => Promise<void>): Promise<void> {
    this.#isBusy = true;
    try {
      await work();
      while (this.#isStale) await this.#apply();
    } finally {
      this.#isBusy = false;
    }
  }

  async #poll(): Promise<void> {
    if (realTime.monotonic() < (this.#settlesAt ?? 0)) return;
    const isByUser = this.#settlesAt === undefined;
    const before = this.#seen;
    const seen = await this.#lookSettled();
    this.#settlesAt = undefined;
    if (isByUser && seen.state === before?.state && isNear(seen.bounds, before.bounds, 0)) return;
    if (isByUser) {
      realTime.after(QUICK_POLL_MS, () => this.#run(() => this.#poll()));
      // Windows moves what stood on a display that has gone, and whoever hears of that first takes it for the user.
      await this.#window.refreshDisplays();
    }
    this.#report(seen, isByUser ? seen.bounds : this.#window.wish().bounds, isByUser);
  }

  async #apply(): Promise<void> {
    this.#isStale = false;
    const { bounds, state } = this.#window.wish();
    const mustMove = state !== 'minimized' && !(this.#placedAt && isNear(bounds, this.#placedAt, 0));
    const current = (this.#seen ?? (await this.#look())).state;
    if (current === 'minimized' && state !== 'minimized' && !this.#wantsFocus) await this.#comeBackQuietly();
    // The browser moves only a normal window, and goes from state to state only through that one.
    if (mustMove || (state === 'maximized' && current === 'minimized')) await this.#reach('normal');
    if (mustMove) await this.#place(bounds);
    await this.#reach(state);
    if (this.#wantsFocus && state !== 'minimized') this.#target.session.post('Page.bringToFront');
    this.#wantsFocus &&= this.#isStale;
  }

  #report({ state, bounds: real }: Placement, asked: Rect, isByUser: boolean): void {
    if (this.#isStale) return;
    const bounds = isNear(real, asked, ROUNDING) ? asked : real;
    // A window that comes back from being put away has yet to be given its place.
    if (state === 'normal' && this.#window.wish().state !== 'minimized') this.#placedAt = bounds;
    this.#window.onSeen({ state, bounds }, isByUser);
  }

  async #comeBackQuietly(): Promise<void> {
    if (!this.#window.showWithoutFocus()) return;
    this.#settlesAt = realTime.monotonic() + SETTLE_MS;
    for (let attempt = 0; attempt < STATE_ATTEMPTS && this.#seen?.state === 'minimized'; attempt++) {
      await sleep(realTime, STATE_RETRY_MS);
      await this.#look();
    }
  }

  async #reach(windowState: WindowState): Promise<void> {
    for (let attempt = 0; attempt < STATE_ATTEMPTS && this.#seen?.state !== windowState; attempt++) {
      if (attempt > 0) await sleep(realTime, STATE_RETRY_MS);
      await this.#set({ windowState });
    }
  }

  async #place(bounds: Rect): Promise<void> {
    const { x: left, y: top, width, height } = bounds;
    const seen = await this.#set({ left, top, width, height });
    // On the way to a display of another scale the browser converts the numbers; once there, it takes them as they are.
    if (!isNear(seen.bounds, bounds, 0)) await this.#set({ left, top, width, height });
    this.#placedAt = bounds;
  }

  async #set(bounds: Protocol.Browser.Bounds): Promise<Placement> {
    this.#settlesAt = realTime.monotonic() + SETTLE_MS;
    // A refusal shows in what is read back.
    this.#target.session.root.post('Browser.setWindowBounds', { windowId: this.#windowId, bounds });
    return this.#look();
  }

  /** When a window is maximised or comes back from that, the browser hears of its new bounds last. */
  async #lookSettled(): Promise<Placement> {
    const before = this.#seen;
    const isHalfWay = ({ state, bounds }: Placement) =>
      before &&
      [before.state, state].toSorted().join() === 'maximized,normal' &&
      isNear(bounds, before.bounds, 0);
    let seen = await this.#look();
    for (let attempt = 0; attempt < STATE_ATTEMPTS && isHalfWay(seen); attempt++) {
      await sleep(realTime, STATE_RETRY_MS);
      seen = await this.#look();
    }
    return seen;
  }

  async #look(): Promise<Placement> {
    const { id: targetId, session } = this.#target;
    const { windowId, bounds } = await session.root.send('Browser.getWindowForTarget', { targetId });
    const { left: x = 0, top: y = 0, width = 0, height = 0, windowState = 'normal' } = bounds;
    this.#windowId = windowId;
    return (this.#seen = {
      bounds: { x, y, width, height },
      state: windowState === 'fullscreen' ? 'maximized' : windowState,
    });
  }
}

function isNear(a: Rect, b: Rect, tolerance: number): boolean {
  return (['x', 'y', 'width', 'height'] as const).every((key) => Math.abs(a[key] - b[key]) <= tolerance);
}
