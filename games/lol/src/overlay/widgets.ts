/** Maps that list every widget list them in this order. */
export enum WidgetName {
  GAME_OVERVIEW = 'game-overview',
  JUNGLE_TIMERS = 'jungle-timers',
  MAIN_MENU = 'main-menu',
  MATCHUP_INFO = 'matchup-info',
  PERFORMANCE_TRACKER = 'performance-tracker',
  GOLD_DIFFERENCE = 'gold-difference',
  PLAYER_OVERVIEW = 'player-overview',
  SETTINGS = 'settings',
  SKILL_HIGHLIGHTER = 'skill-highlighter',
  WELCOME_POPUP = 'welcome-popup',
  GOLD_TO_NEXT_ITEM = 'gold-to-next-item',
  ARENA_PRISMATIC_REMINDER = 'arena-prismatic-reminder',
  ARENA_AUGMENTS_PICK_RATES = 'arena-augments-pick-rates',
  MAYHEM_AUGMENTS_TIERS = 'mayhem-augments-tiers',
}

export type WidgetFlags = Record<WidgetName, boolean>;

// @unused
export const DRAGGABLE_WIDGETS: ReadonlySet<WidgetName> = new Set([
  WidgetName.PERFORMANCE_TRACKER,
  WidgetName.GOLD_DIFFERENCE,
  WidgetName.GOLD_TO_NEXT_ITEM,
]);

export enum OverlayWindowNameElectron {
  OVERLAY_MAIN_ELECTRON = 'overlay-main-electron',
}

/** A flag for every widget. */
export function flagsOfWidgets(flagOf: (widget: WidgetName) => boolean): WidgetFlags {
  return Object.fromEntries(
    Object.values(WidgetName).map((widget) => [widget, flagOf(widget)]),
  ) as WidgetFlags;
}
