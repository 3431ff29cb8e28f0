/*
 * Checks the formatting and sorting of composition records against a small set of champions, items
 * and synergies. `MAIN` is a full raw record, and `format` lays a test's own fields over it, so
 * each test spells out only what it is about.
 */
import { expect, test } from 'vitest';
import { at, slugs, SOURCES } from '../small-set.fixture';
import {
  type CompositionStatsInput,
  formatCompositionStats,
  sortCompositionsStats,
} from './composition-stats';

type Data = NonNullable<CompositionStatsInput['data']>;

const trait = (slug: string, numUnits: number) => ({ slug, numUnits }) as NonNullable<Data['traits']>[number];
/**
 * The traits hold one with no units and one that the set lacks. Both should vanish, which leaves
 * knight 4 and mage 2. The tier is not a known one and should become null.
 */
const MAIN: Data = {
  id: '1',
  slug: 'one',
  tier: 's',
  avgPlace: 4,
  winRate: 0.25,
  pickRate: 0.1,
  top4Rate: 0.5,
  top2Traits: { trait1Slug: 'knight', trait2Slug: 'mage' },
  traits: [trait('mage', 2), trait('trickshot', 0), trait('unknown', 9), trait('knight', 4)],
  formation: { positions: [at(1, 'bo'), at(2, 'ada', ['bow']), at(3, 'cy')] },
};
const format = (data: Partial<Data>, level9: CompositionStatsInput['level9'] = null) =>
  formatCompositionStats({ ...SOURCES, data: { ...MAIN, ...data }, level8: null, level9 });

test('a record is named after its two synergies, and is dropped without them', () => {
  const stats = format({})!;
  expect(stats).toMatchObject({
    name: 'KNIGHT MAGE',
    tier: null,
    winRate: 25,
    top4Rate: 50,
    pickRate: 0.1,
    detailedInformation: null,
  });
  // The formation lists bo, ada, cy; the result has its own sorted order. Only ada carries an
  // item.
  expect([slugs(stats.champions), slugs(stats.carryChampions)]).toEqual([['ada', 'cy', 'bo'], ['ada']]);
  expect(stats.synergies?.map(({ count }) => count)).toEqual([4, 2]);
  expect(format({ top2Traits: { trait1Slug: 'knight', trait2Slug: 'unknown' } })).toBeNull();
});

test('variants come best first, with items, further copies, stars and headliners marked', () => {
  const { level8, level9 } = format({}, [
    {
      avgPlace: 3,
      formation: {
        positions: [at(1, 'bo'), at(2, 'bo'), at(3, 'ada', ['bow']), at(4, 'cy', [], { level: 3 })],
      },
    },
    { avgPlace: 2, formation: { positions: [at(1, 'cy', [], { headlinerSynergy: 'mage' }), at(2, 'ada')] } },
  ])!.detailedInformation!;
  const marked = level9?.map(({ champions }) =>
    champions
      .map(({ champion, isDifferentFromMainComp }) => champion.slug + (isDifferentFromMainComp ? '*' : ''))
      .join(' '),
  );
  // The variant with average place 2 moves to the front, though it was given second. Its cy stands
  // out by the headliner, while ada without items matches the main board. In the other one, ada
  // has an item, cy has three stars, and the main board has no second bo.
  expect([level8, marked]).toEqual([null, ['cy* ada', 'ada* cy* bo bo*']]);
});

test('records go by average place, then win rate, then name', () => {
  // Each record beats the next by one rule: place 3 wins despite a win rate of 0, then 30 percent
  // beats 25, then altruist precedes knight by name.
  const best = [
    format({ slug: 'place', avgPlace: 3, winRate: 0 })!,
    format({ slug: 'wins', winRate: 0.3 })!,
    format({ slug: 'name', top2Traits: { trait1Slug: 'altruist', trait2Slug: 'mage' } })!,
    format({})!,
  ];
  // The input is reversed, so a sort that did nothing would fail.
  expect(slugs(sortCompositionsStats(best.toReversed()))).toEqual(slugs(best));
});
