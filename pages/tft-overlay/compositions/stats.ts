// A composition's statistics, in the shapes that its card and its detail show.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { SynergyInfo } from '@corvantile/game-tft/rules/compositions/board-synergies';
import type {
  TftCompositionStats,
  TftCompositionStatsVariant,
} from '@corvantile/game-tft/rules/compositions/composition-stats';
import type { CompChampion } from '@corvantile/game-tft/rules/compositions/formation';
import { generateCarouselPriority } from '@corvantile/game-tft/rules/compositions/guide';
import type { TftGameItem } from '@corvantile/game-tft/rules/items/items';
import type { TftSynergy } from '@corvantile/game-tft/rules/synergies';

/**
 * Filled by metricsOf, which renames the source's `top4Rate` to `top4` and leaves the other three
 * names alone.
 */
export interface Metrics {
  averagePlace?: Nullable<number>;
  pickRate?: Nullable<number>;
  winRate?: Nullable<number>;
  top4?: Nullable<number>;
}

export interface CompStatsBoard {
  gameSet: string;
  averagePlace?: Nullable<number>;
  /** Those that differ from the main board are highlighted. */
  champions: (CompChampion & { isHighlighted: boolean })[];
}

export interface CompStats {
  champions: readonly CompChampion[];
  metrics: Metrics;
  synergies?: SynergyInfo[] | null;
  /** What to take from the carousel. */
  items: TftGameItem[] | null;
  /**
   * Null when the level has no boards, so an empty array does not occur here.
   */
  level8: CompStatsBoard[] | null;
  level9: CompStatsBoard[] | null;
}

export interface CardSynergy {
  count: number;
  isHeadlinerSynergy: boolean;
  synergy: TftSynergy;
}

export interface CompositionMetrics extends Metrics {
  type: 'CompositionMetrics';
  gameSet: string;
  id: string;
  slug: string;
  name: string;
  tier: string;
  synergies: CardSynergy[] | null;
  champions: CompChampion[];
}

export function formatCompStats(
  champions: readonly CompChampion[],
  stats: Nullable<TftCompositionStats>,
  gameSet: string,
): CompStats | null {
  // A composition without a tier counts as having no statistics, the same condition that keeps it
  // out of the cards.
  if (!stats?.tier) return null;
  // The champions shown are the caller's, but the carousel items are worked out from those in the
  // statistics, so the two lists may differ. Without detailed information both levels become null.
  return {
    champions,
    metrics: metricsOf(stats),
    synergies: stats.synergies,
    items: generateCarouselPriority(stats.champions),
    level8: boardsOf(stats.detailedInformation?.level8, gameSet),
    level9: boardsOf(stats.detailedInformation?.level9, gameSet),
  };
}

/** Leaves out those without a tier or a champion. */
export function formatCompositionsMetrics(
  list: Nullable<readonly TftCompositionStats[]>,
  gameSet: string,
): CompositionMetrics[] | null {
  // A missing list stays null, so a caller can tell it from a list in which nothing qualified,
  // which gives an empty array.
  if (!list) return null;
  return list.flatMap((stats): CompositionMetrics | [] => {
    const { slug, name, tier, champions } = stats;
    // The empty array makes flatMap skip this entry without leaving a gap.
    if (!tier || champions.length === 0) return [];
    const synergies = stats.synergies?.map(toCardSynergy) ?? null;
    // The const assertion keeps `type` a literal, as CompositionMetrics demands. The slug also
    // serves as the id.
    const identity = { type: 'CompositionMetrics', gameSet, id: slug, slug, name } as const;
    return { ...identity, tier, synergies, champions, ...metricsOf(stats) };
  });
}

/**
 * The source's `synergies` holds a single synergy despite its plural name, so it is renamed here.
 */
export function toCardSynergy({ count, isHeadlinerSynergy, synergies }: SynergyInfo): CardSynergy {
  return { count, isHeadlinerSynergy, synergy: synergies };
}

/**
 * Picks the four numbers one by one, so that spreading the result into a card brings in no other
 * field of the statistics.
 */
function metricsOf({ averagePlace, pickRate, winRate, top4Rate }: TftCompositionStats): Metrics {
  return { averagePlace, pickRate, winRate, top4: top4Rate };
}

function boardsOf(
  variants: Nullable<TftCompositionStatsVariant[]>,
  gameSet: string,
): CompStatsBoard[] | null {
  // Covers null, undefined and an empty array alike.
  if (!variants?.length) return null;
  // Each champion is copied into a new object with its flag beside it, so the entries of the
  // statistics stay unchanged.
  return variants.map(({ averagePlace, champions }) => ({
    gameSet,
    averagePlace,
    champions: champions.map((entry) => ({
      ...entry.champion,
      isHighlighted: entry.isDifferentFromMainComp,
    })),
  }));
}
