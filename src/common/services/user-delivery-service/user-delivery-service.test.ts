/*
 * Tests `UserDeliveryServiceImpl` against a fake document store, a fake GraphQL connection and a
 * clock that the tests move. A start asks for the names of the two streams and opens a watch for
 * each; a report on a watch leads to a fetch, and what is new in its answer goes out on the bus
 * into `delivered`. Requests pile up in `waiting` until `answer` takes them out, so a test starts
 * the service first, then answers, then reports. Where `waiting` is empty at the end, nothing more
 * was asked.
 */
import { setImmediate as settle } from 'node:timers/promises';
import { DAY, HOUR } from '@corvantile/corv-shared/common/consts/time';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { toDisposable } from '@corvantile/framework/disposable';
import { loggedText } from '@corvantile/testing/recorded-output';
import { testBed } from '@corvantile/testing/test-bed';
import { testEnv } from '@corvantile/testing/test-env';
import { expect, test } from 'vitest';
import type { DocumentData } from '../document-store-service/document-store-service.types';
import type { GqlRequestOptions, GraphqlRequestConnector } from '../gql-api-service/gql-api-service.types';
import { operationNameOf } from '../gql-api-service/gql-messages';
import { noteGaps } from '../gql-api-service/partial-answers';
import { UserDeliveryServiceImpl } from './user-delivery-service.impl';

const { ON_REFRESH_TOKEN, SIGN_IN, SIGN_OUT, USER_NOTIFICATION, USER_SIGNAL } = CommonEventBusKeys;
/**
 * The two values come back as the `details` of the watches, which is how `report('signals', ...)`
 * finds the watch that this answer has opened.
 */
const STARTED = { init: { notificationsDetails: 'notifications', signalsDetails: 'signals' } };
const XP = 'BattlePassXpEarnedPayload';
const UPDATED = { Status: 0 };

/**
 * A null payload is announced all the same, unless the answer is marked as having gaps.
 */
const notifications = (...ids: string[]) => ({
  notifications: { items: ids.map((id) => ({ id, payload: null })) },
});
/**
 * The type name matters: a signal without one is not announced, as the `typeless` item further
 * down shows.
 */
const signals = (...ids: string[]) => ({
  signals: { items: ids.map((id) => ({ id, payload: { __typename: XP } })) },
});

/** Requests wait until the test answers them, so that it decides what overtakes what. */
function setUp(address = 'https://app.example/notifications') {
  const { bus, own, clock } = testBed();
  const waiting: { name?: string; variables: unknown; resolve(data: unknown): void }[] = [];
  const request = ({ query, variables }: GqlRequestOptions<unknown, unknown>) =>
    new Promise((resolve) => waiting.push({ name: operationNameOf(query), variables, resolve }));
  const watches = new Set<{ details: string; onData(data: DocumentData): unknown }>();
  const documents = {
    signedIn: Promise.resolve(),
    // Reads `signedIn` at each call, so a test can swap in a promise that holds the watches back.
    async firestoreConnectAndListenToDoc(details: string, onData: (data: DocumentData) => unknown) {
      await this.signedIn;
      if (details === 'broken') throw new Error('no such project');
      // A new object for each call, so the set keeps two watches of one stream apart and `watched`
      // would list both.
      const watch = { details, onData };
      watches.add(watch);
      return toDisposable(() => watches.delete(watch));
    },
  };
  const gql = { getConnection: async () => ({ request }) as GraphqlRequestConnector };
  const auth = { isAuthorized: async () => true };
  const env = testEnv({ NOTIFICATION_GQL_HTTP_URL: address });
  const service = own(new UserDeliveryServiceImpl(gql, auth, bus, documents, clock, env));
  const delivered: string[] = [];
  own(bus.addEventListener(USER_NOTIFICATION, ({ id }) => delivered.push(id)));
  own(bus.addEventListener(USER_SIGNAL, ({ id }) => delivered.push(id)));

  // Settles first so that the service gets as far as its request, and again so that it can deal
  // with the answer. It throws when nothing waits at `index`, so each call also proves that a
  // request was made.
  async function answer(fields: object | null, index = 0): Promise<void> {
    await settle();
    // `null` is passed on as no data at all, while `{ signals: null }` arrives as `{
    // notifications: { signals: null } }`.
    waiting.splice(index, 1)[0]!.resolve(fields && { notifications: fields });
    await settle();
  }

  async function report(stream: string, data: DocumentData): Promise<void> {
    for (const { details, onData } of watches) if (details === stream) onData(data);
    await settle();
  }

  const signIn = () => bus.dispatchEvent(SIGN_IN, { accessToken: 'token' });
  const watched = () => [...watches].map(({ details }) => details);
  return { bus, clock, service, auth, documents, waiting, delivered, answer, report, signIn, watched };
}

