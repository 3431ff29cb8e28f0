/*
 * Holds a fixed list of augments for Arena and ARAM Mayhem, three of each rarity. Each entry
 * carries the figures of both modes side by side: `pickRate` belongs to Arena, the tiers to
 * Mayhem. The glyph and hue come from `Look`.
 */
import type {
  LolChampionBuildAugmentRarity,
  TierLevel,
} from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { Look } from '../../art/looks';

/** A bonus that a player picks out of three, in Arena and in ARAM Mayhem alike. */
export interface Augment extends Look {
  /**
   * In this list the hundreds go with the rarity: 1xx is Silver, 2xx Gold, 3xx Prismatic. Nothing
   * here checks that.
   */
  riotId: number;
  name: string;
  /**
   * Can be empty, as for Keen Eye.
   */
  description: string;
  /**
   * An augment has one definite rarity, so the type shuts out 'All'.
   */
  rarity: Exclude<LolChampionBuildAugmentRarity, 'All'>;
  /** In Arena, in percent. */
  pickRate: number;
  /** In Mayhem, over all champions. */
  tier: TierLevel | null;
  /** In Mayhem, for champions who deal magic damage, where that differs. */
  tierForMages?: TierLevel;
}

/**
 * Fair Odds is B in general but S for mages; Lucky Purse has no `tierForMages`, so its B holds for
 * both. Keen Eye has a null tier and no other to fall back on.
 */
export const AUGMENTS: readonly Augment[] = [
  {
    riotId: 101,
    name: 'Lucky Purse',
    description: 'Gain 750 gold.',
    rarity: 'Silver',
    pickRate: 18.4,
    tier: 'B',
    glyph: 'two-coins',
    hue: 46,
  },
  {
    riotId: 102,
    name: 'Stout Heart',
    description: 'Gain 300 health.',
    rarity: 'Silver',
    pickRate: 9.2,
    tier: 'A',
    tierForMages: 'C',
    glyph: 'heart-plus',
    hue: 350,
  },
  {
    riotId: 103,
    name: 'Keen Eye',
    description: '',
    rarity: 'Silver',
    pickRate: 0.6,
    tier: null,
    glyph: 'targeting',
    hue: 200,
  },
  {
    riotId: 201,
    name: 'Fair Odds',
    description: 'Your abilities can strike critically.',
    rarity: 'Gold',
    pickRate: 26.1,
    tier: 'B',
    tierForMages: 'S',
    glyph: 'rolling-dices',
    hue: 30,
  },
  {
    riotId: 202,
    name: "Miser's Hoard",
    description: 'Gain a random legendary item.',
    rarity: 'Gold',
    pickRate: 13.7,
    tier: 'A',
    glyph: 'open-treasure-chest',
    hue: 40,
  },
  {
    riotId: 203,
    name: 'Heavy Hitter',
    description: 'Your attacks deal a share of your health as damage.',
    rarity: 'Gold',
    pickRate: 3.1,
    tier: 'D',
    glyph: 'muscle-up',
    hue: 10,
  },
  {
    riotId: 301,
    name: 'Tailwind',
    description: 'Your dashes return twice as fast.',
    rarity: 'Prismatic',
    pickRate: 31.2,
    tier: 'S',
    glyph: 'angel-wings',
    hue: 190,
  },
  {
    riotId: 302,
    name: 'Laurel of the Undefeated Champion of Champions',
    description: 'Grow stronger with every round that you win.',
    rarity: 'Prismatic',
    pickRate: 14.8,
    tier: 'A',
    glyph: 'laurel-crown',
    hue: 110,
  },
  {
    riotId: 303,
    name: 'Second Door',
    description: 'Your ultimate has two charges.',
    rarity: 'Prismatic',
    pickRate: 7.4,
    tier: 'C',
    tierForMages: 'A',
    glyph: 'magic-portal',
    hue: 280,
  },
];
