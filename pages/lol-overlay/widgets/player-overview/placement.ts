import type { Size } from '@corvantile/framework/geometry';
import { computeWidgetLayout, type WidgetLayoutConfig } from '../../frame/layout';
import { SIDE_PANEL_LAYOUT } from '../../frame/side-panel';
import { MAIN_MENU_LAYOUT } from '../main-menu/main-menu-widget';

/** Each has room for two rows of tags in every lane. */
const ROOMY = { width: 1080, height: 1078 };
const COMPACT = { width: 988, height: 824 };
/** On a lower screen the roomy panel would shrink until its captions cannot be read. */
const ROOMY_FROM_HEIGHT = 1000;

const GAP = 8;
/** Rather than shrink any further, the panel covers its neighbour. */
const LEAST_SCALE = 0.6;

interface Placement {
  widgetConfig: WidgetLayoutConfig;
  scale: number;
  isCompact: boolean;
}

/** In the middle of the screen, unless an open side panel pushes it towards the menu. */
export function placePlayerOverview(screenSize: Size, userScale: number, hasSidePanel: boolean): Placement {
  const isCompact = screenSize.height < ROOMY_FROM_HEIGHT;
  const dimensions = isCompact ? COMPACT : ROOMY;
  const widgetConfig = { dimensions, offsets: { sideGap: 20 }, zIndex: 500 };
  const centred = { widgetConfig, scale: userScale, isCompact };
  if (!hasSidePanel) return centred;

  const spanOf = (config: WidgetLayoutConfig) => {
    const { position, finalDimensions } = computeWidgetLayout({ config, screenSize, userScale });
    return { left: position.x, right: position.x + finalDimensions.width };
  };
  const [left, right] = [spanOf(MAIN_MENU_LAYOUT).right + GAP, spanOf(SIDE_PANEL_LAYOUT).left - GAP];
  const fittingScale = (right - left) / dimensions.width;
  if (spanOf(widgetConfig).right <= right || fittingScale < LEAST_SCALE) return centred;
  return {
    widgetConfig: { ...widgetConfig, offsets: { right: screenSize.width - right } },
    scale: Math.min(userScale, fittingScale),
    isCompact,
  };
}
