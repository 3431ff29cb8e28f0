/*
 * Checks the rules that turn the live companion's and the game's state into widget data: which
 * widgets a queue offers, the tracker's figures with their tier and role, the scoreboard's records
 * and sums, and the general match data. The fixtures fill in whatever a case leaves out, so some
 * expectations rest on their defaults, such as the Riot ID that the user's member and live player
 * share. The scoreboard cases first join members and players with `makePlayersInfo`, then read the
 * result as team sums, by key or through `findPlayerInfo`.
 */
import { expect, it } from 'vitest';
import { INITIAL_LC_STATE, type LcState } from '../live-companion/lc-state';
import type { LcTeamMember } from '../live-companion/lc-team';
import { lcChampion, lcSummoner } from '../live-companion/lc-team.fixture';
import type { LivePlayerItem } from '../live-data/live-game-state';
import { livePlayer, liveState } from '../live-data/live-game-state.fixture';
import { sparse } from '../rules/content.fixture';
import type { LcTeamKind } from '../types/game-flow';
import { makeGeneralMatchData } from './general-match-data';
import { findPlayerInfo, mirroredAllyKey } from './players-info';
import { makePlayersInfo, makeSummonerMatchData, makeTeamsNetWorth } from './scoreboard';
import {
  definePerformanceTrackersSummonerRole,
  definePerformanceTrackersSummonerTier,
  makePerformanceTrackersData,
} from './tracker-figures';
import { isWidgetAvailableForQueue } from './widget-availability';
import { WidgetName } from './widgets';

/**
 * An inventory with a single entry, whose worth is cost times count: `worth(50, 3)` adds 150.
 */
const worth = (totalCost: number, count = 1): LivePlayerItem[] => [sparse({ totalCost, count })];

/**
 * The player's fields are merged last, so a `player` inside `more` would have no effect.
 */
function stateWith(player: Partial<LcState['player']>, more: Partial<LcState> = {}): LcState {
  return { ...INITIAL_LC_STATE, ...more, player: { ...INITIAL_LC_STATE.player, ...player } };
}

/**
 * In the order of `WidgetName`'s values, because the test compares the filtered list element by
 * element. The Mayhem widget is here since it is exclusive to other queues.
 */
const NOT_IN_ARAM = ['jungle-timers', 'performance-tracker', 'player-overview', 'mayhem-augments-tiers'];
const NOT_IN_MAYHEM = [
  ...['game-overview', 'jungle-timers', 'performance-tracker', 'player-overview'],
  'arena-augments-pick-rates',
];

// The last four rows expect every widget to be missing: 0 and undefined count as no queue, the
// other two as unsupported ones.
it.each<readonly [number | undefined, string[]]>([
  [420, ['mayhem-augments-tiers']],
  [-1, ['mayhem-augments-tiers']],
  [450, NOT_IN_ARAM],
  [720, NOT_IN_ARAM],
  [2400, NOT_IN_MAYHEM],
  [3270, NOT_IN_MAYHEM],
  [3140, ['mayhem-augments-tiers']],
  ...[0, 1840, 1100, undefined].map((queueId) => [queueId, Object.values(WidgetName)] as const),
])('queue %s lacks its widgets', (queueId, lacking) => {
  expect(Object.values(WidgetName).filter((widget) => !isWidgetAvailableForQueue(widget, queueId))).toEqual(
    lacking,
  );
});

