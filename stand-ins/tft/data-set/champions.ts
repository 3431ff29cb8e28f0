/*
 * Defines the champions of the set and links each to its synergies, its three best items and its
 * ability. The links are resolved from slugs to shared objects while the module loads, so a wrong
 * item slug stops the import at once. Cost and role then drive the rest of the program: stats,
 * star levels and places on the board are computed from them. Part of the roster borrows its name
 * and look from the LoL data set, and the others are defined here.
 */
import type { Look } from '../../art/looks';
import { championBySlug as lolChampion } from '../../lol/data-set/champions';
import { apiName, type Entry, entry, finderOf } from './entry';
import { type Item, itemBySlug } from './items';
import { type Synergy, synergyBySlug } from './synergies';

/** Decides a champion's row on the board and its stats. */
export type Role = 'tank' | 'fighter' | 'marksman' | 'caster';

/**
 * Other modules compare champions, synergies, items and abilities by identity, not by slug. A deep
 * copy of one would no longer match its original.
 */
export interface Champion extends Entry {
  /**
   * Built from the slug, so fenwick becomes TFT18_Fenwick.
   */
  riotapi: string;
  /**
   * From 1 to 5. It raises the stats step by step, and the early tier is left out from cost 4 up.
   * Only a leading champion of cost 3 or less gets three stars in the late stage, while one of
   * cost 5 stays at one star.
   */
  cost: number;
  /**
   * Selects both the base stats and the row and columns on the board, so a new role needs an entry
   * in each of those tables.
   */
  role: Role;
  /**
   * Traits are counted by grouping these objects by identity. Two champions share a trait only if
   * both hold the same synergy object, which is why they are looked up and not built afresh.
   */
  synergies: Synergy[];
  /** The three that suit it best. */
  items: Item[];
  /**
   * Null marks a champion whose record has gaps. Its content record then stops short of stats and
   * items, and it is not proposed as a substitute.
   */
  ability: (Entry & { description: string }) | null;
}

/**
 * Order matters, because a team member holds the first items of its build. With the mage build, a
 * carry holds the Grimoire early, adds the Spellblade in the middle stage and the lantern late.
 * The slugs must exist among the items, or loading throws.
 */
const BUILDS = {
  wall: ['bulwark', 'heart-of-oak', 'ember-cloak'],
  warden: ['heart-of-oak', 'star-pendant', 'bulwark'],
  duelist: ['bloodaxe', 'iron-resolve', 'sunwing'],
  slayer: ['reaper', 'sunwing', 'last-stand'],
  archer: ['galestring', 'sunwing', 'reaper'],
  storm: ['galestring', 'stormcaller', 'war-horn'],
  mage: ['grimoire', 'spellblade', 'lantern-of-the-last-watchman-of-emberfall'],
  sage: ['grimoire', 'stormcaller', 'star-pendant'],
  none: [],
};

/** As in the real games, many champions are LoL's. */
function fromLol(slug: string): Entry {
  // Picks just the four fields of an entry, so that nothing else from the LoL record, such as its
  // own abilities or roles, slips into a TFT champion. The look-up is imported under another name
  // because this module exports its own championBySlug.
  const { name, glyph, hue } = lolChampion(slug);
  return { slug, name, glyph, hue };
}

/**
 * The ability comes last and may be omitted, which leaves it null. It takes its hue from the
 * champion, so only its name, glyph and description are given.
 */
function champion(
  cost: number,
  base: Entry,
  role: Role,
  synergies: string[],
  build: keyof typeof BUILDS,
  ability?: [name: string, glyph: Look['glyph'], description: string],
): Champion {
  // Champions with the same build get separate arrays that hold the same item objects. Changing an
  // item in place would show on every champion that carries it.
  return {
    ...base,
    riotapi: apiName('TFT18', base.slug),
    cost,
    role,
    synergies: synergies.map(synergyBySlug),
    items: BUILDS[build].map(itemBySlug),
    ability: ability ? { ...entry(ability[0], ability[1], base.hue), description: ability[2] } : null,
  };
}

/**
 * Sorted by cost, cheapest first. Substitutes are ranked with a stable sort, so among champions
 * that fit a team equally well the order of the list passed in decides. The enlarged data set also
 * works from positions in this list, which means an entry may move, but must not appear twice.
 */
