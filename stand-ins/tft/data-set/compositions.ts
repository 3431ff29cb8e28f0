/*
 * Lists the compositions of the editors, of the community and of the user, each with its team,
 * rating and guide. A helper turns compact text into full records by looking up champions and
 * augments by slug, so a misspelt one throws while the module loads. The three lists are then
 * joined for one look-up, from which the measured compositions are picked. That order of
 * declarations matters, as each step uses the constants before it.
 */
import type { Difficulty } from '@corvantile/game-tft/types/compositions';
import type { TftTierLevel } from '@corvantile/game-tft/types/set-content';
import { type Augment, augmentBySlug } from './augments';
import { type Champion, championBySlug } from './champions';
import { finderOf, slugOf } from './entry';

/**
 * The order of the team carries meaning. Late in a match the first two members hold three items
 * each and the third holds two, and the first reaches three stars if it costs 3 or less: Ysolde
 * does, Ignatha stays at two.
 */
export interface Composition {
  /**
   * Derived from the name, so renaming a composition changes its slug. Two names that differ just
   * in case or punctuation would collide, and the look-up would return the first.
   */
  slug: string;
  name: string;
  /**
   * Tier, difficulty and play style are null together, when no rating was given.
   */
  tier: TftTierLevel | null;
  difficulty: Difficulty | null;
  playStyle: string | null;
  /** The carry, the tank and the second carry, who hold the items; then the rest. */
  team: Champion[];
  /** Null for one without a guide. */
  whenToMake: string | null;
  /**
   * Empty for a composition without a guide, in the order of its plan otherwise.
   */
  augments: Augment[];
}

/** The first two hold a build-around augment, and the app recommends no composition that has one. */
const AUGMENT_PLANS = {
  blades: [
    'stout-heart',
    'spare-parts',
    'oath-of-blades',
    'fair-odds',
    'field-forge',
    'tailwind',
    'heirlooms-of-the-undefeated-champion-of-champions',
  ],
  spells: ['spare-parts', 'lucky-purse', 'field-forge', 'misers-hoard', 'endless-night', 'tailwind'],
  brawl: ['stout-heart', 'lucky-purse', 'fair-odds', 'field-forge', 'tailwind'],
  gold: ['lucky-purse', 'first-frost', 'misers-hoard', 'fair-odds', 'head-start'],
};

/**
 * Given whole or not at all. The play style is narrower here than in the record, where it is a
 * plain string, so a typing slip in these lists fails to compile.
 */
type Rating = [tier: TftTierLevel, difficulty: Difficulty, playStyle: 'standard' | 'fast-8' | 'slow-roll'];

/**
 * Separate the champions by exactly one space, as the text is split on it. Tanks have five columns
 * on the board and marksmen four, so a team must not exceed that: Iron Gate, with Halvard,
 * Brannoch, Gorrum, Ulla and Bramble, uses up the tanks' row. A sixth tank would get no column,
 * and its coordinates would be NaN.
 */
function composition(
  name: string,
  team: string,
  rating?: Rating,
  guide?: [augments: keyof typeof AUGMENT_PLANS, whenToMake: string],
): Composition {
  // A rating may come without a guide, as for Deep Roots. A guide needs a rating before it, since
  // both are positional.
  return {
    slug: slugOf(name),
    name,
    tier: rating?.[0] ?? null,
    difficulty: rating?.[1] ?? null,
    playStyle: rating?.[2] ?? null,
    team: team.split(' ').map(championBySlug),
    whenToMake: guide?.[1] ?? null,
    augments: guide ? AUGMENT_PLANS[guide[0]].map(augmentBySlug) : [],
  };
}

