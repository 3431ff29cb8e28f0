// One rule for every panel: it stays on the screen and clear of the game's shop, unless the player has dragged it
// there. Only the drawing follows the rule. A stored place changes by a drag, or another scale would lose it.

import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
import {
  translateToRelativePos,
  type WidgetPlacement,
  type WidgetPos,
} from '@corvantile/corv-shared/common/utils/overlay-widgets-position';
import type { Size } from '@corvantile/framework/geometry';
import { roomBesideBench, shopIn } from '@corvantile/game-tft/overlay/game-controls';
import { type PlacedTftWidgetName, TFT_WIDGETS } from '@corvantile/game-tft/overlay/widgets';
import { TftSettingsDefaultValues as Defaults } from '@corvantile/game-tft/types/desktop/settings.types';
import { type CSSProperties, useMemo } from 'react';
import { useTftOverlayWindowDimensions } from '../state/layout';
import { useItemOffer } from '../state/match';
import { useOverlayScale } from './overlay-scale';

/** The game's window, in the units of the scaled root. */
export interface Room extends Size {
  shop: ReturnType<typeof shopIn>;
  besideBench: number;
}

/** The menu and the panels that it opens are of one width. */
export const PANEL_WIDTH = 232;
const MENU_HEIGHT = 52;
/** Beside the shop of a game that is nearly square there is no room at all: then it may cover some of that. */
const MIN_MENU_ZOOM = 0.6;
/** With a large overlay scale the menu may be zoomed out further, as long as it is still drawn at this scale. */
const MIN_MENU_SCALE = 0.5;

const toPlacement = (name: PlacedTftWidgetName, position: WidgetPos) =>
  translateToRelativePos(TFT_WIDGETS[name].place.corner, position);

const GROUP_PLACE = toPlacement('SETTINGS', Defaults.TFT_OVERLAY_MAIN_GROUP_WIDGETS_POS);
const CORNER_PLACE = toPlacement(
  'RECOMMENDED_AUGMENTS',
  Defaults.TFT_OVERLAY_RECOMMENDED_AUGMENTS_WIDGET_POS,
);
const FIRST_PLACES: Partial<Record<PlacedTftWidgetName, WidgetPlacement>> = {
  SETTINGS: GROUP_PLACE,
  ITEMS_CHEAT_SHEET: GROUP_PLACE,
  RECOMMENDED_ITEMS: GROUP_PLACE,
  TEAM_COMPS: toPlacement('TEAM_COMPS', Defaults.TFT_OVERLAY_TEAM_COMPS_WIDGET_POS),
  RECOMMENDED_AUGMENTS: CORNER_PLACE,
  RECOMMENDED_ANOMALIES: CORNER_PLACE,
  RECOMMENDED_POWER_UPS: CORNER_PLACE,
};

/** Whether the panel still stands where a new player finds it. */
export function isAtFirstPlace(name: PlacedTftWidgetName, place: WidgetPlacement): boolean {
  const first = FIRST_PLACES[name];
  return first !== undefined && isDeepEqual(place, first);
}

/** Whether it is one of the hints that begin in the top left corner. */
export const isCornerHint = (name: PlacedTftWidgetName) => FIRST_PLACES[name] === CORNER_PLACE;

/** Null while the game's size is unknown. */
export function useRoom(): Room | null {
  const { overlaySize } = useTftOverlayWindowDimensions();
  const scale = useOverlayScale();
  const hasItemOffer = Boolean(useItemOffer()?.length);
  return useMemo(() => {
    if (!overlaySize || scale <= 0) return null;
    const room = { width: overlaySize.width / scale, height: overlaySize.height / scale };
    return { ...room, shop: shopIn(room, hasItemOffer), besideBench: roomBesideBench(room) };
  }, [overlaySize, scale, hasItemOffer]);
}

/** Keeps the menu in its corner, between the shop's buttons and the panels that it opens. */
export function useMenuZoom(): number {
  const room = useRoom();
  const scale = useOverlayScale();
  if (!room) return 1;
  const below = toUnits(GROUP_PLACE.bottom, room.height);
  const least = Math.min(MIN_MENU_ZOOM, MIN_MENU_SCALE / scale);
  return Math.max(least, Math.min(1, room.shop.left / PANEL_WIDTH, below / MENU_HEIGHT));
}

/**
 * The style that keeps a box at that place in the room. It moves only the drawing. The box may grow to `--room-height`,
 * and its panel has to scroll inside. One that `makesWay` stays above the shop and below the hints that reach that far.
 * With `endsAt` its right edge stays left of there.
 */
export function keepInRoom(
  place: CSSProperties,
  { width, height, shop }: Room,
  { makesWay = false, hintsReach = 0, endsAt = width },
): CSSProperties {
  const isBottom = place.bottom !== undefined;
  const ownScale = Number(place.scale ?? 1);
  const x = toUnits(place.left ?? place.right, width);
  const y = toUnits(place.top ?? place.bottom, height);
  const isOverShop = makesWay && isBottom && PANEL_WIDTH * ownScale > shop.left;
  const wanted = isOverShop ? Math.max(y, shop.height) : y;
  const kept = wanted + (isBottom ? hintsReach : shop.height);

  /** From the stored offset to the wanted one, or as near as the box fits. A percentage is of the box itself. */
  function shift(from: number, to: number, length: number, isFromEnd: boolean): string {
    const [least, best, most] = [-from, to - from, length - from].map((units) => `${units / ownScale}px`);
    const inward = `clamp(${least}, ${best}, ${most} - 100%)`;
    return isFromEnd ? `calc(-1 * ${inward})` : inward;
  }
  const shifts = [shift(x, x, endsAt, place.left === undefined), shift(y, wanted, height, isBottom)];
  return {
    '--room-height': `${(makesWay ? height - kept : height) / ownScale}px`,
    '--over-shop': `${Math.max(0, shop.height - wanted) / ownScale}px`,
    transform: `translate(${shifts.join()})`,
  } as CSSProperties;
}

const toUnits = (offset: CSSProperties['left'], length: number) =>
  (parseFloat(String(offset ?? 0)) / 100) * length || 0;
