import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { GAME_PROGRAMS, isGameExecutable } from '../../overlay/windows/games/known-games';
import { listProcesses } from './process-list';
import { win32 } from './win32';

const ASFW_ANY = 0xffffffff;
/** An INPUT of a 64-bit process. All zeros, it is a mouse that neither moves nor clicks. */
const EMPTY_INPUT = Buffer.alloc(40);
const CLIENTS = GAME_PROGRAMS[OwGameId.LCU_Launcher].executables;

export function shareForeground(): boolean {
  return win32().AllowSetForegroundWindow(ASFW_ANY) !== 0;
}

export function claimForeground(): boolean {
  // Whoever watches the games learns of a new one up to two seconds late.
  if (isGameRunning()) return false;
  const isSent = win32().SendInput(1, EMPTY_INPUT, EMPTY_INPUT.length) === 1;
  return shareForeground() && isSent;
}

export function isGameRunning(): boolean {
  return listProcesses().some(
    ({ executable }) => isGameExecutable(executable) && !CLIENTS.includes(executable),
  );
}
