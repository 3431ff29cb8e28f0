import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import type { ComponentType } from 'react';
import { MainMenuWidget } from './main-menu/main-menu-widget';
import { OverlaySettingsWidget } from './settings/overlay-settings-widget';
import { WelcomePopupWidget } from './welcome-popup/welcome-popup-widget';

export type ListedWidget = readonly [name: WidgetName, view: ComponentType];

/** Every widget is always mounted, and decides itself when it shows. At equal `zIndex` a later one lies on top. */
export const WIDGETS: readonly ListedWidget[] = [
  [WidgetName.WELCOME_POPUP, WelcomePopupWidget],

  // GAME_OVERVIEW

  [WidgetName.MAIN_MENU, MainMenuWidget],

  // MATCHUP_INFO

  // PERFORMANCE_TRACKER

  // PLAYER_OVERVIEW

  [WidgetName.SETTINGS, OverlaySettingsWidget],

  // SKILL_HIGHLIGHTER, GOLD_DIFFERENCE, GOLD_TO_NEXT_ITEM

  // ARENA_PRISMATIC_REMINDER

  // ARENA_AUGMENTS_PICK_RATES, MAYHEM_AUGMENTS_TIERS
];
