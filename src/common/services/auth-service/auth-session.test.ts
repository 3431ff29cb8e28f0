/*
 * Checks how stored credentials are refreshed, kept or given up, with a clock that the tests move
 * by hand and a server whose faults and delays they choose. The three groups follow the three ways
 * into the one shared refresh of AuthSession: a caller asking for a token, a server refusing one,
 * and the daily cycle. A test typically signs in with a chosen token life, sets a fault or spends
 * the refresh token, and only then moves the clock or asks. Results are read from the recorded
 * refreshes and sign-outs, the store and the count of token requests, in which a sign-in counts as
 * one.
 */
import { DAY, HOUR, MINUTE, WEEK } from '@corvantile/corv-shared/common/consts/time';
import { AccountSrepTokenQuery } from '@corvantile/corv-shared/desktop/api/account/operations.generated';
import type { Fault } from '@corvantile/stand-ins/kit/site';
import { loggedText } from '@corvantile/testing/recorded-output';
import { describe, expect, test } from 'vitest';
import { GqlApiServiceImpl } from '../gql-api-service/gql-api-service.impl';
import { GqlConnectionType } from '../gql-api-service/gql-api-service.types';
import { SecureStoreServiceImpl } from '../store-service/secure-store-service.impl';
import { authBed } from './auth-service.fixture';

/**
 * At exactly 24 hours no refresh has begun yet, but half an hour more takes the clock past the
 * first check that finds one due.
 */
const FIRST_DUE_CHECK = DAY + 30 * MINUTE;
/**
 * Polls because the refresh goes on asynchronously, so its log line may come after the clock has
 * finished moving.
 */
const logged = (text: string) => expect.poll(loggedText).toContain(text);

