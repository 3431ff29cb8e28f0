import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';

/** The letters of a tier list, best first. */
export const TftTierLevel = {
  S: 'S',
  A: 'A',
  B: 'B',
  C: 'C',
} as const;
export type TftTierLevel = EnumValue<typeof TftTierLevel>;

/** An advanced item is built from two basic ones. */
export const GameItemType = {
  BASIC: 1,
  ADVANCED: 2,
} as const;
export type GameItemType = EnumValue<typeof GameItemType>;

/** An augment is a lasting bonus, picked from an offer of three. The tier is its rarity. */
export const TftAugmentTiers = {
  Tier1: '1',
  Tier2: '2',
  Tier3: '3',
  Hero: 'hero',
} as const;
export type TftAugmentTiers = EnumValue<typeof TftAugmentTiers>;

export const TftAugmentTypes = {
  Item: 'item',
  Combat: 'combat',
  Trait: 'trait',
  Economy: 'economy',
} as const;
export type TftAugmentTypes = EnumValue<typeof TftAugmentTypes>;

/** A synergy, or trait, gives a bonus once enough champions on the board share it. */
export const SynergyType = {
  CLASS: 'class',
  ORIGIN: 'origin',
} as const;
export type SynergyType = EnumValue<typeof SynergyType>;

export const SynergiesPageSection = {
  CLASSES: 'classes',
  ORIGINS: 'origins',
} as const;
export type SynergiesPageSection = EnumValue<typeof SynergiesPageSection>;

export const SynergyLevel = {
  LEVEL_1: 1,
  LEVEL_2: 2,
  LEVEL_3: 3,
  LEVEL_4: 4,
  LEVEL_5: 5,
} as const;
export type SynergyLevel = EnumValue<typeof SynergyLevel>;

/** The grade of a synergy's bonus, weakest first. */
export const SynergyColor = {
  BRONZE: 'bronze',
  SILVER: 'silver',
  GOLD: 'gold',
  PLATINUM: 'platinum',
  LEGENDARY: 'legendary',
} as const;
export type SynergyColor = EnumValue<typeof SynergyColor>;

/** The frame of a synergy's icon. `CHROMATIC` is platinum, and `ORANGE` legendary. */
export const SynergyIconHexagonColor = {
  NO_STYLE: 'NO_STYLE',
  BRONZE: 'BRONZE',
  SILVER: 'SILVER',
  GOLD: 'GOLD',
  CHROMATIC: 'CHROMATIC',
  ORANGE: 'ORANGE',
} as const;
export type SynergyIconHexagonColor = EnumValue<typeof SynergyIconHexagonColor>;
