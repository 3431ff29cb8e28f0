import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import type { TftPreGameProfileFragment, TftProfileMatchFragment } from '../api/dynamic/operations.generated';
import type { TftAugment } from '../rules/augments';
import type { TftConnectedChampion } from '../rules/champions';
import type { TftCompositionStats } from '../rules/compositions/composition-stats';
import type { TeamComposition } from '../rules/compositions/team-composition';

/** A player of the lobby, as far as a profile is asked for. */
export interface TftSummonerRef {
  /** Game name, "#" and tag line. */
  riotId?: string | null;
  region?: string | null;
}

export interface TftPreGameData {
  /** The lobby's profiles, the player's own among them. Those that the backend does not know are left out. */
  competitors?: TftPreGameProfileFragment[] | null;
  currentSummoner?: TftSummonerRef | null;
  currentQueue?: GameQueueType | null;
}

export interface TftCompetitorMatchHistory {
  riotId: string;
  matchHistoryData?: TftProfileMatchFragment[] | null;
}

/** By a hash of the request, oldest first: a competitor's last entry is the newest. */
export type TftCompetitorsMatchHistories = ReadonlyMap<string, TftCompetitorMatchHistory>;

/** How the compositions fare at the player's rank. */
export interface TftCurrentSummonerSpecificData {
  compositionsStats?: TftCompositionStats[] | null;
  /** By slug. */
  compositionsStatsDict: Record<string, TftCompositionStats>;
}

export interface TftRecommendedCompositionsData {
  compositionsByChampions?: TeamComposition[];
  compositionsByAugments?: TeamComposition[];
  /** What the player owned and had picked when these were asked for. */
  champions?: TftConnectedChampion[] | null;
  augments?: TftAugment[] | null;
}
