import type { GameResolution } from '@corvantile/corv-shared/desktop/types/game-window';
import { event } from '@corvantile/framework/keys';
import type { SkillKey } from '../api/dynamic/enums.generated';
import { LolEventBusKeys } from '../events';
import type { LiveOverlayEvent } from '../live-data/overlay-events';
import type { JungleCamps } from '../live-data/provider-data';
import type { LolOverlayHotkeys } from './hotkeys';
import type { StaticMatchData } from './widget-data';
import type {
  GoldWidgetSettings,
  JungleTimersSettings,
  OverlaySettings,
  PerformanceTrackerSettings,
} from './widget-settings';
import type { WidgetFlags } from './widgets';

/** The name is taken, but nobody raises the event. */
type NeverSent = [never];

/** From the main process to the overlay page, beside the widgets' data (`WidgetDataEvent`). */
export const OverlayBridgeEventType = {
  /** True while the overlay key (Tab) is held. */
  OVERLAY_TOGGLE_CHANGED: event<[isShown: boolean]>('OVERLAY_TOGGLE_CHANGED'),
  WIDGET_TOGGLE_CHANGED: event<[{ state: Partial<WidgetFlags> }]>('WIDGET_TOGGLE_CHANGED'),
  /** At the start of a match, and when a widget is switched on or off. */
  WIDGET_ENABLED_CHANGED:
    event<[{ state: WidgetFlags; queueAvailability: WidgetFlags }]>('WIDGET_ENABLED_CHANGED'),
  WELCOME_POPUP_WIDGET_ENABLED_CHANGED: event<[isEnabled: boolean]>('WELCOME_POPUP_WIDGET_ENABLED_CHANGED'),
  JUNGLE_TIMERS_SETTINGS_CHANGED: event<[JungleTimersSettings]>('JUNGLE_TIMERS_SETTINGS_CHANGED'),
  PERFORMANCE_TRACKER_SETTINGS_CHANGED: event<[PerformanceTrackerSettings]>(
    'PERFORMANCE_TRACKER_SETTINGS_CHANGED',
  ),
  GOLD_DIFFERENCE_SETTINGS_CHANGED: event<[GoldWidgetSettings]>('GOLD_DIFFERENCE_SETTINGS_CHANGED'),
  GOLD_TO_NEXT_ITEM_SETTINGS_CHANGED: event<[GoldWidgetSettings]>('GOLD_TO_NEXT_ITEM_SETTINGS_CHANGED'),
  OVERLAY_SETTINGS_CHANGED: event<NeverSent>('OVERLAY_SETTINGS_CHANGED'),
  OVERLAY_SETTINGS_CHANGED_ELECTRON: event<[OverlaySettings]>('OVERLAY_SETTINGS_CHANGED_ELECTRON'),
  WIDGET_LAYOUT_UPDATE_ELECTRON: event<NeverSent>('WIDGET_LAYOUT_UPDATE_ELECTRON'),
  WIDGETS_HOTKEYS_CHANGED: event<NeverSent>('WIDGETS_HOTKEYS_CHANGED'),
  WIDGETS_HOTKEYS_CHANGED_ELECTRON: event<[LolOverlayHotkeys]>('WIDGETS_HOTKEYS_CHANGED_ELECTRON'),
  /** After a change of the game window's size or of the overlay's scale. */
  GAME_CLIENT_RESOLUTION_CHANGED: event<[GameResolution]>('GAME_CLIENT_RESOLUTION_CHANGED'),
  /** The overlay is switched off, for whatever reason, and its window is about to close. */
  END_OF_GAME: event<[]>('END_OF_GAME'),
  STATIC_DATA_CHANGED: event<NeverSent>('STATIC_DATA_CHANGED'),
  STATIC_DATA_CHANGED_ELECTRON: event<[StaticMatchData]>('STATIC_DATA_CHANGED_ELECTRON'),
  /** A champion has reached level 6, 11 or 16, or has finished an item. */
  NEW_GAME_EVENT_HAPPENED: event<[LiveOverlayEvent]>('NEW_GAME_EVENT_HAPPENED'),
  /** In whole seconds. */
  LIVE_GAME_TIME_CHANGED: event<[{ gameTime: number }]>('LIVE_GAME_TIME_CHANGED'),
  JUNGLE_CAMPS_INFO_CHANGED: event<[changed: JungleCamps]>('JUNGLE_CAMPS_INFO_CHANGED'),
  LOL_ARENA_FIRST_PICKED_PRISMATIC: LolEventBusKeys.LOL_ARENA_FIRST_PICKED_PRISMATIC,
  LOL_ARENA_SHOW_AUGMENTS_PICK_RATES: LolEventBusKeys.LOL_ARENA_SHOW_AUGMENTS_PICK_RATES,
  LOL_ARENA_HIDE_AUGMENTS_PICK_RATES: LolEventBusKeys.LOL_ARENA_HIDE_AUGMENTS_PICK_RATES,
  LOL_MAYHEM_SHOW_AUGMENTS_TIERS: LolEventBusKeys.LOL_MAYHEM_SHOW_AUGMENTS_TIERS,
  LOL_MAYHEM_HIDE_AUGMENTS_TIERS: LolEventBusKeys.LOL_MAYHEM_HIDE_AUGMENTS_TIERS,
  /** A team's count of dragons has changed. */
  DRAGON_KILLED: event<[{ isNextDrakeElder: boolean }]>('DRAGON_KILLED'),
  /** One of the game's own level-up keys was pressed; the game may have ignored it. */
  SKILL_LEVEL_UP: event<[{ skillKey: SkillKey }]>('SKILL_LEVEL_UP'),
} as const;
