import { clamp } from '@corvantile/corv-shared/common/utils/math';
import { centerIn, type Point, type Rect, type Size } from '@corvantile/framework/geometry';
import type { Displays } from '@corvantile/platform/runtime/displays.types';
import { getOptimalWindowSize } from '../../utils/window';
import type { Anchor, WindowsManagerService } from './windows-manager-service.types';

/** How far a size may drift on its way through physical pixels and back. */
export const DPI_ROUNDING_TOLERANCE_DIP = 2;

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
