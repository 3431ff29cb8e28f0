/*
 * Checks the champion lists on three complete raw champions and one without a name. They are
 * connected once, with stub finders, and the filters and searches then run on that shared result,
 * so a changed raw champion affects several tests. The last two tests need no champions of the
 * list.
 */
import { expect, test } from 'vitest';
import { noDuplicatesChampions, type RawChampion } from '../rules/champions';
import { references } from '../rules/small-set.fixture';
import type { TftSynergy } from '../rules/synergies';
import * as lists from './champion-lists';

/**
 * "Ulla" has a synergy the finder does not know, and different tiers early and overall. "Pip" has
 * no cost, synergies or tier, and a range of zero. The empty name makes the last one incomplete.
 */
const RAW: RawChampion[] = [
  {
    id: 0,
    slug: 'ulla',
    name: 'Ulla',
    cost: 3,
    armor: 40,
    hiddenFromDB: true,
    synergies: references('rime', 'gatekeeper', 'unknown'),
    health: [{ level1: 700 }],
    mana: [{ maxValue: 90 }],
    tier: [{ overall: 'S', early: 'B' }],
    summonedUnits: [{ count: 2, unit: references('cub') }],
  },
  { id: 1, slug: 'odrin', name: 'Odrin', cost: 1, synergies: references('rime'), tier: [{ overall: 'B' }] },
  { id: 2, slug: 'pip', name: 'Pip', attackRange: 0 },
  { id: 3, slug: 'nameless', name: '' },
];
const CUB = { id: 7, slug: 'cub', name: 'Cub' };

/**
 * The assertion holds because null comes back only for an empty or missing list.
 */
const champions = lists.genChampions(
  RAW,
  [CUB],
  () => null,
  (slug) => (slug === 'unknown' ? null : ({ slug } as TftSynergy)),
)!;
const slugsOf = (list: { slug: string }[] | null) => list?.map(({ slug }) => slug);

test('a list leaves out incomplete champions, and the figures of combat', () => {
  expect(champions).toMatchObject([
    {
      slug: 'ulla',
      armor: null,
      health: null,
      mana: { maxValue: 90 },
      hiddenFromBD: true,
      anomalies: [],
      synergies: [{ slug: 'rime' }, { slug: 'gatekeeper' }],
      summonedUnits: { count: 2, unit: CUB },
    },
    { slug: 'odrin', summonedUnits: null },
    { slug: 'pip', cost: 0, synergies: null },
  ]);
  // Ulla still counts through her mana, the one figure of hers that is kept. Pip's attack range of
  // 0 counts as no figure.
  expect(champions.map(lists.hasStatsData)).toEqual([true, false, false]);
});

// Empty criteria let everyone pass. "3 gold" is read as 3, while "cheap" is no number and so
// matches nobody. Two synergies must both be present. Tier "b" finds Odrin alone, since Ulla's B
// is for the early stage and not overall.
test.each([
  [{ name: '', cost: null }, ['ulla', 'odrin', 'pip']],
  [{ name: 'RI' }, ['odrin']],
  [{ cost: '3 gold' }, ['ulla']],
  [{ cost: 'cheap' }, []],
  [{ synergy: 'Rime' }, ['ulla', 'odrin']],
  [{ originSynergy: 'rime', classSynergy: 'gatekeeper' }, ['ulla']],
  [{ tier: 'b' }, ['odrin']],
])('the filter %o keeps %o', (criteria, kept) => {
  expect(slugsOf(lists.filterChampionsList({ champions, ...criteria }))).toEqual(kept);
});

test('champions are found by tier at a stage, and by the exact slug of a synergy', () => {
  expect(slugsOf(lists.filterChampionsByGameStageAndTier(champions, 'early', 'b'))).toEqual(['ulla']);
  expect(slugsOf(lists.findChampionsBySynergySlug('rime', champions))).toEqual(['ulla', 'odrin']);
  // Unlike the filter above, this search tells capitals apart.
  expect(lists.findChampionsBySynergySlug('Rime', champions)).toEqual([]);
});

test('of two champions with one slug the first stays', () => {
  const [first, other, second] = [{ slug: 'a', stars: 1 }, { slug: 'b' }, { slug: 'a', stars: 2 }];
  expect(noDuplicatesChampions([first, other, second])).toEqual([first, other]);
});

test('a line of figures drops the missing ones, but not a zero', () => {
  expect(lists.buildStatsString(500, null, 0)).toBe('500 / 0');
  expect(lists.buildStatsString(null, undefined)).toBeNull();
});
