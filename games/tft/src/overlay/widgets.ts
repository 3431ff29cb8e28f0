import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { TftWindowKey } from '../manifest';

/** The overlay's three windows, by their keys. */
export const TftOverlayWidgetNameElectron = {
  LIVE_COMPANION_WINDOW: TftWindowKey.CORV_OVERLAY_TFT_LIVE_COMPANION,
  MAIN_WINDOW: TftWindowKey.CORV_OVERLAY_TFT_MAIN_WINDOW,
  HIGHLIGHTS: TftWindowKey.CORV_OVERLAY_TFT_HIGHLIGHTS,
} as const;
export type TftOverlayWidgetNameElectron = EnumValue<typeof TftOverlayWidgetNameElectron>;

/** The widgets that have a position of their own. */
export const TFTOverlayWidget = {
  MAIN_MENU: 'tft-overlay-main-menu',
  TEAM_COMPS: 'tft-overlay-team-comps',
  NOTIFICATIONS: 'tft-overlay-notifications',
  ITEMS_CHEAT_SHEET: 'tft-overlay-items-cheat-sheet',
  RECOMMENDED_ITEMS: 'tft-overlay-recommended-items',
  SETTINGS: 'tft-overlay-settings',
  LIVE_AUGMENTS: 'tft-overlay-live-augments',
  RECOMMENDED_AUGMENTS: 'tft-overlay-recommended-augments',
  RECOMMENDED_ANOMALIES: 'tft-overlay-recommended-anomalies',
  RECOMMENDED_POWER_UPS: 'tft-overlay-recommended-power-ups',
  SHOP_HIGHLIGHTED_CHAMPIONS: 'tft-overlay-shop-highlighted-champions',
  LEVELLING: 'tft-overlay-levelling',
} as const;
export type TFTOverlayWidget = EnumValue<typeof TFTOverlayWidget>;

/** The widgets that the pages draw. */
export const TftOverlayWidgets = {
  TEAM_COMPS: 'TEAM_COMPS',
  ITEMS_CHEAT_SHEET: 'ITEMS_CHEAT_SHEET',
  RECOMMENDED_ITEMS: 'RECOMMENDED_ITEMS',
  SETTINGS: 'SETTINGS',
  MAIN_MENU: 'MAIN_MENU',
  DETAILED_INFORMATION: 'DETAILED_INFORMATION',
  LIVE_AUGMENTS: 'LIVE_AUGMENTS',
  RECOMMENDED_AUGMENTS: 'RECOMMENDED_AUGMENTS',
  RECOMMENDED_ANOMALIES: 'RECOMMENDED_ANOMALIES',
  RECOMMENDED_POWER_UPS: 'RECOMMENDED_POWER_UPS',
  NOTIFICATIONS: 'NOTIFICATIONS',
  SHOP_HIGHLIGHTED_CHAMPIONS: 'SHOP_HIGHLIGHTED_CHAMPIONS',
  ITEM_SHOP_TIERLIST: 'ITEM_SHOP_TIERLIST',
  LEVELLING_POPUP: 'LEVELLING_POPUP',
} as const;
export type TftOverlayWidgets = EnumValue<typeof TftOverlayWidgets>;

export const WidgetToZIndexMap: Readonly<Record<TftOverlayWidgets, number>> = {
  TEAM_COMPS: 1,
  ITEMS_CHEAT_SHEET: 2,
  RECOMMENDED_ITEMS: 2,
  SETTINGS: 3,
  MAIN_MENU: 4,
  LIVE_AUGMENTS: 5,
  RECOMMENDED_AUGMENTS: 6,
  RECOMMENDED_ANOMALIES: 6,
  RECOMMENDED_POWER_UPS: 6,
  LEVELLING_POPUP: 7,
  DETAILED_INFORMATION: 10,
  NOTIFICATIONS: 11,
  SHOP_HIGHLIGHTED_CHAMPIONS: 12,
  ITEM_SHOP_TIERLIST: 12,
};

/** Added to the width and height of a widget's window, in logical pixels. */
export const WIDGET_CLOSE_BUTTON_OFFSET = 16;
/** Added to its height only. */
export const WIDGET_SHADOW_OFFSET = 10;
