/*
 * Chooses the rank that stands for a player in the current queue, and turns a rank into the filter
 * for the champion statistics. The two can be chained, as the second takes what the first returns.
 * Neither fails for want of data: a missing rank counts as unranked.
 */
import { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import {
  LolChampionRankFilter as Filter,
  VirtualQueue,
} from '@corvantile/game-lol/api/dynamic/enums.generated';
import { normalizeSummonerRank } from '@corvantile/game-lol/format/normalization';
import type { LcQueueRank } from '@corvantile/game-lol/live-companion/lc-player';
import type { LcQueueStats } from '@corvantile/game-lol/live-companion/lc-team';
import { LolSummonerRank } from '@corvantile/game-lol/types/ranks';

/**
 * Gold and emerald have no entry and get the fallback `Filter.Gold`.
 */
const FILTER_OF_TIER: Partial<Record<LolSummonerRank, Filter>> = {
  unranked: Filter.Silver,
  iron: Filter.Iron,
  bronze: Filter.Bronze,
  silver: Filter.Silver,
  platinum: Filter.Platinum,
  diamond: Filter.Diamond,
  master: Filter.Diamond2Plus,
  grandmaster: Filter.Diamond2Plus,
  challenger: Filter.Diamond2Plus,
};

/** The solo rank is the one that counts, except in a flex game of a player who has played flex. */
export function pickRankForCurrentQueue(
  queueType: GameQueueType | null,
  queuesStats: readonly Pick<LcQueueStats, 'virtualQueue' | 'rank'>[],
): LcQueueRank {
  const statsOf = (queue: VirtualQueue) => queuesStats.find(({ virtualQueue }) => virtualQueue === queue);
  // Stays undefined outside flex games, and in them if the player has no flex statistics; the next
  // line then takes solo.
  const flex = queueType === GameQueueType.RANKED_FLEX ? statsOf(VirtualQueue.RANKED_FLEX) : undefined;
  const rank = (flex ?? statsOf(VirtualQueue.RANKED_SOLO))?.rank;
  const tier = normalizeSummonerRank(rank?.tier);
  if (!tier) return { tier: LolSummonerRank.UNRANKED, division: null };
  // The division comes as text: "2" gives 2, while null gives NaN and so null again, as for
  // master.
  const division = Number.parseInt(rank?.division ?? '', 10);
  return { tier, division: Number.isNaN(division) ? null : division };
}

/** Whose games the champion statistics are taken from. Division 1 is a tier's highest. */
export function pickChampionsFilterValueBasedOnRank(rank: Nullable<LcQueueRank>): Filter {
  const { tier = LolSummonerRank.UNRANKED, division } = rank ?? {};
  // Has to come before the table, which would give plain Diamond for divisions 1 and 2 as well.
  if (tier === LolSummonerRank.DIAMOND && (division === 1 || division === 2)) return Filter.Diamond2Plus;
  return FILTER_OF_TIER[tier] ?? Filter.Gold;
}
