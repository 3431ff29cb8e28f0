/*
 * Ties each overlay widget to a corner of the overlay and uses that corner for both showing and
 * dragging it. A raw position goes through translateTftWidgetPosToRelativePos to become a
 * placement, and a drag step through processTftWidgetPosition to become the next raw position.
 * Both must read the same table, or a dragged widget would jump.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { hPosition, vPosition } from '@corvantile/corv-shared/common/types/position';
import {
  processPosition,
  translateToRelativePos,
  type WidgetAnchor,
  type WidgetPlacement,
  type WidgetPos,
} from '@corvantile/corv-shared/common/utils/overlay-widgets-position';
import type { Point, Size } from '@corvantile/framework/geometry';
import { TFTOverlayWidget as Widget } from './widgets';

/**
 * Several widgets share each of these objects, so changing one in place would move them all.
 */
const TOP_LEFT = { hPos: hPosition.LEFT, vPos: vPosition.TOP };
const TOP_RIGHT = { hPos: hPosition.RIGHT, vPos: vPosition.TOP };
const BOTTOM_LEFT = { hPos: hPosition.LEFT, vPos: vPosition.BOTTOM };

/** Stored positions are measured from these corners, so a widget must keep its own. */
export const tftWidgetsOrigins: Record<Widget, WidgetAnchor> = {
  [Widget.MAIN_MENU]: BOTTOM_LEFT,
  [Widget.TEAM_COMPS]: TOP_RIGHT,
  [Widget.ITEMS_CHEAT_SHEET]: BOTTOM_LEFT,
  [Widget.RECOMMENDED_ITEMS]: BOTTOM_LEFT,
  [Widget.NOTIFICATIONS]: TOP_LEFT,
  [Widget.SETTINGS]: BOTTOM_LEFT,
  [Widget.LIVE_AUGMENTS]: TOP_LEFT,
  [Widget.RECOMMENDED_AUGMENTS]: TOP_LEFT,
  [Widget.RECOMMENDED_ANOMALIES]: TOP_LEFT,
  [Widget.RECOMMENDED_POWER_UPS]: TOP_LEFT,
  [Widget.SHOP_HIGHLIGHTED_CHAMPIONS]: BOTTOM_LEFT,
  [Widget.LEVELLING]: BOTTOM_LEFT,
};

export function translateTftWidgetPosToRelativePos(widget: Widget, pos: WidgetPos): WidgetPlacement {
  return translateToRelativePos(tftWidgetsOrigins[widget], pos);
}

/** The position after a drag by `diff` pixels. Keeping the widget inside the overlay is the page's task. */
export function processTftWidgetPosition(
  widget: Widget,
  currPos: WidgetPos,
  diff: Point,
  stageSize: Nullable<Size>,
): WidgetPos {
  // The corner decides what a step means: 10 pixels to the right bring a TOP_RIGHT widget nearer
  // to its edge but take a TOP_LEFT one further away.
  return processPosition(tftWidgetsOrigins[widget], currPos, diff, stageSize);
}
