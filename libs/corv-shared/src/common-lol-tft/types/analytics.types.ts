/*
 * Lists the states that the live companion can report, as an object for use in code and a type of
 * the same name for signatures.
 */
import type { EnumValue } from '../../common/utils/enums';

/** The status line of the live-companion windows. */
export const LiveCompanionOverallStatus = {
  GAME_PATH_NOT_SET: 'GAME_PATH_NOT_SET',
  GAME_CLIENT_IS_NOT_RUNNING: 'GAME_CLIENT_IS_NOT_RUNNING',
  OW_GAME_SUPPORT_IS_DISABLED: 'OW_GAME_SUPPORT_IS_DISABLED',
  IS_NOT_LOGGED_IN_IN_GAME_CLIENT: 'IS_NOT_LOGGED_IN_IN_GAME_CLIENT',
  NO_ACCESS_TO_WRITE_FILES: 'NO_ACCESS_TO_WRITE_FILES',
  NO_OVERLAY_ADMIN_ACCESS: 'NO_OVERLAY_ADMIN_ACCESS',
  LCU_CONNECTION_LOST: 'LCU_CONNECTION_LOST',
  IDLE: 'IDLE',
  SEARCHING_FOR_GAME: 'SEARCHING_FOR_GAME',
  GAME_FOUND: 'GAME_FOUND',
  GAME_LIVE: 'GAME_LIVE',
  GAME_OVER: 'GAME_OVER',
} as const;
/**
 * Derived from the object, so a state added there joins the type without a second edit.
 */
export type LiveCompanionOverallStatus = EnumValue<typeof LiveCompanionOverallStatus>;
