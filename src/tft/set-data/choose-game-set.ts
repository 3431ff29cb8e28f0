import { firstRecordOf, recordsOf } from '@corvantile/game-lol/rules/content';
import type { TftOverlayGameSetMappingQuery } from '@corvantile/game-tft/api/static/operations.generated';
import type { TftGameSetInputs } from '@corvantile/game-tft/client/client-state';
import { mapTftSet, processGameSetMapping } from '@corvantile/game-tft/rules/game-sets';
import { calcCurrentGamePatches } from '@corvantile/game-tft/rules/patches';

/**
 * The version decides, and while nobody knows it, the patch that is out. But one queue at a time may bring an old
 * set back. Null where none of them names a set.
 */
export function chooseGameSet(
  { appSettings, gameSetOverrides, patchesList }: TftOverlayGameSetMappingQuery,
  { gameVersion, queueId }: TftGameSetInputs,
  now: number,
): { name: string | null; isOverride: boolean } {
  const override = firstRecordOf(gameSetOverrides);
  if (queueId && override?.id === queueId && override.set) return { name: override.set, isOverride: true };
  const mapping = processGameSetMapping(firstRecordOf(appSettings)?.gameSetsMapping);
  const name = gameVersion
    ? mapTftSet(mapping, gameVersion)
    : calcCurrentGamePatches(recordsOf(patchesList), now)?.current.set;
  return { name: name ?? null, isOverride: false };
}
