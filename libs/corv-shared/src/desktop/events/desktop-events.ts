import { event } from '@corvantile/framework/keys';
import type { GameWindowUpdatedEvent } from '../types/game-window';
import type { CaptureResult } from '../types/video-capture';
import type { GameDataEvent, GameError, GameLaunchedEvent, GepGameEvent, GepInfoUpdate } from './game-events';

/** What the platform reports. Pages may listen to these, but the main process never takes one from a page. */
export const DesktopEventBusKeys = {
  ERROR: event<[GameError]>('ERROR'),
  HOTKEY_HOLD: event<[]>('HOTKEY_HOLD'),
  HOTKEY_PRESSED: event<[]>('HOTKEY_PRESSED'),
  HOTKEY_CHANGED: event<[]>('HOTKEY_CHANGED'),
  INPUT_MOUSE_WHEEL: event<[]>('INPUT_MOUSE_WHEEL'),
  INPUT_MOUSE_DOWN: event<[]>('INPUT_MOUSE_DOWN'),
  INPUT_MOUSE_UP: event<[]>('INPUT_MOUSE_UP'),
  GAME_LAUNCHED: event<[GameLaunchedEvent]>('GAME_LAUNCHED'),
  GAME_EXIT: event<[GameLaunchedEvent]>('GAME_EXIT'),
  GAME_DATA_AVAILABLE: event<[]>('GAME_DATA_AVAILABLE'),
  GAME_EVENT: event<[GepGameEvent]>('GAME_EVENT'),
  GAME_INFO: event<[GepInfoUpdate]>('GAME_INFO'),
  GAME_DATA_EVENT: event<[GameDataEvent]>('GAME_DATA_EVENT'),
  GAME_WINDOW_UPDATED: event<[GameWindowUpdatedEvent]>('GAME_WINDOW_UPDATED'),
  OVERLAY_ENABLED_CHANGED: event<[]>('OVERLAY_ENABLED_CHANGED'),
  OVERLAY_WINDOW_STUCK: event<[{ windowKey: string }]>('OVERLAY_WINDOW_STUCK'),
  CAPTURE_RESULT_EVENT: event<[CaptureResult]>('CAPTURE_RESULT_EVENT'),
} as const;
