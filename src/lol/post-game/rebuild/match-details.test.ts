/*
 * Feeds small end screens to mapMatchDetailsData and compares parts of the record that comes out.
 * All tests share one context of five live players, and matchOf lets each replace only the fields
 * it is about. The cases cover how a player is found again, where objectives and figures come
 * from, how lane and role are chosen, and when there is no record at all.
 */
import { livePlayer } from '@corvantile/game-lol/live-data/live-game-state.fixture';
import type { EndOfGamePlayer } from '@corvantile/game-lol/post-game/end-of-game-stats';
import { expect, test } from 'vitest';
import { endOfGameBlock, endOfGamePlayer } from '../post-game.fixture';
import { mapMatchDetailsData, type MatchContext } from './match-details';

/**
 * Each player's id in the record is orderIndex plus one. The two bots share name and champion and
 * differ by side, "Ann " ends in a blank that must be kept, and Ahri has no Riot ID, so only her
 * champion can identify her.
 */
const CONTEXT: MatchContext = {
  players: [
    livePlayer('Amumu bot', { orderIndex: 0, championName: 'amumu', teamSide: 'ORDER' }),
    livePlayer('Amumu bot', {
      orderIndex: 1,
      championName: 'amumu',
      teamSide: 'CHAOS',
      riotId: 'Amumu bot#2',
    }),
    livePlayer('Ann ', { orderIndex: 2 }),
    livePlayer('Bob', { orderIndex: 3 }),
    livePlayer('Ahri', { orderIndex: 4, championName: 'ahri', teamSide: 'ORDER', riotId: '' }),
  ],
  playersLiveStats: {},
  summonerRegion: 'EUW',
  queueId: 420,
  queueType: 'RANKED_SOLO',
  beganAt: 5000,
};

const matchOf = (teams: EndOfGamePlayer[][], context: Partial<MatchContext> = {}) =>
  mapMatchDetailsData(endOfGameBlock(7, ...teams), { ...CONTEXT, ...context });

// The number is the expected participantId. The bot with team 200 is narrowed from two Amumus to
// the one on CHAOS, whose index 1 gives 2. Ahri is on ORDER although her team is 200, but as the
// only one of her champion she is taken without a look at the side: index 4 gives 5.
test.for<[string, EndOfGamePlayer, number, string]>([
  ['by the two parts of the name', endOfGamePlayer('Ann '), 3, 'Ann #EUW'],
  ['by the whole Riot ID', endOfGamePlayer('', { riotId: 'Bob#EUW' }), 4, 'Bob#EUW'],
  [
    'by champion and side, as a bot',
    endOfGamePlayer('', { summonerName: 'Amumu', championName: 'Amumu', teamId: 200 }),
    2,
    'Amumu',
  ],
  [
    'by champion alone in Arena, where the sides differ',
    endOfGamePlayer('Hidden', { championName: 'Ahri', teamId: 200 }),
    5,
    'Hidden#EUW',
  ],
  ['nowhere, and gets the first id', endOfGamePlayer('Stranger'), 1, 'Stranger#EUW'],
])('a player of the end screen is found %s', ([, player, participantId, riotId]) => {
  expect(matchOf([[player]])).toMatchObject({
    participantIdentities: [{ participantId, player: { riotId, platformId: 'EUW1' } }],
    participants: [{ participantId, stats: { participantId } }],
  });
});

test.for([
  ['OCE', 'OC1'],
  ['ME', 'ME1'],
  ['PH', 'PH2'],
  ['TH', 'TH2'],
])('a match played on %s is one of platform %s', ([summonerRegion, platformId]) => {
  // An end screen without teams will do, since the platform follows from the region alone.
  expect(matchOf([], { summonerRegion })).toMatchObject({ platformId });
});

test('objectives are credited under the names that the events use, and an assist earns the team nothing', () => {
  // Ann is listed by her bare name and Bob by his Riot ID, and both must be found: 2 and 1 make 3
  // dragons. The minion is no player, so its first tower counts for neither team.
  const playersLiveStats = {
    'Ann ': { dragonKills: 2, firstDargonKill: true, firstTowerAssist: true },
    'Bob#EUW': { dragonKills: 1, riftHeraldKills: 1 },
    Minion_T100: { firstTowerKill: true },
  } as const;
  const match = matchOf([[endOfGamePlayer('Ann '), endOfGamePlayer('Bob')], [endOfGamePlayer('Stranger')]], {
    playersLiveStats,
  });
  expect(match?.teams).toMatchObject([
    {
      win: 'Win',
      bans: [],
      towerKills: 3,
      dragonKills: 3,
      riftHeraldKills: 1,
      baronKills: 0,
      firstDargon: true,
      firstTower: false,
    },
    { win: 'Fail', dragonKills: 0, firstDargon: false },
  ]);
  // The assist stays with Ann herself, though her team gets no first tower for it.
  expect(match?.participants.map(({ stats }) => stats.firstTowerAssist)).toEqual([true, false, false]);
});