describe('a token that is asked for', () => {
  test('is given as it is with 49 hours left, and refreshed once for ten callers with 47', async () => {
    const { auth, signIn, clock, refreshes, tokenRequests } = await authBed();
    const token = await signIn(49 * HOUR);
    expect([await auth.getCurrentAuthCredentials(), tokenRequests()]).toEqual([token, 1]);

    // 49 hours less 2 leaves 47, which already counts as expired although the token would still
    // work.
    await clock.advance(2 * HOUR);
    const tokens = await Promise.all(Array.from({ length: 10 }, auth.getCurrentAuthCredentials));

    // All ten calls hold the same refresh token, the key under which running refreshes are shared,
    // so the total is one sign-in plus one refresh.
    expect([refreshes.length, tokenRequests()]).toEqual([1, 2]);
    expect(new Set(tokens)).toEqual(new Set(refreshes));
  });

  test.each([
    ['the old one', 47 * HOUR],
    ['null, since the old one has run out,', 1000],
  ])('is %s while there is no line; a new one comes soon after that', async (_, life) => {
    const bed = await authBed();
    const { auth, signIn, clock, server, throughAllTries, tracked, refreshes, tokenRequests } = bed;
    const old = await signIn(life);
    // Drops what the sign-in itself announced, so that the last check sees only a restored
    // session.
    bed.signIns.length = 0;
    server.site.misbehave('hang-up');

    const given = life === 1000 ? null : old;
    expect(await throughAllTries(auth.getCurrentAuthCredentials)).toBe(given);
    // The number of tries within one refresh doesn't matter here, only that it stops growing:
    // after a failure the pause answers the next caller from the stored credentials.
    const asked = tokenRequests();
    // Whoever asks next begins no further refresh.
    expect([await auth.getCurrentAuthCredentials(), tokenRequests()]).toEqual([given, asked]);
    expect(tracked.at(-1)?.[1]?.Error).toMatch(/^User has auth credential/);

    server.site.behave();
    // Nobody asks for a token in this minute. The failed refresh has told the cycle to start soon,
    // and that brings the new one.
    await clock.advance(MINUTE);
    await expect.poll(() => refreshes).toHaveLength(1);
    expect([await auth.isAuthorized(), bed.signOuts]).toEqual([true, []]);
    // Only whoever was given null has to hear of it.
    expect(bed.signIns).toEqual(given ? [] : [{ accessToken: refreshes[0], isRestored: true }]);
  });

  test('ends the session once, and without a page in the browser, when its refresh token is refused', async () => {
    const { auth, clock, store, tokenRequests, signOuts, runtime } = await authBed();
    const expiresAt = clock.now() + 47 * HOUR;
    store.set('AUTH', JSON.stringify({ accessToken: 'old', refreshToken: 'spent', expiresAt }));
    // In the first round both callers share one refused request, and the second finds the
    // credentials already forgotten, so the session ends once. The second round finds nothing
    // stored and sends nothing.
    for (let round = 0; round < 2; round++)
      expect(await Promise.all([auth.isAuthorized(), auth.isAuthorized()])).toEqual([false, false]);
    expect([tokenRequests(), store.has('AUTH'), signOuts]).toEqual([1, false, [undefined]]);
    expect(runtime.desktop.openedUrls).toEqual([]);
  });

  test('is on disk as soon as it is refreshed, and gone from it at sign-out', async () => {
    const { auth, signIn, runtime, clock, own } = await authBed();
    // A second store on the same runtime reads what has reached the disk, as the next run would
    // after a sudden end. Saving later instead of at once would fail here.
    const afterKill = async () => {
      const store = own(new SecureStoreServiceImpl(runtime, clock));
      await store.init();
      return store.get('AUTH');
    };
    await signIn(47 * HOUR);
    const token = await auth.getCurrentAuthCredentials();
    expect(await afterKill()).toContain(token);
    await auth.signOut();
    expect(await afterKill()).toBeUndefined();
  });

  test.each([
    ['the old one', HOUR],
    ['null, since the old one has run out,', 1000],
  ])('is %s when the server is slow; the new one is announced later', async (_, life) => {
    const { auth, signIn, clock, holdingAnswer, refreshes } = await authBed();
    const old = await signIn(life);
    let asking: Promise<string | null> | undefined;
    const release = await holdingAnswer(() => void (asking = auth.getCurrentAuthCredentials()));

    // Eight seconds outlast the patience for a refresh, so the caller is answered without it. They
    // also outlast the token of 1000 ms, which gives null, while the one of an hour still serves.
    await clock.advance(8000);
    expect(await asking).toBe(life === HOUR ? old : null);
    // Nobody else waits for it while the old one serves.
    if (life === HOUR) expect(await auth.getCurrentAuthCredentials()).toBe(old);

    // The time limit ended only the caller's wait. The request itself goes on, and its answer is
    // stored and announced when it comes.
    release();
    await expect.poll(() => refreshes).toHaveLength(1);
  });

  test('is soon renewed when the server was silent at first, and then down', async () => {
    const { auth, signIn, clock, server, holdingAnswer, throughAllTries, refreshes } = await authBed();
    const old = await signIn(HOUR);
    let asking: Promise<string | null> | undefined;
    await holdingAnswer(() => void (asking = auth.getCurrentAuthCredentials()));
    await clock.advance(8000);
    expect(await asking).toBe(old);

    server.site.misbehave('hang-up');
    await throughAllTries(async () => server.site.dropConnections());
    // The refresh has to fail completely before the server recovers, or one of its remaining tries
    // could succeed and the repeat by the cycle would go untested.
    await logged('Unable to get access token with retry');
    server.site.behave();
    await clock.advance(MINUTE);
    await expect.poll(() => refreshes).toHaveLength(1);
  });

  test('starts the daily refresh also when it is the old one of an earlier run', async () => {
    const { auth, clock, store, holdingAnswer } = await authBed();
    const expiresAt = clock.now() + 47 * HOUR;
    // Writing to the store directly bypasses keep, which would have started the cycle. So
    // getAccessToken has to start it, even when its own refresh is late.
    store.set('AUTH', JSON.stringify({ accessToken: 'old', refreshToken: 'unknown', expiresAt }));
    let asking: Promise<string | null> | undefined;
    const release = await holdingAnswer(() => void (asking = auth.getCurrentAuthCredentials()));

    await clock.advance(8000);
    expect(await asking).toBe('old');
    expect(loggedText()).toContain('TokenRefreshScheduler: start cycle');

    // With the credentials gone, the held answer counts as overtaken and can't end a session a
    // second time. Waiting for the log line lets that refresh finish within the test.
    await auth.signOut();
    release();
    await logged('Unable to get access token with retry');
  });

  test('is not stored again by a refresh that was under way at sign-out', async () => {
    const { auth, signIn, holdingAnswer, refreshes, store } = await authBed();
    await signIn(47 * HOUR);
    let asking: Promise<string | null> | undefined;
    const release = await holdingAnswer(() => void (asking = auth.getCurrentAuthCredentials()));

    await auth.signOut();
    // The answer is a good one, but the credentials it was requested for are no longer stored, so
    // it is dropped before keep could write them back.
    release();

    expect([await asking, refreshes, store.has('AUTH')]).toEqual([null, [], false]);
  });
});

