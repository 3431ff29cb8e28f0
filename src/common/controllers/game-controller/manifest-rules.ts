import { isRecord } from '@corvantile/corv-shared/common/types/lang';
import { semverCompare } from '@corvantile/corv-shared/common/utils/semver';
import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';

const logger = getLogger(LoggingCategory.Ngf);

export function isNewer(a: GameManifest, b: GameManifest): boolean {
  return semverCompare(a.version, b.version) === 1;
}

/** Whether this app can run it. Only the required fields are looked at. */
export function isValidManifest(entry: unknown, appVersion: string): entry is GameManifest {
  if (!isRecord(entry)) return false;
  const { game, gameIds, version, minDesktopVersion, mainWindow, windows, hotkeys } = entry;
  const isWellFormed =
    Array.isArray(gameIds) &&
    typeof minDesktopVersion === 'string' &&
    [game, version, mainWindow].every((text) => typeof text === 'string') &&
    // Without a name it would stand for the app, whose settings and windows it would change.
    game !== '' &&
    [windows, hotkeys].every(isRecord);
  if (isWellFormed) return semverCompare(minDesktopVersion, appVersion) !== 1;
  logger.error(
    `Invalid manifest structure for game: ${typeof game === 'string' ? game : JSON.stringify(game)}`,
  );
  return false;
}

/** One manifest a game, in the order in which the games first appear. Of equal versions the later one wins. */
export function newestByGame(manifests: Iterable<GameManifest>): Map<string, GameManifest> {
  const newest = new Map<string, GameManifest>();
  for (const manifest of manifests) {
    const rival = newest.get(manifest.game);
    if (!rival || !isNewer(rival, manifest)) newest.set(manifest.game, manifest);
  }
  return newest;
}
