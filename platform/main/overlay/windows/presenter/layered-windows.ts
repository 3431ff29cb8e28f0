import { SWP_NOACTIVATE, SWP_NOSIZE, SWP_SHOWWINDOW } from '../../../system/native/native-constants';
import { createOwnWindow, WS_EX_TOOLWINDOW, WS_EX_TOPMOST } from '../../../system/native/own-windows';
import { type Handle, win32 } from '../../../system/native/win32';
import { topLevelWindows } from '../../../system/native/window-search';
import type { Surface } from '../../presenter.types';
import { presenterCalls } from './presenter-calls';

const [WS_EX_TRANSPARENT, WS_EX_LAYERED, WS_EX_NOACTIVATE] = [0x20, 0x80000, 0x8000000];
const CAPTURING = WS_EX_LAYERED | WS_EX_NOACTIVATE | WS_EX_TOPMOST | WS_EX_TOOLWINDOW;
const CLICK_THROUGH = CAPTURING | WS_EX_TRANSPARENT;
const GWL_EXSTYLE = -20;
const HWND_TOPMOST = -1;
const SWP_HIDEWINDOW = 0x80;

export interface LayeredWindow {
  readonly window: Handle;
  surface: Surface;
  /** Also before its first picture. */
  isBlank: boolean;
}

/** One window for each surface: above everything, never active, not in the task bar. Its frames give it its size. */
export class LayeredWindows {
  readonly #calls = presenterCalls();
  readonly #procedure: unknown;
  readonly #onOpened: (surfaceId: number, window: Handle) => void;
  /** The lowest first. */
  #all: LayeredWindow[] = [];

  constructor(procedure: unknown, onOpened: (surfaceId: number, window: Handle) => void) {
    this.#procedure = procedure;
    this.#onOpened = onOpened;
  }

  find(window: Handle): LayeredWindow | undefined {
    return this.#all.find((layered) => layered.window === window);
  }

  arrange(surfaces: Surface[]): void {
    const before = this.#all;
    // Placing a window raises it, so all above it must be placed again.
    let mustPlace = false;
    this.#all = surfaces.map((surface, level) => {
      const layered = before.find((known) => known.surface.id === surface.id);
      mustPlace ||= !layered || layered !== before[level] || !liesAlike(layered.surface, surface);
      if (!layered) return this.#open(surface);
      if (styleOf(layered.surface) !== styleOf(surface))
        this.#calls.SetWindowLongW(layered.window, GWL_EXSTYLE, styleOf(surface));
      layered.surface = surface;
      if (mustPlace) place(layered);
      return layered;
    });
    for (const layered of before) if (!this.#all.includes(layered)) this.#calls.DestroyWindow(layered.window);
  }

  /** Any window over the game costs that frames, however transparent it is. So one that shows nothing is hidden. */
  setBlank(window: Handle, isBlank: boolean): void {
    const layered = this.find(window);
    if (!layered || layered.isBlank === isBlank) return;
    layered.isBlank = isBlank;
    const above = this.#all.slice(this.#all.indexOf(layered) + 1);
    [layered, ...above.filter(isShown)].forEach(place);
  }

  /**
   * Among topmost windows the one raised last wins, and a game may be one. Only the window with the focus is
   * overtaken: a race with another program's overlay would flicker for ever.
   */
  stayAboveGame(): void {
    const shown = this.#all.filter(isShown);
    if (shown[0] && isBehind(shown[0].window, win32().GetForegroundWindow())) shown.forEach(place);
  }

  #open(surface: Surface): LayeredWindow {
    const window = createOwnWindow(styleOf(surface), this.#procedure);
    const layered = { window, surface, isBlank: true };
    // Placed before the other thread hears of it: a drawing that overlaps a move can undo that.
    place(layered);
    this.#onOpened(surface.id, window);
    return layered;
  }
}

const isShown = ({ surface, isBlank }: LayeredWindow) => surface.isVisible && !isBlank;

const styleOf = ({ pointer }: Surface) => (pointer === 'captured' ? CAPTURING : CLICK_THROUGH);

function liesAlike(a: Surface, b: Surface): boolean {
  return a.isVisible === b.isVisible && a.bounds.x === b.bounds.x && a.bounds.y === b.bounds.y;
}

function isBehind(window: Handle, other: Handle): boolean {
  for (const next of topLevelWindows(win32())) if (next === window || next === other) return next !== window;
  return false;
}

function place(layered: LayeredWindow): void {
  const { bounds } = layered.surface;
  const flags = SWP_NOACTIVATE | SWP_NOSIZE | (isShown(layered) ? SWP_SHOWWINDOW : SWP_HIDEWINDOW);
  win32().SetWindowPos(layered.window, HWND_TOPMOST, bounds.x, bounds.y, 0, 0, flags);
}
