import { Mixpanel } from '@corvantile/corv-shared/common/utils/mixpanel';
import { dispose } from '@corvantile/framework/disposable';
import { ScriptedRuntime } from '@corvantile/platform/runtime/scripted/scripted-runtime';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { testBed } from '@corvantile/testing/test-bed';
import { testEnv } from '@corvantile/testing/test-env';
import { expect, test, vi } from 'vitest';
import { setErrorReporter } from '../../core/error-reports/error-reports';
import { StoreServiceImpl } from '../store-service/store-service.impl';
import type { AnalyticsTransport } from './analytics-transport';
import { PENDING_EVENTS_STORAGE_KEY } from './event-queue';
import { MixpanelServiceImpl } from './mixpanel-service.impl';

const TICK = 2000;

function setUp() {
  const runtime = new ScriptedRuntime(tempFolder());
  const { clock, own } = testBed();
  const transport = {
    sendBatch: vi.fn<AnalyticsTransport['sendBatch']>(async () => {}),
    alias: vi.fn(async () => {}),
    setPeople: vi.fn(async () => {}),
    setPeopleOnce: vi.fn(async () => {}),
  };
  const batches = () => transport.sendBatch.mock.calls.map(([batch]) => batch);

  let store: StoreServiceImpl | undefined;

  /** A new run of the app on the same profile. */
  async function make() {
    await store?.[Symbol.asyncDispose]();
    store = own(new StoreServiceImpl(runtime, clock));
    await store.init();
    return {
      store,
      client: own(new MixpanelServiceImpl(testEnv({}, '2.0.0'), store, runtime, clock, transport)),
    };
  }

  return {
    clock,
    transport,
    batches,
    make,
    names: () => batches().map((batch) => batch.map(({ event }) => event).join()),
    async start() {
      const { client } = await make();
      client.init();
      return client;
    },
    /** The properties of the next batch's events. */
    async nextBatch() {
      await clock.advance(TICK);
      return batches()
        .at(-1)!
        .map(({ properties }) => properties);
    },
  };
}

test('an event carries identity, time, device and super properties, under its own', async () => {
  const { start, clock, nextBatch } = setUp();
  const client = await start();
  Mixpanel.superPropsSet({ Game: 'lol', Language: 'en', Gone: 1 });
  Mixpanel.superPropsUnset('Gone');
  Mixpanel.timeEvent('Match');
  await clock.advance(2900);
  const time = Math.floor(clock.now() / 1000);

  Mixpanel.trackEvent('Match', { Game: 'tft', Empty: null, Zero: 0 });
  Mixpanel.trackEvent('Match', { time: 5 });

  const [first, second] = await nextBatch();
  expect(first).toStrictEqual({
    distinct_id: client.getDistinctId(),
    $device_id: client.getDistinctId().replace('$device:', ''),
    $insert_id: expect.stringMatching(/^[\da-f-]{36}$/),
    time,
    mp_lib: 'scripted',
    $lib_version: expect.any(String),
    mp_sent_by_lib_version: 'scripted-mixpanel/2.0.0',
    $os: expect.any(String),
    $os_version: expect.any(String),
    $browser: 'Scripted',
    $browser_version: '1.0',
    $screen_width: 1920,
    $screen_height: 1080,
    $initial_referrer: '$direct',
    $initial_referring_domain: '$direct',
    $duration: 2,
    Game: 'tft',
    Language: 'en',
    Zero: 0,
  });
  expect([second?.time, second?.$duration, second?.Game]).toEqual([5, undefined, 'lol']);
});

test('before the start events are dropped; afterwards they leave 50 a tick, whatever their callbacks do', async () => {
  const { make, clock, batches } = setUp();
  const { client } = await make();
  const told: number[] = [];
  client.trackEvent('Early', {}, (sent) => told.push(sent));
  client.init();
  client.init();

  client.trackEvent('Of a closed page', {}, () => expect.fail('the page has gone'));
  for (let count = 1; count < 120; count++) client.trackEvent('Event', {}, (sent) => told.push(sent));
  await clock.advance(TICK);
  expect(batches()).toHaveLength(1);
  await clock.advance(5 * TICK);

  expect(batches().map(({ length }) => length)).toEqual([50, 50, 20]);
  expect(told).toEqual([0, ...Array<number>(119).fill(1)]);
});

