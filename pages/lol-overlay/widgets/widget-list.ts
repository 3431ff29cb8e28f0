import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import type { ComponentType } from 'react';
import { ArenaAugmentsPickRatesWidget } from './augments/arena-pick-rates-widget';
import { MayhemAugmentsTiersWidget } from './augments/mayhem-tiers-widget';
import { GameOverviewWidget } from './game-overview/game-overview-widget';
import { GoldDifferenceWidget } from './gold-difference/gold-difference-widget';
import { GoldToNextItemWidget } from './gold-to-next-item/gold-to-next-item-widget';
import { MainMenuWidget } from './main-menu/main-menu-widget';
import { MatchupInfoWidget } from './matchup-info/matchup-info-widget';
import { PerformanceTrackerWidget } from './performance-tracker/performance-tracker-widget';
import { PlayerOverviewWidget } from './player-overview/player-overview-widget';
import { ArenaPrismaticReminderWidget } from './prismatic-reminder/prismatic-reminder-widget';
import { OverlaySettingsWidget } from './settings/overlay-settings-widget';
import { SkillHighlighterWidget } from './skill-highlighter/skill-highlighter-widget';
import { WelcomePopupWidget } from './welcome-popup/welcome-popup-widget';

/** The jungle timers have settings and data, but no view. */
export type WidgetViews = Readonly<Record<Exclude<WidgetName, WidgetName.JUNGLE_TIMERS>, ComponentType>>;

/** Every widget is always mounted, and decides itself when it shows. At equal `zIndex` a later one lies on top. */
export const WIDGETS: WidgetViews = {
  [WidgetName.WELCOME_POPUP]: WelcomePopupWidget,
  [WidgetName.GAME_OVERVIEW]: GameOverviewWidget,
  [WidgetName.MAIN_MENU]: MainMenuWidget,
  [WidgetName.MATCHUP_INFO]: MatchupInfoWidget,
  [WidgetName.PERFORMANCE_TRACKER]: PerformanceTrackerWidget,
  [WidgetName.PLAYER_OVERVIEW]: PlayerOverviewWidget,
  [WidgetName.SETTINGS]: OverlaySettingsWidget,
  [WidgetName.SKILL_HIGHLIGHTER]: SkillHighlighterWidget,
  [WidgetName.GOLD_DIFFERENCE]: GoldDifferenceWidget,
  [WidgetName.GOLD_TO_NEXT_ITEM]: GoldToNextItemWidget,
  [WidgetName.ARENA_PRISMATIC_REMINDER]: ArenaPrismaticReminderWidget,
  [WidgetName.ARENA_AUGMENTS_PICK_RATES]: ArenaAugmentsPickRatesWidget,
  [WidgetName.MAYHEM_AUGMENTS_TIERS]: MayhemAugmentsTiersWidget,
};
