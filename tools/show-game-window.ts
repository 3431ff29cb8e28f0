import { setTimeout as delay } from 'node:timers/promises';
import { isDeepStrictEqual } from 'node:util';
import type { Rect } from '@corvantile/framework/geometry';
import type { StandIns } from '@corvantile/stand-ins/deployment';
import { saveScreenshot } from '../e2e/harness/built';
import { GameViewer } from '../e2e/harness/game-viewer';
import { fromRoot } from './project.ts';

const SCREEN_PERIOD_MS = 300;
const SCREENSHOT_PERIOD_MS = 3000;

/** Gives a scripted game its window for as long as it runs. Without a screen, that is a picture on the disk. */
export async function keepShowingGame(standIns: StandIns, hasScreen: boolean): Promise<never> {
  let viewer: GameViewer | undefined;
  let placedAt: Rect | undefined;

  const show = async (bounds: Rect) => {
    const isNew = !viewer;
    viewer ??= await GameViewer.open(standIns, fromRoot('dist/game-window-profile'), process.env);
    if (!isDeepStrictEqual(bounds, placedAt)) await viewer.place((placedAt = bounds));
    if (hasScreen) return;
    await viewer.catchUp();
    const file = await saveScreenshot('game', await viewer.capture());
    if (isNew) console.log(`No screen here: the game is pictured in ${file}`);
  };
  const close = async () => {
    await viewer?.[Symbol.asyncDispose]();
    viewer = placedAt = undefined;
  };

  for (;;) {
    await delay(hasScreen ? SCREEN_PERIOD_MS : SCREENSHOT_PERIOD_MS);
    await standIns.games
      .shownGame()
      .then((game) => (game ? show(game.bounds) : close()))
      // The app is starting anew, or the person has closed the window.
      .catch(() => {});
  }
}
