/*
 * Drives the service with a scripted overlay platform and a test clock, and compares what arrives
 * on the bus with what the script did. `setUp` records every desktop event and the changes of the
 * error list in the order of their arrival, so most tests check order and absence as well as
 * content. Launches are handled synchronously, while the features are answered through promises.
 * Tests that need that answer therefore advance the clock first.
 */
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { EventKey } from '@corvantile/framework/keys';
import { ScriptedOverlayPlatform } from '@corvantile/platform/overlay/scripted/scripted-overlay-platform';
import { ScriptedRuntime } from '@corvantile/platform/runtime/scripted/scripted-runtime';
import { ScriptedSystem } from '@corvantile/platform/system/scripted/scripted-system';
import { loggedText } from '@corvantile/testing/recorded-output';
import { testBed } from '@corvantile/testing/test-bed';
import { trackedEvents } from '@corvantile/testing/tracked-events';
import { expect, it, vi } from 'vitest';
import { GameEventServiceImpl } from './game-event-service.impl';

const gameId = OwGameId.Deadlock;
const GAME = { classId: gameId, name: 'Deadlock', pid: 7, path: 'C:\\d.exe', commandLine: 'd.exe -x' };

function setUp() {
  const { clock, bus, own } = testBed();
  const platform = new ScriptedOverlayPlatform(new ScriptedRuntime());
  const system = new ScriptedSystem();
  const service = own(new GameEventServiceImpl(bus, platform, system, clock));
  const heard: unknown[][] = [];
  const types: EventKey[] = [...Object.values(DesktopEventBusKeys), CommonEventBusKeys.GAME_ERRORS_CHANGED];
  // Each record starts with the event's key, so an event without a payload is a list of one.
  for (const type of types) own(bus.addEventListener(type, (...args) => heard.push([type, ...args])));
  // The service waits for `ready` from its constructor on, so the packages may become ready only
  // after it exists.
  platform.makeReady();
  return { clock, platform, script: platform.script, gep: platform.scripted.gep, system, service, heard };
}

it('puts a whole run of a game on the bus', async () => {
  const { clock, script, gep, service, heard } = setUp();
  const event = { gameId, feature: 'match', key: 'kill', value: '1' };
  const update = { ...event, category: 'stats' };

  script.launchGame({ ...GAME, features: ['match', 'me'] });
  // No time passes, but the pending promises settle, and with them the question for features.
  await clock.advance(0);
  script.sendInfo(update);
  script.sendEvent(event);
  expect(gep.requiredFeatures.get(gameId)).toEqual(['match', 'me']);
  expect(await service.getInfoForActiveGame()).toEqual({ stats: { kill: '1' } });
  script.exitGame(gameId);

  expect(heard).toEqual([
    ['GAME_LAUNCHED', GAME],
    ['GAME_DATA_AVAILABLE'],
    ['GAME_INFO', update],
    ['GAME_EVENT', event],
    ['GAME_EXIT', { classId: gameId, name: 'Deadlock', pid: 7 }],
  ]);
  await expect(service.getInfoForActiveGame()).rejects.toThrow('no active game');
});

it('asks again for features that the provider does not name at once', async () => {
  const { clock, script, gep, heard } = setUp();
  // Only the first question gets a promise that never settles. The retry has to give that attempt
  // up by its own time limit, and the next one reaches the real scripted answer within the ten
  // seconds.
  vi.spyOn(gep, 'getFeatures').mockReturnValueOnce(new Promise(() => {}));
  script.launchGame({ ...GAME, features: ['me'] });
  await clock.advance(10_000);
  expect(gep.requiredFeatures.get(gameId)).toEqual(['me']);
  expect(heard.map(([type]) => type)).toEqual(['GAME_LAUNCHED', 'GAME_DATA_AVAILABLE']);
});

it('announces data for a game without features, but not when the provider fails to name them', async () => {
  const { clock, script, gep, heard } = setUp();
  script.launchGame(GAME);
  await clock.advance(0);
  // Set after the first game has had its empty answer, so the failure, which lasts through all
  // retries, meets only the game with the id 1.
  vi.spyOn(gep, 'getFeatures').mockRejectedValue(new Error('gone'));
  script.launchGame({ ...GAME, classId: 1 });
  await clock.advance(10_000);

  expect(heard.map(([type]) => type)).toEqual(['GAME_LAUNCHED', 'GAME_DATA_AVAILABLE', 'GAME_LAUNCHED']);
  // Empty for two reasons: the first game named no features to require, and the second never got
  // an answer.
  expect(gep.requiredFeatures.size).toBe(0);
  expect(loggedText()).toMatch(/unable getFeatures for: 1 , Error: .*gone/);
});

it('reports an elevated game as an error instead of a launch, until it exits', () => {
  const { clock, script, service, heard } = setUp();
  const tracked = trackedEvents();
  const error = { gameId, game: 'Deadlock', timestamp: clock.now(), msg: null, kind: 'need_to_run_as_admin' };

  script.launchGame({ ...GAME, isElevated: true });
  // The game is refused, so it has an error but does not count as running.
  expect([service.getGameErrors(), service.getActiveGameIds()]).toEqual([[error], []]);
  script.exitGame(gameId);
  // The exit has already removed the error. This call must add no second empty list to the events
  // below.
  service.clearGameError(gameId);

  expect(heard).toEqual([
    ['GAME_ERRORS_CHANGED', [error]],
    ['ERROR', error],
    ['GAME_ERRORS_CHANGED', []],
    ['GAME_EXIT', expect.anything()],
  ]);
  expect(tracked).toEqual([['Desktop error', { Type: 'need_to_run_as_admin', Game: 'Deadlock' }]]);
});

it('serves an elevated game when the app is elevated too', () => {
  const { script, gep, system, service } = setUp();
  system.native.elevated = true;
  script.launchGame({ ...GAME, isElevated: true });
  // The provider's own complaint is the second way to an error, and it too must be ignored while
  // the app is elevated.
  gep.emit('elevated-privileges-required', gameId, 'Deadlock', 7);
  expect([service.getGameErrors(), service.getActiveGameId()]).toEqual([[], gameId]);
});

it('keeps the active game apart from the list of running ones', () => {
  const { script, gep, service } = setUp();
  for (const classId of [1, 2, 3]) script.launchGame({ ...GAME, classId });
  script.exitGame(1);
  // The exit of 1 does not touch the active game, which is the one launched last.
  expect([service.getActiveGameId(), service.getActiveGameIds()]).toEqual([3, [2, 3]]);
  gep.emit('error', 3, 'crashed');
  // An error of the provider resets the active id to 0 but leaves 2 and 3 in the list.
  expect([service.getActiveGameId(), service.getActiveGameIds()]).toEqual([0, [2, 3]]);
});

it('starts anew, and hears nothing twice, when the provider is ready again', async () => {
  const { clock, platform, script, service, heard } = setUp();
  script.launchGame(GAME);
  platform.makeReady(['gep']);
  // The game has not exited. The second `ready` alone empties the list.
  expect(service.getActiveGameIds()).toEqual([]);
  await clock.advance(0);
  script.sendEvent({ gameId, feature: 'match', key: 'kill', value: null });
  // Listeners left over from the first `ready` would make this two.
  expect(heard.filter(([type]) => type === 'GAME_EVENT')).toHaveLength(1);
});
