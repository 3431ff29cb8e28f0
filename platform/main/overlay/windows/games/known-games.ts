import { win32 as windowsPath } from 'node:path';
import { OwGameId, PLAYED_GAME_IDS } from '@corvantile/corv-shared/common/types/ow-games';

export interface KnownGame {
  classId: OwGameId;
  name: string;
  /** Only the window of a game that can have overlays is followed. */
  hasOverlays: boolean;
}

interface GamePrograms {
  name: string;
  executables: readonly string[];
  /** Tells it from other programs of these names. */
  isAt?(path: string): boolean;
}

/** The Public Beta Environment is a second installation of the same programs, told apart only by its folder. */
const isPbe = (path: string) => windowsPath.dirname(path).includes('PBE');
const isLive = (path: string) => !isPbe(path);

/** The League ones have been seen on a real PC, the others are as publicly described. */
export const GAME_PROGRAMS: Readonly<Record<OwGameId, GamePrograms>> = {
  [OwGameId.LCU_Launcher]: { name: 'League of Legends Launcher', executables: ['LeagueClientUx.exe'] },
  [OwGameId.LCU]: { name: 'League of Legends', executables: ['League of Legends.exe'], isAt: isLive },
  [OwGameId.LCU_PBE]: { name: 'League of Legends PBE', executables: ['League of Legends.exe'], isAt: isPbe },
  // `TFTClient.exe` only starts it.
  [OwGameId.TFT_UNREAL]: {
    name: 'Teamfight Tactics',
    executables: ['TFTClient-Win64-Shipping.exe'],
    isAt: isLive,
  },
  [OwGameId.TFT_UNREAL_PBE]: {
    name: 'Teamfight Tactics PBE',
    executables: ['TFTClient-Win64-Shipping.exe'],
    isAt: isPbe,
  },
  [OwGameId.Valorant]: { name: 'VALORANT', executables: ['VALORANT-Win64-Shipping.exe'] },
  [OwGameId.Diablo4]: { name: 'Diablo IV', executables: ['Diablo IV.exe'] },
  [OwGameId.Deadlock]: { name: 'Deadlock', executables: ['Deadlock.exe'] },
  [OwGameId.POE2]: {
    name: 'Path of Exile 2',
    executables: ['PathOfExile.exe', 'PathOfExileSteam.exe', 'PathOfExileEGS.exe', 'PathOfExile_KG.exe'],
    // The first part's programs have the same names.
    isAt: (path) => /(path ?of ?exile|\bpoe) ?2/i.test(path),
  },
  [OwGameId.Borderlands4]: {
    name: 'Borderlands 4',
    executables: ['Borderlands4.exe'],
    // The program of the same name at the top of its folder only starts the game.
    isAt: (path) => /\\win64\\[^\\]*$/i.test(path),
  },
};

const games = Object.entries(GAME_PROGRAMS).map(([id, programs]) => ({
  ...programs,
  classId: Number(id),
  executables: programs.executables.map((name) => name.toLowerCase()),
}));

function gamesWith(executable: string) {
  const name = executable.toLowerCase();
  return games.filter(({ executables }) => executables.includes(name));
}

export function isGameExecutable(executable: string): boolean {
  return gamesWith(executable).length > 0;
}

/** The path is empty where Windows did not tell it. Gives nothing for a program that only has a game's name. */
export function identifyGame(executable: string, path: string): KnownGame | undefined {
  const game = gamesWith(executable).find(({ isAt }) => isAt?.(path) ?? true);
  if (!game) return undefined;
  const { classId, name } = game;
  return { classId, name, hasOverlays: PLAYED_GAME_IDS.includes(classId) };
}
