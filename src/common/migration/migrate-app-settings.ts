import { readFile } from 'node:fs/promises';
import { CommonSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { Game } from '@corvantile/corv-shared/common/types/game';
import { jsonParseSafe } from '@corvantile/corv-shared/common/utils/encoding';
import type { Timers } from '@corvantile/framework/time/waits';
import { writeFileAtomic } from '../core/files/atomic-write';
import { isSameFolder } from '../core/files/files';
import { outwaitHolder } from '../core/files/held-files';
import { getLogger } from '../core/logger/logger';
import { LoggingCategory } from '../core/logger/logging-category';

/** The most that the player's clips may take, in megabytes. */
const CLIPS_LIMIT_KEY = 'lol-highlights-storage-limit';

/** Longest first, so that `poe` never takes the keys of `poe-2`. */
const GAME_KEY_PREFIXES = Object.values(Game).sort((a, b) => b.length - a.length);

/** The names that are not simply upper-cased. */
const FIELD_NAME_OVERRIDES = new Map([['tracked-build', 'TRACKING_BUILD']]);

/** The token's entry in a text that is no JSON, where its closing quote may be missing too. */
const TOKEN_ENTRY = new RegExp(
  String.raw`("${CommonSettingsKey.ACCESS_TOKEN}"\s*:\s*)"(?:[^"\\]|\\.)*"?`,
  'g',
);

const logger = getLogger(LoggingCategory.Background);

/**
 * A sign-in token is left behind in any case: the settings file is plain, and goes into the logs archive. So is the
 * choice of a folder that moves into the user-data folder, where it is the default. Gives false when the player's limit
 * for his clips can't be read.
 */
export async function migrateAppSettings(
  clock: Timers,
  source: string,
  target: string,
  movingFolder: string,
): Promise<boolean> {
  const content = await outwaitHolder(clock, () => readFile(source));
  const flat = jsonParseSafe<object>(content.toString());
  if (flat) {
    const settings = await groupByGame(flat, movingFolder);
    await writeFileAtomic(clock, target, JSON.stringify(settings, null, 2));
    return !(CLIPS_LIMIT_KEY in flat) || Number(flat[CLIPS_LIMIT_KEY]) > 0;
  }
  logger.error('unable to parse app_settings, fallback to plain copy');
  // Latin-1 brings every byte back as it was.
  await writeFileAtomic(
    clock,
    target,
    Buffer.from(content.toString('latin1').replace(TOKEN_ENTRY, '$1null'), 'latin1'),
  );
  return false;
}

/** The extension kept everything flat; here only the built-in games do. */
async function groupByGame(flat: object, movingFolder: string): Promise<Record<string, unknown>> {
  const settings = new Map<string, unknown>();
  for (const [key, value] of Object.entries(flat)) {
    if (key === CommonSettingsKey.ACCESS_TOKEN) continue;
    if (typeof value === 'string' && (await isSameFolder(value, movingFolder))) continue;
    const game = GAME_KEY_PREFIXES.find((slug) => key.startsWith(`${slug}-`));
    if (!game || game === Game.LOL || game === Game.TFT) {
      settings.set(key, value);
      continue;
    }
    const name = key.slice(game.length + 1);
    const field = FIELD_NAME_OVERRIDES.get(name) ?? toSnakeCase(name);
    settings.set(game, { ...(settings.get(game) as object | undefined), [field]: value });
  }
  return Object.fromEntries(settings);
}

function toSnakeCase(name: string): string {
  return name.replaceAll('-', '_').toUpperCase();
}
