/*
 * Runs the guided tour from the buttons of the web app, first for one game and then for the other.
 * In both, the tour is paused and sent to a named scene, and the overlay must show what belongs
 * there. The second tour also has to clear away the overlay and client of the first, and quitting
 * brings the invitation back.
 */
import { LolWindowKey } from '@corvantile/game-lol/manifest';
import { TftOverlayWidgetNameElectron as TftWindow } from '@corvantile/game-tft/overlay/widgets';
import { tourCommands } from '@corvantile/tools/start/tour/commands';
import { Tour } from '@corvantile/tools/start/tour/tour';
import { expect, onTestFinished, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { untilTftOverlaysGone } from './harness/tft-match';
import { inWidget } from './harness/tft-overlay';
import { until } from './harness/until';

/** The tour starts the game, its overlay and a match before it comes to a scene. */
const PATIENCE_MS = 240_000;

test("a newcomer's one click signs in and plays a match, which can be paused and sent to a scene", async () => {
  const story = await beginStory();
  const { lol, webApp } = story.standIns;
  const tour = new Tour(story);
  webApp.offer(tourCommands(tour, story.standIns));
  // Registered before the start, so the tour is stopped even if a later step fails.
  onTestFinished(() => tour.stop());
  await story.start();
  const main = await story.mainWindow();

  /** Paused, so that the scene stays however slow the machine is. */
  async function pauseAndGoTo(path: string, scene: string): Promise<void> {
    await story.mainWindow(path);
    await main.click('#tour-pause');
    await until('the pause', async () => (await main.text('#tour-pause')) === 'Go on');
    // Setting `value` from a script fires no event, so the page would not notice the choice
    // without a `change` sent by hand.
    await main.evaluate(`{
      const scenes = document.querySelector('#tour-scene');
      scenes.value = ${JSON.stringify(scene)};
      scenes.dispatchEvent(new Event('change'));
    }`);
    // While `index` is unset the lookup gives undefined, which equals no scene, so the wait simply
    // goes on.
    await until(scene, () => tour.state.scenes[tour.state.index!] === scene, PATIENCE_MS);
  }

  await main.click('#tour-lol');
  await pauseAndGoTo('/lol', 'Players');
  const lolOverlay = await story.window(LolWindowKey.OVERLAY_MAIN_ELECTRON);
  await until('the players', () =>
    lolOverlay.evaluate(`document.body.innerText.includes('Player Overview')`),
  );
  // The pause makes an exact comparison possible: the clock stands on the start of the scene until
  // the same button lets it run on.
  expect(lol.match.current.time).toBe(lol.match.current.scenes.lane);
  await main.click('#tour-pause');
  await until('the match to go on', () => lol.match.current.time > lol.match.current.scenes.lane);

  await main.click('#tour-tft');
  await pauseAndGoTo('/tft', 'Augments');
  const tftOverlay = await story.window(TftWindow.MAIN_WINDOW);
  await until('the augments', () => tftOverlay.text(inWidget('LIVE_AUGMENTS')));
  expect(await lolOverlay.state()).toBeUndefined();
  expect(lol.client.isRunning).toBe(false);

  await tour.quit();
  await untilTftOverlaysGone(story);
  await until('the invitation', async () => (await main.text('#tour-caption'))?.startsWith('One click'));
});
