import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { isStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { Rolename } from '../api/dynamic/enums.generated';
import { GameRole, TeamMatePosition } from './champ-select';
import type { LcuTeamMember } from './lcu-state';
import type { QuickPlayChampionSlot } from './payloads';
import { isAram, isArena, isBlindOrCustomMode } from './queues';

/** The role of each place in a team, for players whom the client gives no position. */
export const gameRolesArray: readonly GameRole[] = [
  GameRole.TOP,
  GameRole.JUNGLE,
  GameRole.MIDDLE,
  GameRole.BOTTOM,
  GameRole.UTILITY,
  GameRole.LANE,
];

const ROLE_NAMES = new Map<unknown, Rolename>([
  [GameRole.TOP, Rolename.TOP],
  [GameRole.JUNGLE, Rolename.JUNGLE],
  [GameRole.MIDDLE, Rolename.MID],
  [GameRole.BOTTOM, Rolename.ADC],
  [GameRole.UTILITY, Rolename.SUPPORT],
]);

export function mapGameRoleToRoleName(role: Nullable<GameRole>): Rolename {
  return ROLE_NAMES.get(role) ?? Rolename.UNKNOWN;
}

/** Unknown for a player who takes any. */
export function roleOfSlot({ positionPreference }: QuickPlayChampionSlot): Rolename {
  return mapGameRoleToRoleName(positionPreference === 'NONE' ? null : GameRole[positionPreference]);
}

/** False in blind and custom modes, where the client assigns no positions, whatever it names. */
export function isPositionTold(
  queueType: Nullable<GameQueueType>,
  position: Nullable<string>,
): position is TeamMatePosition {
  return !isBlindOrCustomMode(queueType) && isStrEnumValue(TeamMatePosition, position);
}

/** ARAM and Arena have no lanes, and so no roles. `index` is the player's place in the team. */
export function defineRole(
  queueType: Nullable<GameQueueType>,
  position: Nullable<string>,
  index: number,
): Rolename {
  if (!queueType || isAram(queueType) || isArena(queueType)) return Rolename.UNKNOWN;
  const isTold = isPositionTold(queueType, position);
  return mapGameRoleToRoleName(isTold ? GameRole[position] : gameRolesArray[index]);
}

/** The role, and whether it is only a guess from the player's place in the team. */
export function seatInTeam(
  queueType: Nullable<GameQueueType>,
  position: Nullable<string>,
  index: number,
): Pick<LcuTeamMember, 'role' | 'isRoleOfPlace'> {
  const role = defineRole(queueType, position, index);
  const isOfPlace = role !== Rolename.UNKNOWN && !isPositionTold(queueType, position);
  return { role, ...(isOfPlace && { isRoleOfPlace: true }) };
}