test('figures take the names of the match history, and those that the end screen lacks stay away', () => {
  // PERK3_VAR2 must become perk3Var2, and the numbers 0 and 1 must turn into booleans for a win
  // and a surrender.
  const stats = { CHAMPIONS_KILLED: 4, PERK3: 8451, PERK3_VAR2: 9, WIN: 0, GAME_ENDED_IN_SURRENDER: 1 };
  const mapped = matchOf([[endOfGamePlayer('Bob', { stats, items: [1055, 0] })]])?.participants[0]?.stats;
  expect(mapped).toMatchObject({
    kills: 4,
    perk3: 8451,
    perk3Var2: 9,
    item0: 1055,
    item1: 0,
    win: false,
    gameEndedInSurrender: true,
    pentaKills: 0,
  });
  // Two items were given, so there is no third slot, whereas the empty second one is kept as 0.
  // Missing deaths are left out, unlike pentaKills, which is 0 when untold.
  expect(mapped).not.toHaveProperty('item2');
  expect(mapped).not.toHaveProperty('deaths');
});

test("an end screen with the match history's names tells as much, and of an early surrender who gave up", () => {
  const stats = { pentaKills: 1, goldSpent: 900, firstBloodKill: 1, gameEndedInSurrender: 1, kills: 4 };
  const arena = { PLAYER_SUBTEAM: 3, PLAYER_SUBTEAM_PLACEMENT: 2, PLAYER_AUGMENT_6: 302 };
  const block = endOfGameBlock(
    7,
    [endOfGamePlayer('Ann ', { stats })],
    [endOfGamePlayer('Bob', { stats: arena })],
  );
  // The block tells of an early surrender by the player's own team, which the next line makes the
  // second one. So the game's flag holds for both players, the team's flag for Bob alone.
  Object.assign(block, { gameEndedInEarlySurrender: true, teamEarlySurrendered: true });
  // The team's own firstBloodKill of 5 must not count: first blood follows from the players, and
  // only Ann has it. The new stats replace those of the fixture, so the towers are 2 and not 3.
  Object.assign(block.teams[1]!, { isPlayerTeam: true, stats: { turretKills: 2, firstBloodKill: 5 } });
  expect(mapMatchDetailsData(block, CONTEXT)).toMatchObject({
    participants: [
      {
        stats: {
          ...{ pentaKills: 1, goldSpent: 900, kills: 4, firstBloodKill: true, gameEndedInSurrender: true },
          ...{ gameEndedInEarlySurrender: true, teamEarlySurrendered: false },
        },
      },
      {
        stats: {
          ...{ playerSubteamId: 3, subteamPlacement: 2, playerAugment6: 302, firstBloodKill: false },
          ...{ gameEndedInEarlySurrender: true, teamEarlySurrendered: true },
        },
      },
    ],
    teams: [{ firstBlood: true }, { firstBlood: false, towerKills: 2 }],
  });
});

// A selected position wins over the detected one unless it is NONE or empty. A word that is no
// known position, such as AFK, gives neither lane nor role, and ARAM overrides the lane but leaves
// the role.
test.for([
  ['UTILITY', 'TOP', 'RANKED_SOLO', 'BOTTOM', 'DUO_SUPPORT'],
  ['NONE', 'JUNGLE', 'RANKED_SOLO', 'JUNGLE', 'NONE'],
  ['', 'AFK', 'RANKED_SOLO', undefined, undefined],
  ['UTILITY', '', 'ARAM', 'NONE', 'DUO_SUPPORT'],
] as const)('selected "%s" and seen as "%s" in %s gives lane %s and role %s', (row) => {
  const [selectedPosition, detectedTeamPosition, queueType, lane, role] = row;
  const match = matchOf([[endOfGamePlayer('Bob', { selectedPosition, detectedTeamPosition })]], {
    queueType,
  });
  expect(match?.participants[0]?.timeline).toMatchObject({ lane, role });
});

// Each row spoils one field of a context that is otherwise complete. The region must be in
// capitals, and a queue id of 0 counts as none.
test.for([{ summonerRegion: 'euw' }, { queueId: 0 }, { queueType: null }])('no record with %o', (context) => {
  expect(matchOf([], context)).toBeNull();
});
