/*
 * Places the purchase advice in a draggable strip near the bottom of the screen. A disabled widget
 * and a missing recommendation both arrive as null and draw nothing. The frame's width follows the
 * number of advised items, while its default place is worked out from a strip of three.
 */
import type { Point, Size } from '@corvantile/framework/geometry';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import { DraggableWidgetFrame } from '../../frame/draggable-widget-frame';
import { useGameSettings } from '../../state/match';
import { useGoldToNextItemSettings } from '../../state/widget-settings';
import { useWidgetEnabled } from '../../state/widgets';
import { GoldToNextItemView, stripSize } from './gold-to-next-item-view';
import { useGoldToNextItemData } from './recommendation';

/** The strip's place doesn't depend on what it shows: it grows to the right. */
const USUAL_SIZE = stripSize(3);

export function GoldToNextItemWidget() {
  const recommendation = useGoldToNextItemData(useWidgetEnabled(WidgetName.GOLD_TO_NEXT_ITEM));
  const { opacity } = useGoldToNextItemSettings();
  const isMinimapFlipped = useGameSettings()?.flipMinimap;
  if (!recommendation) return null;

  /** In the lower corner that the minimap leaves free. */
  function defaultPosition({ width, height }: Size, scale: number): Point {
    // Centres the usual strip on an eighth of the screen's width: at 1920 and scale 1, 240 - 154
    // gives 86.
    const inset = width / 8 - (USUAL_SIZE.width * scale) / 2;
    const x = Math.round(isMinimapFlipped ? width - inset : inset);
    // The margin of 40 is in screen units and isn't scaled, unlike the strip's height.
    return { x, y: height - USUAL_SIZE.height * scale - 40 };
  }

  // Must count both lists, since the view draws a slot for each entry of either.
  const dimensions = stripSize(recommendation.readyToBuyItems.length + recommendation.queuedItems.length);
  return (
    <DraggableWidgetFrame
      widgetConfig={{ dimensions, zIndex: 10 }}
      positionKey={LolSettingsKey.LOL_OVERLAY_GOLD_TO_NEXT_ITEM_WIDGET_POS}
      defaultPosition={defaultPosition}
      opacity={opacity}
    >
      <GoldToNextItemView {...recommendation} />
    </DraggableWidgetFrame>
  );
}
