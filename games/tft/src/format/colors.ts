/*
 * Maps synergy grades, champion costs, match placements, win rates and tiers to the colours that
 * stand for them, often as references to CSS variables. Grades arrive as plain nullable text, so
 * formatSynergyColor checks them against SynergyColor before a lookup table is read, while costs,
 * placements and rates pick by table or by threshold. Missing or unknown input gets a fallback
 * that differs from function to function, so callers must not count on one shared default.
 */
import { winRateColors } from '@corvantile/corv-shared/common/format/color';
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { TftProfileSynergyStyle } from '../api/dynamic/enums.generated';
import { SynergyColor, TftTierLevel } from '../types/set-content';

const { POOR, AVERAGE, GOOD, GREAT } = winRateColors;

export interface SynergyBonusColors {
  border: string;
  background: string;
  /** The colour of the text, where the usual one would not be legible. */
  color?: string;
}

/**
 * The first two colours return at the end exactly 360 degrees later: -25.61 becomes 334.39 and
 * 0.63 becomes 360.63. This closes the circle without a visible seam, so change both ends
 * together.
 */
const PLATINUM_STOPS = [
  'var(--tier-c-100) -25.61deg',
  'var(--lol-keystone-sorcery) 0.63deg',
  'var(--green-200) 27.2deg',
  'var(--brand-100) 56.21deg',
  'var(--abilities-power) 83.01deg',
  '#9AF0FE 109.35deg',
  '#F5ECFF 129.56deg',
  '#F899F8 154.85deg',
  '#B6FCE3 181.24deg',
  '#7E93F2 210.86deg',
  '#E1A4FD 244.3deg',
  'var(--general-blue-100) 264.6deg',
  '#F3F1C7 287.41deg',
  'var(--placement-third-100) 306.52deg',
  'var(--tier-c-100) 334.39deg',
  'var(--lol-keystone-sorcery) 360.63deg',
];

/**
 * The placement goes into the variable names as it is: 'third' gives var(--placement-third-100)
 * for the border and var(--placement-third-200) for the background.
 */
const metalOf = (placement: string): SynergyBonusColors => ({
  border: `var(--placement-${placement}-100)`,
  background: `var(--placement-${placement}-200)`,
});

/**
 * Handed out as the same object on each call, like the entries of colorMap, so a caller must not
 * change it.
 */
const DEFAULT_COLOR: SynergyBonusColors = {
  border: 'var(--general-base-100)',
  background: 'var(--general-base-300)',
};

/**
 * The Record type makes a new SynergyColor fail to compile until it has an entry here.
 */
const colorMap: Record<SynergyColor, SynergyBonusColors> = {
  bronze: metalOf('third'),
  silver: metalOf('second'),
  gold: metalOf('first'),
  platinum: {
    border: 'var(--general-white-100)',
    background: `conic-gradient(from 180deg at 50% 50%, ${PLATINUM_STOPS.join(', ')})`,
    color: 'var(--general-base-200)',
  },
  legendary: metalOf('five'),
};

const synergyColorToTFTProfileSynergyStyleMap: Record<SynergyColor, TftProfileSynergyStyle> = {
  bronze: TftProfileSynergyStyle.BRONZE,
  silver: TftProfileSynergyStyle.SILVER,
  gold: TftProfileSynergyStyle.GOLD,
  platinum: TftProfileSynergyStyle.CHROMATIC,
  legendary: TftProfileSynergyStyle.ORANGE,
};

/**
 * Follows the order in which SynergyColor declares its members. genSynergyLevelByColor reads
 * levels from it, so reordering the enum changes them. The nullable element type lets indexOf
 * accept a null argument.
 */
const GRADES: readonly Nullable<string>[] = Object.values(SynergyColor);

export function formatSynergyColor(color: Nullable<string>): SynergyColor | null {
  return validateStrEnumValue(SynergyColor, color);
}

/** From 1 for bronze to 5 for legendary, and 0 for anything else. */
export function genSynergyLevelByColor(color: Nullable<string>): number {
  // indexOf gives -1 for null or an unknown grade, which the added 1 turns into 0.
  return GRADES.indexOf(color) + 1;
}

/** A grade that is not known still marks an active synergy, and counts as bronze. */
export function mapSynergyColorToTFTProfileSynergyStyle(color: Nullable<string>): TftProfileSynergyStyle {
  if (!isDef(color)) return TftProfileSynergyStyle.NO_STYLE;
  return synergyColorToTFTProfileSynergyStyleMap[formatSynergyColor(color) ?? SynergyColor.BRONZE];
}

export function synergyBonusColors(color: Nullable<string>): SynergyBonusColors | undefined {
  if (!isDef(color)) return DEFAULT_COLOR;
  const grade = formatSynergyColor(color);
  // An unknown grade gets no colours here, unlike in the profile style, where it falls back to
  // bronze.
  return grade ? colorMap[grade] : undefined;
}

/** The costs above 6 belong to the special units of single sets. */
const COLOR_LEVEL_BY_COST: Partial<Record<number, number>> = {
  1: 1,
  2: 2,
  3: 3,
  4: 4,
  5: 5,
  6: 6,
  7: 5,
  8: 8,
  10: 7,
};

export function championColorByCost(cost: Nullable<number>): string {
  // Cost 10 gives level 7 and its variable, while 9, 0 and null have no entry and end up gold.
  const level = COLOR_LEVEL_BY_COST[cost ?? 0];
  return level ? `var(--tft-champion-level-level-${level})` : 'var(--general-gold-200)';
}

/** The first four of the eight players count as winners. */
export function getMatchPlacementColor(placement: Nullable<number>): string {
  // Placement 2 reads index 1, 'second'. Null and 0 read index -1 and 5 reads index 4; both are
  // undefined and end up grey.
  const name = ['first', 'second', 'third', 'fourth'][(placement ?? 0) - 1];
  return name ? `var(--placement-${name}-100)` : 'var(--general-grey-300)';
}

// Rates are in percent.

export function genAugmentWinRateColor(rate: Nullable<number>): string {
  if (!isDef(rate)) return AVERAGE;
  if (rate >= 55) return GREAT;
  if (rate >= 50) return GOOD;
  // What is left is below 50: 44.9 is POOR, while 45 up to just under 50 is AVERAGE, the same as a
  // missing rate.
  return rate < 45 ? POOR : AVERAGE;
}

// @unused
export const genAugmentPickRateColor = genAugmentWinRateColor;

// @unused
export function avgPlaceColor(place: Nullable<number>): string {
  if (!isDef(place) || place < 1) return POOR;
  if (place <= 3) return GREAT;
  if (place <= 4) return GOOD;
  return place <= 6 ? AVERAGE : POOR;
}

// @unused
export function top1PercentageColor(rate: Nullable<number>): string {
  if (!isDef(rate)) return AVERAGE;
  if (rate > 25) return GREAT;
  return rate > 15 ? GOOD : AVERAGE;
}

// @unused
export function top4PercentageColor(rate: Nullable<number>): string {
  if (!isDef(rate)) return POOR;
  if (rate > 75) return GREAT;
  if (rate > 50) return GOOD;
  return rate > 25 ? AVERAGE : POOR;
}

const TIER_COLORS: Record<TftTierLevel, string> = {
  S: 'var(--general-gold-200)',
  A: 'var(--general-light-green-100)',
  B: 'var(--general-blue-400)',
  C: 'var(--general-grey-300)',
};

// @unused
export function tierTftTierLevelLabelColor(tier: Nullable<string>): string | undefined {
  const level = validateStrEnumValue(TftTierLevel, tier);
  return level ? TIER_COLORS[level] : undefined;
}
