import { t } from '../i18n/translate';
import { isDef, type Nullable } from '../types/lang';
import { normalizeToThousand } from '../utils/math';

export interface NumberFormatOptions {
  /** Between the thousands; a blank by default. */
  thousand?: string;
  /** The number of decimals, trailing zeros included; none by default. */
  precision?: number;
}

const ROMAN_NUMERALS = ['I', 'II', 'III', 'IV', 'V', 'VI', 'VII', 'VIII', 'IX', 'X'];
const ORDINAL_SUFFIXES: Partial<Record<Intl.LDMLPluralRule, string>> = { one: 'st', two: 'nd', few: 'rd' };

// The runtime's formatters are slow to make, so each is made when it is first needed.
const groupedFormats: Intl.NumberFormat[] = [];
let compactFormat: Intl.NumberFormat | undefined;
let ordinalRules: Intl.PluralRules | undefined;

export function formatIndicator(value: number, decimals = 1): string {
  return value.toFixed(decimals);
}

export function formatPercent(value: number, decimals?: number): string {
  return `${formatIndicator(value, decimals)}%`;
}

// @unused
export function formatIndicatorToFloat(value: number, decimals?: number): number {
  return Number(formatIndicator(value, decimals));
}

// @unused
export function formatUpTo100Indicator(value: number, decimals?: number): string {
  return value === 100 ? '100' : formatIndicator(value, decimals);
}

/** Rounds down. */
// @unused
export function formatInt(value: number): string {
  return String(Math.floor(value));
}

/** One to ten, given in either notation, as an arabic number. */
export function latinToArab(value: Nullable<string | number>): string | null {
  const index = numeralIndex(value);
  return index < 0 ? null : String(index + 1);
}

/** One to ten, given in either notation, as a roman numeral. */
// @unused
export function arabToLatin(value: Nullable<string | number>): string | null {
  return ROMAN_NUMERALS[numeralIndex(value)] ?? null;
}

function numeralIndex(value: Nullable<string | number>): number {
  return ROMAN_NUMERALS.findIndex((roman, index) => value === roman || String(value) === String(index + 1));
}

/** 1234567 gives "1 234 567" in every language. */
export function formatNumber(
  value: Nullable<number>,
  fallback?: Nullable<string>,
  { thousand = ' ', precision = 0 }: NumberFormatOptions = {},
): string {
  if (!isDef(value)) return fallback ?? '';
  const format = (groupedFormats[precision] ??= new Intl.NumberFormat('en', {
    minimumFractionDigits: precision,
    maximumFractionDigits: precision,
    signDisplay: 'negative',
  }));
  return format.format(value).split(',').join(thousand);
}

export function formatNumberIncreasingPrefix(value: number, decimals?: number): string {
  return plusSign(value) + formatIndicator(value, decimals);
}

// @unused
export const formatNumberIncreasingPrefixIndicator = formatNumberIncreasingPrefix;

// @unused
export function formatNumberIncreasingPrefixNumber(
  value: Nullable<number>,
  options?: NumberFormatOptions,
): string {
  return plusSign(value ?? 0) + formatNumber(value, '', options);
}

function plusSign(value: number): string {
  return value > 0 ? '+' : '';
}

/** 1234 gives "1.2K". */
// @unused
export function formatCompactNumber(value: number): string {
  compactFormat ??= new Intl.NumberFormat('en', { notation: 'compact', maximumFractionDigits: 1 });
  return compactFormat.format(value);
}

/** 1500 gives "1.5 K"; anything below 1000 stays as it is. */
export function formatThousand(value: number, symbol = t(' K')): string {
  return value >= 1000 ? formatIndicator(normalizeToThousand(value)) + symbol : String(value);
}

// @unused
export function formatNumberWithOrdinal(value: number): string {
  if (value < 0) return `${value}th`;
  ordinalRules ??= new Intl.PluralRules('en', { type: 'ordinal' });
  return `${value}${ORDINAL_SUFFIXES[ordinalRules.select(value)] ?? 'th'}`;
}

/** Zero takes the singular as well. */
// @unused
export function pluralizeString(value: number, singular: string, plural: string): string {
  return value <= 1 ? singular : plural;
}