describe('a token that a server refuses before its time', () => {
  test('is renewed once for all who ask, unless it is quite new', async () => {
    const { auth, signIn, clock, refreshes, tokenRequests } = await authBed();
    const token = await signIn(WEEK);
    await auth.renewRefusedToken(token);
    expect(tokenRequests()).toBe(1);

    await clock.advance(10 * MINUTE);
    // These two share one renewal. The call after them returns at once, because the stored access
    // token is no longer the refused one.
    await Promise.all([auth.renewRefusedToken(token), auth.renewRefusedToken(token)]);
    await auth.renewRefusedToken(token);
    expect([tokenRequests(), refreshes]).toEqual([2, [await auth.getCurrentAuthCredentials()]]);
  });

  // Response.json answers with status 200, so this refusal shows only in the errors of the body.
  const insideAnswer = () => Response.json({ errors: [{ message: 'UNAUTHENTICATED' }] });

  test.each<[string, Fault, string[]]>([
    ['a backend', { status: 401 }, []],
    [
      'an operation, beside others that work,',
      { instead: insideAnswer },
      ['query Other { redirectToken { token } }'],
    ],
  ])('is renewed more and more seldom when %s refuses every one', async (_, refusal, others) => {
    const { auth, signIn, clock, own, bus, env, standIns, refreshes } = await authBed();
    const gql = own(new GqlApiServiceImpl(auth, env, bus, clock));
    await signIn(WEEK);
    const account = await gql.getConnection(GqlConnectionType.ACCOUNT_GQL_CONNECTION);
    const askAllDay = async () => {
      // A day in steps of 5 minutes makes 288 rounds, so 8 renewals and then 1 show how far the
      // pauses grow. Other queries that succeed in between must not shorten them.
      for (const end = clock.now() + DAY; clock.now() < end; await clock.advance(5 * MINUTE)) {
        for (const query of [AccountSrepTokenQuery, ...others]) await account.request({ query });
      }
      // Empties the list while counting, so the second day starts from zero.
      return refreshes.splice(0).length;
    };
    standIns.backends.misbehave('AccountSrepTokenQuery', refusal);
    expect([await askAllDay(), await askAllDay()]).toEqual([8, 1]);
  });

  test('ends the session when the refresh token is refused too', async () => {
    const { auth, signIn, clock, server, store, signOuts, runtime } = await authBed();
    const token = await signIn(WEEK);
    await clock.advance(10 * MINUTE);
    server.tokens.spend('refresh', JSON.parse(store.get<string>('AUTH')).refreshToken);
    // The token has nearly a week left, but a refused token counts as used up whatever its time,
    // so the refused refresh ends the session.
    await auth.renewRefusedToken(token);
    expect([await auth.isAuthorized(), signOuts]).toEqual([false, [undefined]]);
    expect(runtime.desktop.openedUrls.join()).not.toContain('sign-out');
  });

  test.each([
    ['is soon renewed', []],
    ['soon ends the session if the refresh token is refused too', [undefined]],
  ])('%s when there was no line at first', async (_, ends) => {
    const { auth, signIn, clock, server, store, throughAllTries, refreshes, signOuts, runtime } =
      await authBed();
    const token = await signIn(WEEK);
    await clock.advance(10 * MINUTE);
    server.site.misbehave('hang-up');
    await throughAllTries(() => auth.renewRefusedToken(token));
    if (ends.length) server.tokens.spend('refresh', JSON.parse(store.get<string>('AUTH')).refreshToken);
    server.site.behave();
    await clock.advance(MINUTE);
    // Either one refresh and no sign-out, or no refresh and one sign-out. The second comes from
    // the cycle, which still knows the token as refused.
    await expect.poll(() => [refreshes.length, signOuts]).toEqual([1 - ends.length, ends]);
    expect(runtime.desktop.openedUrls.join()).not.toContain('sign-out');
  });
});

