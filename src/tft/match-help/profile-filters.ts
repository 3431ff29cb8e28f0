import { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { isStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { parseUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { TftQueue, TftRegion } from '@corvantile/game-tft/api/dynamic/enums.generated';
import type { TftProfileFilter } from '@corvantile/game-tft/api/dynamic/operations.generated';
import type { TftSummonerRef } from '@corvantile/game-tft/match-help/records';
import { getStringByGameSet } from '@corvantile/game-tft/rules/game-sets';
import { genPatchFilter, type TftCurrentGamePatches } from '@corvantile/game-tft/rules/patches';
import type { GameSet } from '@corvantile/game-tft/types/game-set';

const BACKEND_QUEUES = new Map<Nullable<GameQueueType>, TftQueue>([
  [GameQueueType.NORMAL_TFT, TftQueue.NORMAL],
  [GameQueueType.RANKED_TFT, TftQueue.RANKED],
  [GameQueueType.RANKED_TFT_TURBO, TftQueue.HYPER_ROLL],
  [GameQueueType.RANKED_TFT_PAIRS, TftQueue.DOUBLE_UP],
  [GameQueueType.RANKED_TFT_DOUBLE_UP, TftQueue.DOUBLE_UP],
  [GameQueueType.TFT_SOUL_BRAWL, TftQueue.RANKED],
]);

/** The queue by whose matches players are judged. Null where there are no profiles, as in the event modes. */
export function mapGameTftQueueToBackendQueue(gameQueue: Nullable<GameQueueType>): TftQueue | null {
  return BACKEND_QUEUES.get(gameQueue) ?? null;
}

/** Empty, which means all patches, unless the game runs the patch that the content store calls current. */
export function formatPatchesFilter(
  gameVersion: Nullable<string>,
  patches: Nullable<TftCurrentGamePatches>,
  now: number,
): string[] {
  const isCurrent =
    gameVersion && [patches?.current.patchRiotApi, patches?.current.patch].includes(gameVersion);
  return isCurrent ? genPatchFilter(patches, now) : [];
}

/** Null without a region or a whole Riot ID. */
export function formatProfileFilter(
  { riotId, region }: TftSummonerRef,
  gameSet: GameSet,
): TftProfileFilter | null {
  const { gameName, tagLine } = parseUserRiotId(riotId);
  if (gameName === null || !isStrEnumValue(TftRegion, region)) return null;
  return { gameName, tagLine, region, set: getStringByGameSet(gameSet) };
}