async function started() {
  const bed = setUp();
  // Not awaited, because the start's request is answered only on the next line.
  void bed.service.run();
  await bed.answer(STARTED);
  return bed;
}

test('only new notifications are announced, and what is reported during a fetch is fetched after it', async () => {
  const { service, report, answer, waiting, delivered } = await started();

  // The first report starts a fetch and the other two arrive during it, which makes one request
  // now and one afterwards, not three.
  for (let count = 0; count < 3; count++) await report('notifications', UPDATED);
  expect(waiting).toMatchObject([{ name: 'NotificationsQuery' }]);
  await answer(notifications('b', 'a'));
  await answer(notifications('c', 'b'));

  expect([delivered, waiting]).toEqual([['b', 'a', 'c'], []]);
  // The list is the last answer and not a sum of both, so `a` has gone from it.
  expect(service.getNotifications()).toMatchObject([{ id: 'c' }, { id: 'b' }]);
});

test.each([
  ['notifications', null],
  ['notifications', { notifications: null }],
  ['signals', null],
  ['signals', { signals: null }],
])('%s that are answered %j are asked for again, and what is known stays', async (stream, failure) => {
  const { bus, clock, service, report, answer, waiting, delivered } = await started();
  const some = stream === 'signals' ? signals : notifications;
  const known = () => [service.getNotifications().length, service.getSignalByType(XP)?.id];
  await report(stream, { ...UPDATED, LastSignalAt: 1 });
  await answer(some('a'));
  const before = known();

  await report(stream, { ...UPDATED, LastSignalAt: 2 });
  // Kept to compare the repeated request with: for signals it must carry the same `since`,
  // although two tries have failed in between.
  const question = waiting[0];
  await answer(failure);
  // A failure changes nothing that is known and is not followed by a request at once; the next one
  // comes after five seconds.
  expect([known(), waiting]).toEqual([before, []]);
  await clock.advance(5000);
  await answer(failure);
  // After the second failure the token brings the request without any move of the clock.
  bus.dispatchEvent(ON_REFRESH_TOKEN, 'token');
  await settle();
  expect(waiting).toMatchObject([{ variables: question!.variables }]);
  await answer(some('b', 'a'));

  // A day shows that the pause which the token cut short leaves no further request behind.
  await clock.advance(DAY);
  expect([delivered, waiting]).toEqual([['a', 'b'], []]);
});

test('a notification that lacks its text is announced once that has come', async () => {
  const { clock, service, report, waiting, answer, delivered } = await started();
  await report('notifications', UPDATED);
  const partial = { notifications: notifications('a') };
  noteGaps(partial, [{ message: 'the database is down' }]);
  // Resolved by hand with the very object that `noteGaps` was given, since `answer` would wrap the
  // fields in a new one.
  waiting.shift()!.resolve(partial);
  await settle();
  expect([delivered, service.getNotifications()]).toMatchObject([[], [{ id: 'a' }]]);

  await clock.advance(5000);
  await answer({ notifications: { items: [{ id: 'a', payload: { type: 'news' } }] } });
  expect(delivered).toEqual(['a']);
});

