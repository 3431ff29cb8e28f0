import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { firstRecordOf } from '@corvantile/game-lol/rules/content';
import type { TftOverlayGameSetMappingQuery } from '@corvantile/game-tft/api/static/operations.generated';
import { mapTftSet, processGameSetMapping } from '@corvantile/game-tft/rules/game-sets';
import { GameSet } from '@corvantile/game-tft/types/game-set';

/** The version decides, but one queue at a time may bring an old set back. Null where the answer names none. */
export function chooseGameSet(
  { appSettings, gameSetOverrides }: TftOverlayGameSetMappingQuery,
  gameVersion: Nullable<string>,
  queueId: Nullable<number>,
): { gameSet: GameSet | null; isOverride: boolean } {
  const override = firstRecordOf(gameSetOverrides);
  if (queueId && override?.id === queueId)
    return { gameSet: validateStrEnumValue(GameSet, override.set), isOverride: true };
  const mapping = processGameSetMapping(firstRecordOf(appSettings)?.gameSetsMapping);
  return { gameSet: mapTftSet(mapping, gameVersion), isOverride: false };
}
