/*
 * Tests how the launcher controller starts and stops the module as game clients come and go.
 * `setUp` builds it with one fake controller and a fake client state, which write their steps into
 * a shared list in the order they happen. The tests compare that list after launches and exits,
 * including overlapping and failing ones.
 */
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { testBed } from '@corvantile/testing/test-bed';
import { expect, test, vi } from 'vitest';
import { TftLauncherControllerImpl } from './launcher-controller';

const { TFT_UNREAL: LIVE, TFT_UNREAL_PBE: PBE } = OwGameId;
/**
 * The controller comes before the state in both directions, and the exact comparisons below hold
 * the launcher to that.
 */
const START = ['controller starts', 'state starts'];
const STOP = ['controller stops', 'state stops'];

async function setUp(...runningBefore: number[]) {
  const { bus, clock, own } = testBed();
  const active = new Set(runningBefore);
  const steps: string[] = [];
  const step = (name: string) => vi.fn(async () => void steps.push(name));
  const controller = { onGameStarted: step(START[0]!), onGameStopped: step(STOP[0]!) };
  const state = { start: step(START[1]!), stop: vi.fn(() => void steps.push(STOP[1]!)) };
  const games = { getActiveGameIds: () => [...active] };
  const launcher = own(new TftLauncherControllerImpl(bus, clock, games, state, [['one', controller]]));
  await launcher.run();
  // The platform reports most launches and exits twice.
  const twice = (run: () => Promise<void>) => Promise.all([run(), run()]);
  // The set of active games changes before the launcher is told, so a launcher that asks for it
  // sees the new situation.
  const launch = (classId: number) => (
    active.add(classId),
    twice(() => launcher.onGameLaunch({ classId, name: '' }))
  );
  const exit = (classId: number) => (
    active.delete(classId),
    twice(() => launcher.onGameExit({ classId, name: '' }))
  );
  return { clock, steps, controller, state, launch, exit };
}

// The LCU stays active to the end, yet the module stops when PBE exits, so the LCU does not count
// as a client. The double reports must not add steps either.
test('a game that ran before the app is taken up, and the last of two clients ends the module', async () => {
  const { steps, launch, exit } = await setUp(OwGameId.LCU, LIVE);
  await launch(PBE);
  await exit(LIVE);
  expect(steps).toEqual(START);
  await exit(PBE);
  expect(steps).toEqual([...START, ...STOP]);
});

test.each([
  ['starts the module again', false, [...START, 'state stops', ...START]],
  ['starts nothing if that game has gone too', true, [...START, 'state stops']],
])('a launch during a slow stop waits, and %s', async (_name, isGone, expected) => {
  const { clock, steps, controller, launch, exit } = await setUp(LIVE);
  const slow = Promise.withResolvers<undefined>();
  // Replaces the recording mock for one call, which is why "controller stops" is absent from the
  // expected steps.
  controller.onGameStopped.mockReturnValueOnce(slow.promise);
  // Begun together without waiting, so the later calls meet a stop still under way.
  const all = [exit(LIVE), launch(LIVE), isGone && exit(LIVE)];
  await clock.advance(0);
  // The relaunch has added nothing while the stop hangs.
  expect(steps).toEqual(START);
  slow.resolve(undefined);
  await Promise.all(all.filter((one) => one !== false));
  expect(steps).toEqual(expected);
});

test('a stop that fails does not cost the next game', async () => {
  const { steps, state, launch, exit } = await setUp(LIVE);
  state.stop.mockImplementationOnce(() => {
    throw new Error('broken');
  });
  await expect(exit(LIVE)).rejects.toThrow('broken');
  await launch(LIVE);
  // Only the last two steps matter, as the first start and the controller's stop stand before
  // them.
  expect(steps.slice(-2)).toEqual(START);
});
