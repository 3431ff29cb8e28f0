import { expect, test } from 'vitest';
import { gameFilesIn } from './game-files';

test.each([
  ['c:\\Riot Games\\/Config/game.cfg', '/drives/C/Riot Games/Config/game.cfg'],
  ['D:/Client/./../Game', '/drives/D/Game'],
  ['C:\\..\\..\\etc', '/drives/C/etc'],
  ['../lockfile', '/drives/lockfile'],
])('on staged drives %s is %s', (windowsPath, staged) => {
  expect(gameFilesIn('/drives').locate(windowsPath)).toBe(staged);
});
