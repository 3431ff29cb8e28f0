import { connect } from 'node:net';
import { dispose } from '@corvantile/framework/disposable';
import { ForwardProxy } from '@corvantile/stand-ins/kit/forward-proxy';
import type { Fault } from '@corvantile/stand-ins/kit/site';
import { onlineBed } from '@corvantile/testing/online-bed';
import { loggedText } from '@corvantile/testing/recorded-output';
import { testEnv } from '@corvantile/testing/test-env';
import { getApps } from 'firebase/app';
import { expect, onTestFinished, test, vi } from 'vitest';
import { DocumentStoreServiceImpl } from './document-store-service.impl';

async function setUp() {
  const { own, env, clock, standIns } = await onlineBed();
  const service = own(new DocumentStoreServiceImpl(env, clock));
  const { documentStore: store, signIn } = standIns;
  // Counts the watches as the store sees them, which shows whether ending one really reached the
  // other side.
  const watching = (count: number) => expect.poll(() => store.watches.watchCount).toBe(count);
  const loggedSecrets = () => [...signIn.tokens.secrets].filter((secret) => loggedText().includes(secret));
  return { clock, service, store, watching, loggedSecrets };
}

test('a watch reports every change until it is ended, through a failing handler and a lost connection', async () => {
  const { service, store, watching, loggedSecrets } = await setUp();
  const reports: unknown[] = [];
  const reported = (count: number) => expect.poll(() => reports).toHaveLength(count);

  const watch = await service.firestoreConnectAndListenToDoc(store.connectionDetails('doc'), (data) => {
    // push returns the new length, so only the first report fails, and it is recorded before the
    // throw.
    if (reports.push(data) === 1) throw new Error('a fault of the handler');
  });
  await reported(1);
  store.write('doc', { Status: 0 });
  await reported(2);
  // The fault is set before the write, so this change has to arrive over a connection made after
  // the garbage.
  store.watches.misbehave('garbage');
  store.write('doc', { Status: 1 });
  store.watches.behave();
  await reported(3);
  dispose(watch);
  await watching(0);

  // The first report is undefined because the document does not exist when the watch begins.
  expect(reports).toEqual([undefined, { Status: 0 }, { Status: 1 }]);
  expect(loggedText()).toContain('firestore - onDocumentData error');
  expect(loggedSecrets()).toEqual([]);
});

test('a watch outlasts a connection that was lost in silence', async () => {
  const { service, store, clock } = await setUp();
  const reports: unknown[] = [];
  await service.firestoreConnectAndListenToDoc(store.connectionDetails('doc'), (data) => reports.push(data));
  await expect.poll(() => reports).toHaveLength(1);

  // Frozen before the write, so the change cannot slip through on the old connection, which stays
  // open and tells the client nothing.
  store.watches.freeze();
  store.write('doc', { Status: 1 });
  await clock.advance(3 * 30_000);
  await expect.poll(() => reports).toEqual([undefined, { Status: 1 }]);
});

test('a watch that the store has ended with an error begins again, later and later', async () => {
  const { service, store, clock, watching } = await setUp();
  const reports: unknown[] = [];
  // Splitting at n occurrences gives n + 1 parts, hence the subtraction.
  const errors = () => loggedText().split('Quota exceeded').length - 1;
  const watch = await service.firestoreConnectAndListenToDoc(store.connectionDetails('doc'), (data) =>
    reports.push(data),
  );
  await expect.poll(() => reports).toHaveLength(1);
  store.watches.useUpQuota();
  // Error 1 is there before the first pause. One millisecond short of each pause no new attempt
  // has failed, and the last millisecond starts the next one. In the third round the store
  // recovers just before that, so the attempt succeeds and no fourth error is logged.
  for (const [index, pause] of [5000, 10_000, 20_000].entries()) {
    await expect.poll(errors).toBe(index + 1);
    await clock.advance(pause - 1);
    expect(errors()).toBe(index + 1);
    if (index === 2) store.watches.behave();
    await clock.advance(1);
  }
  await watching(1);
  store.write('doc', { Status: 1 });
  await expect.poll(() => reports.at(-1)).toEqual({ Status: 1 });

  // After more than a minute of a working watch the pauses start over: the fifth error follows the
  // fourth after 5 seconds, not after a pause longer than 20.
  await clock.advance(61_000);
  store.watches.useUpQuota();
  await expect.poll(errors).toBe(4);
  await clock.advance(5000);
  await expect.poll(errors).toBe(5);
  dispose(watch);
});

test('connections that are accepted and never answered are ended, but none of anybody else', async () => {
  const { service, store, clock } = await setUp();
  const reports: unknown[] = [];
  store.watches.misbehave('silence');
  await service.firestoreConnectAndListenToDoc(store.connectionDetails('doc'), (data) => reports.push(data));
  await expect.poll(() => store.watches.connectionAttempts).toBe(1);
  // A socket of the same process to the same port, so only its origin outside the service tells it
  // apart from the silent ones.
  const other = connect(Number(new URL(store.watches.origin).port), '127.0.0.1');
  onTestFinished(() => void other.destroy());
  await clock.advance(3 * 30_000);
  // The first attempt and two replacements within 90 seconds.
  await expect.poll(() => store.watches.connectionAttempts).toBe(3);

  store.watches.behave();
  await clock.advance(3 * 30_000);
  await expect.poll(() => reports).toEqual([undefined]);
  expect(other.destroyed).toBe(false);
});