describe('the daily refresh', () => {
  test('comes with the first check after 24 hours, and ends once it finds nobody signed in', async () => {
    const { auth, signIn, clock, refreshes, tokenRequests } = await authBed();
    await signIn(WEEK);

    await clock.advance(DAY);
    expect(loggedText()).not.toContain('going to refresh');
    await clock.advance(30 * MINUTE);
    await logged('TokenRefreshScheduler: success');
    expect(refreshes).toEqual([await auth.getCurrentAuthCredentials()]);

    await auth.signOut();
    await clock.advance(FIRST_DUE_CHECK);
    // The next check finds no credentials and stops the cycle, which leaves no timer. The two
    // requests are the sign-in and the one refresh.
    expect([clock.pendingTimers, tokenRequests()]).toEqual([0, 2]);
  });

  test('that fails is soon tried again', async () => {
    const { signIn, clock, server, throughAllTries, refreshes, signOuts } = await authBed();
    await signIn(WEEK);
    // This fault concerns the connection, not the refresh token: the outcome is a failure to be
    // tried again, never a reason to sign out.
    server.site.misbehave('refuse');
    await throughAllTries(() => clock.advance(FIRST_DUE_CHECK));
    await logged('TokenRefreshScheduler: fail');

    server.site.behave();
    await clock.advance(MINUTE);
    await logged('TokenRefreshScheduler: success');

    expect([refreshes.length, signOuts]).toEqual([1, []]);
  });

  test('that is refused ends the session only when the token counts as expired', async () => {
    const { auth, signIn, clock, server, store, signOuts, tokenRequests } = await authBed();
    const token = await signIn(4 * DAY);
    // Its answer was lost on the way.
    server.tokens.spend('refresh', JSON.parse(store.get<string>('AUTH')).refreshToken);
    await clock.advance(FIRST_DUE_CHECK);
    await logged('TokenRefreshScheduler: fail');
    expect([await auth.getCurrentAuthCredentials(), signOuts]).toEqual([token, []]);
    // 96 hours less 36.5 leaves 59.5, so the token is still good. The cycle remembers the refused
    // refresh token and doesn't send it again before then.
    await clock.advance(12 * HOUR);
    expect(tokenRequests()).toBe(2);

    // Moves the clock 6 hours at every poll until the token counts as expired. Then one last
    // refresh is tried, and its refusal ends the session.
    const aWhileLater = async () => (await clock.advance(6 * HOUR), signOuts);
    await expect.poll(aWhileLater, { timeout: 10_000 }).toEqual([undefined]);
    expect([await auth.isAuthorized(), store.has('AUTH')]).toEqual([false, false]);
  });

  test('that signs the user out during a game opens no page over it', async () => {
    const { signIn, clock, server, store, signOuts, games, runtime } = await authBed();
    // After 24.5 of 72 hours 47.5 are left, so the token already counts as expired at the first
    // due check and a refusal ends the session there.
    await signIn(3 * DAY);
    games.hasRunningGame = () => true;
    server.tokens.spend('refresh', JSON.parse(store.get<string>('AUTH')).refreshToken);
    await clock.advance(FIRST_DUE_CHECK);
    await logged('onboarding page redirect');
    expect(signOuts).toHaveLength(1);
    expect(runtime.desktop.openedUrls.join()).not.toContain('sign-out');
  });

  test('after a sleep of days keeps the session until the line is there, and renews it soon after', async () => {
    const { auth, signIn, clock, server, throughAllTries, refreshes, signOuts } = await authBed();
    await signIn(3 * DAY);
    server.site.misbehave('refuse');
    await throughAllTries(() => clock.advance(FIRST_DUE_CHECK));
    await logged('TokenRefreshScheduler: fail');

    server.site.behave();
    await clock.advance(MINUTE);
    await expect.poll(() => refreshes).toHaveLength(1);
    expect([await auth.isAuthorized(), signOuts]).toEqual([true, []]);
  });

  test.each(['refused', 'granted'])('that is %s leaves a newer sign-in alone', async (answer) => {
    const { auth, signIn, clock, server, store, holdingAnswer, signOuts, refreshes } = await authBed();
    await signIn(3 * DAY);
    if (answer === 'refused')
      server.tokens.spend('refresh', JSON.parse(store.get<string>('AUTH')).refreshToken);
    const release = await holdingAnswer(() => clock.advance(FIRST_DUE_CHECK));

    const newer = await signIn(WEEK);
    release();
    // An overtaken refresh is logged as a failure too. It neither stores its tokens nor ends the
    // session, since the stored credentials are by now those of the newer sign-in.
    await logged('TokenRefreshScheduler: fail');

    expect([await auth.getCurrentAuthCredentials(), signOuts, refreshes]).toEqual([newer, [], []]);
  });
});