it("sets the player's rounded figures beside the tier's", () => {
  // At 600 s the divisor is 10 minutes: 73 creeps give 7.3, and a ward score of 7.5 gives 0.75,
  // rounded to 0.8. KDA is (2 + 3) / 3, so 1.7, beside a goal of (5 + 6) / 4, so 2.8.
  const me = livePlayer(
    'Night Owl',
    { items: worth(5000) },
    { kills: 2, assists: 3, deaths: 3, wardScore: 7.5 },
  );
  // Kill participation is (2 + 3) of the team's 2 + 8 kills, so 50 percent; the foe's 9 must not
  // count. Both stand before the user in the list, who is therefore found by Riot ID and not by
  // position.
  const others = [livePlayer('Ally', {}, { kills: 8 }), livePlayer('Foe', { team: 'RED' }, { kills: 9 })];
  const live = liveState(600, { players: [...others, me], activePlayerStats: { cs: 73 } });
  // The ward goal of 0 comes out as null, and the fraction 0.55 as 55 percent.
  const goals = { csm: 6.66, gpm: 401.5, wpm: 0, kp: 0.55, kda: { kills: 5, deaths: 4, assists: 6 } };
  const trackers = makePerformanceTrackersData('RANKED_SOLO', live, goals, { KDA: true });
  expect(
    trackers.map(({ order, slug, value, goalValue, isVisible }) => [
      order,
      slug,
      value,
      goalValue,
      isVisible,
    ]),
  ).toEqual([
    [0, 'CREEP_SCORE_PER_MINUTE', 7.3, 6.7, false],
    [1, 'GOLD_PER_MINUTE', 460, 402, false],
    [2, 'KDA', 1.7, 2.8, true],
    [3, 'KILL_PARTICIPATION', 50, 55, false],
    [4, 'WARDS_PER_MINUTE', 0.8, null, false],
  ]);
});

// An empty provider score falls through to the player's own 80 creeps, which over 10 minutes make
// 8.
it("without a provider, the game's own creep score counts", () => {
  const me = livePlayer('Night Owl', {}, { creepScore: 80 });
  const [creeps] = makePerformanceTrackersData('RANKED_SOLO', liveState(600, { players: [me] }), null, null);
  expect(creeps?.value).toBe(8);
});

// The limit itself belongs to the comparison: 185 is already active. Figures of 0 turn into null
// at either time.
it.each([
  [184.9, false],
  [185, true],
])('at %d s, a player who has done nothing has no figures', (time, isComparisonActive) => {
  for (const tracker of makePerformanceTrackersData('RANKED_SOLO', liveState(time), null, null))
    expect(tracker).toMatchObject({ value: null, goalValue: null, isComparisonActive });
});

// A chosen tier beats the user's rank. The rank arrives in lower case and is raised before it is
// validated; "unranked" passes that validation, so it has to be excluded separately to end at
// silver.
it.each([
  ['IRON', 'gold', 'IRON'],
  [null, 'gold', 'GOLD'],
  [null, 'unranked', 'SILVER'],
  [null, undefined, 'SILVER'],
] as const)('with %s chosen and the rank %s, compares with %s', (selected, tier, compared) => {
  const state = stateWith({ queueRank: tier ? { tier, division: 1 } : null });
  expect(definePerformanceTrackersSummonerTier(selected, state)).toBe(compared);
});

it.each([
  ['TOP', [4, 11], 'TOP'],
  [null, [4, 11], 'JUNGLE'],
  [null, [4, 14], null],
] as const)('in the role %s with the spells %j, compares with %s', (role, spells, compared) => {
  // The other ally carries spell 11 in each row, so the last row gives null only if the user's own
  // entry is looked up by Riot ID.
  const alliesTeam = [
    { summoner: lcSummoner({ riotId: 'Ally#EUW', spells: [11, 4] }) },
    { summoner: lcSummoner({ spells: [...spells] }) },
  ];
  expect(
    definePerformanceTrackersSummonerRole(stateWith({ role, riotId: 'Night Owl#EUW' }, { alliesTeam })),
  ).toBe(compared);
});

// The mirrored enemy counts although no member bears that name, because the champion is known:
// 3000 + 20 makes 3020. Lux is on no team, so her 400 is left out.
it("sums each team's items, of the players whom the live companion knows", () => {
  const players = [
    livePlayer('Night Owl', { items: worth(50, 3) }),
    livePlayer('Foe', { championSlug: 'zed', team: 'RED', items: worth(3000) }),
    livePlayer('Mirror', { team: 'RED', items: worth(20) }),
    livePlayer('Stranger', { championSlug: 'lux', team: 'RED', items: worth(400) }),
  ];
  // Members without summoners will do here: the sums take only the keys from these records, and
  // each player's team and items from the game.
  const playersInfo = makePlayersInfo(
    [{ champion: lcChampion() }],
    [{ champion: lcChampion({ slug: 'zed' }) }],
    { players },
  );
  expect(makeTeamsNetWorth(players, playersInfo)).toEqual({ BLUE: 150, RED: 3020 });
});

