import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { SkillKey } from '../../api/dynamic/enums.generated';
import { isSkillKey } from '../../rules/champions/skill-keys';

export interface KeyedAbility {
  activationKey?: Nullable<string>;
}

export interface ConnectedSkillOrder<Ability = KeyedAbility> {
  /** The ability to raise at each champion level. */
  skillsOrder: SkillKey[];
  skills: readonly Ability[];
  /** The order in which the abilities reach their highest rank. */
  prioritisation?: SkillKey[] | null;
}

/** The backend names abilities by their places in the champion's list. */
export function connectSkillOrder<Ability extends KeyedAbility>(
  order: Nullable<readonly number[]>,
  abilities: Nullable<readonly Ability[]>,
  maxOrder?: Nullable<readonly number[]>,
): ConnectedSkillOrder<Ability> | null {
  if (!order || !abilities) return null;
  const keysOf = (places: readonly number[]) =>
    places.map((place) => abilities[place]?.activationKey).filter(isSkillKey);
  return {
    skillsOrder: keysOf(order),
    skills: abilities,
    ...(maxOrder && { prioritisation: keysOf(maxOrder) }),
  };
}

/** Editors name them by their keys. */
export function connectCustomBuildSkillOrder<Ability>(
  order: Nullable<readonly string[]>,
  abilities: Nullable<readonly Ability[]>,
): ConnectedSkillOrder<Ability> | null {
  return order && abilities
    ? { skillsOrder: order.filter(isSkillKey), skills: abilities, prioritisation: null }
    : null;
}
