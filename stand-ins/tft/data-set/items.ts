/*
 * Builds the items from six components: each completed item is a pair of them, and an emblem is a
 * spatula paired with another component. Stats are summed from the two parts, so a change to a
 * component carries over to whatever is made from it. The finished list serves the champions'
 * builds through a look-up by slug. Components have to be declared before the list, which combines
 * them while the module loads.
 */
import type { TftTierLevel } from '@corvantile/game-tft/types/set-content';
import { apiName, type Entry, entry, finderOf } from './entry';
import { type Synergy, synergyBySlug } from './synergies';

/**
 * An item's kind shows in its fields: a component has an empty buildsFrom, and an emblem has
 * grants.
 */
export interface Item extends Entry {
  riotapi: string;
  /**
   * Null for the components and for the Gilded Crown, which are unrated.
   */
  tier: TftTierLevel | null;
  /** Markdown. */
  description: string | null;
  /**
   * A stat that the item lacks is left out instead of being set to 0, so listing the entries
   * yields just the real bonuses.
   */
  stats: Partial<Record<Stat, number>>;
  /** Empty for a component. */
  buildsFrom: Item[];
  /** Only an emblem has one. */
  grants?: Synergy;
}

/**
 * The unit is put straight after the number when a bonus is written out. The keys also define the
 * Stat type, so a stat has to be added here before an item can use it.
 */
export const STATS = {
  'attack-damage': { name: 'Attack Damage', unit: '%' },
  'attack-speed': { name: 'Attack Speed', unit: '%' },
  'spell-damage': { name: 'Ability Power', unit: '' },
  armor: { name: 'Armor', unit: '' },
  health: { name: 'Health', unit: '' },
};
export type Stat = keyof typeof STATS;

/**
 * Also supplies the base for completed items, which then replace its tier, description and empty
 * buildsFrom.
 */
function component(name: string, glyph: string, hue: number, stats: Item['stats']): Item {
  const base = entry(name, glyph, hue);
  const description = 'Combine it with a second component.';
  return { ...base, riotapi: apiName('TFT_Item', base.slug), tier: null, description, stats, buildsFrom: [] };
}

const sword = component('Shortsword', 'gladius', 20, { 'attack-damage': 10 });
const bow = component('Yew Bow', 'bow-arrow', 95, { 'attack-speed': 10 });
const wand = component('Hazel Wand', 'crystal-wand', 280, { 'spell-damage': 10 });
const mail = component('Ring Mail', 'chain-mail', 210, { armor: 20 });
const belt = component('Broad Belt', 'belt-armor', 355, { health: 150 });
/**
 * Has no stats of its own, so an emblem shows exactly those of its other component, and two
 * spatulas make an item with none.
 */
const spatula = component('Spatula', 'spoon', 46, {});

/** Has the stats of both components. */
function pair(
  first: Item,
  second: Item,
  name: string,
  glyph: string,
  hue: number,
  tier: Item['tier'],
  description: string | null,
): Item {
  // Works on a copy, because the first component is shared by many items. Adding into its own
  // stats would make the Shortsword stronger with each pair built from it.
  const stats = { ...first.stats };
  // A stat in both parts is added up: two Shortswords give the Reaper 20 attack damage. A
  // Shortsword and a Hazel Wand give the Spellblade 10 attack damage and 10 spell damage side by
  // side.
  for (const [stat, value] of Object.entries(second.stats) as [Stat, number][])
    stats[stat] = (stats[stat] ?? 0) + value;
  // The spread has to come first, or the component's null tier and its generic description would
  // overwrite those of the finished item.
  return { ...component(name, glyph, hue, stats), tier, description, buildsFrom: [first, second] };
}

/**
 * Name, glyph and description come from the synergy, so renaming a synergy renames its emblem and
 * changes the emblem's slug as well.
 */
