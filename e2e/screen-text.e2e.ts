import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { FLUSH_INTERVAL_MS } from '@corvantile/common/controllers/game-event-upload-controller/game-event-upload-controller.impl';
import { FeatureKey } from '@corvantile/corv-shared/common/types/desktop/feature-flags.types';
import { NGFSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import type { OcrPayload } from '@corvantile/corv-shared/desktop/types/ocr';
import { SCREEN_SIZE } from '@corvantile/stand-ins/capture-helpers/capture-helpers';
import { overlayWindowKey, SCREENSHOT_HOTKEY } from '@corvantile/stand-ins/manifest-host/stand-in-manifests';
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { GAME_PLACES } from './harness/overlay';
import { helperProcesses } from './harness/recording';
import { signIn } from './harness/sign-in';
import type { Story } from './harness/story';
import { until } from './harness/until';

const SLUG = 'diablo-4';
const GAME = { classId: OwGameId.Diablo4, name: 'Diablo IV', window: { bounds: GAME_PLACES.first.bounds } };
const KEY_U = 85;

/**
 * One string for each event, its lines joined by commas: `Inventory` and `Ancient Sword` become
 * `Inventory,Ancient Sword`. Comparing the whole list also shows an event too many.
 */
const uploadedTexts = ({ standIns }: Story) =>
  standIns.uploadEndpoint
    .events()
    .map(({ payload }) => (payload as OcrPayload).lines.map(({ text }) => text).join());

const screenshotFolder = (story: Story) => join(story.userData, 'screenshots', SLUG);

/** Two, since the first may have been read before what was just changed. */
async function letFramesPass({ standIns }: Story): Promise<void> {
  // The journal keeps earlier frames too, so the wait is for two more than `before` and not for a
  // total of two.
  const count = () =>
    standIns.captureHelpers.journal('frame-source').filter(({ what }) => what === 'frame').length;
  const before = count();
  await until('two more frames', () => count() >= before + 2);
}

/** Gives the game's overlay page the hotkey that marks a frame, and a list of the requests that it hears of. */
async function overlayWithUpgradeCheck(story: Story) {
  const overlay = await story.window(overlayWindowKey(SLUG));
  await until('the overlay page', () => overlay.evaluate('document.body?.dataset.ready'));
  // The block keeps `eventBus` and `hotkeys` out of the page's global scope, while `heard` goes on
  // `window` so that a later evaluation can read it. The listeners are added before the hotkey is
  // announced, so no request can precede them.
  await overlay.evaluate(`{
    const { eventBus } = __DESKTOP__BRIDGE__;
    window.heard = [];
    for (const type of ['NGF_OCR_FRAME_FLAG_REQUESTED', 'USER_SIGNAL']) eventBus.addEventListener(type, (event) => heard.push(event));
    const hotkeys = { 'upgrade-check': { title: 'Check the item', keyCode: ${KEY_U} } };
    eventBus.dispatchEvent('NGF_OL_HOTKEY_DEFAULTS_LOADED', { game: '${SLUG}', activationHotkeyName: null, hotkeys });
  }`);
  // The page's event takes a while to reach the game side. A key pressed before the hotkey is
  // registered there would mark nothing.
  await until('the hotkey', async () =>
    (await story.standIns.games.inspect()).hotkeys.includes('upgrade-check'),
  );
  return overlay;
}

test('changed text and a flagged frame reach the endpoint, and a screenshot becomes a sample', async () => {
  const story = await beginStory();
  const { games, captureHelpers, uploadEndpoint, sampleEndpoint, flagProxy, notifications } = story.standIns;
  // The flag is set before the start, so it already holds when the app first asks for it.
  flagProxy.flags.set(FeatureKey.GameWindowOCRUpload, {});
  await story.start();
  await signIn(story);
  await games.launchGame(GAME);

  captureHelpers.showText(['Inventory', 'Ancient Sword']);
  expect(await until('the first event', () => uploadEndpoint.events()[0])).toMatchObject({
    game: SLUG,
    type: 'OCR',
    payload: {
      ...SCREEN_SIZE,
      lines: [{ text: 'Inventory', x: 80, y: 60, w: 126, h: 28 }, { text: 'Ancient Sword' }],
    },
  });
  // The same words at another place must not make an event. The frames have to pass before the
  // text changes again, or the moved text might not have been read at all and the check below
  // would prove nothing.
  captureHelpers.showText(['Inventory', 'Ancient Sword'], { x: 300 });
  await letFramesPass(story);
  captureHelpers.showText(['Mystic Helm']);
  await expect.poll(() => uploadedTexts(story)).toEqual(['Inventory,Ancient Sword', 'Mystic Helm']);

  const overlay = await overlayWithUpgradeCheck(story);
  await games.pressKeys(KEY_U);
  // Index 2 is the third event. Its text equals that of the second, so it is the flag that gets an
  // unchanged frame sent.
  const { uuid, payload } = await until('the flagged frame', () => uploadEndpoint.events()[2]);
  expect(payload).toMatchObject({ lines: [{ text: 'Mystic Helm' }], flags: ['d4_upgrade_check'] });
  // The first request has had no answer yet, so this press is refused. The signal below carries
  // the same `uuid` and ends the wait.
  await games.pressKeys(KEY_U);
  await until('the refusal of a second press', () => story.log(SLUG).includes('reason=busy'));
  notifications.signal({
    __typename: 'Diablo4UpgradeCheckPayload',
    eventUuid: uuid,
    result: 'UPGRADE',
    slot: null,
    item: null,
    affixes: null,
  });
  // The order counts: first the request with its `uuid`, then the answer that names it.
  await expect
    .poll(() => overlay.evaluate('heard'))
    .toMatchObject([{ game: SLUG, uuid }, { payload: { eventUuid: uuid } }]);
  await letFramesPass(story);
  // Index 3 proves two things: the answer has freed the hotkey, and the refused press left no
  // event behind.
  await games.pressKeys(KEY_U);
  expect(await until('the next flagged frame', () => uploadEndpoint.events()[3])).toHaveProperty(
    'payload.flags',
  );

  await story.user('shortcuts.press', SCREENSHOT_HOTKEY);
  const { frame, screen } = await until('the sample', () => sampleEndpoint.samples[0]);
  expect(frame).toMatchObject({ game: SLUG, type: 'OCR', payload: { lines: [{ text: 'Mystic Helm' }] } });
  const [file] = readdirSync(screenshotFolder(story));
  expect(readFileSync(join(screenshotFolder(story), file!)).equals(screen)).toBe(true);
  // The bytes are written into the script as a list of numbers, and the page's own decoder opens
  // them. Data that is no image would reject here, and a cropped one would have another size.
  const decoded = `createImageBitmap(new Blob([new Uint8Array([${screen.join()}])])).then(({ width, height }) => ({ width, height }))`;
  expect(await overlay.evaluate(decoded)).toEqual(SCREEN_SIZE);

  await games.exitGame(GAME.classId);
  await until('the end of all helpers', () => helperProcesses(story).length === 0);
  expect(await story.user('shortcuts.list')).toEqual([]);
});

test('nothing is read with the setting off, sent while signed out, or pictured without the flag', async () => {
  const story = await beginStory();
  const { games, captureHelpers, uploadEndpoint } = story.standIns;
  const setReading = (isOn: boolean) =>
    story.callService('app-settings-service', 'set', NGFSettingsKey.GAME_WINDOW_OCR_ENABLED, isOn, SLUG);
  await story.start();
  await setReading(false);
  captureHelpers.showText(['Never read']);
  await games.launchGame(GAME);
  // Without this wait the empty list of helpers could merely mean that the app had not got that
  // far.
  await until('the controller to be ready', () => story.log(SLUG).includes('OneOCR'));
  expect(helperProcesses(story)).toEqual([]);

  captureHelpers.showText(['Read while signed out']);
  captureHelpers.misbehave('frame-source', { split: true, twice: true });
  await setReading(true);
  await letFramesPass(story);
  // The time of a flush passes while nobody is signed in, so a missing request cannot be put down
  // to an upload that was not yet due.
  await story.jump(FLUSH_INTERVAL_MS);
  await letFramesPass(story);
  expect(uploadEndpoint.site.requests()).toEqual([]);
  expect(await story.user('shortcuts.list')).toEqual([]);
  expect(existsSync(screenshotFolder(story))).toBe(false);

  // Reading ends before the sign-in, so the text that arrives afterwards must have been kept from
  // before. `Never read` has to be missing from it, and the misbehaving source must not have
  // doubled the event.
  await setReading(false);
  await until('the end of all helpers', () => helperProcesses(story).length === 0);
  await signIn(story);
  await story.jump(FLUSH_INTERVAL_MS);
  await expect.poll(() => uploadedTexts(story)).toEqual(['Read while signed out']);
});

test('after a crash of the frame source the setting starts the reading anew, and a quit ends it', async () => {
  const story = await beginStory({ isPackaged: true });
  const { games, captureHelpers } = story.standIns;
  captureHelpers.showText(['Inventory']);
  // Here the game runs before the app starts, so the app has to find it rather than see it launch.
  await games.launchGame(GAME);
  await story.start();
  await letFramesPass(story);

  captureHelpers.crash('frame-source');
  await until('the error', () => story.log(SLUG).includes('OCR error: UNKNOWN'));
  // The crash comes first in the log, then the setting is written. The frames awaited next are
  // counted from here, so those before the crash do not help.
  await story.callService('app-settings-service', 'set', NGFSettingsKey.GAME_WINDOW_OCR_ENABLED, true, SLUG);
  await letFramesPass(story);

  await story.quit();
  await until('the end of all helpers', () => helperProcesses(story).length === 0);
});
