/*
 * Holds the augments that a player picks and the two lists of upgrades for a single champion.
 * Augments go through a helper that derives the API name and picture slug from the entry, while
 * upgrades are plain entries with a description. Compositions look augments up by slug while their
 * module loads, so renaming one here breaks that import until the plans follow. The upgrade lists
 * are handed out whole, in a rotated order for each champion.
 */
import type { TftAugmentTiers, TftAugmentTypes, TftTierLevel } from '@corvantile/game-tft/types/set-content';
import { apiName, type Entry, entry, finderOf } from './entry';

/** An anomaly or a power-up: a bonus for one champion. */
export interface Upgrade extends Entry {
  description: string;
}

/**
 * Performance and description may be null, as for First Frost, so whatever shows an augment has to
 * cope without either.
 */
export interface Augment extends Entry {
  riotapi: string;
  /** Ends in the tier, from which the CDN takes the picture's metal. */
  imageSlug: string;
  tier: TftAugmentTiers;
  type: TftAugmentTypes;
  performance: TftTierLevel | null;
  description: string | null;
  /** Worth changing one's composition for. */
  isBuildAround?: boolean;
}

/**
 * Has no parameter for the build-around flag. Entries that need it spread the result and set the
 * flag afterwards.
 */
function augment(
  tier: TftAugmentTiers,
  type: TftAugmentTypes,
  base: Entry,
  performance: Augment['performance'],
  description: string | null,
): Augment {
  // Lucky Purse of tier 1 gets the API name TFT_Augment_LuckyPurse and the picture slug
  // lucky-purse-1. Changing a tier therefore changes the picture too, but not the slug.
  return {
    ...base,
    riotapi: apiName('TFT_Augment', base.slug),
    imageSlug: `${base.slug}-${tier}`,
    tier,
    type,
    performance,
    description,
  };
}

/**
 * Slugs come from the names with punctuation dropped, so Miser's Hoard is found as misers-hoard.
 * Keep them unique, since a look-up returns the first match, and keep the build-around flags in
 * step with the plans in the compositions.
 */
export const AUGMENTS: readonly Augment[] = [
  augment(
    '1',
    'economy',
    entry('Lucky Purse', 'two-coins', 46),
    'B',
    'Find 12 gold now and 2 more after each round.',
  ),
  augment('1', 'combat', entry('Stout Heart', 'heart-plus', 350), 'A', 'Your front row gains 120 Health.'),
  augment('1', 'item', entry('Spare Parts', 'gears', 200), 'A', 'Gain 2 random components.'),
  augment('1', 'trait', entry('First Frost', 'snowflake-2', 195), null, null),
  augment(
    '2',
    'economy',
    entry("Miser's Hoard", 'open-treasure-chest', 40),
    'C',
    'You earn interest on up to 70 gold.',
  ),
  augment(
    '2',
    'combat',
    entry('Fair Odds', 'rolling-dices', 30),
    'S',
    'Every third strike rolls twice and keeps the better.',
  ),
  augment('2', 'item', entry('Field Forge', 'anvil-impact', 15), 'B', 'Choose 1 of 4 completed items.'),
  {
    ...augment(
      '2',
      'trait',
      entry('Oath of Blades', 'swords-emblem', 225),
      'S',
      'Gain a Swordsworn Emblem and a Kestra. Second strikes deal 20% more damage.',
    ),
    isBuildAround: true,
  },
  augment(
    '3',
    'economy',
    entry('Head Start', 'upgrade', 150),
    'B',
    'Gain 2 more experience whenever you buy it. You can reach level 10.',
  ),
  augment(
    '3',
    'combat',
    entry('Tailwind', 'angel-wings', 190),
    'A',
    'Each spell you cast lends your allies 8% haste.',
  ),
  augment(
    '3',
    'item',
    entry('Heirlooms of the Undefeated Champion of Champions', 'laurel-crown', 110),
    'A',
    'Gain a completed item now, and one more after every 5 combats that you win against a player.',
  ),
  {
    ...augment(
      '3',
      'trait',
      entry('Endless Night', 'moon-orbit', 262),
      'S',
      'Gain a Moonlit Emblem and a Nyx. The moon rises twice as often.',
    ),
    isBuildAround: true,
  },
];

/**
 * Returns the very object from the list. The enlarged data set relies on this when it finds an
 * augment's position by identity.
 */
export const augmentBySlug = finderOf(AUGMENTS);

/**
 * The order here is only the starting point: a champion's record begins somewhere in the list and
 * wraps round to the front.
 */
export const ANOMALIES: readonly Upgrade[] = [
  {
    ...entry('Second Wind', 'whirlwind', 170),
    description: 'The first time this champion falls, it returns with 40% Health.',
  },
  { ...entry('Giant Growth', 'muscle-up', 20), description: 'Gain 800 Health and grow to twice the size.' },
  {
    ...entry('Echo of a Thousand Forgotten Battles', 'echo-ripples', 285),
    description: 'Each ability is cast a second time, at 35% of its power.',
  },
];

/**
 * Formations mark a champion with a power-up in the game sets that have them and with an anomaly
 * in the others, never with both. Champion records carry both lists regardless.
 */
export const POWER_UPS: readonly Upgrade[] = [
  { ...entry('Overdrive', 'lightning-helix', 52), description: 'Gain 4% Attack Speed every second.' },
  {
    ...entry('Stone Skin', 'stone-block', 100),
    description: 'Gain 45 Armor and Magic Resist, doubled for the first 10 seconds.',
  },
  {
    ...entry('Finishing Move of the Falling Star', 'falling-star', 320),
    description: 'Abilities execute enemies below 12% Health.',
  },
];
