import type { Rect } from '@corvantile/framework/geometry';
import { getMonitorInfoEx } from '../../../system/native/monitors';
import { MONITOR_DEFAULTTONEAREST } from '../../../system/native/native-constants';
import { type Handle, win32 } from '../../../system/native/win32';
import { isVisibleWindowOf, topLevelWindows } from '../../../system/native/window-search';
import type { GameWindow } from '../../game-source.types';

/** Looks at a game's window. None of these calls sends it a message, so none waits for the game or disturbs it. */
export class WindowFollower {
  readonly #pid: number;
  #window: Handle = 0;
  #foreground: Handle = 0;
  #bounds: Rect | undefined;

  constructor(pid: number) {
    this.#pid = pid;
  }

  get hasWindow(): boolean {
    return this.#window !== 0;
  }

  /** Nothing until the game has shown a window. One that is minimised or gone keeps its last bounds. */
  look(): GameWindow | undefined {
    const foreground = win32().GetForegroundWindow();
    // A game may open its real window beside a splash screen, or a new one for another resolution.
    if (foreground !== this.#foreground || !this.#isOfGame(this.#window))
      this.#window = this.#largestWindow();
    this.#foreground = foreground;
    const bounds = clientArea(this.#window);
    this.#bounds = bounds ?? this.#bounds ?? likelyArea(this.#window);
    const focused = bounds !== undefined && foreground === this.#window;
    return this.#bounds && { bounds: this.#bounds, focused };
  }

  #largestWindow(): Handle {
    const areaOf = (window: Handle) => {
      const { width = 0, height = 0 } = clientArea(window) ?? {};
      return width * height;
    };
    const windows = [...topLevelWindows(win32())].filter((window) => this.#isOfGame(window));
    return windows.sort((a, b) => areaOf(b) - areaOf(a))[0] ?? 0;
  }

  #isOfGame(window: Handle): boolean {
    return window !== 0 && isVisibleWindowOf(win32(), window, this.#pid);
  }
}

function clientArea(window: Handle): Rect | undefined {
  const { IsIconic, GetClientRect, ClientToScreen } = win32();
  const [rect, corner] = [new Int32Array(4), new Int32Array(2)];
  if (!window || !GetClientRect(window, rect) || !ClientToScreen(window, corner) || IsIconic(window)) return;
  const [x = 0, y = 0] = corner;
  const [, , width = 0, height = 0] = rect;
  return width > 0 && height > 0 ? { x, y, width, height } : undefined;
}

/**
 * The display of a game that was minimised before the app started, which most games fill. Without a window such a game
 * would count as one that is about to take the focus.
 */
function likelyArea(window: Handle): Rect | undefined {
  const { IsIconic, MonitorFromWindow } = win32();
  const monitor = IsIconic(window) && getMonitorInfoEx(MonitorFromWindow(window, MONITOR_DEFAULTTONEAREST));
  if (!monitor) return undefined;
  const { left, top, right, bottom } = monitor.rcMonitor;
  return { x: left, y: top, width: right - left, height: bottom - top };
}