test('a watch follows the proxy as it comes and changes', async () => {
  const { own, clock, standIns } = await onlineBed();
  const { documentStore: store } = standIns;
  const env = testEnv({
    ...standIns.env,
    DOCUMENT_STORE_URL: ForwardProxy.addressOf(store.watches.origin),
  });
  // Registered before any variable is stubbed, so a failing test does not leave its proxy setting
  // to the next.
  onTestFinished(() => void vi.unstubAllEnvs());
  const proxies = [own(await ForwardProxy.start()), own(await ForwardProxy.start())];
  const service = own(new DocumentStoreServiceImpl(env, clock));
  const reports: unknown[] = [];
  await service.firestoreConnectAndListenToDoc(store.connectionDetails('doc'), (data) => reports.push(data));

  // The index doubles as the written status: 0 has to arrive after the move to the first proxy and
  // 1 after the move to the second. Thirty seconds is one period of the proxy check.
  for (const [Status, proxy] of proxies.entries()) {
    vi.stubEnv('grpc_proxy', proxy.origin);
    await clock.advance(30_000);
    store.write('doc', { Status });
    await expect.poll(() => reports.at(-1)).toEqual({ Status });
    // Shows that the traffic really went through this proxy, since the report alone could have
    // come over a direct connection.
    expect(proxy.askedHosts.size).toBe(1);
  }
});

test.each<Fault>(['refuse', 'stall', 'garbage', { lateMs: 50 }])(
  'a watch outlasts a store that does %j',
  async (fault) => {
    const { service, store } = await setUp();
    store.write('doc', { Status: 0 });
    store.watches.misbehave(fault);

    const status = service.firestoreWaitForDocStatusChange(store.connectionDetails('doc'));
    await expect.poll(() => store.watches.connectionAttempts).toBeGreaterThan(0);
    // The named faults are lifted once an attempt has met them. The delay of 50 ms stays, as a
    // slow store must still do.
    if (typeof fault === 'string') store.watches.misbehave({ lateMs: 0 });

    expect(await status).toBe(0);
  },
);

test('watches with one key share a client, and a new key replaces it', async () => {
  const { service, store } = await setUp();
  const listen = (key: string) =>
    service.firestoreConnectAndListenToDoc(store.connectionDetails('doc', key), () => {});

  // Both start at once, so the second has to wait for the first's opening and then find its
  // project.
  await Promise.all([listen('first'), listen('first')]);
  expect(getApps()).toMatchObject([{ name: 'stand-in-delivery', options: { apiKey: 'first' } }]);
  await listen('second');
  // The pattern has a single entry, so the app with the old key must be gone and not merely joined
  // by a new one.
  expect(getApps()).toMatchObject([{ options: { apiKey: 'second' } }]);
});

test('the wait passes over an invalid status, ends with the first valid one, and stops watching', async () => {
  const { service, store, watching } = await setUp();
  store.write('doc', { Status: 7 });

  const status = service.firestoreWaitForDocStatusChange(store.connectionDetails('doc'));
  // The invalid 7 must have been read before it is overwritten, or the test would pass without
  // ever meeting it.
  await expect.poll(loggedText).toContain('firestore - invalid status');
  store.write('doc', { Status: 2 });

  expect(await status).toBe(2);
  await watching(0);
});

test('the wait gives up after three minutes', async () => {
  const { service, store, watching, clock } = await setUp();

  // The handler is attached at once, because the rejection comes while the clock advances and
  // would otherwise count as unhandled.
  const failure = service.firestoreWaitForDocStatusChange(store.connectionDetails('doc')).catch(String);
  // Time that passes before the watch exists would not count towards the limit.
  await watching(1);
  await clock.advance(180_000);

  expect(await failure).toContain('firestore - response timeout');
  await watching(0);
});

test.each(['refuse', 'stall'] as const)('a sign-in that meets "%s" fails the watch', async (fault) => {
  const { service, store, clock, loggedSecrets } = await setUp();
  store.site.misbehave(fault);

  const failure = service
    .firestoreConnectAndListenToDoc(store.connectionDetails('doc'), () => {})
    .catch((error: unknown) => error);
  // The request has to be under way before time moves. A refusal then fails by itself, while a
  // stalled sign-in ends only at the limit of 30 seconds.
  await expect.poll(() => store.site.requests()).toHaveLength(1);
  if (fault === 'stall') await clock.advance(30_000);

  expect(await failure).toBeInstanceOf(Error);
  expect(loggedText()).toContain('firestore - prepare failed: ');
  expect(loggedSecrets()).toEqual([]);
});

test('details that are no JSON are refused without being quoted', async () => {
  const { service } = await setUp();

  // The value has no quotes, so parsing fails right at it, and a JSON parser's own message may
  // quote the text around the fault.
  await expect(
    service.firestoreConnectAndListenToDoc(btoa('{"auth_token": secret}'), () => {}),
  ).rejects.toThrow('firestore - invalid connectionDetailsBase64');
  expect(loggedText()).toContain('Unable to parse JSON: ');
  expect(loggedText()).not.toContain('secret');
});