test('reports during a signals fetch collapse into one more, from the earliest time', async () => {
  const { service, report, answer, waiting, delivered } = await started();

  // 2000 starts the fetch at once; 500 and 1000 arrive during it, and the smaller one becomes the
  // next `since`, half a second past the epoch.
  for (const LastSignalAt of [2000, 500, 1000]) await report('signals', { ...UPDATED, LastSignalAt });
  await answer(signals('a'));
  expect(waiting).toMatchObject([{ name: 'SignalsQuery', variables: { since: '1970-01-01T00:00:00.500Z' } }]);
  // `a` is known by now and the last item has no type, so only `b` is announced.
  await answer({ signals: { items: [...signals('a', 'b').signals.items, { id: 'typeless', payload: {} }] } });

  expect([delivered, waiting]).toEqual([['a', 'b'], []]);
  expect(service.getSignalByType(XP)?.id).toBe('b');
});

test('200 signal ids are remembered', async () => {
  const { report, answer, delivered } = await started();

  await report('signals', { ...UPDATED, LastSignalAt: 1 });
  // Ids 0 to 200 are 201 in number, so the oldest, 0, has been forgotten when the two repeats
  // come: 1 is still known and stays silent, 0 is announced again.
  await answer(signals(...Array.from({ length: 201 }, (_, id) => String(id)), '1', '0'));

  expect(delivered.slice(200)).toEqual(['200', '0']);
});

// A fetch needs the number 0 as its status and a valid time. The string '0' is refused, and a text
// that is no date fails when it is turned into one.
test.each([
  [undefined, 'firestore - no data, skipping'],
  [{ Status: 1, LastSignalAt: 1 }, ''],
  [{ Status: 2, LastSignalAt: 1 }, 'firestore - error status'],
  [{ Status: '0', LastSignalAt: 1 }, 'firestore - invalid status'],
  [UPDATED, ''],
  [{ Status: 0, LastSignalAt: 'yesterday' }, 'Invalid time value'],
])('the signals report %j starts no fetch', async (data, logged) => {
  const { report, waiting } = await started();

  await report('signals', data);

  expect(waiting).toEqual([]);
  expect(loggedText()).toContain(logged);
});

// The streams do not depend on each other: one that has no name, or whose watch fails, does not
// keep the other from being watched.
test.each([
  [null, [], 'init: empty response'],
  [
    { init: { ...STARTED.init, notificationsDetails: null, errorMessage: 'no such user' } },
    ['signals'],
    'init: no notificationsToken {"errorMessage":"no such user"}',
  ],
  [
    { init: { ...STARTED.init, notificationsDetails: 'broken' } },
    ['signals'],
    'listenToMessages - unexpected error',
  ],
])('a start that is answered %j watches %j', async (fields, streams, logged) => {
  const { signIn, answer, watched } = setUp();

  signIn();
  await answer(fields);

  expect(watched()).toEqual(streams);
  expect(loggedText()).toContain(logged);
});

test('a stream that the start lacks because its service has stumbled is watched later', async () => {
  const { clock, signIn, waiting, answer, watched } = setUp();
  signIn();
  await settle();
  const partial = { notifications: { init: { ...STARTED.init, notificationsDetails: null } } };
  noteGaps(partial, [{ message: 'the database is down' }]);
  waiting.shift()!.resolve(partial);
  await settle();
  expect(watched()).toEqual(['signals']);

  await clock.advance(5000);
  await answer(STARTED);
  await clock.advance(DAY);
  // A set lists in order of insertion, so signals in front means that their first watch has
  // stayed; a second one would show up as a third name.
  expect([watched(), waiting]).toEqual([['signals', 'notifications'], []]);
});

