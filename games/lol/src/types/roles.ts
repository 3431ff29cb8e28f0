import { Rolename } from '../api/dynamic/enums.generated';

/** The order in which the game lists a team. */
export const DefaultRoleNames: readonly Rolename[] = [
  Rolename.TOP,
  Rolename.JUNGLE,
  Rolename.MID,
  Rolename.ADC,
  Rolename.SUPPORT,
];

/** ARAM has a single lane. */
// @unused
export const ARAMRoleNames: readonly Rolename[] = DefaultRoleNames.map(() => Rolename.MID);
