/*
 * Drives the upload controller through a real start and stop, with reports dispatched on the bus
 * and a clock that the tests advance. setUp subscribes to the forwarded events before it starts
 * the controller, so forwarded holds everything the controller sends, across several runs too. The
 * other tests judge the end of a run by its log and analytics, and the reading of key filters
 * without a controller.
 */
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameDataEvent, GepInfoUpdate } from '@corvantile/corv-shared/desktop/events/game-events';
import type { NGFFeatureConfig } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import { loggedText } from '@corvantile/testing/recorded-output';
import { trackedEvents } from '@corvantile/testing/tracked-events';
import { expect, it } from 'vitest';
import { GAME_ID, ngfBed } from '../ngf.fixture';
import { getConfiguredGepKeys } from './gep-selection';
import {
  MIN_SESSION_WITHOUT_EVENTS_MS,
  NGFGepEventsUploadControllerImpl,
} from './ngf-gep-events-upload-controller.impl';

/**
 * The default report passes when match is selected without a key filter; tests override just the
 * fields they are about.
 */
const ITEM = { gameId: GAME_ID, feature: 'match', category: 'stats', key: 'kills', value: '1' };

async function setUp(feature: NGFFeatureConfig) {
  const { clock, bus, own, featureContext } = await ngfBed();
  const controller = own(new NGFGepEventsUploadControllerImpl(featureContext(feature)));
  const forwarded: GameDataEvent[] = [];
  own(bus.addEventListener(DesktopEventBusKeys.GAME_DATA_EVENT, (event) => forwarded.push(event)));
  await controller.onGameStarted();
  return {
    clock,
    controller,
    forwarded,
    values: () => forwarded.map(({ payload }) => (payload as { value: unknown }).value),
    info: (fields?: Partial<GepInfoUpdate>) =>
      bus.dispatchEvent(DesktopEventBusKeys.GAME_INFO, { ...ITEM, ...fields }),
    event: (fields?: Partial<GepInfoUpdate>) =>
      bus.dispatchEvent(DesktopEventBusKeys.GAME_EVENT, { ...ITEM, ...fields }),
  };
}

it('forwards every selected event of its own game, equal ones too', async () => {
  const { clock, forwarded, event } = await setUp({ features: ['match', 'me', 7], keys: { me: ['name'] } });
  // Only the two plain reports pass. The others fail on the game, on a feature that is not
  // selected, and on the key kills, which the filter of me lacks.
  for (const fields of [{}, {}, { gameId: 1 }, { feature: 'roster' }, { feature: 'me' }]) event(fields);
  event({ feature: 'me', key: 'name', value: 'Ann' });

  const record = { uuid: expect.any(String), timestamp: clock.now(), game: 'deadlock', type: 'GEP' };
  const kill = { ...record, payload: { key: 'kills', value: '1' } };
  expect(forwarded).toEqual([kill, kill, { ...record, payload: { key: 'name', value: 'Ann' } }]);
  expect(new Set(forwarded.map(({ uuid }) => uuid)).size).toBe(3);
});

it('forwards an info when it changes, and its first value again in the next run', async () => {
  const { controller, values, info } = await setUp({ features: ['match'] });
  // Sends '1', '2' and '1': the second '1' and the number 1 have the signature of the value before
  // them.
  for (const value of ['1', '1', 1, '2', '1']) info({ value });
  // The category is part of the name, so the same key and value count as new in another one.
  info({ category: 'other' });
  await controller.onGameStopped();
  info({ value: 'between runs' });
  await controller.onGameStarted();
  // A new run starts with no remembered values, so '1' is sent although it was also the last value
  // sent before.
  info();
  expect(values()).toEqual(['1', '2', '1', '1', '1']);
});

it.each([
  ['a long run without any report', MIN_SESSION_WITHOUT_EVENTS_MS, false, 1],
  ['a shorter one', MIN_SESSION_WITHOUT_EVENTS_MS - 1, false, 0],
  ['a long run with only filtered reports', MIN_SESSION_WITHOUT_EVENTS_MS, true, 0],
])('judges %s', async (_, duration, hasReport, errors) => {
  const { clock, controller, info } = await setUp({
    features: ['match'],
    keys: { match: ['gold'], me: ['name'] },
  });
  const tracked = trackedEvents();
  // The key is kills while the filter asks for gold: nothing is forwarded, yet the report counts
  // and prevents the error.
  if (hasReport) info();
  await clock.advance(duration);
  await controller.onGameStopped();

  expect(tracked).toEqual(Array(errors).fill(['Desktop error', { Type: 'gep_no_events', Game: 'deadlock' }]));
  // The missing keys are logged in all three cases, and me.name is among them although only match
  // is selected.
  expect(loggedText()).toMatch(/^deadlock\.log .* not received during session: match\.gold,me\.name$/m);
});

// Null means no filters, a bare array is rejected as a whole, and in an object each feature is
// judged alone: a keeps 'x', while b and c have no usable name.
it.each([
  [null, [], []],
  [['kills'], [], ['keys']],
  [{ a: ['x', '', 1], b: [], c: 'x' }, [['a', new Set(['x'])]], ['b', 'c']],
])('reads the key filter %j', (keys, filters, ignored) => {
  const read = getConfiguredGepKeys({ keys });
  expect([[...read.keysByFeature], read.ignored]).toEqual([filters, ignored]);
});