/** The editors' compositions, best first. The first fills every field, and suits the scripted match's board. */
export const META_COMPOSITIONS: readonly Composition[] = [
  composition(
    'Moonblade Vanguard',
    'ysolde brannoch renzo fenwick kestra ulla halvard oldroot',
    ['S', 'medium', 'standard'],
    ['blades', 'You have an early Ysolde or several Hazel Wands, and a healthy front row.'],
  ),
  composition(
    'Skyfire Runecallers',
    'ignatha gorrum hestrel odrin tamsin kestra brannoch oriel',
    ['S', 'easy', 'fast-8'],
    ['spells', 'You win the early rounds with Cinder and can afford to reach level 8 first.'],
  ),
  composition(
    'Thornwood Volley',
    'thessaly bramble torvald wren renzo oldroot murk brannoch',
    ['S', 'medium', 'fast-8'],
    ['gold', 'You start with Yew Bows and nobody else plays Thornwood.'],
  ),
  composition(
    'Winter Shades',
    'vesper ulla nyx tamsin murk fenwick odrin brannoch',
    ['A', 'hard', 'standard'],
    ['blades', 'The lobby is full of fragile back rows and you hold Shortswords.'],
  ),
  composition(
    'Kestra Reroll',
    'kestra gorrum fenwick brannoch ysolde ulla tamsin hestrel',
    ['A', 'easy', 'slow-roll'],
    ['brawl', 'You find three or more Kestras before the first carousel.'],
  ),
  composition(
    'Full Moon',
    'oriel halvard ysolde nyx wren sela brannoch torvald',
    ['A', 'hard', 'fast-8'],
    ['spells', 'You are offered Endless Night or can build a Moonlit Emblem.'],
  ),
  composition(
    'Corsa and the Six Sworn Swords of the Drowned Fleet',
    'corsa brannoch renzo ysolde kestra fenwick halvard oldroot oriel',
    ['A', 'hard', 'fast-8'],
    [
      'gold',
      'You are far ahead in gold and health, and can reach level 9 by stage 5 without rolling on the way there.',
    ],
  ),
  composition(
    'Frozen Harpoons',
    'torvald ulla vesper fenwick odrin wren brannoch gorrum',
    ['B', 'medium', 'slow-roll'],
    ['gold', 'You have Rime from the start and an early Galestring.'],
  ),
  composition(
    'Iron Gate',
    'wren halvard thessaly brannoch gorrum ulla bramble sela',
    ['B', 'easy', 'standard'],
    ['gold', 'Your first components are Ring Mail and Broad Belts.'],
  ),
  composition(
    'Foxfire Ambush',
    'tamsin gorrum nyx murk vesper kestra brannoch hestrel',
    ['B', 'medium', 'slow-roll'],
    ['brawl', 'Tamsin reaches two stars in stage 2.'],
  ),
  composition(
    'Hailstone Reroll',
    'odrin ulla sela hestrel ignatha fenwick gorrum halvard',
    ['C', 'easy', 'slow-roll'],
    ['spells', 'The shop keeps offering Odrin and Sela.'],
  ),
  composition('Deep Roots', 'renzo oldroot thessaly bramble murk nyx wren', ['C', 'medium', 'standard']),
];

/**
 * Covers the sparse cases as well: Silver Arrows has a rating but no guide, and Untitled has
 * neither and a team of only four.
 */
export const COMMUNITY_COMPOSITIONS: readonly Composition[] = [
  composition(
    'Nyx One Shot',
    'nyx halvard vesper tamsin murk sela ysolde brannoch',
    ['A', 'hard', 'slow-roll'],
    ['blades', 'You have a Reaper by 3-2.'],
  ),
  composition(
    'Burn It All',
    'hestrel gorrum ignatha tamsin kestra sela ulla fenwick',
    ['B', 'easy', 'standard'],
    ['spells', 'Whenever the enemies stack Health.'],
  ),
  composition(
    'Good Boy Fenwick',
    'fenwick ulla kestra odrin torvald vesper brannoch ysolde',
    ['B', 'easy', 'slow-roll'],
    ['blades', 'You open with a pair of Fenwicks.'],
  ),
  composition(
    'How I Climbed From Silver to Diamond With Only Trees',
    'thessaly oldroot renzo bramble murk wren halvard nyx',
    ['A', 'medium', 'fast-8'],
    ['gold', 'Always. Trust the trees.'],
  ),
  composition('Silver Arrows', 'wren bramble torvald thessaly sela halvard ulla ysolde', [
    'C',
    'medium',
    'slow-roll',
  ]),
  composition('Untitled', 'sela gorrum odrin ulla'),
];

/**
 * One complete composition and one with just a name and six champions, so both forms occur among
 * the user's own.
 */
export const OWN_COMPOSITIONS: readonly Composition[] = [
  composition(
    'My Ysolde Carry',
    'ysolde halvard kestra brannoch fenwick gorrum sela nyx',
    ['A', 'medium', 'standard'],
    ['spells', 'Two Hazel Wands from the first rounds.'],
  ),
  composition('Dragon Test', 'ignatha ulla oriel odrin hestrel gorrum'),
];

/**
 * Searches the editors' list first, then the community's, then the user's. Slugs therefore have to
 * be unique across all three lists, not just within one.
 */
export const compositionBySlug = finderOf([
  ...META_COMPOSITIONS,
  ...COMMUNITY_COMPOSITIONS,
  ...OWN_COMPOSITIONS,
]);

/** The teams that the backend has statistics of, best first. No two lead with the same pair of synergies. */
export const MEASURED_COMPOSITIONS: readonly Composition[] = [
  'moonblade-vanguard',
  'skyfire-runecallers',
  'thornwood-volley',
  'winter-shades',
  'full-moon',
].map(compositionBySlug);
