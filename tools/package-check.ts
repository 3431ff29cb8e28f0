// Installs a copy of the packaged form away from the checkout, and has it play a short match of each game
// against the stand-ins.
import assert from 'node:assert/strict';
import { existsSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { decodePng } from '@corvantile/platform/overlay/png';
import { BUILT_STAND_INS } from '../e2e/harness/built.ts';
import { playToEnd } from '../e2e/harness/lol-clips.ts';
import { LolOverlay } from '../e2e/harness/lol-overlay.ts';
import { openLolPage } from '../e2e/harness/lol.ts';
import { OVERLAY_STORY } from '../e2e/harness/overlay-player.ts';
import { Story } from '../e2e/harness/story.ts';
import { inWidget, TftOverlay } from '../e2e/harness/tft-overlay.ts';
import { until } from '../e2e/harness/until.ts';
import { buildStandIns, NATIVE_PACKAGES } from './build/bundles.ts';
import { RELEASE_FOLDER } from './package/release.ts';

/** The app loads them on first use, so a clean start says nothing about them. */
async function loadNativePackages(story: Story): Promise<void> {
  // The script lies in the app folder because Node looks for a bare package name from the
  // importing file's folder upwards. A single import that fails gives an exit code other than 0.
  const script = join(story.appFolder, 'load-native-packages.js');
  writeFileSync(script, NATIVE_PACKAGES.map((name) => `import '${name}';`).join('\n'));
  assert.equal(await story.runScript(script).exited, 0);
}

async function playLol(story: Story): Promise<void> {
  const lol = new LolOverlay(story);
  await lol.open('players');
  await lol.untilShown(WidgetName.PLAYER_OVERVIEW);
  await lol.shoot('packaged');
  // Has to come while the match runs and the tab is open: the next two steps release the tab and
  // play the match to its end.
  await expectDrawn(story);
  await lol.releaseTab();
  await playToEnd(story);
  const page = await story.mainWindow('/lol');
  await until('the result', async () => (await page.text('#post-game h2')) === 'Victory');
  await story.standIns.lol.client.quit();
}

async function playTft(story: Story): Promise<void> {
  const tft = await TftOverlay.beginMatch(story);
  await tft.advanceTo('augments');
  await tft.main.untilShown(inWidget('LIVE_AUGMENTS'));
  await tft.shoot('packaged');
  await expectDrawn(story);
  await tft.endMatch();
}

/** A page can be whole while none of its frames reaches the screen. */
async function expectDrawn({ standIns }: Story): Promise<void> {
  const { layers } = await standIns.games.watchScreen(-1);
  // One byte other than 0 is enough: an opaque black pixel, 0 0 0 255, counts as painted, while an
  // image of nothing but zeros does not.
  const isPainted = (png: string) => decodePng(Buffer.from(png, 'base64')).rgba.some(Boolean);
  assert.ok(
    layers.some(({ isVisible, png }) => isVisible && png && isPainted(png)),
    'no overlay is on the screen',
  );
}

async function playAndQuit(story: Story): Promise<void> {
  // Kept for its exit code, which is known only after the quit further down.
  const app = await story.start();
  const page = await story.window();
  await until('the web app', () => page.evaluate('document.body.dataset.ready'));
  await until("the watchdog's first update check", () => story.log('updater').includes('no update needed'));
  await openLolPage(story);
  await playLol(story);
  await playTft(story);
  // The game's window is no process of the app, and would stay.
  await (await story.gameViewer())[Symbol.asyncDispose]();
  await story.quit();
  assert.equal(await app.exited, 0);
  // A process can end before those it started, so the exit code alone does not show that nothing
  // is left running.
  await until('the end of every process of the app', () => story.processes().length === 0);
}

assert.ok(existsSync(RELEASE_FOLDER), 'there is no packaged form yet: run `npm run package`');
await buildStandIns(BUILT_STAND_INS);
/**
 * The release comes after the spread, so it wins over one that OVERLAY_STORY might name.
 */
const story = await Story.create({ ...OVERLAY_STORY, release: RELEASE_FOLDER });
try {
  // Runs before the app is started, so a native package that does not load fails here and not in
  // the middle of a match.
  await loadNativePackages(story);
  await playAndQuit(story);
  const [executable] = story.installation.command;
  console.log(
    `${story.computer.nameOf(executable)} played a LoL and a TFT match with their overlays, and quit cleanly.`,
  );
} catch (error) {
  // The logs are printed before the story is disposed of below. The error is thrown on, so that
  // the run still ends with a failing exit code.
  console.error(story.log('bootstrap'), story.log('common'), story.output);
  throw error;
} finally {
  await story[Symbol.asyncDispose]();
}
