/*
 * Defines the champions of the data set and finds them by slug. Each is written as a short
 * `Sketch`, which `champion()` expands when the module loads: it derives the slug, the default
 * name, the named power spikes and the five abilities with their keys and hues. Builds are chosen
 * by a champion's class, and the Swiftplay slots use its `riotId`, so a change here reaches both.
 */
import type { Rolename, SkillKey, TierLevel } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { Look } from '../../art/looks';

export interface Ability extends Look {
  /**
   * The champion's slug and the key's first letter: `ysolde-p` for the passive, `ysolde-q` for Q.
   */
  slug: string;
  key: SkillKey;
  name: string;
}

/**
 * `buildsOf()` picks the usual build by class, and its table is a full record, so a new class
 * needs a build there before it compiles.
 */
export type ChampionClass = 'mage' | 'marksman' | 'fighter' | 'tank';

/** 1 is strong, 3 weak. */
type Strength = 1 | 2 | 3;

export interface Champion extends Look {
  /**
   * The Swiftplay slots derive a skin from it: 1001 becomes skin 1001000.
   */
  riotId: number;
  /** As the game writes it, in `game_character_displayname_Ysolde` for one. */
  alias: string;
  /** The alias in lower case, as the backends write it. */
  slug: string;
  /**
   * What players read. It can differ from the alias, as Maelis does from Karma, so it is no key
   * for a lookup.
   */
  name: string;
  /**
   * Can be empty, as for Ulla.
   */
  title: string;
  class: ChampionClass;
  /** The usual one first. */
  roles: [Rolename, ...Rolename[]];
  /**
   * Null for a champion without a rating; readers must handle that apart from the lowest tier.
   */
  tier: TierLevel | null;
  powerSpikes: Record<'early' | 'mid' | 'late', Strength> | null;
  /** The passive, then Q, W, E and R. */
  abilities: Ability[];
}

/**
 * Matched to the abilities by position, so the order matters. It must stand above `CHAMPIONS`,
 * whose initializer already reads it while the module loads.
 */
const ABILITY_KEYS = ['PASSIVE', 'Q', 'W', 'E', 'R'] as const;

/**
 * What is left to write by hand. The omitted members are either derived or declared again below in
 * a shorter form.
 */
interface Sketch extends Omit<Champion, 'slug' | 'name' | 'powerSpikes' | 'abilities'> {
  name?: string;
  /**
   * Left out, it becomes null `powerSpikes`, not a middling value.
   */
  spikes?: [early: Strength, mid: Strength, late: Strength];
  /** Each ability's name with its glyph. */
  abilities: Record<string, string>;
}

/**
 * Relies on the order in which the abilities are written: the first is the passive, the last R.
 * Object keys keep that order only while no name looks like a whole number, since such keys would
 * come first.
 */
function champion({ spikes, abilities, ...sketch }: Sketch): Champion {
  // From the alias and never from the name: the champion shown as Sable has the slug `aphelios`.
  const slug = sketch.alias.toLowerCase();
  // The order of the members counts. The alias stands before the spread, so a name in the sketch
  // replaces it: Corsa gets her long name, while Kestra keeps her alias. The derived members come
  // after the spread.
  return {
    name: sketch.alias,
    ...sketch,
    slug,
    powerSpikes: spikes ? { early: spikes[0], mid: spikes[1], late: spikes[2] } : null,
    abilities: Object.entries(abilities).map(([name, glyph], index) => {
      // A sixth ability would have no key, and reading its first letter below would throw as the
      // module loads.
      const key = ABILITY_KEYS[index]!;
      // The hues fan out around the champion's own in steps of 6, from 12 below to 12 above.
      // Adding 348 is the same as subtracting 12 on a circle of 360, but never goes negative.
      // Brannoch's hue of 8 gives 356, 2, 8, 14 and 20, so W has the champion's own.
      return {
        slug: `${slug}-${key[0]!.toLowerCase()}`,
        key,
        name,
        glyph,
        hue: (sketch.hue + 348 + index * 6) % 360,
      };
    }),
  };
}

