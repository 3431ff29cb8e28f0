/*
 * Drives a launcher with two recording controllers, and a live-data controller, through events on
 * a test bus. The launcher's hooks and controllers write their names into one shared list, so the
 * tests compare whole sequences. A scripted outcome can make a named step fail or wait, which
 * opens the gaps between launch and exit that the tests need.
 */
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import { loggedText } from '@corvantile/testing/recorded-output';
import { testBed } from '@corvantile/testing/test-bed';
import { describe, expect, it } from 'vitest';
import { BaseGameLauncherController } from './base-game-launcher-controller';
import { BaseLiveDataControllerImpl, type LiveGameEvent } from './base-live-data-controller';
import { STEP_LIMIT_MS } from './game-run';
import { reportOf, StepController } from './game-run.fixture';

const { GAME_LAUNCHED, GAME_EXIT, GAME_INFO, GAME_EVENT } = DesktopEventBusKeys;
const manifest = { game: 'lol', gameIds: [1, 2] };
const LAUNCH = ['before start', 'start A', 'start B', 'after start'];
const EXIT = ['before stop', 'stop A', 'stop B', 'after stop'];

/** `outcomes` decides what a step waits for. */
async function setUp(outcomes: Record<string, () => Promise<void>> = {}) {
  const { clock, bus, own } = testBed();
  const steps: string[] = [];
  const step = async (name: string) => {
    // Recorded before the wait, so a step that hangs or fails is still in the list.
    steps.push(name);
    await outcomes[name]?.();
  };
  class Launcher extends BaseGameLauncherController {
    override beforeStartControllers = () => step('before start');
    override afterStartControllers = () => step('after start');
    override beforeStopControllers = () => step('before stop');
    override afterStopControllers = () => step('after stop');
  }
  const controllers = ['A', 'B'].map((name) => [name, new StepController(name, step)] as const);
  const launcher = own(new Launcher(bus, clock, { manifest, controllers }));
  await launcher.run();
  // The second call must change nothing.
  await launcher.run();
  // Dispatches one report for each id, then lets pending work proceed without moving the time on.
  // Without ids it does the latter alone.
  const report = (type: typeof GAME_LAUNCHED, ...classIds: number[]) => {
    for (const classId of classIds) bus.dispatchEvent(type, reportOf(classId));
    return clock.advance(0);
  };
  return { clock, launcher, steps, report };
}

const fail = () => Promise.reject(new Error('broken'));

describe('the launcher of a built-in game', () => {
  it('runs each sequence once and in order, though the platform reports twice', async () => {
    const { steps, report } = await setUp();
    // An exit with no game running is ignored, and neither 0 nor 3 is an id of this game.
    await report(GAME_EXIT, 1);
    await report(GAME_LAUNCHED, 0, 3);
    expect(steps).toEqual([]);

    await report(GAME_LAUNCHED, 1, 1);
    await report(GAME_EXIT, 3);
    expect(steps).toEqual(LAUNCH);
    // The game was launched as 1, but 2 is in the manifest too and ends it. The second report
    // finds the exit already under way.
    await report(GAME_EXIT, 2, 2);
    expect(steps).toEqual([...LAUNCH, ...EXIT]);
  });

  it('goes on past a controller that fails or hangs', async () => {
    // The failed start is caught and logged at once; the stop never settles, so the rest of the
    // exit waits for the time limit.
    const { clock, steps, report } = await setUp({ 'start A': fail, 'stop A': () => new Promise(() => {}) });
    await report(GAME_LAUNCHED, 1);
    await report(GAME_EXIT, 1);
    await clock.advance(STEP_LIMIT_MS);
    expect(steps).toEqual([...LAUNCH, ...EXIT]);
    expect(loggedText()).toMatch(
      /unable to start controller A for lol[^]*unable to stop controller A for lol/,
    );
  });

  it.each(['before stop', 'after stop'])('serves the next match after a failure %s', async (hook) => {
    const { launcher, steps, report } = await setUp({ [hook]: fail });
    await report(GAME_LAUNCHED, 1);
    // Called directly, since the rejection is what the test wants to see. The run is back to idle
    // before it throws, which is why the next launch is accepted.
    await expect(launcher.onGameExit(reportOf(1))).rejects.toThrow('broken');
    await report(GAME_LAUNCHED, 1);
    expect(steps).toEqual([...LAUNCH, ...EXIT, ...LAUNCH]);
  });

  it.each([
    ['serves a game that is back before its exit sequence has ended', [], LAUNCH, true],
    ['forgets one that has ended again by then', [1, 1], [], false],
  ])('%s', async (_what, exits, more, isGameRunning) => {
    const stopping = Promise.withResolvers<void>();
    const { launcher, steps, report } = await setUp({ 'stop A': () => stopping.promise });
    await report(GAME_LAUNCHED, 1, 1);
    await report(GAME_EXIT, 1, 1);
    // Both launches wait for the exit to end. The first to wake starts the sequence, and the
    // second then finds the game running and returns.
    await report(GAME_LAUNCHED, 1, 1);
    // In the second case these exits withdraw the waiting launches, so nothing more runs and the
    // game isn't running at the end.
    await report(GAME_EXIT, ...exits);
    expect(steps).toEqual([...LAUNCH, 'before stop', 'stop A']);
    stopping.resolve();
    await report(GAME_EXIT);
    expect(steps).toEqual([...LAUNCH, ...EXIT, ...more]);
    expect(launcher.isGameRunning).toBe(isGameRunning);
  });

  it('starts nothing more once the game has ended during its launch', async () => {
    const starting = Promise.withResolvers<void>();
    const { steps, report } = await setUp({ 'start A': () => starting.promise });
    await report(GAME_LAUNCHED, 1);
    await report(GAME_EXIT, 1);
    expect(steps).toEqual(['before start', 'start A']);
    starting.resolve();
    await report(GAME_EXIT);
    // B was never started, since the exit came while A was starting, but it is stopped all the
    // same. The exit sequence waited for A's start to settle.
    expect(steps).toEqual(['before start', 'start A', ...EXIT]);
  });
});

it('a live-data controller gets the reports of its own game, while that runs', async () => {
  const { bus } = testBed();
  const received: unknown[] = [];
  class LiveData extends BaseLiveDataControllerImpl {
    override onGameEvent = async (...args: [string, LiveGameEvent]) => void received.push(args);
  }
  const controller = new LiveData(manifest, bus);
  const item = { gameId: 1, feature: 'F', key: 'K', value: 'V' };

  await controller.onGameStarted(reportOf(1));
  // This report has a category, C, which becomes the outer key; the event after it has none and
  // stands under its feature, F.
  bus.dispatchEvent(GAME_INFO, { ...item, category: 'C' });
  bus.dispatchEvent(GAME_EVENT, item);
  bus.dispatchEvent(GAME_EVENT, { ...item, gameId: 3 });
  await controller.onGameStopped(reportOf(1));
  bus.dispatchEvent(GAME_EVENT, item);

  expect(received).toEqual([
    ['F', { C: { K: 'V' } }],
    ['F', { F: { K: 'V' } }],
  ]);
});
