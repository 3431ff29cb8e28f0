/*
 * Flattens the members of a team in a live game into one display record each, with identity,
 * champion, rank, statistics and loading status. What holds for the whole match, such as the
 * validated queue, the region and whether player statistics can be expected, is worked out once
 * and handed to the mapping of each member as a context. Small helpers then derive one part of the
 * record each from the member and that context. Nothing is kept between calls, so fuller records
 * come from calling again with fuller data.
 */
import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { findBySlug } from '@corvantile/corv-shared/common/utils/data';
import { calcKDA, round } from '@corvantile/corv-shared/common/utils/math';
import { omitAbsent } from '@corvantile/corv-shared/common/utils/object';
import { parseUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { type Rolename, VirtualQueue } from '../../api/dynamic/enums.generated';
import type { SummonerBadgeFragment } from '../../api/dynamic/operations.generated';
import type { LcTierListFragment } from '../../api/static/operations.generated';
import type { LcuPerks } from '../../client/lcu-state';
import { normalizeSummonerRank } from '../../format/normalization';
import type { LcQueueStats, LcRiftStats, LcTeamMember } from '../../live-companion/lc-team';
import type { LolSummonerRank } from '../../types/ranks';
import { SummonerInfoLoadingStatus } from '../../types/web-pages';
import type { Dict, EntryOf, SlugAndName } from '../content';
import { playstyleTypeComparator, sortHighestFirst } from '../sorting';
import {
  type ChampionCounterPicksByRole,
  type GamesSummary,
  mapChampionCounterPicks,
  summarizeGames,
} from './counter-picks';
import { championOf } from './matchup-bar';
import { hasPlayerStats, isRankedMatch, validateQueue } from './queues';
import type { LcTeam } from './team-strength';

export type ChampionTiers = EntryOf<LcTierListFragment, 'championTiers'>['flatData'];

export interface PlayerRank {
  rank: LolSummonerRank;
  division: string | null;
}

/** What a player's card in the overlay shows. */
export interface SummonerMatchInfo extends Partial<PlayerRank> {
  /** Absent for bots and hidden players. */
  summoner?: { gameName: string; tagLine: string; region: Nullable<string>; riotId: string };
  rolename?: Rolename;
  champion: SlugAndName | null;
  queueType: VirtualQueue | null;
  isPickingChampion?: boolean;
  /** It is the user. */
  isCurrent: boolean;
  spells: string[] | null;
  perks?: LcuPerks;
  /**
   * Comes out of the champion's rift statistics, which is why `championStats` omits it.
   */
  patch?: string;
  /** The champion among all players. */
  championStats: (Omit<LcRiftStats, 'patch'> & { tier: string | null }) | null;
  /**
   * Absent when neither statistic is there; with one of them, the other half is null.
   */
  summonerStats?: { byChampion: GamesSummary | null; byRole: (GamesSummary & { kda?: number }) | null };
  championCounterPicks: ChampionCounterPicksByRole[] | null;
  championOverallWinRate?: number;
  playStyles: SummonerBadgeFragment[] | null;
  loadingStatus: SummonerInfoLoadingStatus;
}

interface MatchContext {
  region: Nullable<string>;
  championDataBySlug: Dict<SlugAndName>;
  championTiers: Nullable<readonly ChampionTiers[]>;
  queue: VirtualQueue | null;
  /**
   * False only for a known queue type without player statistics; the loading status then doesn't
   * wait for badges.
   */
  hasStats: boolean;
  currentRiotId: Nullable<string>;
}

/**
 * Applied after the mapping, so the roles that stay are the first five in the order that the
 * mapping gives.
 */
const MAX_COUNTER_PICK_ROLES = 5;

export function mapTeamData(
  team: LcTeam,
  summonerRegion: Nullable<string>,
  championDataBySlug: Dict<SlugAndName>,
  championTiers: Nullable<readonly ChampionTiers[]>,
  queueType: Nullable<GameQueueType>,
  currentRiotId?: Nullable<string>,
): SummonerMatchInfo[] {
  const match = {
    region: summonerRegion,
    championDataBySlug,
    championTiers,
    queue: validateQueue(queueType),
    // Not known yet, the queue may still turn out to have them.
    hasStats: !queueType || hasPlayerStats(queueType),
    currentRiotId,
  };
  // Empty slots are dropped, so the result can be shorter than the team, and an index in it need
  // not be the slot's.
  return team.filter(isDef).map((member) => mapTeamMember(member, match));
}

function mapTeamMember(member: LcTeamMember, match: MatchContext): SummonerMatchInfo {
  const { summoner, champion } = member;
  const riotId = summoner?.riotId;
  const { gameName, tagLine } = parseUserRiotId(riotId);
  const { badges, queuesStats } = summoner?.player ?? {};
  const { riftStats, counterPicks } = champion?.dynamicData ?? {};
  // What is unknown is undefined for the optional fields and null for the required ones.
  // `isCurrent` asks for a Riot ID first: for a bot, while the user's own ID is unknown too,
  // comparing undefined with undefined would otherwise mark the bot as the user.
  return omitAbsent({
    summoner: riotId && gameName ? { gameName, tagLine, region: match.region, riotId } : undefined,
    rolename: summoner?.role,
    champion: championOf(member),
    queueType: match.queue,
    isPickingChampion: summoner?.picking,
    isCurrent: Boolean(riotId) && riotId === match.currentRiotId,
    spells: summoner?.spells?.map(String) ?? null,
    perks: summoner?.perks,
    patch: riftStats?.patch,
    championStats: championStatsOf(member, match.championTiers),
    summonerStats: summonerStatsOf(member),
    championCounterPicks: counterPicks
      ? mapChampionCounterPicks(counterPicks, match.championDataBySlug).slice(0, MAX_COUNTER_PICK_ROLES)
      : null,
    championOverallWinRate: riftStats?.winRate,
    ...pickPlayerRank(queuesStats, match.queue),
    playStyles: badges ? sortHighestFirst(badges, ({ type }) => type, playstyleTypeComparator) : null,
    loadingStatus: loadingStatusOf(member, match),
  });
}

/** A ranked game shows the rank of its own queue or none; any other game the most telling rank that there is. */
function pickPlayerRank(
  queuesStats: Nullable<readonly LcQueueStats[]>,
  queue: VirtualQueue | null,
): PlayerRank | null {
  const queues = isRankedMatch(queue) ? [queue] : [VirtualQueue.RANKED_SOLO, VirtualQueue.RANKED_FLEX, queue];
  // The order of `queues` decides, not that of the statistics. In an unranked game, a player with
  // a flex rank but no solo rank gets undefined for the first lookup and the flex rank from the
  // second.
  const found = queues
    .map((wanted) => queuesStats?.find(({ virtualQueue }) => virtualQueue === wanted)?.rank)
    .find(isDef);
  const rank = normalizeSummonerRank(found?.tier);
  // Rank and division come together or not at all: null spreads into the member's record as no
  // fields.
  return found && rank ? { rank, division: found.division } : null;
}

/** The tier is that for the lower ranks, where most players are. */
function championStatsOf(
  { champion, summoner }: LcTeamMember,
  championTiers: MatchContext['championTiers'],
): SummonerMatchInfo['championStats'] {
  // Beyond this point there is an object even without `riftStats`, because the tier comes from a
  // separate source, the tier list.
  if (!champion?.dynamicData) return null;
  const { winRate, pickRate, banRate } = champion.dynamicData.riftStats ?? {};
  const tiers = findBySlug(champion.slug, championTiers)?.riftTiers;
  // Both the skill level and the role have to match, so a champion played in a role for which it
  // has no such entry gets a null tier, even if it has tiers in other roles.
  const tier = tiers?.find(
    ({ skillLevel, role }) => skillLevel === 'low-elo' && role === summoner?.role,
  )?.tier;
  return omitAbsent({ winRate, pickRate, banRate, tier: tier ?? null });
}

function summonerStatsOf({ summoner }: LcTeamMember): SummonerMatchInfo['summonerStats'] {
  const { championStats, rolesStats } = summoner?.player ?? {};
  if (!championStats && !rolesStats) return undefined;
  const kda = rolesStats?.kda;
  // The two halves are summarised independently. `kda` is spread in only when the role statistics
  // have it, so otherwise the key is missing, not undefined.
  return {
    byChampion: championStats ? summarizeGames(championStats) : null,
    byRole: rolesStats
      ? { ...summarizeGames(rolesStats), ...(kda && { kda: round(calcKDA(kda.k, kda.d, kda.a), 1) }) }
      : null,
  };
}

/** Badges are asked for a champion, so they are the last thing to arrive. In some queues nothing does. */
function loadingStatusOf(
  { champion, summoner }: LcTeamMember,
  { hasStats }: MatchContext,
): SummonerInfoLoadingStatus {
  // This comes before the look at the statistics: without a champion, a member counts as picking
  // even in a queue that has none.
  if (!champion) return SummonerInfoLoadingStatus.PickingChampion;
  // An empty list of badges is truthy and counts as loaded, so a player who has earned none isn't
  // left loading.
  return summoner?.player?.badges || !hasStats
    ? SummonerInfoLoadingStatus.Loaded
    : SummonerInfoLoadingStatus.Loading;
}
