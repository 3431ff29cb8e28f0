/*
 * Builds the item table once, while the module loads. Each call of `add` turns short rows into
 * full items, looks up their components in the shared map and derives total cost and depth from
 * what it finds there, so the calls have to run in order of dependency. After the last call the
 * map is spread into the exported array, while `itemById` goes on reading the map itself. A
 * component that is not in the map yet throws during the import and stops whatever loads this
 * module.
 */
import type { Look } from '../../art/looks';

export type ItemType = 'starter' | 'basic' | 'epic' | 'boots' | 'legendary' | 'prismatic' | 'misc';

export interface Item extends Look {
  riotId: number;
  name: string;
  type: ItemType;
  /** With its components. */
  cost: number;
  /** What is paid on top of the components. */
  combineCost: number;
  /**
   * Direct components only, by id. An id stands here twice when two of the same are needed, as
   * with the two bows of the Storm Bow.
   */
  buildsFrom: number[];
  /** 1 without components. */
  depth: number;
  /**
   * Left undefined when the row gives no text, as for the Veil Cloak.
   */
  effect?: string;
}

/** The app's rules know some of the game's numbers: boots, wards, the stopwatch and the pair 3102 and 3814. */
export const ItemId = {
  APPRENTICE_RING: 1056,
  SQUIRE_DIRK: 1055,
  SQUIRE_BUCKLER: 1054,
  LONGBLADE: 1036,
  YEW_BOW: 1042,
  ASH_ROD: 1052,
  TIDE_GEM: 1027,
  MAIL_VEST: 1029,
  VEIL_CLOAK: 1033,
  LOST_PAGE: 3802,
  STOPWATCH: 2420,
  BOOTS: 1001,
  RUNE_BOOTS: 2422,
  MAGE_BOOTS: 3020,
  SWIFT_BOOTS: 3006,
  GRIMOIRE: 6655,
  HOURGLASS: 3157,
  WARDING_VEIL: 3102,
  NIGHT_EDGE: 3814,
  STAR_CROWN: 3089,
  VOID_STAFF: 3135,
  SUNWING: 3031,
  REAPER: 3072,
  STORM_BOW: 3094,
  BULWARK: 3075,
  GIANT_GIRDLE: 3083,
  CONTROL_WARD: 2055,
  TRINKET: 3340,
  PRISM_ORB: 447_101,
  PRISM_TRIDENT: 447_102,
  PRISM_MANTLE: 447_103,
} as const;

const I = ItemId;
/**
 * A Map keeps the order of insertion, and that becomes the order of `ITEMS`. Adding an id a second
 * time would replace the item but keep its old place.
 */
const items = new Map<number, Item>();

/**
 * For an item without components `combineCost` is the whole price. The effect comes before the
 * components, so a row that has components must fill the effect's place too.
 */
type Row = [
  riotId: number,
  name: string,
  glyph: string,
  hue: number,
  combineCost: number,
  effect?: string,
  buildsFrom?: number[],
];

/** Components must come before what is made of them. */
function add(type: ItemType, rows: Row[]): void {
  for (const [riotId, name, glyph, hue, combineCost, effect, buildsFrom = []] of rows) {
    // Each item is stored before the next row is read, so a row may also build on an earlier row
    // of the same call. `map` hands over the index as a second argument, which `itemById` ignores;
    // a second parameter there would receive it.
    const parts = buildsFrom.map(itemById);
    // Starts from the combine cost and adds the full cost of each part, a repeated part each time.
    // The Lost Page comes to 150 + 850 + 300 = 1300, and the Grimoire to 600 + 1300 + 850 = 2750.
    const cost = parts.reduce((sum, part) => sum + part.cost, combineCost);
    // The 0 covers an empty list, for which `Math.max` alone would give -Infinity. The Ash Rod has
    // depth 1, the Lost Page 2 and the Grimoire 3.
    const depth = 1 + Math.max(0, ...parts.map((part) => part.depth));
    items.set(riotId, { riotId, name, type, cost, combineCost, buildsFrom, depth, effect, glyph, hue });
  }
}

export function itemById(riotId: number): Item {
  const item = items.get(riotId);
  // Throwing here lets callers use the result without a check, and names the id that was mistyped
  // or added too late.
  if (!item) throw new Error(`the data set has no item ${riotId}`);
  return item;
}

