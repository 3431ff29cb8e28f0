import { clamp } from '@corvantile/corv-shared/common/utils/math';
import { centerIn, overlapArea, type Point, type Rect, type Size } from '@corvantile/framework/geometry';
import type { Displays } from '@corvantile/platform/runtime/displays.types';
import { atMost, getOptimalWindowSize } from '../../utils/window';
import type { Anchor, WindowsManagerService } from './windows-manager-service.types';

/** How far a size may drift on its way through physical pixels and back. */
export const DPI_ROUNDING_TOLERANCE_DIP = 2;
const INVISIBLE_EDGE = 8;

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
 * The whole window within the work area of its display, which may be smaller than when the window was last there.
 * One whose display is gone comes to the middle of the nearest.
 */
export function fitOnScreen(displays: Displays, wanted: Rect): Rect {
  const { bounds, workArea } = displays.matching(wanted);
  if (overlapArea(withInvisibleEdge(workArea), wanted) === wanted.width * wanted.height) return wanted;
  const size = atMost(wanted, workArea);
  const isOnScreen = overlapArea(bounds, wanted) > 0;
  return {
    ...size,
    ...(isOnScreen ? clampInto(workArea, { ...wanted, ...size }) : centerIn(workArea, size)),
  };
}

/** By which the user resizes a window. Of one at the side of the screen, Windows puts it outside. */
function withInvisibleEdge({ x, y, width, height }: Rect): Rect {
  return { x: x - INVISIBLE_EDGE, y, width: width + 2 * INVISIBLE_EDGE, height: height + INVISIBLE_EDGE };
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
