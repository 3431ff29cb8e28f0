// The colours of the game's vocabulary: ranks, abilities, rune paths, difficulties.

import { TierLevel } from '@corvantile/corv-shared/common/types/globalTypes';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { createDict } from '@corvantile/corv-shared/common/utils/object';
import { processInt } from '@corvantile/corv-shared/common/utils/processing';
import type { PowerSpikeValue, SkillKey, SummonerTier } from '../api/dynamic/enums.generated';
import type { LolSummonerRank } from '../types/ranks';

/** For what has no colour of its own. */
export const NEUTRAL_COLOR = '#8991B6';

/**
 * Typed over the whole of `SummonerTier`, so a tier without a colour fails to compile. The
 * `var(...)` values need a page that defines these CSS variables, while UNRANKED is a plain hex
 * value. `TierRankColor` is built from these entries, so a change here reaches it too.
 */
export const SummonerTierColor: Readonly<Record<SummonerTier, string>> = {
  IRON: 'var(--lol-tier-iron)',
  BRONZE: 'var(--lol-tier-bronze)',
  SILVER: 'var(--lol-tier-silver)',
  GOLD: 'var(--lol-tier-gold)',
  PLATINUM: 'var(--lol-tier-platinum)',
  EMERALD: 'var(--lol-tier-emerald)',
  DIAMOND: 'var(--lol-tier-diamond)',
  MASTER: 'var(--lol-tier-master)',
  GRANDMASTER: 'var(--lol-tier-grandmaster)',
  CHALLENGER: 'var(--lol-tier-challenger)',
  UNRANKED: NEUTRAL_COLOR,
};

/** The same colours by the lower-case names of the ranks. */
export const TierRankColor: Readonly<Partial<Record<LolSummonerRank, string>>> = Object.fromEntries(
  Object.entries(SummonerTierColor).map(([tier, color]) => [tier.toLowerCase(), color]),
);

// @unused
export const ChampionDifficultyColor = {
  severe: 'var(--lol-vrx-aggression)',
  average: 'var(--general-blue-300)',
  easy: 'var(--tft-champion-level-level-1)',
  hard: 'var(--abilities-damage)',
} as const;

/**
 * Q and R are the same as in `SkillKeyColor`, but W and E differ. There is no PASSIVE here, so a
 * `SkillKey` has to be narrowed before the lookup.
 */
export const SkillOrderColors = {
  Q: '#FFC306',
  W: 'var(--general-blue-200)',
  E: 'var(--general-green-100)',
  R: '#FF2576',
} as const;

/**
 * Covers PASSIVE as well, so each `SkillKey` can be looked up directly.
 */
export const SkillKeyColor: Readonly<Record<SkillKey, string>> = {
  PASSIVE: '#858cb2',
  Q: '#FFC306',
  W: '#38C6F4',
  E: '#47CC42',
  R: '#FF2576',
};

export const PowerSpikeColor: Readonly<Record<PowerSpikeValue, string>> = {
  GOOD: '#00b972',
  OK: '#FFDE4D',
  POOR: '#EF282A',
};

// @unused
export const powerSpikeEmptyColor = 'var(--general-base-200)';

/**
 * The key type admits null so that the result of `processInt` can be looked up as it is. No entry
 * has that key, so null simply misses.
 */
const RUNE_PATH_COLORS = new Map<number | null, string>([
  [8000, 'var(--lol-keystone-precision)'],
  [8100, 'var(--lol-keystone-domination)'],
  [8200, 'var(--lol-keystone-sorcery)'],
  [8300, 'var(--lol-keystone-inspiration)'],
  [8400, 'var(--lol-keystone-resolve)'],
]);

/** By the game's id of a rune path. */
// @unused
export function getPerksColor(perk: Nullable<number | string>): string {
  // A Map does not convert its keys, so the text '8100' would miss without `processInt`. An id
  // outside the table, such as 8500, ends in white.
  return RUNE_PATH_COLORS.get(processInt(perk)) ?? '#fff';
}

/**
 * Levels other than S, A and B have no entry and take the grey of `tierLevelLabelColor`.
 */
const TIER_LEVEL_COLORS = createDict({
  [TierLevel.S]: 'var(--general-gold-200)',
  [TierLevel.A]: 'var(--general-light-green-100)',
  [TierLevel.B]: 'var(--general-blue-400)',
});

// @unused
export function tierLevelLabelColor(level: Nullable<TierLevel>): string {
  // A missing level finds no entry either, so it gets the same grey.
  return TIER_LEVEL_COLORS[level ?? ''] ?? 'var(--general-grey-300)';
}

/**
 * The keys match in lower case only: 'Hard' would miss.
 */
const DIFFICULTY_COLORS = createDict({ severe: '#CA0D06', hard: '#FB7700', average: '#2AA8D6' });

// @unused
export function formatDifficultyColor(difficulty: Nullable<string>): string {
  // 'easy' has no entry, so it shares the grey of a missing or unknown difficulty.
  return DIFFICULTY_COLORS[difficulty ?? ''] ?? '#BFBFBE';
}