add('starter', [
  [I.APPRENTICE_RING, "Apprentice's Ring", 'power-ring', 250, 400, '+18 ability power<br>+90 health'],
  [I.SQUIRE_DIRK, "Squire's Dirk", 'plain-dagger', 20, 450, '+10 attack damage<br>+80 health'],
  [I.SQUIRE_BUCKLER, "Squire's Buckler", 'round-shield', 100, 450, '+110 health'],
]);
add('basic', [
  [I.LONGBLADE, 'Longblade', 'broadsword', 215, 875, '+25 attack damage'],
  [I.YEW_BOW, 'Yew Bow', 'bow-arrow', 95, 700, '+20% attack speed'],
  [I.ASH_ROD, 'Ash Rod', 'crystal-wand', 290, 850, '+45 ability power'],
  [I.TIDE_GEM, 'Tide Gem', 'emerald', 200, 300, '+300 mana'],
  [I.MAIL_VEST, 'Mail Vest', 'chain-mail', 38, 800, '+40 armour'],
  [I.VEIL_CLOAK, 'Veil Cloak', 'cape', 262, 400],
]);
// The type is set by hand and does not follow from the depth: the Pocket Glass is epic, yet has no
// components and so depth 1.
add('epic', [
  [
    I.LOST_PAGE,
    'Lost Page',
    'tribal-pendant',
    230,
    150,
    '+50 ability power<br>+300 mana',
    [I.ASH_ROD, I.TIDE_GEM],
  ],
  [
    I.STOPWATCH,
    'Pocket Glass',
    'sands-of-time',
    52,
    750,
    '<active>Once:</active> nothing can touch you for 2.5 seconds.',
  ],
]);
// Plain Boots must stay above the two rows that build on them. The Skirmish Greaves cost 100 + 300
// + 700 = 1100.
add('boots', [
  [I.BOOTS, 'Plain Boots', 'leather-boot', 30, 300, '+25 move speed'],
  [I.RUNE_BOOTS, "Cobbler's Gift", 'leather-boot', 184, 300, '+35 move speed'],
  [
    I.MAGE_BOOTS,
    'Spellstep Shoes',
    'leather-boot',
    285,
    800,
    '+45 move speed<br>+12 magic penetration',
    [I.BOOTS],
  ],
  [
    I.SWIFT_BOOTS,
    'Skirmish Greaves',
    'leather-boot',
    95,
    100,
    '+45 move speed<br>+25% attack speed',
    [I.BOOTS, I.YEW_BOW],
  ],
]);
add('legendary', [
  [
    I.GRIMOIRE,
    'Grimoire',
    'spell-book',
    280,
    600,
    '+100 ability power<br><passive>Echo:</passive> your next ability also hits three enemies nearby.',
    [I.LOST_PAGE, I.ASH_ROD],
  ],
  [
    I.HOURGLASS,
    'Still Hour',
    'hourglass',
    40,
    850,
    '+105 ability power<br><active>Stasis:</active> nothing can touch you for 2.5 seconds.',
    [I.ASH_ROD, I.MAIL_VEST, I.STOPWATCH],
  ],
  [
    I.WARDING_VEIL,
    'Warding Veil',
    'gem-pendant',
    160,
    1750,
    '+105 ability power<br>Blocks the next enemy ability.',
    [I.ASH_ROD, I.VEIL_CLOAK],
  ],
  [
    I.NIGHT_EDGE,
    'Nightedge',
    'katana',
    245,
    1725,
    '+50 attack damage<br>Blocks the next enemy ability.',
    [I.LONGBLADE, I.VEIL_CLOAK],
  ],
  [
    I.STAR_CROWN,
    'Crown of the Last Astronomer of the Drowned Tower',
    'crown',
    300,
    1800,
    '+130 ability power<br>Raises your ability power by 30%.',
    [I.ASH_ROD, I.ASH_ROD],
  ],
  [
    I.VOID_STAFF,
    'Hollow Staff',
    'wizard-staff',
    265,
    1850,
    '+95 ability power<br>+40% magic penetration',
    [I.ASH_ROD, I.TIDE_GEM],
  ],
  [
    I.SUNWING,
    'Sunwing',
    'winged-sword',
    45,
    1700,
    '+65 attack damage<br>Critical strikes deal more.',
    [I.LONGBLADE, I.LONGBLADE],
  ],
  [
    I.REAPER,
    'Reaper',
    'scythe',
    355,
    1725,
    '+80 attack damage<br>+15% life steal',
    [I.LONGBLADE, I.MAIL_VEST],
  ],
  [
    I.STORM_BOW,
    'Storm Bow',
    'crossbow',
    190,
    1250,
    '+35% attack speed<br>Every sixth attack reaches further.',
    [I.YEW_BOW, I.YEW_BOW],
  ],
  [
    I.BULWARK,
    'Bulwark',
    'templar-shield',
    205,
    850,
    '+75 armour<br>Returns damage to attackers.',
    [I.MAIL_VEST, I.MAIL_VEST],
  ],
  [I.GIANT_GIRDLE, "Giant's Girdle", 'belt-armor', 18, 1900, '+1000 health', [I.MAIL_VEST, I.VEIL_CLOAK]],
]);
add('misc', [
  [I.CONTROL_WARD, 'Sentry Eye', 'all-seeing-eye', 345, 75, 'Shows and blinds enemy wards.'],
  [I.TRINKET, 'Scout Lantern', 'lantern-flame', 50, 0, 'Places a ward that lasts for 90 seconds.'],
]);
add('prismatic', [
  [I.PRISM_ORB, 'Orb of Many Colours', 'crystal-ball', 310, 1000, 'Your abilities strike twice.'],
  [I.PRISM_TRIDENT, 'Tidebreaker', 'trident', 180, 1000, 'Your attacks push enemies back.'],
  [I.PRISM_MANTLE, 'Mantle of Dawn', 'shoulder-armor', 55, 1000, 'Rise once in each round.'],
]);

/**
 * A copy of the map's values at this moment, so an `add` placed below this line would reach
 * `itemById` but not this list.
 */
export const ITEMS: readonly Item[] = [...items.values()];
