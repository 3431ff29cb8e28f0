import type { GameResolution } from '@corvantile/corv-shared/desktop/types/game-window';
import { event } from '@corvantile/framework/keys';
import type { LolOverlayHotkeyInfo } from './hotkeys';
import type { WidgetFlags } from './widgets';

/** The name is taken, but nobody raises the event. */
type NeverSent = [never];

type AugmentOffer = Record<'augment1' | 'augment2' | 'augment3', unknown>;

/** From the main process to the overlay page. */
export const OverlayBridgeEventType = {
  OVERLAY_TOGGLE_CHANGED: event<[isShown: boolean]>('OVERLAY_TOGGLE_CHANGED'),
  WIDGET_TOGGLE_CHANGED: event<[{ state: Partial<WidgetFlags> }]>('WIDGET_TOGGLE_CHANGED'),
  WIDGET_ENABLED_CHANGED:
    event<[{ state: WidgetFlags; queueAvailability: WidgetFlags }]>('WIDGET_ENABLED_CHANGED'),
  WELCOME_POPUP_WIDGET_ENABLED_CHANGED: event<[isEnabled: boolean]>('WELCOME_POPUP_WIDGET_ENABLED_CHANGED'),
  JUNGLE_TIMERS_SETTINGS_CHANGED: event<[{ scale: number }]>('JUNGLE_TIMERS_SETTINGS_CHANGED'),
  PERFORMANCE_TRACKER_SETTINGS_CHANGED: event<[{ opacity: number; displaySetting: string; layout: string }]>(
    'PERFORMANCE_TRACKER_SETTINGS_CHANGED',
  ),
  GOLD_DIFFERENCE_SETTINGS_CHANGED: event<[{ opacity: number }]>('GOLD_DIFFERENCE_SETTINGS_CHANGED'),
  GOLD_TO_NEXT_ITEM_SETTINGS_CHANGED: event<[{ opacity: number }]>('GOLD_TO_NEXT_ITEM_SETTINGS_CHANGED'),
  OVERLAY_SETTINGS_CHANGED: event<NeverSent>('OVERLAY_SETTINGS_CHANGED'),
  OVERLAY_SETTINGS_CHANGED_ELECTRON: event<[{ enabled: boolean; scale: number; opacity: number }]>(
    'OVERLAY_SETTINGS_CHANGED_ELECTRON',
  ),
  WIDGET_LAYOUT_UPDATE_ELECTRON: event<NeverSent>('WIDGET_LAYOUT_UPDATE_ELECTRON'),
  WIDGETS_HOTKEYS_CHANGED: event<NeverSent>('WIDGETS_HOTKEYS_CHANGED'),
  WIDGETS_HOTKEYS_CHANGED_ELECTRON: event<[hotkeys: Record<string, LolOverlayHotkeyInfo>]>(
    'WIDGETS_HOTKEYS_CHANGED_ELECTRON',
  ),
  GAME_CLIENT_RESOLUTION_CHANGED: event<[GameResolution]>('GAME_CLIENT_RESOLUTION_CHANGED'),
  END_OF_GAME: event<[]>('END_OF_GAME'),
  USER_DATA_CHANGED: event<[{ isAuth: boolean }]>('USER_DATA_CHANGED'),
  GENERAL_DATA_CHANGED: event<[data: unknown]>('GENERAL_DATA_CHANGED'),
  STATIC_DATA_CHANGED: event<NeverSent>('STATIC_DATA_CHANGED'),
  STATIC_DATA_CHANGED_ELECTRON: event<[data: unknown]>('STATIC_DATA_CHANGED_ELECTRON'),
  NEW_GAME_EVENT_HAPPENED: event<[events: unknown[]]>('NEW_GAME_EVENT_HAPPENED'),
  IN_GAME_MATCH_DATA_CHANGED: event<[data: unknown]>('IN_GAME_MATCH_DATA_CHANGED'),
  PERFORMANCE_TRACKER_DATA_CHANGED: event<[data: unknown]>('PERFORMANCE_TRACKER_DATA_CHANGED'),
  GOLD_DIFFERENCE_DATA_CHANGED: event<[data: unknown]>('GOLD_DIFFERENCE_DATA_CHANGED'),
  /** In whole seconds. */
  LIVE_GAME_TIME_CHANGED: event<[{ gameTime: number }]>('LIVE_GAME_TIME_CHANGED'),
  JUNGLE_CAMPS_INFO_CHANGED: event<[camps: unknown]>('JUNGLE_CAMPS_INFO_CHANGED'),
  SKILL_HIGHLIGHTER_WIDGET_DATA: event<[{ build: unknown; level: number; abilities: unknown }]>(
    'SKILL_HIGHLIGHTER_WIDGET_DATA',
  ),
  GOLD_TO_NEXT_ITEM_WIDGET_DATA: event<[data: unknown]>('GOLD_TO_NEXT_ITEM_WIDGET_DATA'),
  LOL_ARENA_FIRST_PICKED_PRISMATIC: event<[augmentName: string]>('LOL_ARENA_FIRST_PICKED_PRISMATIC'),
  LOL_ARENA_SHOW_AUGMENTS_PICK_RATES: event<[AugmentOffer]>('LOL_ARENA_SHOW_AUGMENTS_PICK_RATES'),
  LOL_ARENA_HIDE_AUGMENTS_PICK_RATES: event<[]>('LOL_ARENA_HIDE_AUGMENTS_PICK_RATES'),
  LOL_MAYHEM_SHOW_AUGMENTS_TIERS: event<[AugmentOffer]>('LOL_MAYHEM_SHOW_AUGMENTS_TIERS'),
  LOL_MAYHEM_HIDE_AUGMENTS_TIERS: event<[]>('LOL_MAYHEM_HIDE_AUGMENTS_TIERS'),
  DRAGON_KILLED: event<[{ isNextDrakeElder: boolean }]>('DRAGON_KILLED'),
  SKILL_LEVEL_UP: event<[{ skillKey: string }]>('SKILL_LEVEL_UP'),
} as const;
