/*
 * Plays the tours without a person and saves a numbered picture at each stop. The tour calls back
 * after its time at a stop but before leaving it, so what the stop has opened is still there to be
 * pictured.
 */
import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { saveScreenshot, SCREENSHOTS } from '../../e2e/harness/built';
import type { Stage } from '../../e2e/harness/stage';
import { gameInMatch, openGameViewer } from './game-window.ts';
import type { Tour } from './tour/tour.ts';

const PREFIX = 'tour/';
export const TOUR_PICTURES = join(SCREENSHOTS, PREFIX);

/** Plays both tours, and saves a picture of each scene: of the game during the match, and else of the main window. */
export async function photographTours(stage: Stage, tour: Tour): Promise<void> {
  console.log(`No screen here: a match of each game plays by itself, and is pictured in ${TOUR_PICTURES}`);
  // The numbers start again at 00, so pictures of an earlier run would mix with the new ones.
  await rm(TOUR_PICTURES, { recursive: true, force: true });
  await using viewer = await openGameViewer(stage.standIns);
  let count = 0;

  async function photograph(scene: string): Promise<void> {
    // The start picture takes 00, so the second stop of the first tour becomes
    // tour/02-lol-champion-select.
    const name = `${PREFIX}${String(count++).padStart(2, '0')}-${scene.toLowerCase().replaceAll(/\W+/g, '-')}`;
    if (await gameInMatch(stage.standIns)) {
      await viewer.catchUp();
      await saveScreenshot(name, await viewer.capture());
    } else {
      await (await stage.mainWindow()).screenshot(name);
    }
    console.log(`  ${name}.png`);
  }

  await stage.mainWindow();
  await photograph('start');
  // One after the other, since a second play would overtake the first.
  for (const game of ['lol', 'tft'] as const)
    await tour.play(game, { afterStop: ({ name }) => photograph(`${game} ${name}`) });
}
