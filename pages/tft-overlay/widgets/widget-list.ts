import type { TftOverlayWidgets } from '@corvantile/game-tft/overlay/widgets';
import type { ComponentType } from 'react';
import type { TftOverlayTrackers } from '../analytics/trackers';
import { ItemsCheatSheetWidgetElectron } from './items-cheat-sheet/items-cheat-sheet-widget';
import { TftMainMenuWidgetElectron } from './main-menu/main-menu-widget';
import { NotificationsWidgetElectron } from './notifications/notifications-widget';
import { RecommendedItemsWidgetElectron } from './recommended-items/recommended-items-widget';
import { TftSettingsWidgetElectron } from './settings/settings-widget';
import { TeamCompsWidgetElectron } from './team-comps/team-comps-widget';

export type ListedWidget = [name: TftOverlayWidgets, view: ComponentType<{ analytics: TftOverlayTrackers }>];

/** Of two widgets on the same level, the later one lies on top. */
export const WIDGETS: readonly ListedWidget[] = [
  ['MAIN_MENU', TftMainMenuWidgetElectron],

  ['TEAM_COMPS', TeamCompsWidgetElectron],

  ['SETTINGS', TftSettingsWidgetElectron],

  ['RECOMMENDED_ITEMS', RecommendedItemsWidgetElectron],

  // LEVELLING_POPUP

  ['ITEMS_CHEAT_SHEET', ItemsCheatSheetWidgetElectron],

  // LIVE_AUGMENTS

  // RECOMMENDED_AUGMENTS

  // RECOMMENDED_ANOMALIES

  // RECOMMENDED_POWER_UPS

  ['NOTIFICATIONS', NotificationsWidgetElectron],

  // ITEM_SHOP_TIERLIST
];
