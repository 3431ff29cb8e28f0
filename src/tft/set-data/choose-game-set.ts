import { firstRecordOf, recordsOf } from '@corvantile/game-lol/rules/content';
import type { TftOverlayGameSetMappingQuery } from '@corvantile/game-tft/api/static/operations.generated';
import type { TftGameSetInputs } from '@corvantile/game-tft/client/client-state';
import { isGameSetName, mapTftSet, processGameSetMapping } from '@corvantile/game-tft/rules/game-sets';
import { calcCurrentGamePatches, calcUpcomingPatch } from '@corvantile/game-tft/rules/patches';

/**
 * The version decides, and while nobody knows it, the patch that is out, or on the test server the one to come. But
 * one queue at a time may bring an old set back. What names no set, or misspells one, says nothing. Null where none does.
 */
export function chooseGameSet(
  { appSettings, gameSetOverrides, patchesList }: TftOverlayGameSetMappingQuery,
  { gameVersion, queueId }: TftGameSetInputs,
  now: number,
  isOnTestServer: boolean,
): { name: string | null; isOverride: boolean } {
  const override = firstRecordOf(gameSetOverrides);
  if (queueId && override?.id === queueId && isGameSetName(override.set))
    return { name: override.set, isOverride: true };
  const mapping = processGameSetMapping(firstRecordOf(appSettings)?.gameSetsMapping);
  if (gameVersion) return { name: mapTftSet(mapping, gameVersion) ?? null, isOverride: false };
  // A patch whose set is misspelled is passed over: within a season, the one before has the same set.
  const patches = recordsOf(patchesList).filter(({ set }) => isGameSetName(set));
  const upcoming = isOnTestServer ? calcUpcomingPatch(patches, now)?.set : null;
  if (upcoming) return { name: upcoming, isOverride: true };
  return { name: calcCurrentGamePatches(patches, now)?.current.set ?? null, isOverride: false };
}