it('keeps two records apart when both teams have the same champion', () => {
  // The enemy comes first, so taking the first player on the champion would give the ally the
  // wrong items. The Riot IDs prevent that.
  const players = [
    livePlayer('Mirror', { team: 'RED', items: worth(3000) }),
    livePlayer('Night Owl', { items: worth(500) }),
  ];
  const champion = lcChampion();
  const playersInfo = makePlayersInfo(
    [{ champion, summoner: lcSummoner() }],
    [{ champion, summoner: lcSummoner({ teamKind: 'enemy', riotId: 'Mirror#EUW', gameName: 'Mirror' }) }],
    { players },
  );
  expect(playersInfo).toMatchObject({
    [champion.slug]: { gameName: 'Mirror', team: 'RED', netWorth: 3000 },
    [mirroredAllyKey(champion.slug)]: { gameName: 'Night Owl', team: 'BLUE', netWorth: 500 },
  });
});

it('tells the members of a team apart who all have the same champion', () => {
  const champion = lcChampion();
  const [blue, red] = [
    ['A', 'B', 'C'],
    ['D', 'E', 'F'],
  ] as const;
  const membersOf = (names: readonly string[], teamKind: LcTeamKind) =>
    names.map((name) => ({
      champion,
      summoner: lcSummoner({ teamKind, riotId: `${name}#EUW`, gameName: name }),
    }));
  const [allies, enemies] = [membersOf(blue, 'ally'), membersOf(red, 'enemy')];
  // The red team is listed first, so D, E and F own 100 to 300, and A, B and C own 400 to 600.
  const players = [...red, ...blue].map((name, index) =>
    livePlayer(name, { team: index < 3 ? 'RED' : 'BLUE', items: worth(100 * (index + 1)) }),
  );
  const playersInfo = makePlayersInfo(allies, enemies, { players });
  const worthOf = (isAlly: boolean) => (member: LcTeamMember) =>
    findPlayerInfo(playersInfo, makeSummonerMatchData(member), isAlly)?.netWorth;
  expect([allies.map(worthOf(true)), enemies.map(worthOf(false))]).toEqual([
    [400, 500, 600],
    [100, 200, 300],
  ]);
  // One enemy is under the plain slug, one ally under the mirrored key, and the other four under
  // slug and order index. Fewer records would mean that members had overwritten each other.
  expect(Object.values(playersInfo)).toHaveLength(6);
});

it('describes the match as far as it is known', () => {
  // The last enemy has no summoner and hence no role, so the role map leaves that champion out,
  // while it keeps a role of UNKNOWN.
  const enemiesTeam = [
    { summoner: lcSummoner({ role: 'UNKNOWN' }), champion: lcChampion({ slug: 'lux' }) },
    { summoner: lcSummoner({ role: 'MID' }), champion: lcChampion({ slug: 'zed' }) },
    { champion: lcChampion() },
  ];
  // Advice that matches the opponent but is empty must arrive as null.
  const playingAgainst = [{ champion: 'ahri', vsChampion: 'zed', matchups: [], championWinLaneAdvices: [] }];
  const state = stateWith({ role: 'MID', playingAgainst }, { enemiesTeam });
  const data = makeGeneralMatchData(state, { championsBySlugDict: null, championTiers: null });
  expect(data).toMatchObject({
    currentPlayerRoleOpponent: enemiesTeam[1],
    enemiesSummonersMatchInfo: null,
    matchupTipsByEnemyChampionAndRole: null,
    winLaneAdvicesByEnemyChampionAndRole: null,
  });
  expect(data.enemyTeamRoleByChampionSlugMap).toEqual({ lux: 'UNKNOWN', zed: 'MID' });
});