test('a failed batch goes ahead of newer events, and is dropped at its sixth failure', async () => {
  const { start, clock, transport, names } = setUp();
  const client = await start();
  const callback = vi.fn();
  transport.sendBatch.mockRejectedValue(new Error('refused'));

  client.trackEvent('Old', {}, callback);
  await clock.advance(TICK);
  client.trackEvent('New');
  await clock.advance(6 * TICK);

  expect(names()).toEqual([...Array<string>(6).fill('Old'), 'New']);
  expect(callback.mock.calls).toEqual([[0]]);
});

test('what is in flight or queued at quit is sent first by the next run, unchanged and once', async () => {
  const { start, clock, transport, names, batches } = setUp();
  const first = await start();
  transport.sendBatch.mockReturnValueOnce(new Promise(() => {}));
  first.trackEvent('In flight', {}, () => {});
  await clock.advance(TICK);
  first.trackEvent('Queued');
  await clock.advance(3 * TICK);
  first.onBeforeQuit();
  first.trackEvent('While closing');
  dispose(first);

  const second = await start();
  second.trackEvent('Fresh');
  await clock.advance(2 * TICK);
  dispose(second);
  await start();
  await clock.advance(TICK);

  expect(names()).toEqual(['In flight', 'In flight,Queued,While closing', 'Fresh']);
  expect(batches()[1]?.[0]).toEqual(batches()[0]?.[0]);
  expect(second.getDistinctId()).toBe(first.getDistinctId());
});

test('damaged items of the stored list are skipped', async () => {
  const { make, clock, names } = setUp();
  const { client, store } = await make();
  store.set(PENDING_EVENTS_STORAGE_KEY, [
    null,
    { eventName: 'Bad', identity: {} },
    { eventName: 'Good', identity: { distinctId: 'd' } },
  ]);

  client.init();
  await clock.advance(TICK);

  expect(names()).toEqual(['Good']);
});

test('identify links the anonymous id once, reset begins anew, and error reports follow', async () => {
  const { start, nextBatch, names } = setUp();
  const setUser = vi.fn();
  setErrorReporter({ report() {}, reportPageEvent() {}, setTag() {}, setUser });
  const client = await start();
  const anonymous = client.getDistinctId();
  client.superPropsSet({ Game: 'lol' });

  for (const userId of ['A', 'A', '', 'B']) client.identify(userId);
  client.trackEvent('As B');
  client.reset();
  client.trackEvent('Anonymous');

  const [link, asB, afterReset] = await nextBatch();
  expect(names()).toEqual(['$identify,As B,Anonymous']);
  expect(link).toMatchObject({ distinct_id: 'A', $user_id: 'A', $anon_distinct_id: anonymous });
  expect([asB?.distinct_id, afterReset?.distinct_id, afterReset?.Game]).toEqual([
    'B',
    client.getDistinctId(),
    undefined,
  ]);
  expect(client.getDistinctId()).not.toBe(anonymous);
  expect(setUser.mock.calls.flat()).toEqual(
    [anonymous, 'A', 'B', client.getDistinctId()].map((id) => ({ id })),
  );
});

test('an alias identifies once the service has taken it, unless a reset came first', async () => {
  const { start, clock, transport } = setUp();
  const client = await start();
  const anonymous = client.getDistinctId();

  for (const pointless of [' ', anonymous, '$device:other']) client.alias(pointless);
  client.alias('A');
  await clock.advance(0);
  expect([transport.alias.mock.calls, client.getDistinctId()]).toEqual([[[anonymous, 'A']], 'A']);

  client.alias('B');
  client.reset();
  await clock.advance(0);
  expect(client.getDistinctId()).toMatch(/^\$device:/);
});

test('a flood of large events fills neither the memory nor the store, and what is sent makes room', async () => {
  const { clock, make, names } = setUp();
  const { client, store } = await make();
  client.init();
  const refused = vi.fn();
  client.trackEvent('huge', { text: 'x'.repeat(20_000) }, refused);
  for (let count = 0; count < 2000; count++) client.trackEvent('forged', { text: 'x'.repeat(15_000) });
  await clock.advance(TICK);
  client.trackEvent('honest', { text: 'x'.repeat(15_000) });
  client.onBeforeQuit();

  const stored = JSON.stringify(store.get(PENDING_EVENTS_STORAGE_KEY));
  expect(stored.length).toBeLessThan(2_200_000);
  expect(stored).toContain('honest');
  expect(names().join()).not.toContain('huge');
  expect(refused).toHaveBeenCalledWith(0);
});
