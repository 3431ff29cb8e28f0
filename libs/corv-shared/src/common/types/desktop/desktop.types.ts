import { getConfig } from '../../utils/config/config';
import type { EnumValue } from '../../utils/enums';

/** The answer to an update request. Pages receive the numbers. */
export const ApplyUpdateStatus = {
  FAILED_CAUSE_IN_GAME: 0,
  ALREADY_IN_PROGRESS: 1,
  SUCCESS: 2,
  UNKNOWN_ERROR: 3,
} as const;
export type ApplyUpdateStatus = EnumValue<typeof ApplyUpdateStatus>;

/** The answer to a game-folder check. Pages receive the numbers. */
export const GameFolderStatus = {
  UNKNOWN: 0,
  FOUND: 1,
  NOT_FOUND: 2,
} as const;
export type GameFolderStatus = EnumValue<typeof GameFolderStatus>;

/** A game binds one bridge object per window type. `LC` is the live companion. */
export const DesktopWindowTypeElectron = {
  MAIN: 'MAIN',
  OVERLAY: 'OVERLAY',
  LC: 'LC',
} as const;
export type DesktopWindowTypeElectron = EnumValue<typeof DesktopWindowTypeElectron>;

/** The window types of the earlier extension edition, which shared page code still compares with. */
export const DesktopWindowType = {
  MAIN: 'MAIN',
  OVERLAY: 'OVERLAY',
} as const;
export type DesktopWindowType = EnumValue<typeof DesktopWindowType>;

// Both editions expose the same page globals, so only the configuration can tell them apart.

export function isElectronBridge(bridge: unknown): boolean {
  return Boolean(bridge) && Boolean(getConfig().IS_ELECTRON_DESKTOP);
}

export function isOwBridge(bridge: unknown): boolean {
  return Boolean(bridge) && !getConfig().IS_ELECTRON_DESKTOP;
}

// @unused
export function isElectronWindowType(type: string | null | undefined): type is DesktopWindowTypeElectron {
  return isElectronBridge(type);
}

// @unused
export function isOwWindowType(type: string | null | undefined): type is DesktopWindowType {
  return isOwBridge(type);
}

export interface UpdateCheckResult {
  isUpdateAvailable: boolean;
  updateVersion: string | null;
}