test('an app that starts without a line listens once there is one', async () => {
  const { bus, clock, service, auth, signIn, answer, watched, waiting } = setUp();
  auth.isAuthorized = async () => false;
  await service.run();
  // An old session that comes to life only now announces both.
  bus.dispatchEvent(ON_REFRESH_TOKEN, 'token');
  signIn();
  await clock.advance(0);
  // Two events, but one start.
  expect(waiting).toHaveLength(1);
  await answer(null);
  await clock.advance(5000);
  await answer(null);
  // The pause has grown from five seconds to at most ten; were it longer, `answer` would find no
  // request.
  await clock.advance(10_000);
  await answer(STARTED);
  // With both watches in place, a new token asks for nothing.
  bus.dispatchEvent(ON_REFRESH_TOKEN, 'token');
  expect([watched(), waiting]).toEqual([['notifications', 'signals'], []]);
});

test('a new token tells of a line, and ends the pause', async () => {
  const { bus, clock, signIn, answer, watched } = setUp();
  signIn();
  // Each round proves that the next try comes within an hour, even after many failures, because
  // `answer` throws when none is waiting.
  for (let passed = 0; passed < 11; passed++) {
    await answer(null);
    await clock.advance(HOUR);
  }
  await answer(null);
  // The clock stands still from here, so the next request comes from the token and not from the
  // end of the pause.
  bus.dispatchEvent(ON_REFRESH_TOKEN, 'token');
  await answer(STARTED);
  expect(watched()).toEqual(['notifications', 'signals']);
});

test('a deployment without notifications is asked for none', async () => {
  const { bus, clock, service, signIn, waiting } = setUp('');
  await service.run();
  signIn();
  bus.dispatchEvent(ON_REFRESH_TOKEN, 'token');
  await clock.advance(DAY);
  expect([waiting, loggedText()]).toEqual([[], expect.not.stringContaining('[UserDeliveryService]')]);
});

test.each([0, 1])('starts that overlap leave one set of watches (answer %i first)', async (first) => {
  const { signIn, answer, watched } = setUp();

  signIn();
  signIn();
  // Answers the older or the newer of the two requests; the other is then the only one left, at
  // index 0.
  await answer(STARTED, first);
  await answer(STARTED);

  expect(watched()).toEqual(['notifications', 'signals']);
});

test('a sign-out at any step of a start leaves no watch', async () => {
  const { bus, service, signIn, answer, watched, documents, waiting } = setUp();

  const running = service.run();
  // Signs out while `run` is still waiting to hear whether the user is authorized, so no request
  // is made.
  bus.dispatchEvent(SIGN_OUT);
  await running;
  expect(waiting).toEqual([]);

  signIn();
  // The request goes out nevertheless, and its answer has to come to nothing.
  bus.dispatchEvent(SIGN_OUT);
  await answer(STARTED);

  const storeSignIn = Promise.withResolvers<void>();
  documents.signedIn = storeSignIn.promise;
  signIn();
  await answer(STARTED);
  // The fake store still holds the watches back and opens them only afterwards, so the service has
  // to close watches that it receives after the sign-out.
  bus.dispatchEvent(SIGN_OUT);
  storeSignIn.resolve();
  await settle();

  expect(watched()).toEqual([]);
});

test('a sign-out forgets what came, and drops what is still being fetched', async () => {
  const { bus, service, report, answer, delivered, watched, waiting } = await started();
  const reportBoth = async () => {
    await report('notifications', UPDATED);
    await report('signals', { ...UPDATED, LastSignalAt: 1 });
  };
  await reportBoth();
  await answer(notifications('a'));
  await answer(signals('b'));
  await reportBoth();
  // The second round arrives during the fetches of the first and asks for one more of each; the
  // sign-out has to cancel those as well.
  await reportBoth();

  bus.dispatchEvent(SIGN_OUT);
  await answer(notifications('late'));
  await answer(signals('late'));

  expect([delivered, watched(), waiting]).toEqual([['a', 'b'], [], []]);
  expect([service.getNotifications(), service.getSignalByType(XP)]).toEqual([[], null]);
});
