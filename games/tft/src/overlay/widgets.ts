import { hPosition, vPosition } from '@corvantile/corv-shared/common/types/position';
import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { objectKeys } from '@corvantile/corv-shared/common/utils/object';
import type { WidgetAnchor, WidgetPos } from '@corvantile/corv-shared/common/utils/overlay-widgets-position';
import type { SettingKey } from '@corvantile/framework/keys';
import { TftWindowKey } from '../manifest';
import { TftSettingsKey as Key } from '../types/desktop/settings.types';

/** The overlay's three windows, by their keys. */
export const TftOverlayWidgetNameElectron = {
  LIVE_COMPANION_WINDOW: TftWindowKey.CORV_OVERLAY_TFT_LIVE_COMPANION,
  MAIN_WINDOW: TftWindowKey.CORV_OVERLAY_TFT_MAIN_WINDOW,
  HIGHLIGHTS: TftWindowKey.CORV_OVERLAY_TFT_HIGHLIGHTS,
} as const;
export type TftOverlayWidgetNameElectron = EnumValue<typeof TftOverlayWidgetNameElectron>;

interface Place {
  /** Stored places are measured from it, so a widget must keep its own. */
  corner: WidgetAnchor;
  /** Widgets with the same setting move as one. */
  setting: SettingKey<WidgetPos>;
  /** The player cannot drag it. */
  isFixed?: true;
}

interface Widget {
  /** Where two widgets overlap, the higher one is seen. */
  zIndex: number;
  /** For a widget that keeps the place that the player drags it to. */
  place?: Place;
}

const TOP_LEFT = { hPos: hPosition.LEFT, vPos: vPosition.TOP };
const TOP_RIGHT = { hPos: hPosition.RIGHT, vPos: vPosition.TOP };
const BOTTOM_LEFT = { hPos: hPosition.LEFT, vPos: vPosition.BOTTOM };

const GROUP = { corner: BOTTOM_LEFT, setting: Key.TFT_OVERLAY_MAIN_GROUP_WIDGETS_POS };

/** All that the pages draw over the game. */
export const TFT_WIDGETS = {
  TEAM_COMPS: { zIndex: 1, place: { corner: TOP_RIGHT, setting: Key.TFT_OVERLAY_TEAM_COMPS_WIDGET_POS } },
  ITEMS_CHEAT_SHEET: { zIndex: 2, place: GROUP },
  RECOMMENDED_ITEMS: { zIndex: 2, place: GROUP },
  SETTINGS: { zIndex: 3, place: GROUP },
  MAIN_MENU: { zIndex: 4, place: { corner: BOTTOM_LEFT, setting: Key.TFT_OVERLAY_MAIN_WIDGET_POS } },
  LIVE_AUGMENTS: {
    zIndex: 5,
    place: { corner: TOP_LEFT, setting: Key.TFT_OVERLAY_LIVE_AUGMENTS_WIDGET_POS },
  },
  RECOMMENDED_AUGMENTS: {
    zIndex: 6,
    place: { corner: TOP_LEFT, setting: Key.TFT_OVERLAY_RECOMMENDED_AUGMENTS_WIDGET_POS },
  },
  RECOMMENDED_ANOMALIES: {
    zIndex: 6,
    place: { corner: TOP_LEFT, setting: Key.TFT_OVERLAY_RECOMMENDED_ANOMALIES_WIDGET_POS },
  },
  RECOMMENDED_POWER_UPS: {
    zIndex: 6,
    place: { corner: TOP_LEFT, setting: Key.TFT_OVERLAY_RECOMMENDED_POWER_UPS_WIDGET_POS },
  },
  LEVELLING_POPUP: {
    zIndex: 7,
    place: { corner: BOTTOM_LEFT, setting: Key.TFT_OVERLAY_LEVELLING_WIDGET_POS },
  },
  NOTIFICATIONS: {
    zIndex: 11,
    place: { corner: TOP_LEFT, setting: Key.TFT_OVERLAY_NOTIFICATIONS_POS, isFixed: true },
  },
  SHOP_HIGHLIGHTED_CHAMPIONS: { zIndex: 12 },
  ITEM_SHOP_TIERLIST: { zIndex: 12 },
} satisfies Record<string, Widget>;

export type TftWidgetName = keyof typeof TFT_WIDGETS;

export type PlacedTftWidgetName = {
  [Name in TftWidgetName]: (typeof TFT_WIDGETS)[Name] extends { place: Place } ? Name : never;
}[TftWidgetName];

const placeOf = (name: TftWidgetName): Place | undefined => (TFT_WIDGETS[name] as Widget).place;

export const PLACED_TFT_WIDGETS = objectKeys(TFT_WIDGETS).filter(
  (name): name is PlacedTftWidgetName => placeOf(name) !== undefined,
);

export function isDraggable(name: TftWidgetName): name is PlacedTftWidgetName {
  const place = placeOf(name);
  return place !== undefined && !place.isFixed;
}

/** Added to the width and height of a widget's window, in logical pixels. */
export const WIDGET_CLOSE_BUTTON_OFFSET = 16;
/** Added to its height only. */
export const WIDGET_SHADOW_OFFSET = 10;
