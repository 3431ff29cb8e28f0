import { isDeepStrictEqual } from 'node:util';
import type { Point } from '@corvantile/framework/geometry';
import type { Protocol } from 'devtools-protocol';
import type { MonitorInfo, NativeCalls } from '../../system/native/native-calls.types';
import { describeDisplay, DisplayList } from '../display-list';
import type { Display } from '../displays.types';
import type { BrowserSupervisor } from './browser/browser-supervisor';
import type { Session } from './devtools/session';
import { isolated } from './isolated';
import { withNativeOrigins } from './native-origins';
import { realTime } from './real-time';

/** The browser has no event for displays. */
const POLL_MS = 3000;
/** Stands in before the start, and for a browser too old to list its displays. */
const ASSUMED_DISPLAY = describeDisplay({ id: 0, bounds: { x: 0, y: 0, width: 1920, height: 1080 } });

export class BrowserDisplays extends DisplayList {
  readonly #native: NativeCalls;
  readonly #hasScreen: boolean;
  #monitors: MonitorInfo[] = [];
  #asked: Session | undefined;

  constructor(native: NativeCalls, hasScreen: boolean) {
    super([ASSUMED_DISPLAY]);
    this.#native = native;
    this.#hasScreen = hasScreen;
  }

  /** Only Windows tells where the cursor is. */
  override cursorPoint(): Point {
    const physical = this.#native.cursorPosition();
    return physical ? this.fromPhysicalPoint(physical) : this.cursor;
  }

  /**
   * Only a browser tells of displays. Where none runs, one is started when Windows has another monitor. Not for another
   * resolution: a game in full screen may change that each time that the player looks away.
   */
  follow(supervisor: BrowserSupervisor): Disposable {
    return realTime.every(POLL_MS, () => {
      const root = supervisor.running?.root;
      if (root) return this.refresh(root);
      const before = this.#monitors;
      this.#monitors = this.#native.listMonitors();
      const [known, present] = [before, this.#monitors].map((all) => all.map(({ szDevice }) => szDevice));
      if (!isDeepStrictEqual(known, present)) supervisor.browser().catch(() => {});
    });
  }

  async refresh(root: Session): Promise<void> {
    const { screenInfos = [] } = (await root.send('Emulation.getScreenInfos').catch(() => undefined)) ?? {};
    this.#monitors = this.#native.listMonitors();
    const displays = screenInfos.toSorted((a, b) => Number(b.isPrimary) - Number(a.isPrimary)).map(toDisplay);
    isolated(() => {
      const [primary, ...others] = this.#locate(displays);
      // Nobody has told yet of a display that has got another size since the last browser.
      const isSame = this.#asked === root ? undefined : isDeepStrictEqual;
      this.#asked = root;
      if (primary) this.replace([primary, ...others], isSame);
    });
  }

  #locate(displays: Display[]): Display[] {
    if (this.#hasScreen)
      return withNativeOrigins(
        displays,
        this.#monitors.map(({ rcMonitor }) => rcMonitor),
      );
    // The browser scales only the size of a display that it makes up.
    return displays.map((display) => ({
      ...display,
      nativeOrigin: { x: display.bounds.x, y: display.bounds.y },
    }));
  }
}

function toDisplay(screen: Protocol.Emulation.ScreenInfo): Display {
  return describeDisplay({
    id: Number(screen.id),
    label: screen.label,
    bounds: { x: screen.left, y: screen.top, width: screen.width, height: screen.height },
    workArea: {
      x: screen.availLeft,
      y: screen.availTop,
      width: screen.availWidth,
      height: screen.availHeight,
    },
    scaleFactor: screen.devicePixelRatio,
  });
}