function emblem(other: Item, synergySlug: string, hue: number, tier: Item['tier']): Item {
  const grants = synergyBySlug(synergySlug);
  const description = `The holder gains the **${grants.name}** trait.`;
  return { ...pair(spatula, other, `${grants.name} Emblem`, grants.glyph, hue, tier, description), grants };
}

/**
 * The same objects also open the full list of items, so comparing by identity works between the
 * two.
 */
export const COMPONENTS: readonly Item[] = [sword, bow, wand, mail, belt, spatula];

/**
 * Champion builds refer to these items by the slug of their name. After renaming one, update the
 * builds too, or the champions fail to load. The description may be null, as for the War Horn.
 */
export const ITEMS: readonly Item[] = [
  ...COMPONENTS,
  pair(sword, sword, 'Reaper', 'scythe', 350, 'S', 'Deal **20%** more damage to enemies below half Health.'),
  pair(sword, bow, 'Sunwing', 'winged-sword', 42, 'S', 'Every third attack deals **60** bonus true damage.'),
  pair(
    sword,
    wand,
    'Spellblade',
    'shard-sword',
    300,
    'A',
    'Heal the weakest ally for **20%** of the damage dealt.',
  ),
  pair(
    sword,
    mail,
    'Last Stand',
    'sword-altar',
    225,
    'B',
    'Once per combat, at **40%** Health, become untargetable for a moment.',
  ),
  pair(
    sword,
    belt,
    'Bloodaxe',
    'battle-axe',
    5,
    'A',
    'Heal for **20%** of the damage dealt. Overhealing becomes a shield.',
  ),
  pair(
    bow,
    bow,
    'Galestring',
    'crossbow',
    160,
    'A',
    'Attacks grant **5%** Attack Speed until the end of combat.',
  ),
  pair(
    bow,
    wand,
    'Stormcaller',
    'lightning-arc',
    200,
    'B',
    'Every third attack shocks **4** enemies and lowers their Magic Resist.',
  ),
  pair(
    bow,
    mail,
    'Iron Resolve',
    'gauntlet',
    30,
    'B',
    'Gain **2%** Attack Damage when struck, up to 25 times.',
  ),
  pair(bow, belt, 'War Horn', 'hunting-horn', 60, 'C', null),
  pair(wand, wand, 'Grimoire', 'spell-book', 268, 'A', 'Gain **40** more Ability Power.'),
  pair(
    wand,
    mail,
    'Star Pendant',
    'gem-pendant',
    240,
    'B',
    'Begin combat with a shield of **25%** max Health. When it breaks, gain **25** Ability Power.',
  ),
  pair(
    wand,
    belt,
    'Lantern of the Last Watchman of Emberfall',
    'lantern-flame',
    24,
    'A',
    'Abilities **burn** their targets for 10 seconds.\n\n*Burn: 1% of max Health as true damage each second.*',
  ),
  pair(
    mail,
    mail,
    'Bulwark',
    'templar-shield',
    212,
    'B',
    'Take **8%** less damage from attacks, and return **80** magic damage.',
  ),
  pair(mail, belt, 'Ember Cloak', 'cape', 14, 'A', 'Every 2 seconds, **burn** an enemy within 2 hexes.'),
  pair(belt, belt, 'Heart of Oak', 'heart-armor', 120, 'S', 'Gain **12%** max Health.'),
  emblem(sword, 'swordsworn', 46, 'A'),
  emblem(bow, 'longshot', 140, 'C'),
  emblem(wand, 'moonlit', 255, 'B'),
  emblem(mail, 'gatekeeper', 195, 'B'),
  emblem(belt, 'cinder', 10, 'C'),
  pair(spatula, spatula, 'Gilded Crown', 'crown', 50, null, 'Your team has room for **1** more champion.'),
];

/**
 * Throws on an unknown slug and otherwise returns the shared item itself, not a copy.
 */
export const itemBySlug = finderOf(ITEMS);
