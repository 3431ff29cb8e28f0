import { event } from '@corvantile/framework/keys';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';

/** What the client state service tells the module's controllers. */
export const TftClientEventKeys = {
  TFT_CLIENT_STATE_CHANGED: event<[state: LcuState]>('TFT_CLIENT_STATE_CHANGED'),
  /** As the provider spells it. It follows the state that came with it. */
  TFT_CLIENT_VERSION_CHANGED: event<[gameVersion: string]>('TFT_CLIENT_VERSION_CHANGED'),
} as const;
