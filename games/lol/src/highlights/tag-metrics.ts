// The figures by which a player's moment is compared with those of others. A deployment supplies them as files.

import type { HighlightTagSlug } from './tags';

export type GamePhase = 'early' | 'mid' | 'late';

/** What the files hold for a tier, or for a tier and a champion, by the metric's type. */
export interface MetricEntries {
  /** Game times in milliseconds, by percentile. */
  Time: Record<string, number>;
  /** Fractions from 0 to 1. */
  GamePhasePercent: Partial<Record<GamePhase, number>>;
  Percent: number;
}
export type DescriptiveTextMetricsType = keyof MetricEntries;

export interface DescriptiveTextMetric {
  name: string;
  type: DescriptiveTextMetricsType;
}

export const TagsWithAssociatedMetrics: Partial<Record<HighlightTagSlug, DescriptiveTextMetric>> = {
  'first-blood-positive': { name: 'first_blood_time', type: 'Time' },
  'first-blood-negative': { name: 'first_blooded_time', type: 'Time' },
  'first-death': { name: 'first_death_time', type: 'Time' },
  'first-dragon-kill': { name: 'first_dragon_killed_time', type: 'Time' },
  'first-kill': { name: 'first_kill_time', type: 'Time' },
  'first-turret-taken': { name: 'first_turret_taken_time', type: 'Time' },
  'gold-swing-positive': { name: 'gold_swing', type: 'GamePhasePercent' },
  'gold-swing-negative': { name: 'gold_throw', type: 'GamePhasePercent' },
  'master-assist': { name: 'master_assists', type: 'GamePhasePercent' },
  'double-kill': { name: 'double_kill', type: 'GamePhasePercent' },
  'triple-kill': { name: 'triple_kill', type: 'GamePhasePercent' },
  'quadra-kill': { name: 'quadra_kill', type: 'GamePhasePercent' },
  'solo-kill': { name: 'solo_kill', type: 'GamePhasePercent' },
  'monster-steal': { name: 'monster_steal', type: 'Percent' },
  'penta-kill': { name: 'penta_kill', type: 'Percent' },
};

export const TagMetricFileName = {
  /** By `SummonerTier`. */
  PERCENTILES_BY_TIER: 'percentiles_by_tier.json',
  /** By `SummonerTier`, and then by the champion's Riot id. */
  PERCENTILES_BY_TIER_CHAMP: 'percentiles_by_tier_champ.json',
} as const;

/** Below the app's resources. */
export function metricFolderOf({ name }: DescriptiveTextMetric): string {
  return `data/lol-descriptive-text-data/${name}/v1`;
}
