import type { TftOverlayWidgets } from '@corvantile/game-tft/overlay/widgets';
import type { ComponentType } from 'react';
import type { TftOverlayTrackers } from '../analytics/trackers';
import { ItemShopTierListWidgetElectron } from './item-shop-tier-list/item-shop-tier-list-widget';
import { ItemsCheatSheetWidgetElectron } from './items-cheat-sheet/items-cheat-sheet-widget';
import { LevellingPopupWidgetElectron } from './levelling/levelling-widget';
import { LiveAugmentsWidgetElectron } from './live-augments/live-augments-widget';
import { TftMainMenuWidgetElectron } from './main-menu/main-menu-widget';
import { NotificationsWidgetElectron } from './notifications/notifications-widget';
import { RecommendedAnomaliesWidgetElectron } from './recommended-anomalies/recommended-anomalies-widget';
import { RecommendedAugmentsWidgetElectron } from './recommended-augments/recommended-augments-widget';
import { RecommendedItemsWidgetElectron } from './recommended-items/recommended-items-widget';
import { RecommendedPowerUpsWidgetElectron } from './recommended-power-ups/recommended-power-ups-widget';
import { TftSettingsWidgetElectron } from './settings/settings-widget';
import { TeamCompsWidgetElectron } from './team-comps/team-comps-widget';

export type ListedWidget = [name: TftOverlayWidgets, view: ComponentType<{ analytics: TftOverlayTrackers }>];

/** They are made of what happens inside the match. */
export const WIDGETS_OF_REPORTS: ReadonlySet<TftOverlayWidgets> = new Set([
  'LEVELLING_POPUP',
  'LIVE_AUGMENTS',
  'RECOMMENDED_AUGMENTS',
  'RECOMMENDED_ANOMALIES',
  'NOTIFICATIONS',
  'ITEM_SHOP_TIERLIST',
]);

/** Of two widgets on the same level, the later one lies on top. */
export const WIDGETS: readonly ListedWidget[] = [
  ['MAIN_MENU', TftMainMenuWidgetElectron],
  ['TEAM_COMPS', TeamCompsWidgetElectron],
  ['SETTINGS', TftSettingsWidgetElectron],
  ['RECOMMENDED_ITEMS', RecommendedItemsWidgetElectron],
  ['LEVELLING_POPUP', LevellingPopupWidgetElectron],
  ['ITEMS_CHEAT_SHEET', ItemsCheatSheetWidgetElectron],
  ['LIVE_AUGMENTS', LiveAugmentsWidgetElectron],
  // These three begin in the same corner. The power ups stay all match, and must not hide a passing hint.
  ['RECOMMENDED_POWER_UPS', RecommendedPowerUpsWidgetElectron],
  ['RECOMMENDED_AUGMENTS', RecommendedAugmentsWidgetElectron],
  ['RECOMMENDED_ANOMALIES', RecommendedAnomaliesWidgetElectron],
  ['NOTIFICATIONS', NotificationsWidgetElectron],
  ['ITEM_SHOP_TIERLIST', ItemShopTierListWidgetElectron],
];
