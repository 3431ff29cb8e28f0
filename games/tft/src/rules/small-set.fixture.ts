// A set with just enough in it to reach every rule.

import { buildStaticData, findersOf } from '../set-data/static-data';
import type { RawChampion } from './champions';
import type { RawFormation } from './compositions/formation';
import type { RawGameItem } from './items/items';
import type { RawSynergy } from './synergies';

/**
 * Wraps each record in `flatData`, the shape in which the raw lists arrive.
 */
export const entries = <T>(...records: T[]) => records.map((flatData) => ({ flatData }));
/**
 * The slug serves as the id too, so a reference can be written as a bare slug.
 */
export const references = (...slugs: string[]) => slugs.map((slug) => ({ id: slug, flatData: { slug } }));
export const bySlugs = (...slugs: string[]) => slugs.map((slug) => ({ slug }));
/**
 * A missing list gives undefined and not an empty array, so an expectation can tell the two apart.
 */
export const slugs = (list: readonly { slug?: string | null }[] | null | undefined) =>
  list?.map(({ slug }) => slug);

/**
 * Whatever `more` holds wins over the defaults because it is spread last; that is how "untyped"
 * gets its empty type.
 */
function synergy(slug: string, more: RawSynergy = {}): RawSynergy {
  // The index sets the threshold: bronze needs 2, silver 4 and gold 6.
  const bonuses = ['bronze', 'silver', 'gold'].map((color, level) => ({
    color,
    needed: 2 + 2 * level,
    effect: 'More',
  }));
  return { slug, name: slug.toUpperCase(), type: 'class', description: 'Helps', bonuses, ...more };
}

/**
 * Without `more` this is a plain component, having neither a recipe nor a category.
 */
const item = (id: number, slug: string, more: RawGameItem = {}): RawGameItem => ({
  id,
  slug,
  name: slug,
  ...more,
});

/**
 * Synergies are given as slugs and become references, which have to match the synergies of the set
 * to be found.
 */
function champion(
  id: number,
  slug: string,
  cost: number,
  synergies: string[],
  more: RawChampion = {},
): RawChampion {
  return { id, slug, name: slug, cost, synergies: references(...synergies), ...more };
}

/**
 * The order matters, since the set below cuts this list after the seventh item: "greatsword" ends
 * the first part and "slayer" starts the second. A new item goes at the end, or the cut moves.
 * "heirloom" has both a recipe and a champion of its own, so it counts as neither basic nor
 * advanced.
 */
export const RAW_ITEMS = [
  item(10, 'sword'),
  item(20, 'bow'),
  item(21, 'spatula'),
  item(22, 'rod', { isHidden: true }),
  item(23, 'relic', { category: references('artifacts'), tier: 's' }),
  item(24, 'tome', { category: references('tome-of-traits') }),
  item(30, 'greatsword', { buildsFrom: references('sword', 'sword'), riotapiV2: 'Greatsword' }),
  item(31, 'slayer', { buildsFrom: references('bow', 'sword'), category: references('damage') }),
  item(32, 'staff', { buildsFrom: references('rod', 'bow') }),
  item(33, 'emblem', { buildsFrom: references('spatula', 'bow'), synergyBonus: references('mage') }),
  item(34, 'heirloom', { buildsFrom: references('sword'), buildsBy: references('ada') }),
];

/**
 * Many entries are edge cases: "cy" has the id 0, one champion has an empty slug, some records are
 * hidden, and "orb" sits in a reference with an empty id. Items and augments are split over two
 * lists each, and recipes in the second part use components from the first.
 */
export const SMALL_SET = buildStaticData({
  synergies: entries(
    synergy('knight'),
    synergy('mage', {
      summonedUnits: [
        { needed: 2, count: 1, unit: [{ id: '', flatData: { id: 8, slug: 'orb', name: 'Orb' } }] },
      ],
    }),
    synergy('trickshot'),
    synergy('altruist'),
    synergy('untyped', { type: '' }),
  ),
  gameItems1: entries(...RAW_ITEMS.slice(0, 7)),
  gameItems2: entries(...RAW_ITEMS.slice(7)),
  championsSummonedUnits: entries({ id: 7, slug: 'wolf', name: 'Wolf' }),
  champions: entries(
    champion(5, 'ada', 1, ['knight', 'mage'], {
      summonedUnits: [{ count: 1, unit: references('wolf') }],
      recommendedItems: references('slayer', 'rod'),
      health: [{ level1: 500 }],
    }),
    champion(6, 'bo', 4, ['knight']),
    champion(0, 'cy', 5, ['knight', 'mage'], { synergiesBoost: [{ count: 2, synergy: references('mage') }] }),
    champion(9, 'xayah-and-rakan', 5, ['trickshot', 'altruist'], { isHidden: true }),
    champion(11, '', 1, []),
  ),
  hextechAugments1: entries({ slug: 'crown', tier: 'hero', isHidden: true }, { slug: 'purse', tier: '2' }),
  hextechAugments2: entries(
    { slug: 'odds', tier: '1' },
    { slug: 'odd', tier: 'Hero', types: ['item', 'other'], hextechBonus: '' },
  ),
  teamCompositionTags: entries(
    {
      slug: 'fast',
      label: 'Fast 8',
      description: 'Level up',
      isAllowedInPublicComps: true,
      levelling: [{ level: 8 }],
    },
    { slug: 'secret', label: 'Secret', description: 'Hidden' },
  ),
});

/**
 * Finders and connected lists in one object, so that a test can spread it into a function's
 * arguments and add only its own data.
 */
export const SOURCES = {
  ...findersOf(SMALL_SET),
  champions: SMALL_SET.connectedChampions,
  synergies: SMALL_SET.connectedSynergies,
};

type Position = NonNullable<RawFormation['positions']>[number];

/**
 * Builds one place on the board. `more` is spread into the inner champion last, so it can replace
 * the level or the items, and `coordinates` may be null for a champion without a place.
 */
export function at(
  coordinates: number | null,
  slug: string,
  items: string[] = [],
  more: Position['champion'] = {},
): Position {
  return { coordinates, champion: { champion: { slug }, level: 2, items: bySlugs(...items), ...more } };
}
