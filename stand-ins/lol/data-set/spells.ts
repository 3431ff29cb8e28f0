/*
 * Lists the summoner spells of the data set, with what the app shows of each and how its icon
 * looks. Line-ups and champion selections refer to a spell by `riotId`, while `describeLolLooks`
 * gives each whole record to the CDN under its `slug`.
 */
import type { Look } from '../../art/looks';

/** A summoner spell: each player takes two into a match, whatever the champion. */
export interface Spell extends Look {
  riotId: number;
  /**
   * Described to the CDN as an `ability`, the kind that champions' abilities use too, so both
   * share one set of names.
   */
  slug: string;
  name: string;
  description: string;
  /** In seconds. */
  cooldown: number;
}

/**
 * `as const` keeps each number as a literal type and makes the ids read-only.
 */
export const SpellId = { FLASH: 4, HEAL: 7, SMITE: 11, TELEPORT: 12, IGNITE: 14 } as const;

export const SPELLS: readonly Spell[] = [
  {
    riotId: SpellId.FLASH,
    slug: 'SummonerFlash',
    name: 'Sidestep',
    description: 'Jump a short way toward the cursor.',
    cooldown: 300,
    glyph: 'sprint',
    hue: 48,
  },
  {
    riotId: SpellId.IGNITE,
    slug: 'SummonerDot',
    name: 'Smoulder',
    description: 'Set an enemy alight for five seconds and weaken their healing.',
    cooldown: 180,
    glyph: 'flame',
    hue: 12,
  },
  {
    riotId: SpellId.SMITE,
    slug: 'SummonerSmite',
    name: 'Skyfall',
    description: 'Strike a monster for 600 true damage.',
    cooldown: 90,
    glyph: 'lightning-storm',
    hue: 35,
  },
  {
    riotId: SpellId.HEAL,
    slug: 'SummonerHeal',
    name: 'Mend',
    description: 'Restore health to yourself and the nearest ally.',
    cooldown: 240,
    glyph: 'health-normal',
    hue: 130,
  },
  {
    riotId: SpellId.TELEPORT,
    slug: 'SummonerTeleport',
    name: 'Passage of the Long and Winding Road',
    description: '',
    cooldown: 360,
    glyph: 'teleport',
    hue: 275,
  },
];