export const CHAMPIONS: readonly Champion[] = [
  champion(1, fromLol('fenwick'), 'fighter', ['rime', 'swordsworn'], 'duelist', [
    'Frostfang',
    'fangs',
    'Bite the target for 180 / 270 / 405 physical damage and chill it for 3 seconds.',
  ]),
  champion(1, fromLol('odrin'), 'caster', ['rime', 'runecaller'], 'sage', [
    'Hailstone',
    'ice-bolt',
    'Hurl ice at the target for 220 / 330 / 500 magic damage.',
  ]),
  champion(1, fromLol('murk'), 'fighter', ['thornwood', 'shade'], 'slayer', [
    'Bog Grasp',
    'vine-whip',
    'Pull the target under for 1.5 seconds and deal 160 / 240 / 360 physical damage.',
  ]),
  champion(1, fromLol('gorrum'), 'tank', ['cinder', 'gatekeeper'], 'wall', [
    'Molten Core',
    'fire-wave',
    'Gain a shield of 300 / 375 / 475 that scorches adjacent enemies.',
  ]),
  champion(1, entry('Sela', 'witch-face', 310), 'caster', ['moonlit', 'runecaller'], 'mage', [
    'Moonbeam',
    'sunbeams',
    'Deal 200 / 300 / 450 magic damage to the first two enemies in a line.',
  ]),
  // Its record has gaps, and no composition has it.
  champion(1, entry('Pip', 'goblin-head', 85), 'marksman', ['thornwood', 'longshot'], 'none'),

  champion(2, fromLol('tamsin'), 'fighter', ['cinder', 'shade'], 'slayer', [
    'Foxfire',
    'claw-slashes',
    'Dash behind the target and slash it for 240 / 360 / 560 physical damage.',
  ]),
  champion(2, fromLol('ulla'), 'tank', ['rime', 'gatekeeper'], 'warden', [
    'Long Winter',
    'snowflake-2',
    'Heal for 280 / 360 / 480 and slow the attacks of nearby enemies.',
  ]),
  champion(2, fromLol('kestra'), 'marksman', ['cinder', 'swordsworn'], 'archer', [
    'Burning Quills',
    'arrow-cluster',
    'Throw five blades, each for 60 / 90 / 140 physical damage.',
  ]),
  champion(2, entry('Bramble', 'deer-head', 130), 'tank', ['thornwood', 'gatekeeper'], 'wall', [
    'Briar Coat',
    'shield-reflect',
    'Take 40% less damage for 4 seconds and prick attackers for 50 / 75 / 115.',
  ]),
  champion(2, entry('Wren', 'kenku-head', 245), 'marksman', ['moonlit', 'longshot'], 'storm', [
    'Silver Arrow',
    'comet-spark',
    'Shoot the farthest enemy for 260 / 390 / 600 physical damage.',
  ]),

  champion(3, fromLol('ysolde'), 'caster', ['moonlit', 'swordsworn'], 'mage', [
    'Crescent Waltz',
    'star-swirl',
    'Send three blades of light around the target for 300 / 450 / 720 magic damage.',
  ]),
  champion(3, entry('Nyx', 'female-vampire', 330), 'fighter', ['moonlit', 'shade'], 'slayer', [
    'New Moon',
    'shadow-follower',
    'Vanish, then strike the weakest enemy for 340 / 510 / 820 physical damage.',
  ]),
  champion(3, fromLol('brannoch'), 'tank', ['gatekeeper', 'swordsworn'], 'wall', [
    'Hold the Gate',
    'sword-spin',
    'Taunt enemies within 2 hexes and gain a shield of 400 / 500 / 650.',
  ]),
  champion(3, entry('Hestrel', 'warlock-hood', 0), 'caster', ['cinder', 'runecaller'], 'sage', [
    'Rune of Ash',
    'fireball',
    'Mark a hex that erupts for 280 / 420 / 680 magic damage.',
  ]),
  champion(3, entry('Torvald', 'viking-head', 192), 'marksman', ['rime', 'longshot'], 'archer', [
    'Harpoon',
    'sonic-boom',
    'Pierce all enemies in a line for 290 / 435 / 700 physical damage.',
  ]),

  champion(4, fromLol('ignatha'), 'caster', ['cinder', 'runecaller'], 'mage', [
    'Skyfire',
    'meteor-impact',
    'Breathe fire over the largest group of enemies for 380 / 570 / 1800 magic damage.',
  ]),
  champion(4, fromLol('vesper'), 'fighter', ['rime', 'shade'], 'slayer', [
    'Cold Farewell',
    'implosion',
    'Strike three enemies in turn for 320 / 480 / 1500 physical damage.',
  ]),
  champion(4, entry('Renzo', 'samurai-helmet', 145), 'fighter', ['thornwood', 'swordsworn'], 'duelist', [
    'Falling Leaves',
    'whirlwind',
    'Spin for 3 seconds, dealing 150 / 225 / 700 physical damage each second.',
  ]),
  champion(4, entry('Halvard', 'spartan-helmet', 232), 'tank', ['moonlit', 'gatekeeper'], 'warden', [
    'Eclipse',
    'eclipse-flare',
    'Stun nearby enemies for 2 seconds and gain a shield of 500 / 650 / 2000.',
  ]),
  champion(4, entry('Thessaly', 'elf-helmet', 105), 'marksman', ['thornwood', 'longshot'], 'archer', [
    'Rain of Thorns',
    'tornado',
    'Fire 12 arrows at nearby enemies, each for 55 / 85 / 260 physical damage.',
  ]),

  champion(5, fromLol('corsa'), 'fighter', ['admiral-of-the-seven-drowned-fleets', 'swordsworn'], 'duelist', [
    'Broadside',
    'wave-strike',
    'Call a volley on the whole board for 400 / 600 / 5000 physical damage.',
  ]),
  champion(5, entry('Oriel', 'medusa-head', 275), 'caster', ['moonlit', 'runecaller'], 'sage', [
    'Starfall',
    'beams-aura',
    'Drop a star on each enemy for 250 / 375 / 4000 magic damage.',
  ]),
  champion(5, entry('Oldroot', 'tree-face', 75), 'tank', ['thornwood', 'gatekeeper'], 'wall', [
    'Deep Roots',
    'oak-leaf',
    'Root all enemies for 2 seconds and heal your team for 200 / 300 / 3000.',
  ]),
];

/**
 * Compositions name their teams through this look-up. It scans the list from the front and throws
 * on an unknown slug.
 */
export const championBySlug = finderOf(CHAMPIONS);
