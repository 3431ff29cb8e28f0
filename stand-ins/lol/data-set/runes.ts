/*
 * Builds rune trees and stat shards from short rows, then derives the flat list of runes and the
 * ready-made pages from them. A tree passes its hue on to its runes. Pages pick runes by position,
 * so the order of the rows within a tree decides what a page holds.
 */
import { Perk } from '@corvantile/game-lol/types/champions';
import type { Look } from '../../art/looks';

/** A rune, a tree of runes or a stat shard: the game numbers all three alike. */
export interface Rune extends Look {
  riotId: number;
  slug: string;
  name: string;
  description: string;
}

/**
 * The tree is a rune itself, with an id of its own that is not repeated in `runes`.
 */
export interface RuneTree extends Rune {
  /** The keystone first. */
  runes: Rune[];
}

export interface RunePage {
  /**
   * The riot ids of the two trees, not of runes within them.
   */
  style: number;
  subStyle: number;
  /** The keystone and three runes of the first tree, two of the second, and three stat shards. */
  IDs: number[];
}

type Row = [riotId: number, name: string, glyph: string, description: string];

/**
 * Without a slug of its own a rune gets its name minus the spaces: 'Third Strike' becomes
 * 'ThirdStrike'. Renaming such a rune changes its slug as well. The shards pass a `Perk` value
 * instead.
 */
function rune([riotId, name, glyph, description]: Row, hue: number, slug = name.replaceAll(' ', '')): Rune {
  return { riotId, slug, name, description, glyph, hue };
}

function tree(own: Row, hue: number, runes: Row[]): RuneTree {
  return { ...rune(own, hue), runes: runes.map((row) => rune(row, hue)) };
}

/**
 * The first row is the tree itself. In the list after it the keystone must lead, since `page`
 * skips the first rune of a second tree.
 */
const VALOUR = tree([8000, 'Valour', 'triquetra', 'Steady attacks and long fights.'], 44, [
  [8005, 'Third Strike', 'triple-yin', 'Every third attack on a champion deals <b>extra damage</b>.'],
  [9111, 'Second Breath', 'feather', 'A takedown restores some of your missing health.'],
  [9104, 'Quickening', 'lightning-helix', 'Gain attack speed with every takedown.'],
  [8014, 'Last Word', 'sun-priest', 'Deal more damage to champions who are nearly down.'],
]);
const MALICE = tree([8100, 'Malice', 'fangs', 'Sudden damage and the hunt.'], 352, [
  [8124, 'Stalker', 'eclipse-flare', 'Your boots can carry you into a fight at <b>great speed</b>.'],
  [8126, 'Low Blow', 'vortex', 'Deal true damage to slowed enemies.'],
  [8138, 'Watchful', 'third-eye', 'Gain power with every takedown.'],
  [8106, 'Hunter of the Longest and Darkest Night', 'moon-orbit', 'Your ultimate returns sooner.'],
]);
const WHIMSY = tree([8300, 'Whimsy', 'spiral-bloom', 'Tricks and bargains.'], 184, [
  [8351, 'Hoarfrost', 'crystal-shine', 'Stopping an enemy leaves a field of ice that slows.'],
  [8304, 'Cobbler', 'oak-leaf', 'Get free boots after twelve minutes. You cannot buy any before.'],
  [8345, 'Packed Lunch', 'rune-stone', 'Get a biscuit every two minutes.'],
  [8347, 'Foresight', 'eye-shield', ''],
]);

export const RUNE_TREES: readonly RuneTree[] = [VALOUR, MALICE, WHIMSY];

export const STAT_SHARDS: readonly Rune[] = [
  rune([5005, 'Attack Speed', 'arrow-cluster', '+10% attack speed'], 48, Perk.AttackSpeed),
  rune([5008, 'Adaptive Force', 'cut-diamond', '+9 adaptive force'], 275, Perk.AdaptiveForce),
  rune([5001, 'Health Scaling', 'heart-plus', '+10 health for each level'], 130, Perk.HealthScaling),
];

/** Trees, runes and shards. */
export const RUNES: readonly Rune[] = [
  ...RUNE_TREES.flatMap((each) => [each, ...each.runes]),
  ...STAT_SHARDS,
];

function page(first: RuneTree, second: RuneTree): RunePage {
  // Takes the whole first tree, so a tree must have exactly four runes, and from the second its
  // runes at index 1 and 2. `burst` becomes 8124, 8126, 8138, 8106, then 9111, 9104, then the
  // shards 5005, 5008, 5001: nine ids.
  const IDs = [...first.runes, ...second.runes.slice(1, 3), ...STAT_SHARDS].map(({ riotId }) => riotId);
  return { style: first.riotId, subStyle: second.riotId, IDs };
}

/**
 * The order of the arguments matters: `burst` and `attacks` use the same two trees, but each takes
 * its keystone from the first one.
 */
export const RUNE_PAGES = {
  burst: page(MALICE, VALOUR),
  attacks: page(VALOUR, MALICE),
  /** Holds the rune that gives free boots, so that none are to be bought. */
  control: page(WHIMSY, MALICE),
};
