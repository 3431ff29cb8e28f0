/*
 * Checks the cards that `mapTeamData` makes of team members, from a fully loaded player down to an
 * empty slot. `cardOf` runs one member through it with shared champions and tiers, so each test
 * varies only the member or the queue. The cases cover the loading status, the choice of rank and
 * the grouping of counter picks.
 */
import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import { dictByKey } from '@corvantile/corv-shared/common/utils/list';
import { expect, test } from 'vitest';
import type { Rolename, SummonerTier, VirtualQueue } from '../../api/dynamic/enums.generated';
import type {
  ChampionCounterMetricsFragment,
  ChampionCounterOptionFragment,
  SummonerBadgeFragment,
} from '../../api/dynamic/operations.generated';
import type { LcQueueStats, LcRoleStats, LcTeamMember } from '../../live-companion/lc-team';
import { lcChampion, lcSummoner } from '../../live-companion/lc-team.fixture';
import { SummonerInfoLoadingStatus } from '../../types/web-pages';
import { sparse } from '../content.fixture';
import { processTeamMatchupBarItems } from './matchup-bar';
import { mapTeamData } from './summoner-match-info';

/**
 * Keyed by slug. A counter pick whose slug isn't among these three can't be named and drops out.
 */
const CHAMPIONS = dictByKey(
  ['zed', 'lux', 'vi'].map((slug) => ({ slug, name: slug.toUpperCase() })),
  'slug',
);
/**
 * Only the last row fits the MID player's card in both role and skill level, so 'A' is expected;
 * the others each miss on one of the two.
 */
const TIERS = [
  {
    slug: 'ahri',
    riftTiers: [
      { tier: 'S', skillLevel: 'high-elo', role: 'MID' },
      { tier: 'C', skillLevel: 'low-elo', role: 'TOP' },
      { tier: 'A', skillLevel: 'low-elo', role: 'MID' },
    ],
  },
];

/**
 * The null ahead of the member yields no card, which is why the member's own card is at index 0.
 * The last argument is the current user's Riot id, which decides `isCurrent`.
 */
function cardOf(member: LcTeamMember, queue: GameQueueType = 'RANKED_SOLO') {
  return mapTeamData([null, member], 'EUW', CHAMPIONS, TIERS, queue, 'Night Owl#EUW')[0];
}

const ranked = (virtualQueue: VirtualQueue, tier: SummonerTier) =>
  sparse<LcQueueStats>({ virtualQueue, rank: { tier, division: 'II' } });

test("a loaded player's card", () => {
  const badges = (['NEGATIVE', 'POSITIVE', 'UNKNOWN', 'NEUTRAL'] as const).map((type) =>
    sparse<SummonerBadgeFragment>({ type }),
  );
  // 3 wins and 1 loss make 4 games at 75 percent, and 5 to 5 makes 10 games at 50. The kda is (5 +
  // 5) / 3, shown as 3.3.
  const player = {
    badges,
    championStats: { championId: 103, wins: 3, looses: 1 },
    rolesStats: sparse<LcRoleStats>({ wins: 5, looses: 5, kda: { k: 5, d: 3, a: 5 } }),
    queuesStats: [ranked('RANKED_SOLO', 'GOLD')],
  };
  const champion = lcChampion({}, { riftStats: { winRate: 51, pickRate: 9, patch: '16.1' } });
  // CLASH goes in and RANKED_SOLO comes out, as in `validateQueue`; the rank is then found under
  // that name.
  expect(cardOf({ summoner: lcSummoner({ spells: [4, 14], player }), champion }, 'CLASH')).toStrictEqual({
    summoner: { gameName: 'Night Owl', tagLine: 'EUW', region: 'EUW', riotId: 'Night Owl#EUW' },
    rolename: 'MID',
    champion: { slug: 'ahri', name: 'Ahri' },
    queueType: 'RANKED_SOLO',
    isPickingChampion: false,
    isCurrent: true,
    spells: ['4', '14'],
    patch: '16.1',
    championStats: { winRate: 51, pickRate: 9, tier: 'A' },
    summonerStats: {
      byChampion: { gameCount: 4, winRate: 75 },
      byRole: { gameCount: 10, winRate: 50, kda: 3.3 },
    },
    championCounterPicks: null,
    championOverallWinRate: 51,
    rank: 'gold',
    division: 'II',
    playStyles: [{ type: 'UNKNOWN' }, { type: 'POSITIVE' }, { type: 'NEUTRAL' }, { type: 'NEGATIVE' }],
    loadingStatus: SummonerInfoLoadingStatus.Loaded,
  });
  // The input must keep its order: the play styles are sorted in a copy.
  expect(badges[0]?.type).toBe('NEGATIVE');
});

