import { execFileSync } from 'node:child_process';
import { messageOf } from '../common/failures';
import type { Log } from '../common/line-log';

/** The programs that hold a match, as the app knows them. */
export const GAME_PROGRAMS = [
  'League of Legends.exe',
  'TFTClient-Win64-Shipping.exe',
  'VALORANT-Win64-Shipping.exe',
  'Diablo IV.exe',
  'Deadlock.exe',
  'PathOfExile.exe',
  'PathOfExileSteam.exe',
  'PathOfExileEGS.exe',
  'Borderlands4.exe',
];

const TOOL_TIMEOUT = 10_000;

/** Elsewhere than on Windows, and when Windows does not tell, none is. */
export function isGameRunning(log: Log): boolean {
  if (process.platform !== 'win32') return false;
  try {
    const options = { encoding: 'latin1', windowsHide: true, timeout: TOOL_TIMEOUT } as const;
    const programs = execFileSync('tasklist', ['/FO', 'CSV', '/NH'], options).toLowerCase();
    return GAME_PROGRAMS.some((name) => programs.includes(`"${name.toLowerCase()}"`));
  } catch (error) {
    log('unable to list the running programs', messageOf(error));
    return false;
  }
}
