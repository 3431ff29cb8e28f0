import type { TftWidgetName } from '@corvantile/game-tft/overlay/widgets';
import type { ComponentType } from 'react';
import type { TftOverlayTrackers } from '../analytics/trackers';
import { ItemShopTierListWidget } from './item-shop-tier-list/item-shop-tier-list-widget';
import { ItemsCheatSheetWidget } from './items-cheat-sheet/items-cheat-sheet-widget';
import { LevellingPopupWidget } from './levelling/levelling-widget';
import { LiveAugmentsWidget } from './live-augments/live-augments-widget';
import { TftMainMenuWidget } from './main-menu/main-menu-widget';
import { NotificationsWidget } from './notifications/notifications-widget';
import { RecommendedAnomaliesWidget } from './recommended-anomalies/recommended-anomalies-widget';
import { RecommendedAugmentsWidget } from './recommended-augments/recommended-augments-widget';
import { RecommendedItemsWidget } from './recommended-items/recommended-items-widget';
import { RecommendedPowerUpsWidget } from './recommended-power-ups/recommended-power-ups-widget';
import { TftSettingsWidget } from './settings/settings-widget';
import { TeamCompsWidget } from './team-comps/team-comps-widget';

/** The shop's plaques have a window of their own. */
export type WidgetViews = Readonly<
  Record<
    Exclude<TftWidgetName, 'SHOP_HIGHLIGHTED_CHAMPIONS'>,
    ComponentType<{ analytics: TftOverlayTrackers }>
  >
>;

/** These need reports of what happens inside the match. */
export const WIDGETS_OF_REPORTS: ReadonlySet<string> = new Set<TftWidgetName>([
  'LEVELLING_POPUP',
  'LIVE_AUGMENTS',
  'RECOMMENDED_AUGMENTS',
  'RECOMMENDED_ANOMALIES',
  'NOTIFICATIONS',
  'ITEM_SHOP_TIERLIST',
]);

/** Where two widgets have the same `zIndex`, the later one lies on top. */
export const WIDGETS: WidgetViews = {
  MAIN_MENU: TftMainMenuWidget,
  TEAM_COMPS: TeamCompsWidget,
  SETTINGS: TftSettingsWidget,
  RECOMMENDED_ITEMS: RecommendedItemsWidget,
  LEVELLING_POPUP: LevellingPopupWidget,
  ITEMS_CHEAT_SHEET: ItemsCheatSheetWidget,
  LIVE_AUGMENTS: LiveAugmentsWidget,
  // These three begin in the same corner. The power ups stay all match, and must not hide a passing hint.
  RECOMMENDED_POWER_UPS: RecommendedPowerUpsWidget,
  RECOMMENDED_AUGMENTS: RecommendedAugmentsWidget,
  RECOMMENDED_ANOMALIES: RecommendedAnomaliesWidget,
  NOTIFICATIONS: NotificationsWidget,
  ITEM_SHOP_TIERLIST: ItemShopTierListWidget,
};
