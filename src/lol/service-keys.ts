import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { service } from '@corvantile/framework/keys';
import type { LolSettingsServiceImpl } from './client/game-settings/lol-settings-service';

/** Every lasting object of the LoL module, by topic. */
export const LolServiceKey = {
  LolEventBus: service<BaseEventBus>('lol-event-bus'),

  // client
  LolSettingsService: service<LolSettingsServiceImpl>('lol-settings-service'),

  // windows

  // live-companion

  // live-data

  // overlay

  // highlights

  // post-game
} as const;
