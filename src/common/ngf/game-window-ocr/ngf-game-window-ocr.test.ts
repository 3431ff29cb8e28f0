/*
 * Drives the OCR controller through game starts, stops, setting changes and frames on a test bed,
 * and checks what comes out: captures started, game-data events, log lines, files and uploads.
 * Each test calls setUp, starts a game, and then plays the native side by handing frames to the
 * callback that the newest start was given. Time is moved by the bed's clock, whereas screenshots
 * finish in the background and are awaited through the log. The order matters: there is no capture
 * to speak to until onGameStarted has resolved.
 */
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { NGFSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameDataEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { NGFFeatureConfig } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import { OcrError, type OcrFrame } from '@corvantile/corv-shared/desktop/types/ocr';
import { Site } from '@corvantile/stand-ins/kit/site';
import { loggedText } from '@corvantile/testing/recorded-output';
import { trackedEvents } from '@corvantile/testing/tracked-events';
import { describe, expect, test } from 'vitest';
import { platformWithPlugin } from '../../core/corvcap/capture-plugin.fixture';
import { CommonServiceKey as Key, CoreKey } from '../../service-keys';
import type { EnvTable } from '../../utils/env';
import { GAME_ID, manifestOf, ngfBed } from '../ngf.fixture';
import { INJECTION_RECHECK_MS, NGFGameWindowOCRControllerImpl } from './ngf-game-window-ocr.impl';

const LAUNCH = { classId: GAME_ID, name: 'Deadlock', pid: 42 };
/**
 * Built from local time parts, so that the file name expected further down, "2024-05-01 13-45-07",
 * holds in whatever time zone the tests run. Month 4 is May, as months count from 0.
 */
const AT = new Date(2024, 4, 1, 13, 45, 7).getTime();

/**
 * The confidence is there to be lost: the events are expected to carry text and box alone. A
 * different x with the same text gives a frame that has merely moved.
 */
const frameOf = (text: string, x = 1, timestamp = AT): OcrFrame => {
  const line = { text, x, y: 2, w: 3, h: 4, confidence: 0.9 };
  return { timestamp, width: 8, height: 6, lines: [line] };
};
/**
 * Polls, because saving and uploading go on after the frame handler has returned and nothing hands
 * their promise to the test.
 */
const logs = (text: string) => expect.poll(loggedText).toContain(text);

async function setUp(
  feature: NGFFeatureConfig = {},
  { game = 'deadlock', gameIds = [GAME_ID], envTable = {} as EnvTable } = {},
) {
  const bed = await ngfBed(envTable);
  const { bus, own, registry, settings } = bed;
  const helpers = platformWithPlugin();
  // isEnabled reads isOn at the moment of the call, so a test can flip the flag after the
  // controller has been built.
  const flags = { isOn: true, isEnabled: () => flags.isOn };
  registry.addInstance(CoreKey.Capture, helpers);
  registry.addInstance<unknown>(Key.FeatureFlagsService, flags);
  settings.connectDefaultSettings({ [NGFSettingsKey.GAME_WINDOW_OCR_ENABLED]: true }, game);
  const controller = own(
    new NGFGameWindowOCRControllerImpl({ manifest: manifestOf({ game, gameIds }), feature, registry }),
  );
  const events: GameDataEvent[] = [];
  own(bus.addEventListener(DesktopEventBusKeys.GAME_DATA_EVENT, (event) => events.push(event)));
  // A function and not a value, since the capture is created during onGameStarted and the list is
  // still empty when setUp returns.
  const ocr = () => helpers.ocrCaptures[0]!;
  return {
    ...bed,
    helpers,
    flags,
    controller,
    events,
    ocr,
    // Goes to the callback of the latest start, even if that capture has been stopped since; this
    // is how a late frame is played. The parameter is unknown so that malformed frames can be sent
    // too.
    see: (frame: unknown) =>
      ocr()
        .starts.at(-1)!
        .onFrame(frame as OcrFrame, 5),
    switchTo: (isOn: boolean, of = game) => settings.set(NGFSettingsKey.GAME_WINDOW_OCR_ENABLED, isOn, of),
  };
}

describe('the capture', () => {
  // A positive number is used as given. Zero, a negative number and a numeric string all fall back
  // to 500 ms.
  test.for([
    [250, 250],
    [0, 500],
    [-1, 500],
    ['250', 500],
  ])('with the period %j runs every %i ms', async ([given, period]) => {
    const { controller, helpers, ocr } = await setUp({ period: given, options: { scale: 2 } });
    const tracked = trackedEvents();
    expect(helpers.ocrCaptures).toEqual([]);
    await controller.onGameStarted(LAUNCH);
    expect(ocr().options).toEqual({ game: 'deadlock', scale: 2 });
    expect(ocr().starts).toMatchObject([{ pid: 42, lang: 'en-US', period }]);
    expect(ocr().starts[0]).not.toHaveProperty('oneOcrDir');
    expect(tracked).toEqual([['OCR start capture', undefined]]);
  });

  test("reads the newest of the manifest's games that run", async () => {
    const { controller, bus, ocr } = await setUp({}, { gameIds: [GAME_ID, 22700] });
    const { GAME_LAUNCHED, GAME_EXIT } = DesktopEventBusKeys;
    const other = { classId: 22700, name: 'Diablo IV', pid: 43 };
    bus.dispatchEvent(GAME_LAUNCHED, LAUNCH);
    await controller.onGameStarted(LAUNCH);
    for (const type of [GAME_LAUNCHED, GAME_EXIT]) {
      // Class 1 is not among the manifest's games, so neither its launch nor its exit may move the
      // capture.
      bus.dispatchEvent(type, { ...LAUNCH, classId: 1 });
      // Both packages report it.
      bus.dispatchEvent(type, other);
      bus.dispatchEvent(type, other);
    }
    // 42 starts first, 43 takes over at its launch, and 42 is read again once 43 has exited. The
    // repeated launch and exit of 43 add nothing, or there would be more than three starts.
    expect(ocr().starts.map(({ pid }) => pid)).toEqual([42, 43, 42]);
  });

  test("follows its own game's setting, and keeps the client in the game only while it runs", async () => {
    const { controller, helpers, clock, events, ocr, see, switchTo } = await setUp();
    const injections = async () => {
      helpers.native.events.clear();
      await clock.advance(INJECTION_RECHECK_MS);
      return helpers.programs.startsOf('corv-injector').length;
    };
    await controller.onGameStarted(LAUNCH);
    see(frameOf('same'));
    // The other game's setting must not stop this capture, and switching on what is already on
    // must not start it again: hence one start in the expectation below.
    switchTo(false, 'diablo-4');
    switchTo(true);
    expect([ocr().isRunning, ocr().starts.length, await injections()]).toEqual([true, 1, 2]);

    switchTo(false);
    // A frame that was under way when the capture stopped is dropped, so the count of events stays
    // at 1. The injector count stays at 2 as well, although another recheck period has passed.
    see(frameOf('on its way at the stop'));
    expect([ocr().isRunning, events.length, await injections()]).toEqual([false, 1, 2]);
    switchTo(true);
    // The text equals that of the last event, yet it is sent: a restarted capture begins without a
    // remembered signature.
    see(frameOf('same'));
    expect(events).toHaveLength(2);

    await controller.onGameStopped(LAUNCH);
    switchTo(true);
    expect(ocr().isRunning).toBe(false);
  });

  test('does not begin for a game without a process, or for one that ends during the set-up', async () => {
    const { controller, helpers } = await setUp();
    await controller.onGameStarted({ ...LAUNCH, pid: undefined });
    // The stop is called before the start has been awaited, so it arrives in the middle of the
    // set-up. The start has to notice this and leave no capture behind.
    await Promise.all([controller.onGameStarted(LAUNCH), controller.onGameStopped(LAUNCH)]);
    expect(helpers.ocrCaptures).toEqual([]);
  });

  test('after an error or a refused start it rests until the setting is touched', async () => {
    const { controller, ocr, switchTo } = await setUp();
    await controller.onGameStarted(LAUNCH);
    const tracked = trackedEvents();
    // The three starts are the one before the error, the refused one and the last one. An error
    // during the capture is logged but not tracked, while a refused start is both, which is why
    // the tracked list holds the elevation problem alone.
    ocr().starts[0]!.onError(OcrError.CaptureAccessDenied);
    ocr().startResult = { ok: false, problem: OcrError.ElevationMismatch };
    switchTo(true);
    expect(tracked).toEqual([['OCR start capture error', { Error: 'ELEVATION_MISMATCH' }]]);
    expect(loggedText()).toMatch(/OCR error: CAPTURE_ACCESS_DENIED[^]*OCR error: ELEVATION_MISMATCH/);
    ocr().startResult = { ok: true };
    switchTo(true);
    expect([ocr().isRunning, ocr().starts.length]).toEqual([true, 3]);
  });

  test('is skipped without the native module, and nothing is injected for it', async () => {
    const { controller, helpers } = await setUp();
    // expect.fail throws, which plays a module that cannot be loaded. The controller has to catch
    // it, log it and give up before the injector is run.
    helpers.loadAddon = () => expect.fail('no such module');
    await controller.onGameStarted(LAUNCH);
    expect(loggedText()).toMatch(/unable to create OCRGameCapture[^]*capture skipped/);
    expect(helpers.programs.startsOf('corv-injector')).toEqual([]);
  });
});

describe('frames', () => {
  test('become events when their text changes; broken ones cost nothing else', async () => {
    const { controller, clock, events, see } = await setUp();
    await controller.onGameStarted(LAUNCH);
    // Six frames give two events. The second differs in position only, the next three are
    // malformed and must neither throw nor disturb the remembered text, and the last has new text
    // with timestamp 0, for which the clock's time is used.
    for (const frame of [
      frameOf('a'),
      frameOf('a', 99),
      undefined,
      [],
      { lines: [null] },
      frameOf('b', 1, 0),
    ])
      see(frame);
    const lines = [{ text: 'a', x: 1, y: 2, w: 3, h: 4 }];
    expect(events).toEqual([
      {
        uuid: expect.any(String),
        timestamp: AT,
        game: 'deadlock',
        type: 'OCR',
        payload: { width: 8, height: 6, lines },
      },
      expect.objectContaining({ timestamp: clock.now() }),
    ]);
  });

  // The listener cancels the request while it is still being announced, thus before a frame can
  // take it. Cancelled for deadlock, the game being captured, no frame is marked; a cancel naming
  // diablo-4 is ignored and one frame is.
  test.for([
    ['deadlock', 0],
    ['diablo-4', 1],
  ] as const)('a flag cancelled by the page of %s marks %i', async ([game, marked]) => {
    const { controller, bus, own, events, see } = await setUp();
    await controller.onGameStarted(LAUNCH);
    see(frameOf('same'));
    own(
      bus.addEventListener(CommonEventBusKeys.NGF_OCR_FRAME_FLAG_REQUESTED, ({ uuid }) =>
        bus.dispatchEvent(CommonEventBusKeys.NGF_OCR_FRAME_FLAG_CANCELLED, { game, uuid }),
      ),
    );
    // The press made in valorant must be ignored, because the capture belongs to deadlock.
    for (const playing of ['valorant', 'deadlock'])
      bus.dispatchEvent(
        CommonEventBusKeys.HOTKEY_CHANGED_STATE_ELECTRON,
        { 'upgrade-check': 'pressed' },
        playing,
      );
    see(frameOf('same'));
    see(frameOf('same'));
    // The first event came before the press and is cut off. Of the two frames after it, both with
    // unchanged text, the flagged one passes and the other is dropped, so the length is checked
    // along with the flag.
    expect(events.slice(1)).toMatchObject(Array(marked).fill({ payload: { flags: ['d4_upgrade_check'] } }));
  });
});

describe('screenshots', () => {
  async function capturing(game = 'deadlock', answer = () => new Response(null, { status: 204 })) {
    const site = await Site.start();
    const envTable = { GAME_SAMPLES_UPLOAD_API: site.route('/samples', answer) };
    const bed = await setUp({ 'screenshot-hotkey': 'F8' }, { game, envTable });
    bed.own(site);
    await bed.controller.onGameStarted(LAUNCH);
    // The picture bears the timestamp AT, which is what frameOf gives by default; a frame with
    // another timestamp does not match it.
    bed.ocr().image = { ok: true, timestamp: AT, width: 8, height: 6, data: new Uint8Array(192) };
    const { shortcuts } = bed.runtime.desktop;
    const folder = join(bed.runtime.app.paths.userData, 'screenshots');
    return { ...bed, site, shortcuts, folder, press: () => shortcuts.get('F8')!() };
  }

  test('the hotkey comes and goes with the flag, and is never taken from another program', async () => {
    const { bus, flags, shortcuts, switchTo } = await capturing();
    // The event carries an empty map, so the outcome can come only from asking the flag service
    // again.
    const keysWithFlag = (isOn: boolean) => {
      flags.isOn = isOn;
      bus.dispatchEvent(CommonEventBusKeys.FEATURE_FLAG_UPDATED_ELECTRON, new Map());
      return [...shortcuts.keys()];
    };
    expect([keysWithFlag(true), keysWithFlag(false), keysWithFlag(true)]).toEqual([['F8'], [], ['F8']]);
    switchTo(false);
    expect(keysWithFlag(true)).toEqual([]);

    // Puts another owner's F8 in place. Switching on then fails to register the key and logs it,
    // and switching off must leave the foreign entry alone, so one shortcut remains.
    shortcuts.set('F8', () => {});
    switchTo(true);
    switchTo(false);
    expect([shortcuts.size, loggedText()]).toEqual([1, expect.stringContaining('F8 (already in use?)')]);
  });

  // The game's name becomes a folder name, so a slash or ".." in it must not lead out of the
  // screenshots folder.
  test.for([
    ['a/b', 'a_b'],
    ['..', '__'],
  ])('of %j wait for their own picture, lie in %j and are uploaded', async ([game, name]) => {
    const { site, folder, press, see } = await capturing(game);
    press();
    // The picture is at AT, so the frame 500 ms earlier keeps the request open, the second is
    // taken, and the third finds no request. One upload is therefore expected.
    see(frameOf('behind the picture', 1, AT - 500));
    see(frameOf('pictured'));
    see(frameOf('not asked for'));
    await logs('sample uploaded @');
    expect(readFileSync(join(folder, name!, `2024-05-01 13-45-07.${AT}.jpg`), 'utf8')).toBe('jpeg 8x6 at 90');

    expect(site.requests()).toMatchObject([
      { headers: { authorization: 'token', 'user-agent': 'corvantile-ow-electron' } },
    ]);
    // Reduces the multipart body to its headers and contents by dropping blank lines and
    // boundaries, as the boundary is not known beforehand.
    const parts = site
      .requests()[0]!
      .body.toString()
      .split(/\r\n/)
      .filter((line) => line && !line.startsWith('--'));
    expect(parts).toEqual([
      `Content-Disposition: form-data; name="frame"; filename="frame.${AT}.json"`,
      'Content-Type: application/json',
      expect.stringContaining('"lines":[{"text":"pictured","x":1,"y":2,"w":3,"h":4}]'),
      `Content-Disposition: form-data; name="screen"; filename="screen.${AT}.jpg"`,
      'Content-Type: image/jpeg',
      'jpeg 8x6 at 90',
    ]);
  });

  test('one that cannot be saved is uploaded all the same, and a refusal is logged', async () => {
    const { folder, press, see } = await capturing(
      'deadlock',
      () => new Response('too big', { status: 413 }),
    );
    mkdirSync(folder, { recursive: true });
    // A plain file stands where the game's folder has to be made, so saving fails while encoding
    // and uploading still work.
    writeFileSync(join(folder, 'deadlock'), 'in the way');
    press();
    see(frameOf('a'));
    // The upload is the last step, so once its error is in the log the save error has been logged
    // too.
    await logs('unable to upload screenshot sample: Error: server responded 413 Payload Too Large: too big');
    expect(loggedText()).toContain('unable to save screenshot:');
  });

  test('signed out, one is saved and not sent', async () => {
    const { auth, site, folder, press, see } = await capturing();
    Object.assign(auth, { getCurrentAuthCredentials: async () => null });
    press();
    see(frameOf('a'));
    await logs('sample not uploaded: not signed in');
    // Saving comes before the credentials are asked for, so the folder exists although no request
    // was made.
    expect([existsSync(folder), site.requests()]).toEqual([true, []]);
  });
});
