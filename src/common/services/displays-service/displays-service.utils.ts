import type { DisplayInfo } from '@corvantile/corv-shared/desktop/types/display';
import type { Point, Size } from '@corvantile/framework/geometry';
import type { Display, Displays } from '@corvantile/platform/runtime/displays.types';
import type { AppWindow } from '@corvantile/platform/runtime/window.types';
import type { NativeRect } from '@corvantile/platform/system/native/native-calls.types';

/** Scaled sizes are rounded on their way through the runtime. */
const EDGE_TOLERANCE_PX = 1;
const EDGES = ['left', 'top', 'right', 'bottom'] as const;

export function convertDisplay(displays: Displays, display: Display): DisplayInfo {
  const { x, y, width, height } = display.bounds;
  return {
    handle: display.id,
    name: display.label,
    id: String(display.id),
    x,
    y,
    width,
    height,
    isPrimary: display.id === displays.primary().id,
    scale: display.scaleFactor,
    workArea: { ...display.workArea },
  };
}

export function mapDisplays(displays: Displays): DisplayInfo[] {
  return displays.all().map((display) => convertDisplay(displays, display));
}

/** The display that a Windows monitor is, given its rectangles in physical pixels. */
export function matchDisplayByMonitorInfo(
  displays: Displays,
  rcMonitor: NativeRect,
  rcWork: NativeRect,
): DisplayInfo | null {
  const match = displays.all().find((display) => {
    const { monitor, work } = physicalRects(display);
    return isSameRect(monitor, rcMonitor) && isSameRect(work, rcWork);
  });
  return match ? convertDisplay(displays, match) : null;
}

function physicalRects({ bounds, workArea, size, workAreaSize, nativeOrigin, scaleFactor }: Display) {
  const scaled = (length: number) => Math.round(length * scaleFactor);
  const rectAt = ({ x, y }: Point, { width, height }: Size): NativeRect => ({
    left: x,
    top: y,
    right: x + scaled(width),
    bottom: y + scaled(height),
  });
  const origin = nativeOrigin ?? { x: scaled(bounds.x), y: scaled(bounds.y) };
  // With the taskbar at the top or the left, the work area does not begin at the monitor's corner.
  const workOrigin = {
    x: origin.x + scaled(workArea.x - bounds.x),
    y: origin.y + scaled(workArea.y - bounds.y),
  };
  return { monitor: rectAt(origin, size), work: rectAt(workOrigin, workAreaSize) };
}

function isSameRect(a: NativeRect, b: NativeRect): boolean {
  return EDGES.every((edge) => Math.abs(a[edge] - b[edge]) <= EDGE_TOLERANCE_PX);
}

/** The one nearest to the window's top-left corner. */
// @unused
export function getDisplay(displays: Displays, window: Pick<AppWindow, 'getBounds'>): DisplayInfo {
  return convertDisplay(displays, displays.nearestTo(window.getBounds()));
}
