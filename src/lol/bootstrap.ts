import type { GameModule } from '@corvantile/common/game-controllers/game-module';
import { defaultsByStoredKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { lolManifest } from '@corvantile/game-lol/manifest';
import { LolSettingsDefaultValues, LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';

/** Has its windows and settings, but no services or launcher yet. */
export const lolModule: GameModule = {
  manifest: lolManifest,
  settings: defaultsByStoredKey(LolSettingsKey, LolSettingsDefaultValues),
  events: {},
  pageEvents: [],
  async start() {},
};
