/*
 * Picks the cooldown, cost and range out of an ability's list of stats by their slugs. The values
 * stay texts, and a stat that is not found comes out as undefined, for which the card draws no
 * row.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { findBySlug } from '@corvantile/corv-shared/common/utils/data';
import type { ChampionAbilityStatFragment } from '@corvantile/game-lol/api/static/operations.generated';

export const AbilityStatSlug = { Cost: 'cost', Range: 'range', Cooldown: 'cooldown' } as const;

/** Each is a text with one number for each rank: "12/11/10". */
export function abilityStatsOf(stats: Nullable<readonly ChampionAbilityStatFragment[]>) {
  const valueOf = (slug: string) => findBySlug(slug, stats)?.value;
  return {
    cooldown: valueOf(AbilityStatSlug.Cooldown),
    cost: valueOf(AbilityStatSlug.Cost),
    range: valueOf(AbilityStatSlug.Range),
  };
}
