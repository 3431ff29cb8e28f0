/*
 * Merges the answer about the observed player into the live companion's state, in place. When the
 * answer has a champion list, it is first turned into a tier list with one entry per champion,
 * taken from its most played role and rated from the static data. The picks and bans are then
 * drawn from that list and from the player's own records. The remaining sections are copied over
 * one by one if present, and the result is null when the answer has neither a player nor a
 * champion list.
 */
import { TierLevel } from '@corvantile/corv-shared/common/types/globalTypes';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { dictByKey, firstNItems } from '@corvantile/corv-shared/common/utils/list';
import { published } from '@corvantile/framework/bridge/published';
import type { Rolename } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type {
  ChampionMatchupsFragment,
  LolLcObservableSummonerData,
} from '@corvantile/game-lol/api/dynamic/operations.generated';
import type { LcTierListFragment } from '@corvantile/game-lol/api/static/operations.generated';
import type { LcPlayer, LcTierListChampion } from '@corvantile/game-lol/live-companion/lc-player';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import type { EntryOf } from '@corvantile/game-lol/rules/content';
import type { ChampionsById } from '../conversion/team-members';
import { pickRankForCurrentQueue } from './ranks';

const SUGGESTIONS = 5;
/** Our editors rate each champion twice; this is the rating for the great majority of players. */
const SKILL_LEVEL = 'low-elo';

type Answer = NonNullable<LolLcObservableSummonerData['lol']>;
/**
 * Partial because a question asks for some sections only, which also lets `{}` stand for a missing
 * player.
 */
type PlayerAnswer = Partial<NonNullable<Answer['player']>>;
type ChampionAnswer = EntryOf<Answer['championsList'], 'champions'>;

/** The parts of the static data that say how our editors rate the champions. */
export interface TierData {
  championsById?: ChampionsById;
  championTiers?: Nullable<readonly EntryOf<LcTierListFragment, 'championTiers'>['flatData'][]>;
  tierList?: Nullable<EntryOf<LcTierListFragment, 'tierList'>['flatData']>;
}

/**
 * An answer holds only the sections that were asked for; the others stay as they are, and so does the advice for the
 * player's role if the question was about another.
 */
export function connectObservablePlayerData(
  state: LcState,
  response: LolLcObservableSummonerData | null,
  tiers: TierData,
  role: Rolename | null,
): LcState | null {
  const { player: ofPlayer, championsList } = response?.lol ?? {};
  if (!ofPlayer && !championsList) return null;
  // A champion list can come without a player. The personal picks then stay, while the bans are
  // still renewed.
  const answer: PlayerAnswer = ofPlayer ?? {};
  const { player } = state;
  // Compares the role that was asked about with the present one, which may have changed since. Two
  // nulls count as equal.
  const isOfRole = role === player.role;
  if (championsList)
    connectPickAndBansData(player, answer, mapChampionsWinRateTireList(championsList, tiers), isOfRole);
  if (isOfRole && answer.skillToFocus?.data) player.skillToFocus = answer.skillToFocus.data;
  if (answer.matchesHistory) player.matchesHistory = published(answer.matchesHistory);
  if (answer.challenges) player.activeChallenges = answer.challenges;
  if (answer.recommendedChallenges) player.recommendedChallenges = answer.recommendedChallenges;
  if (answer.queuesStats?.items)
    player.queueRank = pickRankForCurrentQueue(state.queueType, answer.queuesStats.items);
  return state;
}

/**
 * A null role finds nothing, even if an entry has no role either.
 */
export function getMetaChampionByRole({ tierList }: TierData, role: Rolename | null): string | null {
  return tierList?.riftInfographics?.find((entry) => role && entry.role === role)?.championSlug ?? null;
}

function connectPickAndBansData(
  player: LcPlayer,
  answer: PlayerAnswer,
  tierList: LcTierListChampion[] | null,
  isOfRole: boolean,
) {
  // Highest win rate first, with a missing one counted as 0. The sort has to come before the bans
  // are cut, since they take the first entries. It works in place on the array that
  // `mapChampionsWinRateTireList` has just built.
  tierList?.sort((a, b) => (b.winRate ?? 0) - (a.winRate ?? 0));
  const entryOf = (record: ChampionMatchupsFragment) =>
    tierList?.find(({ championId }) => championId === record.championId);
  const withTier = (record: ChampionMatchupsFragment) => ({ ...record, tier: entryOf(record)?.tier });
  const withRates = (record: ChampionMatchupsFragment) => {
    const { tier, winRate, pickRate } = entryOf(record) ?? {};
    return { ...record, tier, winRate, pickRate };
  };
  // Null for a question about another role, so that each `??` below keeps the earlier value.
  const best = (list: PlayerAnswer['metaPick']) => (isOfRole ? firstNItems(list?.items, SUGGESTIONS) : null);

  // Only the first suggestion is kept here, where the lists below keep up to five.
  player.metaPick = best(answer.metaPick)?.map(withTier)[0] ?? player.metaPick;
  player.pocketPick = best(answer.mostPlayedChampion)?.map(withTier) ?? player.pocketPick;
  player.performancePick = best(answer.bestWinRateChampion)?.map(withTier) ?? player.performancePick;
  player.poorPerformanceBan =
    best(answer.worstWinRateAgainstChampion)?.map(withRates) ?? player.poorPerformanceBan;
  // Uses the player's present role and the champion list alone, so the role bans are renewed even
  // if the question was about another role. Without a role the list is empty.
  const ofRole = tierList?.filter(({ role }) => player.role && role === player.role);
  player.roleBan = firstNItems(ofRole, SUGGESTIONS);
  player.gameBan = firstNItems(tierList, SUGGESTIONS);
  // The whole list, still by win rate, not only the first five.
  player.tierListStats = tierList && published(tierList);
}

function mapChampionsWinRateTireList(
  { champions }: NonNullable<Answer['championsList']>,
  { championTiers, championsById }: TierData,
): LcTierListChampion[] | null {
  const tiersBySlug = dictByKey(championTiers, 'slug');
  const toEntry = (champion: ChampionAnswer): LcTierListChampion => {
    const { role, currentStats } = mostPlayedRoleOf(champion) ?? {};
    const { winRate, pickRate, banRate } = currentStats ?? {};
    // Goes from the champion's id to its slug, from the slug to its ratings, and there to the
    // entry for the role and skill level. A gap at any step leaves the champion without a rating
    // but still in the list.
    const rating = tiersBySlug[championsById?.[champion.id]?.slug ?? '']?.riftTiers?.find(
      (entry) => entry.role === role && entry.skillLevel === SKILL_LEVEL,
    );
    const tier = validateStrEnumValue(TierLevel, rating?.tier);
    return { championId: champion.id, role, winRate, pickRate, banRate, tier };
  };
  return champions?.map(toEntry) ?? null;
}

function mostPlayedRoleOf({ roleData }: ChampionAnswer) {
  // Sorts a copy, so the answer keeps its order. A missing count is 0, the first of equals wins,
  // and without roles the result is undefined, which the caller replaces with `{}`.
  return roleData?.toSorted(
    (a, b) => (b.currentStats?.totalMatchCount ?? 0) - (a.currentStats?.totalMatchCount ?? 0),
  )[0];
}
