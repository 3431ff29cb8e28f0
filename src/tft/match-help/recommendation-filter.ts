/*
 * Turns what the player holds at the moment into the question for recommended compositions. The
 * pieces are reduced to sorted slugs, the game version is translated to the backend's name, and
 * both go into the request variables as well as into a hash that serves as cache key. It keeps no
 * state, so equal situations give equal hashes.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { sortBy, stringComparator } from '@corvantile/corv-shared/common/utils/sorting';
import { TftRecommendedCompositionGameStage as GameStage } from '@corvantile/game-tft/api/dynamic/enums.generated';
import type { TftOverlayRecommendedCompositionsQueryVariables } from '@corvantile/game-tft/api/dynamic/operations.generated';
import type { BySlug } from '@corvantile/game-tft/rules/content';
import { getStringByGameSet } from '@corvantile/game-tft/rules/game-sets';
import type { TftCurrentGamePatches } from '@corvantile/game-tft/rules/patches';
import { checkIsEarlyGameRound } from '@corvantile/game-tft/rules/rounds';
import type { GameSet } from '@corvantile/game-tft/types/game-set';

/**
 * Counts champions alone. One champion without an augment is too little, but one augment is enough
 * even without a champion.
 */
const MINIMUM_NUMBER_OF_CHAMPIONS_TO_FILTER = 2;

export interface MatchSituation {
  champions: Nullable<readonly BySlug[]>;
  augments: Nullable<readonly BySlug[]>;
  round: Nullable<string>;
  gameSet: Nullable<GameSet>;
  gameVersion: Nullable<string>;
  patches: Nullable<TftCurrentGamePatches>;
}

export interface RecommendationFilter {
  /** The same for the same question, in whatever order the pieces stand. */
  hash: string;
  /** A single champion fits too many compositions to ask for any. */
  hasEnoughData: boolean;
  variables: TftOverlayRecommendedCompositionsQueryVariables;
}

/** Null while the player has nothing, or the set or the version is unknown. */
export function recommendationFilterOf(situation: MatchSituation): RecommendationFilter | null {
  const [champion, augment] = [sortedSlugs(situation.champions), sortedSlugs(situation.augments)];
  const version = formatGameVersionToFilter(situation);
  if (champion.length + augment.length === 0 || !situation.gameSet || !version) return null;
  const set = getStringByGameSet(situation.gameSet);
  // Only the champions filter uses the stage, yet it is part of the hash, so leaving the early
  // rounds makes a new question out of the same pieces.
  const gameStage = checkIsEarlyGameRound(situation.round) ? GameStage.ANY : null;
  // Champions b and a without augments give "a-b--", followed by set, version and stage; outside
  // the early rounds the stage is written as "null".
  return {
    hash: `${champion.join('-')}-${augment.join('-')}-${set}-${version}-${gameStage}`,
    hasEnoughData: champion.length >= MINIMUM_NUMBER_OF_CHAMPIONS_TO_FILTER || augment.length > 0,
    variables: {
      championsFilter: { champion, set, patch: [version], gameStage },
      augmentsFilter: { augment, set, patch: [version] },
    },
  };
}

function sortedSlugs(records: Nullable<readonly BySlug[]>): string[] {
  // Records without a slug vanish here, because flatMap flattens the empty array to nothing. They
  // therefore do not count towards the minimum either.
  return sortBy(records?.flatMap(({ slug }) => slug || []) ?? [], (slug) => slug, stringComparator);
}

/** The backend has a name of its own for the current patch. */
function formatGameVersionToFilter({ gameVersion, patches }: MatchSituation): Nullable<string> {
  return gameVersion && patches?.current.patchRiotApi === gameVersion ? patches.current.patch : gameVersion;
}
