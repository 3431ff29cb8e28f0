/*
 * Checks the ranking and the item matching on tiny invented records, without rendering anything.
 * The helpers build records with just the fields that the functions read and cast them to the full
 * types, so a function that starts to read another field needs it added here.
 */
import type { TeamComposition } from '@corvantile/game-tft/rules/compositions/team-composition';
import type { TftGameItem } from '@corvantile/game-tft/rules/items/items';
import { expect, test } from 'vitest';
import {
  countMatchedCarryItems,
  getCarryCombinedItems,
  getPoolComponentFlags,
  getSuggestedItems,
  rankFilteredCompositions,
} from './matching';

const item = (slug: string, ...buildsFrom: TftGameItem[]) => ({ slug, buildsFrom }) as TftGameItem;
const [bow, rod, belt] = [item('bow'), item('rod'), item('belt')];
const [longbow, staff, sash] = [item('longbow', bow, bow), item('staff', bow, rod), item('sash', belt, belt)];
const carrying = (...carries: TftGameItem[][]) =>
  ({ carryChampions: carries.map((carryItems) => ({ carryItems })) }) as TeamComposition;

/** Each is named by its tier, its count and its rating. */
function rank(names: string, tab: 'meta-comps' | 'community-comps'): string {
  // "B30" becomes tier B, count 3 and rating 0.
  const list = names
    .split(' ')
    .map((name) => ({ name, tier: name[0], rating: Number(name[2]) }) as TeamComposition);
  return rankFilteredCompositions(list, tab, ({ name }) => Number(name[1]))
    .map(({ name }) => name)
    .join(' ');
}

// S00 and S09 drop out for their count of 0. The last row has nine matches and room for eight, so
// A18 goes: the A comps tie on tier and count and keep their order.
test.for([
  ['meta-comps', 'B30 M90 a10 S00 E10 A20', 'A20 a10 B30 E10 M90'],
  ['community-comps', 'S11 S09 A15 B30', 'B30 A15 S11'],
  ['meta-comps', 'A11 A12 A13 A14 A15 A16 A17 A18 S10', 'S10 A11 A12 A13 A14 A15 A16 A17'],
] as const)('on %s, "%s" is ranked "%s"', ([tab, list, ranked]) => {
  expect(rank(list, tab)).toBe(ranked);
});

test.for([
  [longbow, [rod], [false, false]],
  [longbow, [bow, rod], [true, false]],
  [longbow, [bow, rod, bow], [true, true]],
  [staff, [rod, rod], [false, true]],
] as const)('a pool lights as many components as it holds (%#)', ([recipe, pool, flags]) => {
  expect(getPoolComponentFlags(recipe, pool)).toEqual(flags);
});

test('suggested are the items that carries hold and the pool has a part of, the buildable ones first', () => {
  // Bow has no recipe, no carry holds `unused`, and the pool has no belt for the sash. Staff leads
  // because rod and bow complete it, while longbow lacks a second bow.
  const unused = item('unused', bow, rod);
  const held = getCarryCombinedItems(
    [bow, longbow, unused, sash, staff],
    [carrying([item('LONGBOW'), bow]), carrying([sash], [staff])],
  );
  expect(getSuggestedItems(held, [rod, bow])).toEqual([staff, longbow]);
});

test('each carry counts for the items that it holds', () => {
  // Staff counts once for each of two carries; "STAFF" doesn't count, as this comparison heeds
  // case.
  expect(countMatchedCarryItems(carrying([staff, sash], [staff], [item('STAFF')]), new Set(['staff']))).toBe(
    2,
  );
});
