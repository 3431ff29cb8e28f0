/*
 * Writes two JSON files of figures for each metric in `TagsWithAssociatedMetrics`, one by tier and
 * one by tier and champion. The metric's type decides the shape of a figure, and its typical value
 * the size. The same entry is repeated under each tier, so figures vary between champions but not
 * between tiers.
 */
import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { MINUTE } from '@corvantile/corv-shared/common/consts/time';
import { SummonerTier } from '@corvantile/game-lol/api/dynamic/enums.generated';
import {
  type DescriptiveTextMetric,
  metricFolderOf,
  TagMetricFileName,
  TagsWithAssociatedMetrics,
} from '@corvantile/game-lol/highlights/tag-metrics';
import { CHAMPIONS } from './champions';

/** The minute by which half of the players have had the event, or the share of those who have it at all. */
const TYPICAL: Record<string, number> = {
  first_blood_time: 4,
  first_blooded_time: 4,
  first_death_time: 6,
  first_dragon_killed_time: 9,
  first_kill_time: 7,
  first_turret_taken_time: 14,
  gold_swing: 0.14,
  gold_throw: 0.06,
  master_assists: 0.22,
  double_kill: 0.25,
  triple_kill: 0.07,
  quadra_kill: 0.02,
  solo_kill: 0.31,
  monster_steal: 0.04,
  penta_kill: 0.01,
};

/**
 * The shares 5, 10 and so on up to 95.
 */
const PERCENTILES = Array.from({ length: 19 }, (_, step) => 5 * (step + 1));

/** Puts invented figures where a deployment would put its own, for the clips' sentences to compare the player with. */
export async function writePercentileFiles(resourcesFolder: string): Promise<void> {
  const write = async (metric: DescriptiveTextMetric) => {
    const folder = join(resourcesFolder, metricFolderOf(metric));
    // The remainder of the id, 0 to 4, gives a factor from 0.9 to 1.1 in steps of 0.05, so the
    // figures are the same on each run.
    const byChampion = Object.fromEntries(
      CHAMPIONS.map(({ riotId }) => [riotId, entryOf(metric, 0.9 + (riotId % 5) / 20)]),
    );
    // Must finish before the writes, which need the folder. With `recursive`, a folder that exists
    // already is no error.
    await mkdir(folder, { recursive: true });
    await writeFile(join(folder, TagMetricFileName.PERCENTILES_BY_TIER), forEveryTier(entryOf(metric, 1)));
    await writeFile(join(folder, TagMetricFileName.PERCENTILES_BY_TIER_CHAMP), forEveryTier(byChampion));
  };
  await Promise.all(Object.values(TagsWithAssociatedMetrics).map(write));
}

function entryOf({ name, type }: DescriptiveTextMetric, factor: number): object | number {
  // A metric needs an entry in `TYPICAL`: without one the product is NaN, which JSON writes as
  // null.
  const typical = TYPICAL[name]! * factor;
  if (type === 'Percent') return typical;
  if (type === 'GamePhasePercent') return { early: typical * 0.6, mid: typical, late: typical * 1.2 };
  // The factor is 1 at share 50, so the middle is the typical minute itself. For a typical 4
  // minutes, share 5 gives 1.84 minutes and share 95 gives 6.16.
  return Object.fromEntries(
    PERCENTILES.map((share) => [share, Math.round(typical * (0.4 + 0.012 * share) * MINUTE)]),
  );
}

function forEveryTier(entry: unknown): string {
  return JSON.stringify(Object.fromEntries(Object.values(SummonerTier).map((tier) => [tier, entry])));
}
