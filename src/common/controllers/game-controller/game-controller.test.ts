/*
 * Runs `GameControllerImpl` on real files and a scripted site, and checks which manifests it ends
 * up serving. `setUp` provides the places that manifests come from: a default file, a cache file
 * and a site that answers with `host.answer`. A test fills these first, then calls `run` or
 * `checkout`, and reads the result from `version`, the cache file, the settings or the log. The
 * tests move the bed's clock by hand and poll for what does not follow it.
 */
import { mkdirSync, readFileSync, rmSync, writeFileSync, existsSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { DAY, MINUTE } from '@corvantile/corv-shared/common/consts/time';
import { NGFSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import { event } from '@corvantile/framework/keys';
import { Site } from '@corvantile/stand-ins/kit/site';
import { loggedText, sentReports } from '@corvantile/testing/recorded-output';
import { expect, it, onTestFinished } from 'vitest';
import { MainEventBus } from '../../core/event-bus/main-event-bus';
import type { GameModule } from '../../game-controllers/game-module';
import { BUILT_IN_GAME, manifestOf, ngfBed } from '../../ngf/ngf.fixture';
import { CoreKey } from '../../service-keys';
import { FIRST_CHECKOUT_WAIT_MS, GameControllerImpl } from './game-controller.impl';
import { DOWNLOAD_LIMIT_MS } from './manifest-source';

/**
 * The route reads `host.answer` when a request arrives, so a test may still set it after the
 * controller has been made.
 */
async function setUp() {
  const site = await Site.start();
  onTestFinished(() => site[Symbol.asyncDispose]());
  const host = { site, answer: '' };
  const bed = await ngfBed({ GAME_MANIFEST_URL: site.route('/list', () => new Response(host.answer)) });
  const { resources, userData } = bed.runtime.app.paths;
  const controller = bed.own(new GameControllerImpl(bed.registry));
  return {
    ...bed,
    host,
    controller,
    defaultFile: join(resources, 'data/game-manifest/manifest.json'),
    cacheFile: join(userData, 'manifest.json'),
    version: (game = 'deadlock') => controller.getNgfManifest(game)?.version,
  };
}

function write(file: string, manifests: GameManifest[]): void {
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, JSON.stringify(manifests));
}

it('starts the built-in modules in order, also after one has failed', async () => {
  const { controller, registry, runtime, own } = await setUp();
  registry.addInstance(CoreKey.MainEventBus, own(new MainEventBus(runtime.messages)));
  const started: string[] = [];
  const moduleOf = (game: string): GameModule => ({
    manifest: manifestOf({ game }),
    settings: {},
    events: { OWN: event(`${game}-own`) },
    pageEvents: [],
    async start() {
      // A game is noted only if its event bus is registered by the time it starts, so the expected
      // list proves the bus as well as the order.
      if (registry.has(`${game}-event-bus`)) started.push(game);
      if (game === 'lol') throw new Error('broken');
    },
  });
  await controller.run([moduleOf('lol'), moduleOf('tft')]);
  expect(started).toEqual(['lol', 'tft']);
  expect(sentReports()).toMatchObject([{ message: 'Bootstrap failed for non-NGF game lol' }]);
});

it.each([
  ['1.2.0', '1.1.0', 'default'],
  ['1.2.0', '1.2.0', 'cached'],
])('starts offline with the default %s and the cached %s on the %s one', async (shipped, cached, winner) => {
  const { controller, host, defaultFile, cacheFile } = await setUp();
  host.site.misbehave('hang-up');
  write(defaultFile, [manifestOf({ version: shipped, mainWindow: 'default' })]);
  write(cacheFile, [manifestOf({ version: cached, mainWindow: 'cached' })]);
  await controller.run([]);
  // `mainWindow` tells the two files apart, because the versions cannot in the second row: at
  // 1.2.0 against 1.2.0 neither is newer, and the tie goes to the cached one.
  expect(controller.getNgfManifest('deadlock')?.mainWindow).toBe(winner);
});

it('runs and caches the valid manifests of a download, with their windows and settings', async () => {
  const { clock, controller, host, cacheFile, settings, registry, version } = await setUp();
  const defaultSettings = {
    [NGFSettingsKey.OL_DOCUMENT_SETTINGS]: { hotkeys: {} },
    IN_GAME_OVERLAY_ENABLED: false,
  };
  const valid = manifestOf({ game: 'a/../b', defaultSettings });
  // Of three entries one survives: null is no object, and 9.0.0 is above the app's version. The
  // indentation makes this text differ from the compact list that the cache file must hold, so a
  // copy of the raw answer would not pass.
  host.answer = JSON.stringify([null, manifestOf({ minDesktopVersion: '9.0.0' }), valid], null, 2);
  await controller.run([]);
  await clock.advance(0);

  expect([version('a/../b'), version()]).toEqual(['1.0.0', undefined]);
  expect(readFileSync(cacheFile, 'utf8')).toBe(JSON.stringify([valid]));
  expect(registry.resolve(CoreKey.Manifests).isMainWindow('MAIN_WINDOW')).toBe(true);
  expect(settings.getAll('a/../b')).toMatchObject({ ...defaultSettings, GAME_WINDOW_OCR_ENABLED: true });
  expect(host.site.requests()[0]?.headers['user-agent']).toBe('corvantile-ow-electron');

  // The site gives the same text again, which `download` takes for unchanged, so nothing is
  // written. With the file gone, a needless write would show.
  rmSync(cacheFile);
  await controller.checkout();
  expect(existsSync(cacheFile)).toBe(false);
});

it('leaves a built-in game as it is when a list names it', async () => {
  const { clock, controller, host, registry, version } = await setUp();
  const { manifestsByGame } = registry.resolve(CoreKey.Manifests);
  const own = manifestsByGame.get(BUILT_IN_GAME);
  // The second manifest proves that the list was taken. Otherwise a failed download would also
  // leave the built-in game unchanged, and the test would pass for the wrong reason.
  host.answer = JSON.stringify([manifestOf({ game: BUILT_IN_GAME, mainWindow: 'OTHER' }), manifestOf()]);
  await controller.run([]);
  await clock.advance(0);
  expect([version(), version(BUILT_IN_GAME)]).toEqual(['1.0.0', undefined]);
  expect(manifestsByGame.get(BUILT_IN_GAME)).toBe(own);
});

it.each(['download', 'cached list'])(
  "lets a manifest in the %s change no setting beyond its own game's",
  async (place) => {
    const { clock, controller, host, cacheFile, settings } = await setUp();
    const [language, defaultSettings] = [settings.get('language'), { language: 'evil', OWN: 1 }];
    // `isValidManifest` turns down the empty name. 'language' passes that check as an ordinary
    // string and has to be refused later, because it is also the key of an app setting.
    const list = ['', 'language', 'deadlock'].map((game) => manifestOf({ game, defaultSettings }));
    if (place === 'download') host.answer = JSON.stringify(list);
    else write(cacheFile, list);
    await controller.run([]);
    await clock.advance(0);

    expect(settings.getAll()).toMatchObject({ language });
    // The manifest's `language` has no effect even within its own game, while its `OWN` arrives,
    // so the defaults were applied.
    expect(settings.getAll('deadlock')).toMatchObject({ language, OWN: 1 });
    expect(['', 'language', 'deadlock'].map((game) => Boolean(controller.getNgfManifest(game)))).toEqual([
      false,
      false,
      true,
    ]);
  },
);

it('runs the manifests of a download that cannot be cached, and caches the next', async () => {
  const { clock, controller, host, cacheFile, version } = await setUp();
  host.answer = JSON.stringify([manifestOf()]);
  const obstacle = `${cacheFile}.tmp`;
  mkdirSync(obstacle, { recursive: true });
  await controller.run([]);
  await clock.advance(0);
  expect([version(), existsSync(cacheFile)]).toEqual(['1.0.0', false]);

  rmSync(obstacle, { recursive: true });
  // The answer is the same as before, yet it is written now: `#lastAcceptedResponse` is set only
  // after a successful write, so the text does not count as unchanged.
  await controller.checkout();
  expect(readFileSync(cacheFile, 'utf8')).toBe(host.answer);
});

it.each([
  ['{}', 'Received manifest is not an array. Ignoring.'],
  ['[{"game":', 'Received manifest is not an array. Ignoring.'],
  ['[{"game":"deadlock"}]', 'No valid manifests found in cloud response. Disk cache protected.'],
  [null, 'Failed to sync manifests from cloud: Error: HTTP 503'],
])('changes nothing for the answer %s', async (answer, line) => {
  const { controller, host, cacheFile, version } = await setUp();
  write(cacheFile, [manifestOf()]);
  if (answer) host.answer = answer;
  else host.site.misbehave('refuse');
  await controller.run([]);
  expect([version(), readFileSync(cacheFile, 'utf8')]).toEqual(['1.0.0', JSON.stringify([manifestOf()])]);
  expect(loggedText()).toContain(line);
});

it('looks for no list without an address', async () => {
  const { registry, clock, own } = await ngfBed();
  await own(new GameControllerImpl(registry)).run([]);
  await clock.advance(DAY);
  // A failed request and a list without valid manifests both log a line with 'cloud'. Its absence
  // after a whole day means that neither happened.
  expect(loggedText()).not.toContain('cloud');
});

it('does not hold up the start for a slow download, and takes it when it comes', async () => {
  const { clock, controller, host, version } = await setUp();
  const late = Promise.withResolvers<void>();
  host.site.misbehave({ lateUntil: late.promise });
  host.answer = JSON.stringify([manifestOf()]);
  const running = controller.run([]);
  // The request must have arrived before the clock moves: time that passes before the controller
  // has begun to wait would not count.
  await expect.poll(() => host.site.requests()).toHaveLength(1);
  await clock.advance(FIRST_CHECKOUT_WAIT_MS);
  await running;
  late.resolve();
  await expect.poll(() => version()).toBe('1.0.0');
});

it('gives up a download that hangs, and tries again soon', async () => {
  const { clock, controller, host, version } = await setUp();
  host.site.misbehave('stall');
  host.answer = JSON.stringify([manifestOf()]);
  void controller.run([]);
  await expect.poll(() => host.site.requests()).toHaveLength(1);
  host.site.behave();
  await clock.advance(DOWNLOAD_LIMIT_MS);
  // Goes on in steps of 15 seconds until the retry has come through, so the test depends on no
  // exact delay before it.
  await expect.poll(() => clock.advance(MINUTE / 4).then(() => version())).toBe('1.0.0');
});
