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

const TFT = { classId: OwGameId.TFT_UNREAL, name: 'Teamfight Tactics', hasOverlays: true };
const TFT_PBE = { classId: OwGameId.TFT_UNREAL_PBE, name: 'Teamfight Tactics PBE', hasOverlays: true };
const VALORANT = { classId: OwGameId.Valorant, name: 'VALORANT', hasOverlays: true };
const DIABLO_4 = { classId: OwGameId.Diablo4, name: 'Diablo IV', hasOverlays: true };
const DEADLOCK = { classId: OwGameId.Deadlock, name: 'Deadlock', hasOverlays: true };
const POE_2 = { classId: OwGameId.POE2, name: 'Path of Exile 2', hasOverlays: true };
const BORDERLANDS_4 = { classId: OwGameId.Borderlands4, name: 'Borderlands 4', hasOverlays: true };

const isPbe = (path: string) => windowsPath.dirname(path).includes('PBE');
/** The first part's programs have the same names. */
const ifPoe2 = (path: string) => (/path of exile 2/i.test(path) ? POE_2 : undefined);
/** The program of the same name at the top of its folder only starts the game. */
const ifBorderlands = (path: string) => (/\\win64\\[^\\]*$/i.test(path) ? BORDERLANDS_4 : undefined);

/** By executable, in lower case. The League ones have been seen on a real PC, the others are as publicly described. */
export const GAMES = new Map<string, (path: string) => KnownGame | undefined>([
  ['leagueclientux.exe', () => CLIENT],
  ['league of legends.exe', (path) => (isPbe(path) ? PBE_MATCH : MATCH)],
  // `TFTClient.exe` only starts it.
  ['tftclient-win64-shipping.exe', (path) => (isPbe(path) ? TFT_PBE : TFT)],
  ['valorant-win64-shipping.exe', () => VALORANT],
  ['diablo iv.exe', () => DIABLO_4],
  ['deadlock.exe', () => DEADLOCK],
  ['pathofexile.exe', ifPoe2],
  ['pathofexilesteam.exe', ifPoe2],
  ['pathofexileegs.exe', ifPoe2],
  ['borderlands4.exe', ifBorderlands],
]);

export function isGameExecutable(executable: string): boolean {
  return GAMES.has(executable.toLowerCase());
}

/** The path is empty where Windows did not tell it. Gives nothing for a program that only has a game's name. */
export function identifyGame(executable: string, path: string): KnownGame | undefined {
  return GAMES.get(executable.toLowerCase())?.(path);
}
