/*
 * Works out sizes for the app's own windows and completes the raw report of a game window. An app
 * window starts from a fixed preferred size, which `atMost` cuts to the work area, each side by
 * itself. For the game, `toGameWindowInfo` refuses incomplete reports and adds the logical size,
 * and `resolutionOf` reduces its result to the two pairs of sizes.
 */
import { WindowKey } from '@corvantile/corv-shared/desktop/manifest/common-manifest';
import type {
  GameResolution,
  GameWindowInfo,
  GameWindowReport,
} from '@corvantile/corv-shared/desktop/types/game-window';
import type { Size } from '@corvantile/framework/geometry';

/** Below this size the web app has no room for its ads. */
export const ADS_MIN_WINDOW_SIZE: Readonly<Size> = { width: 1540, height: 720 };

const WIDE_WORK_AREA = 1950;
const SIZE_ON_WIDE_DISPLAY = { width: 1920, height: 1080 };
const SIZE_ON_OTHER_DISPLAY = { width: 1540, height: 800 };

export function atMost(size: Size, limit: Size): Size {
  return { width: Math.min(size.width, limit.width), height: Math.min(size.height, limit.height) };
}

export function getMinWindowSize(smallestWorkArea: Size): Size {
  return atMost(ADS_MIN_WINDOW_SIZE, smallestWorkArea);
}

export function getOptimalWindowSize(
  display?: { workAreaSize: Size },
  windowKey?: string,
  defaultSize?: Size,
): Size {
  // This size is returned uncut, even when the work area is smaller.
  if (windowKey === WindowKey.ABOUT_WINDOW && defaultSize) return defaultSize;
  if (!display) return { width: 1280, height: 600 };
  const { workAreaSize } = display;
  return atMost(
    workAreaSize.width >= WIDE_WORK_AREA ? SIZE_ON_WIDE_DISPLAY : SIZE_ON_OTHER_DISPLAY,
    workAreaSize,
  );
}

/** Null for a report without usable sizes, which counts as no game window. */
export function toGameWindowInfo(report: GameWindowReport | null | undefined): GameWindowInfo | null {
  if (!report || !hasSize(report.size) || !hasSize(report.bounds)) return null;
  // `||` rather than `??`, so that a scale of 0 also becomes 1 and the divisions below stay
  // finite.
  const dpiScale = report.screen?.scaleFactor || 1;
  return {
    ...report,
    size: report.size,
    bounds: { x: 0, y: 0, ...report.bounds },
    logicWidth: report.size.width / dpiScale,
    logicHeight: report.size.height / dpiScale,
    dpiScale,
  };
}

/**
 * Checks only that both sides are numbers: a size of 0 by 0 passes.
 */
function hasSize<Given extends Partial<Size>>(size: Given | undefined): size is Given & Size {
  return typeof size?.width === 'number' && typeof size.height === 'number';
}

export function resolutionOf({ size, logicWidth, logicHeight }: GameWindowInfo): GameResolution {
  return { width: size.width, height: size.height, logicalWidth: logicWidth, logicalHeight: logicHeight };
}
