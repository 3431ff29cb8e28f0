import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { isStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { Rolename } from '../../api/dynamic/enums.generated';
import { DefaultRoleNames } from '../../types/roles';
import { comparatorOf } from '../sorting';

/** From the top of the map down, as the game lists a team. */
export const RolenameSortingOrder: Readonly<Record<Rolename, number>> = {
  UNKNOWN: 0,
  TOP: 1,
  JUNGLE: 2,
  MID: 3,
  ADC: 4,
  SUPPORT: 5,
};

export interface WithRolename {
  rolename?: Nullable<Rolename>;
}

export const rolenameComparator = comparatorOf(RolenameSortingOrder);

export function roleListSortFn(a: { role?: Nullable<Rolename> }, b: { role?: Nullable<Rolename> }): number {
  return rolenameComparator(a.role, b.role);
}

export function rolenameListSortFn(a: WithRolename, b: WithRolename): number {
  return rolenameComparator(a.rolename, b.rolename);
}

/** The known roles that occur in the list, each once, in the order of a team. */
export function extractRolenames(list: Nullable<readonly WithRolename[]>): Rolename[] {
  return DefaultRoleNames.filter((role) => list?.some(({ rolename }) => rolename === role));
}

/** The role, when it is one of the options. */
// @unused
export function checkIfSupported(
  rolename: Nullable<Rolename>,
  rolenameOptions: Nullable<readonly Rolename[]>,
): Rolename | null {
  return rolename && rolenameOptions?.includes(rolename) ? rolename : null;
}

export function findPlayerByRolename<Player extends WithRolename>(
  rolename: Nullable<Rolename>,
  team: Nullable<readonly Player[]>,
): Player | null {
  return team?.find((player) => player.rolename === rolename) ?? null;
}

/** In capitals only; `validateRoleName` takes either case. */
export function isRolename(value: unknown): value is Rolename {
  return isStrEnumValue(Rolename, value);
}
