/*
 * Checks how unit counts turn into colours, order and activity, and how a player's styles turn
 * into a pair of synergies. Most cases start from "knight", whose bonuses need 2, 4 and 6 units.
 */
import { expect, test } from 'vitest';
import { SMALL_SET, SOURCES } from './small-set.fixture';
import {
  formatDoubleSynergies,
  genSynergyBonuses,
  genSynergyColor,
  isSynergyActive,
  mapHexagonColorToSynergyColor,
  sortSynergiesByLevel,
} from './synergies';

const knight = SOURCES.findSynergyBySlug('knight')!;

test('the highest bonus reached gives the colour, and an invalid one gives none', () => {
  // The bonus for 8 stands first to show that the list needs no order. Its capitalised colour is
  // invalid, and the last bonus has no threshold, so neither survives.
  const bonuses = [{ needed: 8, color: 'Gold', effect: '' }, ...knight.bonuses!, { color: 'legendary' }];
  const colors = [null, 1, 2, 5, 6, 8].map((count) => genSynergyColor(count, bonuses));
  expect(colors).toEqual([null, null, 'bronze', 'silver', 'gold', null]);
  expect(genSynergyBonuses(bonuses)).toEqual(knight.bonuses);
});

test('colour outranks count, and a synergy without bonuses is active from one unit', () => {
  const unique = { ...knight, bonuses: [{ needed: 1, color: 'gold' }] };
  const groups = [
    { synergies: knight, count: 4 },
    { synergies: knight, count: 5 },
    { synergies: unique, count: 1 },
  ];
  // One unit at gold beats five and four at silver, and between those two the count decides.
  expect(sortSynergiesByLevel(groups).map(({ count }) => count)).toEqual([1, 5, 4]);
  const isActive = [knight, { ...knight, bonuses: null }].map((synergies) =>
    isSynergyActive({ synergies, count: 1 }),
  );
  expect(isActive).toEqual([false, true]);
});

test("a formation's pair of synergies needs both, with valid styles", () => {
  const pairWith = (slug: string, style: string) =>
    formatDoubleSynergies(
      { slug: 'knight', style: 'CHROMATIC' },
      { slug, style },
      SMALL_SET.connectedSynergiesDict,
    );
  // "NO_STYLE" is a valid style, so the pair stands although it has no colour.
  expect(pairWith('mage', 'NO_STYLE')?.map(({ color }) => mapHexagonColorToSynergyColor(color))).toEqual([
    'platinum',
    null,
  ]);
  expect([pairWith('mage', 'gold'), pairWith('nobody', 'GOLD')]).toEqual([null, null]);
});
