import { firstRecordOf } from '@corvantile/game-lol/rules/content';
import type { TftOverlayGameSetMappingQuery } from '@corvantile/game-tft/api/static/operations.generated';
import type { TftGameSetInputs } from '@corvantile/game-tft/client/client-state';
import { mapTftSet, processGameSetMapping } from '@corvantile/game-tft/rules/game-sets';

/**
 * The version decides, but one queue at a time may bring an old set back. Null where neither names a set: the
 * mapping's newest may not be out, so it is no answer to an unknown version.
 */
export function chooseGameSet(
  { appSettings, gameSetOverrides }: TftOverlayGameSetMappingQuery,
  { gameVersion, queueId }: TftGameSetInputs,
): { name: string | null; isOverride: boolean } {
  const override = firstRecordOf(gameSetOverrides);
  if (queueId && override?.id === queueId && override.set) return { name: override.set, isOverride: true };
  const mapping = processGameSetMapping(firstRecordOf(appSettings)?.gameSetsMapping);
  return { name: gameVersion ? mapTftSet(mapping, gameVersion) : null, isOverride: false };
}