/** The ten of the match in the order of `PLAYERS`, then four whom nobody plays. */
export const CHAMPIONS: readonly Champion[] = [
  champion({
    riotId: 1001,
    alias: 'Brannoch',
    title: 'the Iron Warlord',
    class: 'fighter',
    roles: ['TOP'],
    tier: 'A',
    spikes: [1, 2, 3],
    glyph: 'warlord-helmet',
    hue: 8,
    abilities: {
      'Old Scars': 'beams-aura',
      Cleave: 'sword-spin',
      Brace: 'shield-reflect',
      'War Cry': 'sonic-boom',
      'Last Stand': 'thunder-struck',
    },
  }),
  champion({
    riotId: 1002,
    alias: 'Fenwick',
    title: 'the Grey Hunter',
    class: 'fighter',
    roles: ['JUNGLE', 'TOP'],
    tier: 'S',
    spikes: [1, 1, 3],
    glyph: 'wolf-head',
    hue: 205,
    abilities: {
      Scent: 'shadow-follower',
      Rend: 'claw-slashes',
      Howl: 'sonic-boom',
      Pounce: 'whirlwind',
      'Winter Hunt': 'snowflake-2',
    },
  }),
  champion({
    riotId: 1003,
    alias: 'Ysolde',
    title: 'the Star Weaver',
    class: 'mage',
    roles: ['MID', 'SUPPORT'],
    tier: 'S',
    spikes: [2, 1, 1],
    glyph: 'woman-elf-face',
    hue: 285,
    abilities: {
      Stardust: 'star-swirl',
      Comet: 'comet-spark',
      'Mirror Ward': 'shield-reflect',
      Tether: 'vine-whip',
      Collapse: 'implosion',
    },
  }),
  champion({
    riotId: 1004,
    alias: 'Kestra',
    title: 'the High Wind',
    class: 'marksman',
    roles: ['ADC'],
    tier: 'A',
    spikes: [3, 2, 1],
    glyph: 'eagle-head',
    hue: 40,
    abilities: {
      Updraft: 'tornado',
      Volley: 'arrow-cluster',
      Screech: 'sonic-boom',
      Glide: 'whirlwind',
      'Sun Dive': 'sunbeams',
    },
  }),
  champion({
    riotId: 1005,
    alias: 'Odrin',
    title: 'the Storm Scholar',
    class: 'mage',
    roles: ['SUPPORT', 'MID'],
    tier: 'B',
    spikes: [2, 2, 2],
    glyph: 'wizard-face',
    hue: 222,
    abilities: {
      Static: 'magic-swirl',
      Spark: 'thunder-struck',
      Arc: 'lightning-arc',
      Gust: 'tornado',
      'Eye of the Storm': 'beams-aura',
    },
  }),
  champion({
    riotId: 1006,
    alias: 'Gorrum',
    title: 'the Walking Hill',
    class: 'tank',
    roles: ['TOP', 'SUPPORT'],
    tier: 'B',
    spikes: [3, 2, 1],
    glyph: 'golem-head',
    hue: 95,
    abilities: {
      Moss: 'poison-gas',
      Boulder: 'meteor-impact',
      'Stone Skin': 'shield-reflect',
      Tremor: 'wave-strike',
      Landslide: 'implosion',
    },
  }),
  champion({
    riotId: 1007,
    alias: 'Vesper',
    title: 'the Quiet Knife',
    class: 'fighter',
    roles: ['JUNGLE', 'MID'],
    tier: 'A',
    spikes: [2, 1, 2],
    glyph: 'cowled',
    hue: 262,
    abilities: {
      Dusk: 'shadow-follower',
      'Twin Cut': 'claw-slashes',
      Smoke: 'poison-gas',
      Slip: 'whirlwind',
      Nightfall: 'star-swirl',
    },
  }),
  champion({
    riotId: 1008,
    alias: 'Ignatha',
    title: 'the Last Ember',
    class: 'mage',
    roles: ['MID'],
    tier: 'A',
    spikes: [1, 2, 2],
    glyph: 'dragon-head',
    hue: 18,
    abilities: {
      Kindling: 'sunbeams',
      Fireball: 'fireball',
      'Ash Cloud': 'poison-gas',
      'Flame Wall': 'fire-wave',
      Meteor: 'meteor-impact',
    },
  }),
  champion({
    riotId: 1009,
    alias: 'Corsa',
    name: 'Corsa, Admiral of the Seven Drowned Fleets',
    title: 'the Uninvited',
    class: 'marksman',
    roles: ['ADC'],
    tier: 'C',
    spikes: [2, 2, 1],
    glyph: 'pirate-captain',
    hue: 185,
    abilities: {
      Plunder: 'magic-swirl',
      Grapeshot: 'arrow-cluster',
      'Powder Keg': 'fireball',
      Swing: 'vine-whip',
      'A Broadside from Every Ship That Ever Sank': 'wave-strike',
    },
  }),
  champion({
    riotId: 1010,
    alias: 'Murk',
    title: 'the Deep Warden',
    class: 'tank',
    roles: ['SUPPORT'],
    tier: 'B',
    spikes: [1, 2, 3],
    glyph: 'triton-head',
    hue: 178,
    abilities: {
      Brine: 'magic-swirl',
      Hook: 'vine-whip',
      Shell: 'shield-reflect',
      Breaker: 'wave-strike',
      Maelstrom: 'tornado',
    },
  }),
  champion({
    riotId: 1011,
    alias: 'Tamsin',
    title: 'the Red Trickster',
    class: 'mage',
    roles: ['MID', 'ADC'],
    tier: 'S',
    spikes: [2, 1, 2],
    glyph: 'fox-head',
    hue: 30,
    abilities: {
      Cunning: 'shadow-follower',
      Foxfire: 'fireball',
      Decoy: 'magic-swirl',
      Dart: 'comet-spark',
      'Wild Chase': 'whirlwind',
    },
  }),
  champion({
    riotId: 1012,
    alias: 'Ulla',
    title: '',
    class: 'tank',
    roles: ['JUNGLE'],
    tier: null,
    glyph: 'bear-head',
    hue: 215,
    abilities: {
      'Thick Fur': 'shield-reflect',
      Maul: 'claw-slashes',
      Roar: 'sonic-boom',
      'Frost Bite': 'ice-bolt',
      Avalanche: 'snowflake-2',
    },
  }),
  // The app's rules know these two aliases: both champions learn their abilities in a way of their own.
  champion({
    riotId: 1013,
    alias: 'Karma',
    name: 'Maelis',
    title: 'the Green Voice',
    class: 'mage',
    roles: ['SUPPORT'],
    tier: 'C',
    spikes: [1, 2, 2],
    glyph: 'deer-head',
    hue: 150,
    abilities: {
      Sap: 'beams-aura',
      Thorn: 'comet-spark',
      Root: 'vine-whip',
      Bark: 'shield-reflect',
      Bloom: 'sunbeams',
    },
  }),
  champion({
    riotId: 1014,
    alias: 'Aphelios',
    name: 'Sable',
    title: "the Moon's Quiver",
    class: 'marksman',
    roles: ['ADC'],
    tier: 'D',
    spikes: [3, 2, 1],
    glyph: 'kenku-head',
    hue: 250,
    abilities: {
      Phases: 'star-swirl',
      Loose: 'arrow-cluster',
      Exchange: 'magic-swirl',
      'Next Arrow': 'ice-bolt',
      Moonfall: 'implosion',
    },
  }),
];

/**
 * Expects the slug in lower case, exactly as derived from the alias: `karma` finds Maelis, while
 * `Karma` and `maelis` throw.
 */
export function championBySlug(slug: string): Champion {
  const found = CHAMPIONS.find((each) => each.slug === slug);
  // A misspelt slug fails here with its name in the message, and callers get a `Champion` without
  // having to check for undefined.
  if (!found) throw new Error(`the data set has no champion ${slug}`);
  return found;
}
