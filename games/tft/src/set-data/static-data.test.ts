/*
 * Checks a small fixture set after it was built: which records each list keeps, how slugs become
 * linked records, and what missing lists or odd slugs lead to. Most tests read the prepared set,
 * and one builds from an empty answer.
 */
import { expect, test } from 'vitest';
import { slugs, SMALL_SET, SOURCES } from '../rules/small-set.fixture';
import { buildStaticData, findersOf } from './static-data';

test('a hidden item is nowhere, a hidden champion is in all lists but one, and a hidden augment stays', () => {
  expect(slugs(SMALL_SET.basicGameItems)).toEqual(['bow', 'tome', 'sword', 'relic', 'spatula']);
  expect(slugs(SMALL_SET.advancedGameItems)).toEqual(['greatsword', 'slayer', 'staff', 'emblem']);
  expect(slugs(SOURCES.findGameItemBySlug('staff')?.buildsFrom)).toEqual(['bow']);
  expect(slugs(SMALL_SET.connectedChampions)).toEqual(['ada', 'bo', 'cy', 'xayah-and-rakan']);
  expect(slugs(SMALL_SET.connectedChampionsWithoutHidden)).toEqual(['ada', 'bo', 'cy']);
  expect(Object.keys(SMALL_SET.hextechAugmentsDict!)).toEqual(['crown', 'purse', 'odds', 'odd']);
});

test("references become the set's own records, and what is incomplete or invalid is dropped", () => {
  const ada = SOURCES.findChampionBySlug('ada')!;
  // `toBe` asks for the same object, not an equal copy, so champions and finders must share one
  // synergy record.
  expect(ada.synergies![1]).toBe(SOURCES.findSynergyBySlug('mage'));
  expect(slugs(ada.recommendedItems)).toEqual(['slayer']);
  expect(ada).toMatchObject({
    health: { level1: 500 },
    mana: null,
    summonedUnits: { count: 1, unit: { id: 7 } },
  });
  // The repeated part counts: a recipe that needs two swords must list the sword twice.
  expect(slugs(SOURCES.findGameItemBySlug('greatsword')?.buildsFrom)).toEqual(['sword', 'sword']);
  expect(SOURCES.findSynergyBySlug('untyped')).toBeNull();
  expect(SMALL_SET.hextechAugmentsDict!.odd).toMatchObject({
    tier: null,
    types: ['item'],
    description: null,
  });
  expect(SMALL_SET.playStyles).toEqual([
    {
      slug: 'fast',
      name: 'Fast 8',
      description: 'Level up',
      levelling: [{ level: 8, stage: '', preserveMoney: 0, description: '', highlighted: false }],
    },
  ]);
});

test('an answer without lists gives none, and empty dictionaries', () => {
  // `gameItems` is empty rather than null because it is spread from both item lists, with null
  // replaced by an empty array.
  expect(buildStaticData({})).toMatchObject({
    connectedChampions: null,
    basicGameItems: null,
    advancedGameItems: null,
    hextechAugments: null,
    gameItems: [],
    gameItemsDict: {},
  });
});

test('the slug "constructor" finds nothing, also in the copy that a page has', () => {
  // A structured clone gives plain objects that inherit `constructor`, so a bare `dict[slug]`
  // would return a function here.
  expect(findersOf(structuredClone(SMALL_SET)).findChampionBySlug('constructor')).toBeNull();
});
