/*
 * Merges the statistics of team members and of their champions into the live companion's state, in
 * place. For Rift games the answer is split in two: the player's figures go to the member it was
 * asked for, the champion's figures to every member of that team with the same champion. For ARAM
 * the figures belong to the champion alone, so they go to the allies, to the bench and into a
 * cache, from which `provideSummonerChampionAramStats` gives them to a member who takes the
 * champion later.
 */
import { LiveCompanionGamePhase } from '@corvantile/corv-shared/common-lol-tft/types/live-companion.types';
import type { VirtualQueue } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type {
  LolLcAramTeamSummonerDynamicData,
  LolLcTeamSummonerDynamicData,
} from '@corvantile/game-lol/api/dynamic/operations.generated';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import type {
  LcAramStats,
  LcChampionDynamicData,
  LcRiftStats,
  LcSummonerStats,
  LcTeamMember,
} from '@corvantile/game-lol/live-companion/lc-team';
import { getLogger, LolLoggingCategory } from '../../logging';
import {
  getTeamMemberByChampionSlug,
  getTeamMemberByRiotId,
  isSameSlug,
  teamOf,
} from '../conversion/member-lookups';
import type { LcTeamMemberInfo } from '../conversion/team-members';
import { getStatByLatestPatch, getStatByPatch, getStatsLatestPatch } from './rate-history';

const logger = getLogger(LolLoggingCategory.LolLiveCompanionService);

const COUNTER_PICKS = 5;

type Answer = NonNullable<LolLcTeamSummonerDynamicData['lol']>;

/** By champion slug. In ARAM champions pass between the players and the bench, and their figures go with them. */
export type AramCache = Map<string, LcAramStats>;

/** The member is looked up anew: the teams may have changed while the request was under way. */
export function connectPlayersDynamicData(
  state: LcState,
  queue: VirtualQueue,
  info: LcTeamMemberInfo,
  response: LolLcTeamSummonerDynamicData | null,
): LcState {
  const answer = response?.lol;
  // The state comes back even without an answer, where `connectAramDynamicData` returns null.
  if (!answer) return state;
  const team = teamOf(state, info.teamKind);
  const byRiotId = getTeamMemberByRiotId(team, info.riotId);
  const isLive = state.gamePhase === LiveCompanionGamePhase.LIVE;

  if (!byRiotId && isLive) logger.warn('cant find summoner by riotId. searching by champion', info);
  // The champion is the second choice because several members may have the same one. Outside the
  // live phase the fallback goes unlogged.
  const member = byRiotId ?? getTeamMemberByChampionSlug(team, info.championSlug);
  if (member?.summoner && answer.player)
    member.summoner.player = summonerStatsOf(member, info, answer.player, queue);
  else if (isLive) logger.warn('not enough summoner data', info);

  // Runs even if the member was not found, since these figures depend on the champion only. An
  // answer without counter picks fills in missing figures but does not replace those that already
  // have a patch.
  for (const data of dynamicDataOf(team, info.championSlug)) {
    if (answer.championsList) data.counterPicks = mapChampionCounterPicks(answer.championsList);
    // With the counter picks come the figures at the player's rank, and without them those of all ranks.
    if (answer.riftStats && (answer.championsList || !data.riftStats?.patch))
      data.riftStats = riftStatsOf(answer.riftStats);
  }
  return state;
}

/** Several players may want, and in some modes play, the same champion. */
function dynamicDataOf(team: readonly LcTeamMember[], slug: string | undefined): LcChampionDynamicData[] {
  return team.flatMap(({ champion }) =>
    champion && isSameSlug(champion.slug, slug) ? (champion.dynamicData ??= {}) : [],
  );
}

/** Leaves out the figures for a champion or a role that the player has given up since. */
function summonerStatsOf(
  { summoner, champion }: LcTeamMember,
  { championSlug, role }: LcTeamMemberInfo,
  player: NonNullable<Answer['player']>,
  queue: VirtualQueue,
): LcSummonerStats {
  // A question asked without a champion still fits only while the member has none.
  const isOfChampion = championSlug ? isSameSlug(champion?.slug, championSlug) : !champion;
  const isOfRole = role === summoner?.role;
  // Badges need the same champion and role, the champion's figures only the champion, the role's
  // only the role. Queue statistics depend on neither, so the earlier ones stay if the answer has
  // none. For badges, an empty list means that the question still fits but brought none, and null
  // that it no longer fits.
  return {
    badges: isOfChampion && isOfRole ? (player.badges?.items ?? []) : null,
    championStats: (isOfChampion && player.championsMatchups?.items?.[0]) || null,
    queuesStats: player.queuesStats?.items ?? summoner?.player?.queuesStats,
    rolesStats: isOfRole ? player.rolesStats?.roles?.find((one) => one.queue === queue) : null,
  };
}

/**
 * Reads only the first champion of the list and joins the options of all its roles in their order
 * before cutting to five.
 */
function mapChampionCounterPicks({ champions }: NonNullable<Answer['championsList']>) {
  return champions?.[0]?.roleData
    ?.flatMap(({ champion }) => champion?.countersOptions?.options ?? [])
    .slice(0, COUNTER_PICKS);
}

function riftStatsOf(answer: Answer['riftStats']): LcRiftStats {
  const { winRateHistory, pickRateHistory, banRateHistory } = answer?.stats ?? {};
  // The win rates decide the patch and all three figures are read at it, so they never mix
  // patches. If the win rates reach 14.10 and the ban rates end at 14.9, the ban rate is
  // undefined. Without a patch, a later answer may still fill the figures in.
  const patch = getStatsLatestPatch(winRateHistory)?.x;
  return {
    patch,
    winRate: getStatByPatch(winRateHistory, patch),
    pickRate: getStatByPatch(pickRateHistory, patch),
    banRate: getStatByPatch(banRateHistory, patch),
  };
}

export function connectAramDynamicData(
  state: LcState,
  cache: AramCache,
  slug: string,
  response: LolLcAramTeamSummonerDynamicData | null,
): LcState | null {
  const stats = response?.lol?.champion?.stats;
  if (!stats) return null;
  const aramStats = {
    tier: stats.tier,
    winRate: getStatByLatestPatch(stats.winRateHistory),
    keepRate: getStatByLatestPatch(stats.keepRateHistory),
  };
  // Cached even if nobody holds the champion now. The cache, the allies and the bench share this
  // one object, so a change to it would show in all of them.
  cache.set(slug, aramStats);
  for (const data of dynamicDataOf(state.alliesTeam, slug)) data.aramStats = aramStats;
  const benched = state.benchChampions?.find(({ championSlug }) => isSameSlug(championSlug, slug));
  if (benched) benched.aramStats = aramStats;
  return state;
}

/**
 * Leaves the member as it is when it has no champion or the cache has nothing for that slug.
 */
export function provideSummonerChampionAramStats({ champion }: LcTeamMember, cache: AramCache): void {
  const aramStats = champion && cache.get(champion.slug);
  if (aramStats) (champion.dynamicData ??= {}).aramStats = aramStats;
}
