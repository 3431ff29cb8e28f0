/*
 * Checks that an ability has the fields needed to show it, and gathers abilities by the key that
 * activates them. The guard narrows the type, so what passes it can go straight into the grouping.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type {
  ChampionAbilityCommonFragment,
  LolChampionAbilityFragment,
} from '../../api/static/operations.generated';
import { hasSlugAndName, type With } from '../content';

export type ConnectedAbility<Ability extends ChampionAbilityCommonFragment = LolChampionAbilityFragment> =
  With<Ability, 'slug' | 'name' | 'activationKey'>;

export function isConnectedChampionCommonAbility<Ability extends ChampionAbilityCommonFragment>(
  ability: Nullable<Ability>,
): ability is ConnectedAbility<Ability> {
  // An empty key counts as missing.
  return hasSlugAndName(ability) && Boolean(ability.activationKey);
}

// @unused
export const isConnectedLcChampionAbility = isConnectedChampionCommonAbility;

/** A champion who changes form has several abilities on one key. */
export function groupAbilitiesByKey<Ability extends { activationKey: string }>(
  abilities: readonly Ability[],
): { activationKey: string; abilities: Ability[] }[] {
  // A Map keeps its keys in order of insertion, so the groups follow the first occurrence of each
  // key: W, Q, W gives W with two abilities, then Q with one.
  return [...Map.groupBy(abilities, ({ activationKey }) => activationKey)].map(([activationKey, group]) => ({
    activationKey,
    abilities: group,
  }));
}
