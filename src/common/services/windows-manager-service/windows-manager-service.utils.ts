import { clamp } from '@corvantile/corv-shared/common/utils/math';
import { centerIn, overlapArea, type Point, type Rect, type Size } from '@corvantile/framework/geometry';
import type { Displays } from '@corvantile/platform/runtime/displays.types';
import { atMost, getOptimalWindowSize } from '../../utils/window';
import type { Anchor, WindowsManagerService } from './windows-manager-service.types';

/** How far a size may drift on its way through physical pixels and back. */
export const DPI_ROUNDING_TOLERANCE_DIP = 2;
/** The invisible frame by which the user resizes a window. At the side of the screen, Windows puts it outside. */
const INVISIBLE_EDGE = 8;
/** How much of a title bar the mouse needs. */
const GRIP = 40;

export function isSizeWithinDpiRoundingTolerance(actual: Size, expected: Size): boolean {
  return (
    Math.abs(actual.width - expected.width) <= DPI_ROUNDING_TOLERANCE_DIP &&
    Math.abs(actual.height - expected.height) <= DPI_ROUNDING_TOLERANCE_DIP
  );
}

export function positionAtAnchor(target: Rect, size: Size, anchor: Anchor): Point {
  if (anchor === 'center') return centerIn(target, size);
  if (anchor !== 'rightBot') return { x: target.x, y: target.y };
  return { x: target.x + target.width - size.width, y: target.y + target.height - size.height };
}

/** The width and the height may be those of different displays. */
export function smallestWorkArea(displays: Displays): Size {
  const workAreas = displays.all().map(({ workArea }) => workArea);
  return {
    width: Math.min(...workAreas.map(({ width }) => width)),
    height: Math.min(...workAreas.map(({ height }) => height)),
  };
}

/** What is too large for the area keeps its top-left corner inside, where the title bar is. */
export function clampInto(area: Rect, { x, y, width, height }: Rect): Point {
  return {
    x: clamp(x, area.x, area.x + area.width - width),
    y: clamp(y, area.y, area.y + area.height - height),
  };
}

/**
 * A place is kept while the user can grab the title bar there: he may want the window across two displays, or partly
 * outside. Any other window, and one too large for where it lies, is put within the work area of its display, or of
 * the nearest if that is gone. What is kept comes back as the same object.
 */
export function fitOnScreen(displays: Displays, wanted: Rect): Rect {
  if (isWithinReach(displays, wanted)) return wanted;
  const { bounds, workArea } = displays.matching(wanted);
  const size = atMost(wanted, workArea);
  const isOnScreen = overlapArea(bounds, wanted) > 0;
  return {
    ...size,
    ...(isOnScreen ? clampInto(workArea, { ...wanted, ...size }) : centerIn(workArea, size)),
  };
}

function isWithinReach(displays: Displays, window: Rect): boolean {
  const grip = { x: window.x + GRIP, y: window.y + GRIP / 2, width: window.width - 2 * GRIP, height: 1 };
  const areas = displays.all().map(({ workArea }) => workArea);
  const below = areas.filter((area) => overlapArea(area, window) > 0);
  const isSpanned = (start: 'x' | 'y', length: 'width' | 'height') => {
    const ends = below.map((area) => area[start] + area[length]);
    const span = Math.max(...ends) - Math.min(...below.map((area) => area[start]));
    return window[length] <= span + 2 * INVISIBLE_EDGE;
  };
  return (
    areas.some((area) => overlapArea(area, grip) > 0) && isSpanned('x', 'width') && isSpanned('y', 'height')
  );
}

/** Gives the window the best size for its display and centres it there. False without a window. */
export function fitWindowToDisplay(key: string, windows: WindowsManagerService): boolean {
  const workArea = windows.getWindowDisplayId(key)?.workArea;
  if (!workArea) return false;
  windows.changeSize(key, getOptimalWindowSize({ workAreaSize: workArea }));
  windows.changePositionByAnchor(key, workArea, 'center');
  const rect = windows.getWindowRect(key);
  if (!rect) return false;
  const overhang = Math.max(rect.width - workArea.width, rect.height - workArea.height);
  if (overhang > DPI_ROUNDING_TOLERANCE_DIP && !windows.getIsMaximized(key)) windows.maximize(key);
  return true;
}
