import type { TftOverlayWidgets } from '@corvantile/game-tft/overlay/widgets';
import type { ComponentType } from 'react';
import type { TftOverlayTrackers } from '../analytics/trackers';

export type ListedWidget = [name: TftOverlayWidgets, view: ComponentType<{ analytics: TftOverlayTrackers }>];

/** Of two widgets on the same level, the later one lies on top. */
export const WIDGETS: readonly ListedWidget[] = [
  // MAIN_MENU

  // TEAM_COMPS

  // SETTINGS

  // RECOMMENDED_ITEMS

  // LEVELLING_POPUP

  // ITEMS_CHEAT_SHEET

  // LIVE_AUGMENTS

  // RECOMMENDED_AUGMENTS

  // RECOMMENDED_ANOMALIES

  // RECOMMENDED_POWER_UPS

  // NOTIFICATIONS

  // ITEM_SHOP_TIERLIST
];
