/*
 * Tests a game's launcher from the outside: launches and exits go over the bus, and the
 * controllers registered below write their starts and stops into steps. A test builds a launcher
 * from a feature map, reports the game and compares steps, the bound bridges or the window calls.
 * The registrations hold for the whole file, while steps and the test bed are new for every test.
 * The last group covers what the pages get from the bridge and how the overlay's document is read
 * from a URL.
 */
import { NGFSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import type { NGFBridge } from '@corvantile/corv-shared/desktop/bridge/ngf-bridge';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { reportOf, StepController } from '../../game-controllers/game-run.fixture';
import { registerNgfController } from '../ngf-controllers';
import { GAME_ID, manifestOf, ngfBed } from '../ngf.fixture';
import { IDLE_THREASHOLD, NGFGameLauncherController } from './ngf-game-launcher-controller';
import { overlayDocumentSlug } from './overlay-document-slug';

const { GAME_LAUNCHED, GAME_EXIT } = DesktopEventBusKeys;
const ON = { enable: true };

let steps: string[] = [];
beforeEach(() => void (steps = []));
// The callback reads the variable when a step happens, so it writes to the array of the current
// test although it is registered only once.
for (const key of ['A', 'B', 'C'])
  registerNgfController(key, () => new StepController(key, (step) => steps.push(step)));
// Sets the path when the controller takes a step, through the storage that the launcher shares
// with its bridge.
registerNgfController(
  'PATH',
  ({ storage }) => new StepController('PATH', () => storage.setInitialPath('/build')),
);

async function setUp() {
  const bed = await ngfBed();
  return {
    ...bed,
    start(features: GameManifest['features']) {
      const launcher = bed.own(new NGFGameLauncherController(manifestOf({ features }), bed.registry));
      launcher.start();
      return launcher;
    },
    // The handlers work asynchronously; awaiting the clock's zero advance lets them get on before
    // a test looks at steps.
    report(type: typeof GAME_LAUNCHED, ...classIds: number[]) {
      for (const classId of classIds) bed.bus.dispatchEvent(type, reportOf(classId));
      return bed.clock.advance(0);
    },
    // Unbinding leaves a name without a bridge, and such entries are dropped.
    boundBridges: () => [...bed.bridges].flatMap(([name, bridge]) => (bridge ? name : [])),
  };
}

it("starts and stops the enabled features once, in the manifest's order", async () => {
  const { start, report } = await setUp();
  // Only B and A start: C is off, PATH has no config, and UNKNOWN has no controller. Nor has
  // toString, a name that a lookup in a plain object would have found by inheritance.
  start({ B: { enable: 1 }, C: { enable: 0 }, UNKNOWN: ON, toString: ON, PATH: null as never, A: ON });
  // The launch of another game is ignored, and the second one of this game does not start the
  // features again.
  await report(GAME_LAUNCHED, 1, GAME_ID, GAME_ID);
  await report(GAME_EXIT, 1);
  expect(steps).toEqual(['start B', 'start A']);
  await report(GAME_EXIT, GAME_ID, GAME_ID);
  expect(steps).toEqual(['start B', 'start A', 'stop B', 'stop A']);
});

it('serves a game that crashes and is back at once', async () => {
  const { start, bus, report } = await setUp();
  start({ A: ON });
  await report(GAME_LAUNCHED, GAME_ID);
  // One look at the process list finds both.
  bus.dispatchEvent(GAME_EXIT, reportOf(GAME_ID));
  // The launch arrives while the exit is still being handled, and has to wait for 'stop A' before
  // it starts A anew.
  await report(GAME_LAUNCHED, GAME_ID);
  expect(steps).toEqual(['start A', 'stop A', 'start A']);
});

it('serves a game that ran before it', async () => {
  const { clock, start, report } = await setUp();
  // Both launches are over before the launcher exists, so it can learn of them only from the list
  // of running games, where it must skip the foreign one.
  await report(GAME_LAUNCHED, 1, GAME_ID);
  start({ A: ON });
  await clock.advance(0);
  expect(steps).toEqual(['start A']);
});

// The limit is 60000 ms after the launch: at 1000 the feature that shows the main window still
// starts, at 600000 it is left out. A starts in every case.
it.each([
  ['just after its launch', 1000, [], true],
  ['in the middle of a match', 600_000, [], false],
  ['just after a crash of the app', 1000, ['--restart-attempt=1'], true],
])('%s, asks for the main window or not', async (_case, age, argv, isAsked) => {
  const { clock, runtime, settings, windows, start, report } = await setUp();
  const restore = vi.spyOn(windows, 'restoreUnasked');
  settings.set(NGFSettingsKey.RESTORE_WINDOW_ON_GAME_LAUNCH_ENABLED, true, 'deadlock');
  runtime.app.argv.push(...argv);
  await report(GAME_LAUNCHED, GAME_ID);
  await clock.advance(age);
  start({ GAME_START_SHOW_BUILDS: ON, A: ON });
  await clock.advance(0);
  expect([steps, restore.mock.calls.length]).toEqual([['start A'], Number(isAsked)]);
});

it('refuses a second controller for a feature', () => {
  // A is taken by the registration at the top of the file.
  expect(() => registerNgfController('A', () => new StepController('other', () => {}))).toThrow(
    'ngf A controller already defined',
  );
});

describe('a stop', () => {
  it('waits for the end of the match, and takes no further one', async () => {
    const { clock, start, report, boundBridges } = await setUp();
    const launcher = start({ A: ON });
    await report(GAME_LAUNCHED, GAME_ID);
    // Not awaited, as the promise settles only after the exit that the test reports further down.
    void launcher.waitForStop().then(() => steps.push('stopped'));
    // An hour with the player active: the idle checks pass, and both pages keep their bridge.
    await clock.advance(3_600_000);
    expect(boundBridges()).toEqual(['deadlock MAIN', 'deadlock OVERLAY']);

    await report(GAME_EXIT, GAME_ID);
    // The launcher has stopped by now, so this launch adds no second 'start A'.
    await report(GAME_LAUNCHED, GAME_ID);
    expect([steps, boundBridges()]).toEqual([['start A', 'stop A', 'stopped'], []]);
  });

  it('ends the features of a player who has walked away', async () => {
    const { clock, runtime, start, report } = await setUp();
    const launcher = start({ A: ON });
    await report(GAME_LAUNCHED, GAME_ID);
    // Exactly 1800 seconds is not yet idle, so neither the first check nor the one a minute later
    // ends the run.
    runtime.desktop.idle = IDLE_THREASHOLD;
    void launcher.waitForStop().then(() => steps.push('stopped'));
    await clock.advance(60_000);
    expect(steps).toEqual(['start A']);

    // 1801 seconds is over the limit, and the next check stops the features without any exit of
    // the game.
    runtime.desktop.idle++;
    await clock.advance(60_000);
    expect(steps).toEqual(['start A', 'stop A', 'stopped']);
  });
});

describe('the game bridge', () => {
  it('gives every page the token, and only the main one the initial path', async () => {
    const { start, report, bridges } = await setUp();
    start({ PATH: ON });
    // The launch starts PATH, which sets /build; the bridge itself is bound from the launcher's
    // start.
    await report(GAME_LAUNCHED, GAME_ID);
    const { windowInitialize } = bridges.get('deadlock MAIN') as NGFBridge;

    expect(await windowInitialize('deadlock', 'MAIN')).toEqual({ token: 'token', initialPath: '/build' });
    expect(await windowInitialize('deadlock', 'OVERLAY')).toEqual({ token: 'token', initialPath: null });
    await expect(windowInitialize('deadlock', 'ABOUT' as never)).rejects.toThrow('MAIN, LC or OVERLAY');
  });

  // The query and the fragment are cut off, %20 is decoded, and the leading slash is optional. A
  // disabled overlay, a further path segment, an empty name and another game's path give null.
  it.each([
    ['/deadlock/overlay/my%20doc?a=b#c', true, 'my doc'],
    ['deadlock/overlay/doc', true, 'doc'],
    ['/deadlock/overlay/doc', false, null],
    ['/deadlock/overlay/a/b', true, null],
    ['/deadlock/overlay/', true, null],
    ['/other/overlay/x', true, null],
  ])('reads the overlay document of %s (enabled: %s)', (URL, enable, slug) => {
    const manifest = manifestOf({
      windows: { W: { URL } },
      features: { IN_GAME_OVERLAY: { enable, windowKey: 'W' } },
    });
    expect(overlayDocumentSlug(manifest)).toBe(slug);
  });
});
