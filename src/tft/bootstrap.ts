import type { GameModule } from '@corvantile/common/game-controllers/game-module';
import { defaultsByStoredKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { tftManifest } from '@corvantile/game-tft/manifest';
import { TftSettingsDefaultValues, TftSettingsKey } from '@corvantile/game-tft/types/desktop/settings.types';

/** Has its windows and settings, but no services or launcher yet. */
export const tftModule: GameModule = {
  manifest: tftManifest,
  settings: defaultsByStoredKey(TftSettingsKey, TftSettingsDefaultValues),
  events: {},
  pageEvents: [],
  async start() {},
};
