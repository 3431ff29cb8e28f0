/*
 * Checks the pure merging rules: which rank counts in a queue, which statistics belong to a rank,
 * how patches are ordered, and how picks and bans are drawn from an observed player's answer. The
 * first two are tables of input and expected result; the last builds a small answer with matching
 * tier data and merges it into a copy of the initial state.
 */
import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import { deepCopy } from '@corvantile/corv-shared/common/utils/deep-copy';
import type { LolLcObservableSummonerData } from '@corvantile/game-lol/api/dynamic/operations.generated';
import type { LcQueueRank } from '@corvantile/game-lol/live-companion/lc-player';
import { INITIAL_LC_STATE } from '@corvantile/game-lol/live-companion/lc-state';
import { expect, test } from 'vitest';
import { connectObservablePlayerData, type TierData } from './observed-player';
import { pickChampionsFilterValueBasedOnRank, pickRankForCurrentQueue } from './ranks';
import { getStatByLatestPatch } from './rate-history';

const SOLO = { virtualQueue: 'RANKED_SOLO', rank: { tier: 'MASTER', division: null } } as const;
const FLEX = { virtualQueue: 'RANKED_FLEX', rank: { tier: 'GOLD', division: '2' } } as const;

// In order: a flex game takes the flex rank; without flex statistics it falls back to solo; a
// normal game takes solo although flex is listed first; and a solo game ignores a flex rank and
// gives unranked.
test.for<[GameQueueType, (typeof SOLO | typeof FLEX)[], LcQueueRank]>([
  ['RANKED_FLEX', [SOLO, FLEX], { tier: 'gold', division: 2 }],
  ['RANKED_FLEX', [SOLO], { tier: 'master', division: null }],
  ['NORMAL_DRAFT', [FLEX, SOLO], { tier: 'master', division: null }],
  ['RANKED_SOLO', [FLEX], { tier: 'unranked', division: null }],
])('the rank that counts in %s', ([queue, stats, rank]) => {
  expect(pickRankForCurrentQueue(queue, stats)).toEqual(rank);
});

// No rank counts as unranked, hence Silver. Emerald has no entry in the table and gets the
// fallback. Diamond splits between divisions 2 and 3, and an unknown division goes with the lower
// half.
test.for<[LcQueueRank | null, string]>([
  [null, 'Silver'],
  [{ tier: 'emerald', division: 1 }, 'Gold'],
  [{ tier: 'diamond', division: 2 }, 'Diamond2Plus'],
  [{ tier: 'diamond', division: 3 }, 'Diamond'],
  [{ tier: 'diamond', division: null }, 'Diamond'],
])('the statistics for the rank %j are those of %s', ([rank, filter]) => {
  expect(pickChampionsFilterValueBasedOnRank(rank)).toBe(filter);
});

test('patches are compared as numbers', () => {
  // Each value is the index in the list, so the expected 1 means "14.10". Compared as text, "14.9"
  // would win.
  const history = ['14.9', '14.10', '13.24'].map((x, value) => ({ x, value }));
  expect([getStatByLatestPatch(history), getStatByLatestPatch([])]).toEqual([1, undefined]);
});

test("picks and bans come from each champion's most played role, and an empty list changes nothing", () => {
  const playedAs = (role: string, totalMatchCount: number, winRate?: number) => ({
    role,
    currentStats: { totalMatchCount, winRate },
  });
  // By most games, champion 1 counts as MID with 52, not as TOP with 70. Champion 3 leads with 55,
  // and champion 2 comes last because a missing win rate sorts as 0.
  const champions = [
    { id: 1, roleData: [playedAs('TOP', 10, 70), playedAs('MID', 90, 52)] },
    { id: 2, roleData: [playedAs('MID', 5)] },
    { id: 3, roleData: [playedAs('TOP', 5, 55)] },
  ];
  const player = {
    mostPlayedChampion: { items: [] },
    worstWinRateAgainstChampion: { items: [{ championId: 1 }] },
  };
  // Only the last entry fits both the role MID and the skill level, so champion 1 is rated S.
  const riftTiers = [
    { role: 'MID', skillLevel: 'high-elo', tier: 'C' },
    { role: 'TOP', skillLevel: 'low-elo', tier: 'B' },
    { role: 'MID', skillLevel: 'low-elo', tier: 'S' },
  ];
  // Champions 2 and 3 have no slug here and so find no rating.
  const tiers = { championsById: { 1: { slug: 'ulla' } }, championTiers: [{ slug: 'ulla', riftTiers }] };
  const state = deepCopy(INITIAL_LC_STATE);
  Object.assign(state.player, { role: 'MID', pocketPick: [{ championId: 9 }] });

  // An answer with neither a player nor a champion list gives null.
  expect(connectObservablePlayerData(state, { lol: {} }, {}, 'MID')).toBeNull();
  const answer = { lol: { player, championsList: { champions } } } as unknown as LolLcObservableSummonerData;
  expect(
    connectObservablePlayerData(state, answer, tiers as unknown as TierData, 'MID')?.player,
  ).toMatchObject({
    gameBan: [{ championId: 3, tier: null }, { championId: 1 }, { championId: 2 }],
    roleBan: [{ championId: 1 }, { championId: 2 }],
    poorPerformanceBan: [{ championId: 1, tier: 'S', winRate: 52 }],
    pocketPick: [{ championId: 9 }],
  });
});
