import type { Log } from '../common/line-log';
import { listPrograms } from '../common/program-list';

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
  'PathOfExile_KG.exe',
  'Borderlands4.exe',
];

/** False when Windows does not tell, and on every other system. */
export function isGameRunning(log: Log): boolean {
  const programs = listPrograms(log);
  return GAME_PROGRAMS.some((name) => programs.includes(`"${name.toLowerCase()}"`));
}