test('a card tells what is still missing', () => {
  // The strict comparison tells null from absent: `champion` is there as null, while `summoner`
  // and `rolename` must not appear at all.
  expect(cardOf({})).toStrictEqual({
    champion: null,
    queueType: 'RANKED_SOLO',
    isCurrent: false,
    spells: null,
    championStats: null,
    championCounterPicks: null,
    playStyles: null,
    loadingStatus: SummonerInfoLoadingStatus.PickingChampion,
  });
  // An id without a '#' can't be split into name and tag, so the card has no `summoner`, and the
  // bar falls back to the position.
  const bot = { summoner: lcSummoner({ riotId: 'Ahri bot' }), champion: lcChampion() };
  expect(cardOf(bot)?.loadingStatus).toBe(SummonerInfoLoadingStatus.Loading);
  expect(cardOf(bot)).not.toHaveProperty('summoner');
  expect(processTeamMatchupBarItems([{ summoner: lcSummoner() }, bot])?.map(({ slug }) => slug)).toEqual([
    'Night Owl',
    '1',
  ]);
});

test.each(['CO_OP_VS_BOT', 'OTHER', 'BRAWL'] as const)(
  'nobody waits for figures that %s has not',
  (queue) => {
    const member = { summoner: lcSummoner(), champion: lcChampion() };
    expect(cardOf(member, queue)?.loadingStatus).toBe(SummonerInfoLoadingStatus.Loaded);
    // The same member in CLASH is still loading, so it is the queue that makes the difference
    // above.
    expect(cardOf(member, 'CLASH')?.loadingStatus).toBe(SummonerInfoLoadingStatus.Loading);
  },
);

// A flex game shows no solo rank in place of a missing flex one. The other two queues prefer solo,
// even when flex is listed first, and fall back to flex.
test.each([
  ['RANKED_FLEX', [ranked('RANKED_SOLO', 'GOLD')], undefined],
  ['NORMAL_DRAFT', [ranked('RANKED_FLEX', 'IRON'), ranked('RANKED_SOLO', 'GOLD')], 'gold'],
  ['ARAM_MAYHEM', [ranked('RANKED_FLEX', 'IRON')], 'iron'],
] as const)('the rank shown in %s', (queue, stats, rank) => {
  const summoner = lcSummoner({ player: { championStats: null, queuesStats: [...stats] } });
  expect(cardOf({ summoner }, queue)?.rank).toBe(rank);
});

test('counter picks are grouped by role: most games first, then the best champion', () => {
  const option = (
    matchupSlug: string,
    matchupRole: Rolename,
    wins: number,
    looses: number,
  ): ChampionCounterOptionFragment => ({
    matchupSlug,
    matchupRole,
    counterMetrics: sparse<ChampionCounterMetricsFragment>({ wins, looses }),
  });
  // MID has 10 + 8 = 18 games and so precedes JUNGLE with 10, despite the 90 percent there. Within
  // MID, lux with 75 percent goes before zed with 50. Both TOP options fall away, one for its
  // unknown champion and one for having no games.
  const counterPicks = [
    option('vi', 'JUNGLE', 9, 1),
    option('zed', 'MID', 5, 5),
    option('lux', 'MID', 6, 2),
    option('gone', 'TOP', 50, 0),
    option('vi', 'TOP', 0, 0),
  ];
  // `toMatchObject` compares the length of arrays, so this also proves that no TOP group is left.
  expect(cardOf({ champion: lcChampion({}, { counterPicks }) })?.championCounterPicks).toMatchObject([
    {
      rolename: 'MID',
      gamesAmount: 18,
      champions: [{ champion: { name: 'LUX' }, winRate: 75 }, { champion: { name: 'ZED' } }],
    },
    { rolename: 'JUNGLE', gamesAmount: 10 },
  ]);
});
