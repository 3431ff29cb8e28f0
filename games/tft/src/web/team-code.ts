// The text that the game's own team planner imports: a version, ten champion ids, and the set's name.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { Logger } from '@corvantile/corv-shared/common/utils/logger';
import { isNode } from '@corvantile/corv-shared/common/utils/run-context';
import { recordsOf, type References } from '@corvantile/game-lol/rules/content';
import type { BySlug } from '../rules/content';
import { RIOT_TEAM_CODE_VERSION_1, RIOT_TEAM_CODE_VERSION_2 } from '../types/compositions';
import { type GameSet, GameSetNumMap, GameSetsAvailable, RiotGameSet } from '../types/game-set';

/**
 * The parts are joined without separators, so the reader depends on their widths. A code of
 * version 1 is the version, twenty characters of ids, then a name such as `TFTSet13`.
 */
export type RiotTeamCode = string;

interface PlannerChampion extends BySlug {
  riotCompositionId?: Nullable<string>;
}

/**
 * The count of ids in a code is fixed: shorter teams are padded to it and longer ones cut.
 */
export const RIOT_COMPOSITION_MAX_POSITIONS = 10;
export const RIOT_CHAMPION_COMPOSITION_ID_VALID_LENGTH_V1 = 2;
export const RIOT_CHAMPION_COMPOSITION_ID_VALID_LENGTH_V2 = 3;
export const RIOT_CHAMPION_COMPOSITION_ID_EMPTY_V1 = '00';
export const RIOT_CHAMPION_COMPOSITION_ID_EMPTY_V2 = '000';
/**
 * Not the constant of the same name in `slot-chunks.ts`, which is 15. The two codes change version
 * at different sets, so they must not share one value.
 */
const FIRST_SET_OF_V2 = 14;

const isV2 = (gameSet: GameSet) => GameSetNumMap[gameSet] >= FIRST_SET_OF_V2;

/** Null when no champion has an id that the planner knows. */
export function getRiotTeamCode({
  gameSet,
  compChampions,
}: {
  gameSet?: Nullable<GameSet>;
  compChampions?: Nullable<readonly PlannerChampion[]>;
}): RiotTeamCode | null {
  if (!gameSet || !compChampions) return null;
  const ids = getChampionsId(compChampions, gameSet);
  const version = isV2(gameSet) ? RIOT_TEAM_CODE_VERSION_2 : RIOT_TEAM_CODE_VERSION_1;
  // Null ids make the whole result null. Otherwise `ids` holds ten ids and is never empty, so `&&`
  // goes on to the full code.
  return ids && version + ids + RiotGameSet[gameSet];
}

export function getChampionsId(champions: readonly PlannerChampion[], gameSet: GameSet): string | null {
  // `Object.groupBy` creates a group only when something falls into it, so an undefined group
  // means that there was none. An empty team has neither group and ends in null, with nothing
  // reported.
  const { valid, invalid } = Object.groupBy(champions, (champion) =>
    hasValidId(champion, gameSet) ? 'valid' : 'invalid',
  );
  if (invalid) {
    console.error(
      `Next champions in set ${gameSet} dont have proper riotCompositionId in squidex`,
      invalid.map(({ slug, riotCompositionId }) => ({ slug, riotCompositionId })),
    );
  }
  if (!valid) return null;
  // The index counts valid champions only, so those after a rejected one move up. In set 18 the
  // ids `01` and `002` give `002` first, then nine blanks.
  const idAt = (index: number) => valid[index]?.riotCompositionId ?? getEmptyChampionCompId(gameSet);
  return Array.from({ length: RIOT_COMPOSITION_MAX_POSITIONS }, (_, index) => idAt(index)).join('');
}

export function getValidChampionCompIdLength(gameSet: GameSet): number {
  return isV2(gameSet)
    ? RIOT_CHAMPION_COMPOSITION_ID_VALID_LENGTH_V2
    : RIOT_CHAMPION_COMPOSITION_ID_VALID_LENGTH_V1;
}

export function getEmptyChampionCompId(gameSet: GameSet): string {
  // The blank must be as wide as a valid id of the same version, or every id after it would be
  // read at the wrong offset.
  return isV2(gameSet) ? RIOT_CHAMPION_COMPOSITION_ID_EMPTY_V2 : RIOT_CHAMPION_COMPOSITION_ID_EMPTY_V1;
}

/** Tells the content's editors of ids that are missing in a set that is played. Never in a page. */
export function logEmptyRiotCompositionId(champions: References<PlannerChampion>, gameSet: GameSet): void {
  // Outside Node, or for a set not listed as available, this returns before it looks at any
  // champion.
  if (!isNode || !GameSetsAvailable.includes(gameSet)) return;
  const invalidChampions = recordsOf(champions)
    .filter((champion) => !hasValidId(champion, gameSet))
    .map(({ slug }) => slug);
  if (invalidChampions.length > 0)
    Logger.warn('Squidex/TFT/Champions: champions with invalid riotCompositionId', {
      gameSet,
      invalidChampions,
    });
}

function hasValidId({ riotCompositionId }: PlannerChampion, gameSet: GameSet): boolean {
  // Only the length is compared, not the characters. A missing id has an undefined length, which
  // equals neither 2 nor 3.
  return riotCompositionId?.length === getValidChampionCompIdLength(gameSet);
}
