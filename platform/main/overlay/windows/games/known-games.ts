import { win32 as windowsPath } from 'node:path';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';

export interface KnownGame {
  classId: OwGameId;
  name: string;
  /** Only the window of a game that can have overlays is followed. */
  hasOverlays: boolean;
}

const CLIENT = { classId: OwGameId.LCU_Launcher, name: 'League of Legends Launcher', hasOverlays: false };
const MATCH = { classId: OwGameId.LCU, name: 'League of Legends', hasOverlays: true };
/** The Public Beta Environment is a second installation of the same programs, told apart only by its folder. */
const PBE_MATCH = { classId: OwGameId.LCU_PBE, name: 'League of Legends PBE', hasOverlays: true };

const isPbe = (path: string) => windowsPath.dirname(path).includes('PBE');

/** By executable, in lower case. A name is added only once it has been seen on a real PC. */
const GAMES = new Map<string, (path: string) => KnownGame>([
  ['leagueclientux.exe', () => CLIENT],
  ['league of legends.exe', (path) => (isPbe(path) ? PBE_MATCH : MATCH)],
]);

export function isGameExecutable(executable: string): boolean {
  return GAMES.has(executable.toLowerCase());
}

/** The path is empty where Windows did not tell it. */
export function identifyGame(executable: string, path: string): KnownGame | undefined {
  return GAMES.get(executable.toLowerCase())?.(path);
}
