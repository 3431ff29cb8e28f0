/*
 * Checks how a program's file name and full path together decide which game it counts as, if any.
 * The table goes through `identifyGame` with paths as Windows writes them, and the last test
 * covers a path that could not be read. Only the class id is compared, and no process is started.
 */
import { win32 } from 'node:path';
import { expect, test } from 'vitest';
import { identifyGame } from './known-games';

// Several rows differ only in their folder: `League of Legends.exe` is 22848 below a folder with
// `PBE` in its name and 5426 elsewhere, while `PathOfExile_KG.exe` counts only with a 2 after the
// game's name in the path.
test.each([
  ['C:\\Riot Games\\League of Legends\\LeagueClientUx.exe', 10902],
  ['C:\\Riot Games\\League of Legends (PBE)\\LeagueClientUx.exe', 10902],
  ['C:\\Riot Games\\League of Legends\\Game\\League of Legends.exe', 5426],
  ['D:\\GAMES\\LEAGUE OF LEGENDS.EXE', 5426],
  ['C:\\Riot Games\\League of Legends (PBE)\\Game\\League of Legends.exe', 22848],
  ['C:\\Users\\kipberg\\Games\\League of Legends.exe', 5426],
  ['C:\\Riot Games\\League of Legends\\LeagueClientUxRender.exe', undefined],
  ['C:\\Riot Games\\VALORANT\\live\\ShooterGame\\Binaries\\Win64\\VALORANT-Win64-Shipping.exe', 21640],
  ['D:\\Games\\Diablo IV\\Diablo IV.exe', 22700],
  ['D:\\Steam\\steamapps\\common\\Deadlock\\game\\bin\\win64\\deadlock.exe', 24482],
  ['D:\\Steam\\steamapps\\common\\Path of Exile 2\\PathOfExileSteam.exe', 24886],
  ['D:\\Steam\\steamapps\\common\\Path of Exile\\PathOfExileSteam.exe', undefined],
  ['D:\\Games\\Path of Exile2\\PathOfExile_KG.exe', 24886],
  ['D:\\Games\\Path of Exile\\PathOfExile_KG.exe', undefined],
  ['C:\\Program Files\\Epic Games\\PathOfExile2\\PathOfExileEGS.exe', 24886],
  ['C:\\Program Files\\Epic Games\\PathOfExile\\PathOfExileEGS.exe', undefined],
  ['E:\\PoE2\\PathOfExile.exe', 24886],
  ['E:\\PoE\\PathOfExile.exe', undefined],
  ['D:\\Borderlands 4\\OakGame\\Binaries\\Win64\\Borderlands4.exe', 26874],
  ['D:\\Borderlands 4\\Borderlands4.exe', undefined],
  ['C:\\Riot Games\\Teamfight Tactics\\Live\\TFT\\Binaries\\Win64\\TFTClient-Win64-Shipping.exe', 28164],
  ['C:\\Riot Games\\Teamfight Tactics\\PBE\\TFT\\Binaries\\Win64\\TFTClient-Win64-Shipping.exe', 28162],
  ['C:\\Riot Games\\Teamfight Tactics\\Live\\TFTClient.exe', undefined],
])('%s is %s', (path, classId) => {
  // The `win32` variant splits at backslashes on any system; a POSIX `basename` would return the
  // whole path, which matches no executable.
  expect(identifyGame(win32.basename(path), path)?.classId).toBe(classId);
});

test('a match whose path Windows withholds is the live game', () => {
  // The folder of an empty path is `.`, which has no `PBE` in it, so the live entry accepts it.
  expect(identifyGame('League of Legends.exe', '')?.classId).toBe(5426);
  expect(identifyGame('TFTClient-Win64-Shipping.exe', '')?.classId).toBe(28164);
});
