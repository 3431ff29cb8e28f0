/*
 * Checks the page's copy of the settings against a mocked settings service and the fixture's event
 * bus. Each test gets its own store from setUp, drives it by calls or bus events and compares what
 * it holds. The service answers with three keys while the store is told of two, so the third value
 * must stay undefined throughout.
 */
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { setting } from '@corvantile/framework/keys';
import { expect, test, vi } from 'vitest';
import { desktopPage } from '../kit.fixture';
import { AppSettingsProxyStore } from './settings';

const [FIRST, SECOND, UNKNOWN] = [
  setting<number>('first'),
  setting<number>('second'),
  setting<number>('unknown'),
];

function setUp() {
  const { bridge } = desktopPage();
  const settings = {
    getAll: vi.fn(async (): Promise<object> => ({ first: 1, second: 2, unknown: 3 })),
    set: vi.fn(),
  };
  // The store asks the bridge for the service again at each load and write. Returning the same
  // object lets a test change the answer of getAll between two loads.
  Object.assign(bridge, { settingsV2: () => settings });
  const store = new AppSettingsProxyStore([FIRST, SECOND]);
  const values = () => [FIRST, SECOND, UNKNOWN].map((key) => store.get(key));
  return { store, settings, values, bus: bridge.eventBus };
}

test('it loads once, and again after a failure or a reset', async () => {
  const { store, settings, values, bus } = setUp();
  settings.getAll.mockRejectedValueOnce(new Error('gone'));
  await expect(store.init()).rejects.toThrow('gone');
  // Both calls share one promise, so getAll runs twice in all: once for the failure above and once
  // here.
  await Promise.all([store.init(), store.init()]);
  expect(settings.getAll).toHaveBeenCalledTimes(2);
  expect(values()).toEqual([1, 2, undefined]);

  // The answer lacks the first key, so the reload replaces its 1 with undefined and does not keep
  // the old value.
  settings.getAll.mockResolvedValue({ second: 5 });
  bus.dispatchEvent(CommonEventBusKeys.RESET_APP_SETTINGS);
  // The reset event starts a load that nobody can await from here, hence the polling.
  await expect.poll(values).toEqual([undefined, 5, undefined]);
});

test('it follows changes, whichever page makes them, and tells its readers', async () => {
  const { store, values, bus } = setUp();
  await store.init();
  const reader = vi.fn();
  // Subscribed after init, so the two calls counted below come from the two changes and not from
  // the load.
  store.subscribe(reader);
  bus.dispatchEvent(CommonEventBusKeys.APP_SETTINGS_SET, { key: FIRST, data: 7, game: 'tft' });
  bus.dispatchEvent(CommonEventBusKeys.APP_SETTINGS_SET, { key: SECOND, data: 8 });
  expect(values()).toEqual([7, 8, undefined]);
  expect(reader).toHaveBeenCalledTimes(2);
});

test('a change that comes while all are loaded is not undone by their late answer', async () => {
  const { store, settings, values, bus } = setUp();
  await store.init();
  // Held open so that the change arrives between the question and its answer. The change marks
  // FIRST as newer than the running load, which then skips it: 7 stays although the answer says 1,
  // while SECOND takes the 5.
  const answer = Promise.withResolvers<object>();
  settings.getAll.mockReturnValue(answer.promise);
  bus.dispatchEvent(CommonEventBusKeys.RESET_APP_SETTINGS);
  bus.dispatchEvent(CommonEventBusKeys.APP_SETTINGS_SET, { key: FIRST, data: 7 });
  answer.resolve({ first: 1, second: 5 });
  await expect.poll(values).toEqual([7, 5, undefined]);
});

test('a write shows at once and goes to the main process, unless its key is unknown', async () => {
  const { store, settings, values } = setUp();
  vi.spyOn(console, 'error').mockReturnValue();
  // The promises need no awaiting, since set changes the store's value before it calls the
  // service. The unknown key ends in a console error, which is silenced above.
  for (const key of [FIRST, SECOND, UNKNOWN]) void store.set(key, 9);
  expect(values()).toEqual([9, 9, undefined]);
  expect(settings.set.mock.calls.map(([key]) => key)).toEqual([FIRST, SECOND]);
});
