/*
 * Runs the post-game mappers against one small match and checks the joined results. The fixture
 * has a winning blue team of two and a losing red team of one, whose champion is deliberately not
 * in the lookup. Most expectations use toMatchObject, which ignores extra object keys but still
 * compares the length of arrays. An expected empty list or a list of two therefore also proves
 * that nothing else got through.
 */
import { expect, it } from 'vitest';
import type { MatchHighlightsFragment, PostGameMatchFragment } from '../../api/dynamic/operations.generated';
import type { VideoHighlightItem } from '../../highlights/video-item';
import { sparse } from '../../rules/content.fixture';
import { connectBuildItems } from './build-items';
import { mapDamageReceivedData, mapIncomeStatsData } from './charts';
import type { PostGameParticipant } from './match-record';
import { mapMatchupDetails } from './matchup-table';
import { mapMatchHighlights } from './player-highlights';
import { mapMatchTeamGeneralStats } from './team-stats';
import { connectMatchVideoHighlights } from './video-highlights';

/**
 * Champion 1 is the only one known, so ids 99 and -1 below stand for failed lookups.
 */
const championsById = { 1: { slug: 'annie', name: 'Annie' } };
/**
 * Item 2 alone is prismatic, which the ordering test depends on.
 */
const itemsById = { 1: { riotId: 1, name: 'Boots' }, 2: { riotId: 2, name: 'Crown', type: ['prismatic'] } };

/**
 * Defaults put a player on the blue team with a known champion; `more` is spread last and so
 * overrides them.
 */
const player = (gameName: string, more: Partial<PostGameParticipant>) =>
  sparse<PostGameParticipant>({
    gameName,
    tagLine: 'EUW',
    championId: 1,
    team: 'BLUE',
    gold: 100,
    cs: 10,
    kda: sparse({ k: 1, d: 2, a: 3 }),
    ...more,
  });

/**
 * Mid is listed before Top so that a role sort visibly changes the order.
 */
const match = sparse<PostGameMatchFragment>({
  teams: [
    sparse({
      teamId: 'BLUE',
      result: 'WON',
      bans: [
        { turn: 1, championId: 1 },
        { turn: 2, championId: -1 },
      ],
      dragonKills: [
        { type: 'Air', count: 2 },
        { type: 'Elder', count: 1 },
      ],
      objectivesTaken: [{ type: 'Drake', count: 3 }],
    }),
    sparse({ teamId: 'RED', result: 'LOST' }),
  ],
  participants: [
    player('Mid', { role: 'MID', damageTaken: 5, perks: { IDs: [8112, 8126], style: 8100, subStyle: 8200 } }),
    player('Top', { role: 'TOP', damageTaken: 9 }),
    player('Unknown', { team: 'RED', championId: 99 }),
  ],
});

it('sums up both teams', () => {
  // Blue has two players, so gold is 100 + 100 and deaths are 2 + 2. The ban of champion -1 finds
  // nothing and is dropped.
  expect(mapMatchTeamGeneralStats(match, championsById)).toMatchObject({
    blueTeam: {
      win: true,
      gold: 200,
      kda: { deaths: 4 },
      drakes: { cloud: 2 },
      elderDragons: 1,
      drakesKills: 3,
      dragons: 0,
      bans: [{ slug: 'annie' }],
    },
    readTeam: { win: false, gold: 100, bans: [] },
  });
});

it('makes the table by role, and only of two teams', () => {
  const content = {
    championsById,
    itemsById,
    spellsById: null,
    perksById: { 8112: { riotId: 8112, name: 'Keystone' }, 8126: { riotId: 8126, name: 'Minor' } },
  };
  // Top now comes before Mid. Top has no rank and falls back to unranked, and Mid's minor rune
  // 8126 is left out although perksById knows it.
  expect(mapMatchupDetails(match, content)).toMatchObject({
    blueTeam: {
      header: { k: 2, goldEarned: 200 },
      footer: { dragons: 3 },
      participants: [
        { playerNickName: 'Top#EUW', rank: 'unranked', items: null },
        { perks: [{ perkRiotId: '8112' }] },
      ],
    },
    redTeam: { participants: [{ gameName: 'Unknown' }] },
  });
  // slice(1) keeps only the red team, and one team is not enough for a table.
  expect(mapMatchupDetails({ ...match, teams: match.teams!.slice(1) }, content)).toBeNull();
});

it('leaves players of unknown champions out of charts and honours', () => {
  // The damage chart is sorted by role, so Top's 9 precedes Mid's 5.
  expect(mapDamageReceivedData(match, championsById)).toMatchObject({
    readTeam: [],
    blueTeam: [{ value: 9 }, { value: 5 }],
  });
  // The paired chart isn't sorted, so Mid stays first as in the match.
  expect(mapIncomeStatsData(match, championsById)).toMatchObject([
    { gameName: 'Mid', values: [10, 100] },
    { gameName: 'Top' },
  ]);
  const honours = (
    [
      ['MVP', 'Mid'],
      ['MostGold', 'Unknown'],
      ['MostWards', 'Mid'],
      ['HighestCS', 'Top'],
    ] as const
  ).map(([type, gameName]) => sparse<MatchHighlightsFragment>({ type, gameName, tagLine: 'EUW' }));
  // Of four honours, MostWards is excluded by the caller and MostGold belongs to the player of an
  // unknown champion. The other two swap places to follow the fixed order.
  expect(
    mapMatchHighlights(honours, match.participants, match.teams, championsById, 'EUW', ['MostWards']),
  ).toMatchObject([{ type: 'HighestCS', won: true }, { type: 'MVP' }]);
});

it('puts prismatic items first and the trinket last', () => {
  // Two items and five empty slots make seven, and the trinket is the eighth. Item 3340 isn't in
  // itemsById, yet its id is kept.
  expect(connectBuildItems([1, 2, 3340], itemsById).map(({ itemRiotId }) => itemRiotId ?? '')).toEqual([
    '2',
    '1',
    '',
    '',
    '',
    '',
    '',
    '3340',
  ]);
});

it('titles a clip, and shows the tags against it as neutral', () => {
  const clip = sparse<VideoHighlightItem>({
    positivityType: 'positive',
    tags: ['early-game', 'gold-swing-negative', 'nonsense', 'solo-kill'],
  });
  // The unknown tag is dropped and the rest are reordered. The clip has no damage figures, so
  // damageDealt is null.
  expect(connectMatchVideoHighlights([clip], itemsById)).toMatchObject([
    {
      title: 'Moment #1',
      damageDealt: null,
      tags: [
        { title: 'Solo Kill', type: 'positive' },
        { title: 'Gold Throw', type: 'neutral' },
        { title: 'Early Game' },
      ],
    },
  ]);
});
