/*
 * Passes two members and two live records through one call, and checks which record each member
 * gets and what fills the gaps when none fits.
 */
import { expect, test } from 'vitest';
import { lcChampion, lcSummoner } from '../live-companion/lc-team.fixture';
import { mapPlayersInfo } from './players-info';

test('members are joined with the running game by their champions', () => {
  const members = [
    { summoner: lcSummoner(), champion: lcChampion({ slug: 'Karma' }) },
    { summoner: lcSummoner({ teamKind: 'enemy', role: 'TOP' }) },
  ];
  // 1 × 2600 + 2 × 50 makes the expected net worth of 2700.
  const items = [
    { count: 1, totalCost: 2600 },
    { count: 2, totalCost: 50 },
  ];
  // The first record must go to nobody: a member without a champion has an undefined slug, which
  // differs from the empty one, so its level is 1 and not 18.
  const players = [
    { championSlug: '', level: 18 },
    { championSlug: 'karma', level: 9, teamSide: 'CHAOS', position: null, items },
  ];

  expect(mapPlayersInfo(members, { players })).toMatchObject([
    {
      orderIndex: 0,
      championSlug: 'Karma',
      riotId: 'Night Owl#EUW',
      level: 9,
      team: 'BLUE',
      teamSide: 'CHAOS',
      position: 'MID',
      netWorth: 2700,
    },
    {
      orderIndex: 1,
      championSlug: '',
      level: 1,
      team: 'RED',
      teamSide: 'ORDER',
      position: 'TOP',
      items: [],
      netWorth: 0,
      scores: { kills: 0 },
    },
  ]);
});
