import { AccountSrepTokenQuery } from '@corvantile/corv-shared/desktop/api/account/operations.generated';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { sleep } from '@corvantile/framework/time/waits';
import { type Fault, jsonBody } from '@corvantile/stand-ins/kit/site';
import { onlineBed } from '@corvantile/testing/online-bed';
import { loggedText } from '@corvantile/testing/recorded-output';
import { expect, test, vi } from 'vitest';
import { DEFAULT_RETRY_CONFIG } from '../../utils/request';
import { GqlApiServiceImpl } from './gql-api-service.impl';
import { GqlConnectionType } from './gql-api-service.types';
import { gqlRequest, gqlRequestWithRetryWrapper } from './gql-request';
import { MatchConnections } from './match-connections';
import { isWhole } from './partial-answers';

const { ACCOUNT_GQL_CONNECTION, NOTIFICATION_GQL_CONNECTION } = GqlConnectionType;
/**
 * With the failing `account` resolver of `setUp`, this gets status 200 with both data and errors.
 */
const PARTLY_FAILING = 'query Partly { redirectToken { token } account { uid } }';

async function setUp(env?: Record<string, string>) {
  const bed = await onlineBed(env);
  const { backends, signIn } = bed.standIns;
  const token = signIn.tokens.issue('access');
  // Renewing does nothing unless a test says otherwise, so a refused token normally stays the
  // connection's token.
  const auth = {
    getCurrentAuthCredentials: async (): Promise<string | null> => token,
    renewRefusedToken: vi.fn(async (_accessToken: string) => {}),
  };
  const gql = bed.own(new GqlApiServiceImpl(auth, bed.env, bed.bus, bed.clock));
  backends.resolve('account', { account: () => Promise.reject(new Error('the database is down')) });
  return { ...bed, backends, token, auth, gql, lastRequest: () => backends.site.requests().at(-1)! };
}

test('each connection is made once, for its own endpoint, and sends the fixed headers', async () => {
  const { gql, backends, token, lastRequest } = await setUp();

  for (const type of Object.values(GqlConnectionType)) {
    // Both calls start before either is awaited; an entry stored only after the credentials lookup
    // would give two connections here.
    const [connection, again] = await Promise.all([gql.getConnection(type), gql.getConnection(type)]);
    expect(again).toBe(connection);
    await gqlRequest(connection, AccountSrepTokenQuery, {});
  }

  expect(
    backends.site
      .requests()
      .map(({ url }) => url.pathname)
      .join(' '),
  ).toBe('/lol/static /lol/dynamic /tft/static /tft/dynamic /account /notifications');
  expect(lastRequest().headers).toMatchObject({
    'accept-language': 'en_us',
    'content-type': 'application/json',
    'x-corv-proxy-gql-ops-name': 'AccountSrepTokenQuery',
    'x-corv-user-agent': 'ow-corvantile-desktop',
    'user-agent': 'corvantile-ow-electron',
    authorization: token,
  });
  expect(jsonBody<{ query: string }>(lastRequest()).query).not.toContain('\n');
  expect(loggedText()).toMatch(/Request completed successfully \{"x-request-id":"[\da-f-]{36}"/);
});

test('the token follows the session, also while a connection is being made', async () => {
  const { gql, auth, bus, lastRequest } = await setUp();
  const stale = Promise.withResolvers<string>();
  auth.getCurrentAuthCredentials = () => stale.promise;
  // Not awaited, as the lookup hangs on `stale`. The connection is in the service's map by now, so
  // the sign-out below reaches it, and the old token that arrives afterwards must not replace what
  // the sign-out has set.
  const making = gql.getConnection(ACCOUNT_GQL_CONNECTION);
  const sentToken = async () => {
    await (await making).request({ query: AccountSrepTokenQuery });
    return lastRequest().headers.authorization;
  };

  bus.dispatchEvent(CommonEventBusKeys.SIGN_OUT);
  stale.resolve('stale');
  expect(await sentToken()).toBeUndefined();
  bus.dispatchEvent(CommonEventBusKeys.SIGN_IN, { accessToken: 'first' });
  expect(await sentToken()).toBe('first');
  bus.dispatchEvent(CommonEventBusKeys.ON_REFRESH_TOKEN, 'second');
  expect(await sentToken()).toBe('second');
});

/**
 * The HTTP status is 200 here, so the refusal can be told only from the error's message or code.
 */
const refusalInside = (error: object): Fault => ({
  instead: () => Response.json({ data: { redirectToken: null }, errors: [error] }),
});

test.each<[string, Fault]>([
  ['by its status', { status: 401 }],
  ['by a message', refusalInside({ message: 'UNAUTHENTICATED' })],
  ['by a code', refusalInside({ message: 'Sign in first', extensions: { code: 'UNAUTHENTICATED' } })],
])('a request whose token is refused %s is sent again with the next one, if any', async (_, refusal) => {
  const { gql, auth, token, backends, bus, standIns, lastRequest } = await setUp();
  const next = standIns.signIn.tokens.issue('access');
  const connection = await gql.getConnection(ACCOUNT_GQL_CONNECTION);
  const ask = () => connection.request({ query: AccountSrepTokenQuery });
  backends.site.misbehave(refusal);
  // The renewal has brought no new token, and sending the same one again would be pointless: the
  // count stays at 1.
  const refused = await ask();
  expect([refused?.redirectToken ?? null, backends.site.requests().length]).toEqual([null, 1]);
  // There may be another one soon.
  expect(isWhole(refused)).toBe(false);

  // The event sets the new token on the connection before the renewal's promise resolves, so the
  // repeated request already carries it.
  auth.renewRefusedToken.mockImplementation(async () => {
    backends.site.behave();
    bus.dispatchEvent(CommonEventBusKeys.ON_REFRESH_TOKEN, next);
  });
  expect(await ask()).toMatchObject({ redirectToken: expect.anything() });
  // The renewal is told which token was refused, not which one is current afterwards.
  expect([auth.renewRefusedToken.mock.lastCall, lastRequest().headers.authorization]).toEqual([
    [token],
    next,
  ]);
});

test('calls wait until the server wants to hear of their operation again, and others do not', async () => {
  const { gql, backends, clock } = await setUp();
  const connection = await gql.getConnection(ACCOUNT_GQL_CONNECTION);
  const ask = (query: string, limitMs?: number) => connection.request({ query, limitMs });
  const sent = () => backends.site.requests().length;
  backends.misbehave('Limited', {
    instead: () => new Response('{}', { status: 429, headers: { 'retry-after': '30' } }),
  });
  const limited = 'query Limited { redirectToken { token } }';
  expect(await ask(limited)).toBeNull();
  backends.behave('Limited');
  // The third call has a limit shorter than the pause of 30 seconds, and waiting counts towards
  // it.
  const waiting = [ask(limited), ask(limited), ask(limited, 20_000)];
  expect(await ask(AccountSrepTokenQuery)).not.toBeNull();
  // One millisecond short of the pause. The two requests so far are the refused one and the
  // unrelated operation, which went out at once.
  await clock.advance(29_999);
  expect(sent()).toBe(2);
  // Waiting calls are let go 50 ms apart, at 30,000 and 30,050 ms, so at 30,999 ms both are
  // answered. The third gave up at 20,000 ms and yields null.
  await clock.advance(1000);
  const answered = { redirectToken: expect.anything() };
  expect(await Promise.all(waiting)).toEqual([answered, answered, null]);
});

test('a pause that the server has asked for costs a call no try, and does not outlast its match', async () => {
  const { gql, backends, clock } = await setUp();
  const connection = await gql.getConnection(ACCOUNT_GQL_CONNECTION);
  const match = new MatchConnections(gql, clock);
  const ofMatch = await match.getConnection(ACCOUNT_GQL_CONNECTION);
  const limited = 'query Limited { redirectToken { token } }';
  const pause = () => new Response('{}', { status: 503, headers: { 'retry-after': '60' } });
  backends.misbehave('Limited', { instead: pause });
  expect(await connection.request({ query: limited })).toBeNull();
  backends.behave('Limited');

  // Without retries, a call that spent its only try on the pause would fail.
  const policy = { ...DEFAULT_RETRY_CONFIG, retries: 0 };
  const ask = (over: typeof connection) => gqlRequestWithRetryWrapper(clock, over, limited, {}, policy);
  const calls = Promise.allSettled([ask(connection), ask(ofMatch)]);
  // The match ends 50 seconds into a pause of 60. The remaining 10 bring the call outside the
  // match to its turn, while the one of the match has been rejected by the abort.
  await clock.advance(50_000);
  match.endMatch();
  await clock.advance(10_000);
  expect(await calls).toMatchObject([{ status: 'fulfilled' }, { reason: { name: 'AbortError' } }]);
  // The refused request and the one after the pause; the aborted call has sent none.
  expect(backends.requests('Limited')).toHaveLength(2);
});

test('an unnamed operation is refused before anything is sent', async () => {
  const { gql, backends } = await setUp();
  const connection = await gql.getConnection(ACCOUNT_GQL_CONNECTION);

  await expect(connection.request({ query: '{ account { uid } }' })).rejects.toThrow(
    /^Unnamed queries are not allowed/,
  );
  // This one has the keyword and variables but no name between them, so looking for the keyword
  // alone would let it through.
  await expect(connection.rawRequest({ query: 'query ($a: ID) { b }' })).rejects.toThrow(
    /^Raw request \| Unnamed/,
  );
  expect(backends.site.requests()).toEqual([]);
});

test.each(['request', 'rawRequest'] as const)(
  '%s: errors leave the partial data, which is not logged',
  async (mode) => {
    const { gql } = await setUp();
    const connection = await gql.getConnection(ACCOUNT_GQL_CONNECTION);

    expect(await connection[mode]({ query: PARTLY_FAILING })).toEqual({
      redirectToken: { token: expect.any(String) },
      account: null,
    });
    // The same answer as above, but the option gives up its partial data.
    expect(
      await connection[mode]({ query: PARTLY_FAILING, takeIntoAccountGqlSchemaErrors: true }),
    ).toBeNull();
    expect(loggedText()).toMatch(/Request completed with error .*"status":200.*the database is down/);
    expect(loggedText()).not.toMatch(/redirect-|access-/);
  },
);

test('in a match, what one answer lacks an earlier one may have, and the rest is worth asking for three times', async () => {
  const { gql, backends, clock } = await setUp();
  backends.resolve('account', { account: () => ({ uid: 'one' }) });
  const match = new MatchConnections(gql, clock);
  const askAgain = async () =>
    (await match.getConnection(ACCOUNT_GQL_CONNECTION)).rawRequest<object, unknown>({
      query: PARTLY_FAILING,
    });
  const ask = async () => {
    // The five seconds set this request apart from the one before. Requests by `askAgain` alone
    // follow at the same moment and so do not count as further tries.
    await clock.advance(5000);
    return askAgain();
  };
  const fail = (...fields: string[]) => {
    backends.failingFields.clear();
    for (const field of fields) backends.failingFields.add(field);
  };
  fail('account');
  const first = await ask();
  // Now the other half fails: `account` comes from this answer and the token from the first one,
  // which makes `second` complete in its data. It still does not count as whole, since its own
  // token field failed.
  fail('token');
  const second = await ask();
  // Others ask too, and use up no try.
  for (let count = 0; count < 4; count++) expect(isWhole(await askAgain())).toBe(false);
  expect([first, second]).toEqual([
    { redirectToken: { token: expect.any(String) }, account: null },
    { ...first, account: { uid: 'one' } },
  ]);
  fail('token', 'uid');
  const nothing = await ask();
  fail('token');
  // With this code, asking again is no use, so the answer counts as whole although the token field
  // fails as before.
  backends.errorCode = 'FORBIDDEN';
  const refused = await ask();
  backends.errorCode = undefined;
  // The last two fail without a code again. The first of them still leaves something to ask for;
  // with the second the tries are used up. The data stays that of `second` throughout.
  const answers = [first, second, nothing, refused, await ask(), await ask()];
  expect(answers.slice(2)).toEqual(Array(4).fill(second));
  expect(answers.map(isWhole)).toEqual([false, false, false, true, false, true]);
  // The end of a match forgets the tries, so the same failing field is worth asking for again.
  match.endMatch();
  expect(isWhole(await ask())).toBe(false);

  match.endMatch();
  fail('redirectToken', 'account');
  expect(isWhole(await ask())).toBe(false);
  backends.errorCode = 'FORBIDDEN';
  expect(isWhole(await ask())).toBe(true);
});

test.each([
  [undefined, false],
  ['INTERNAL_SERVER_ERROR', false],
  ['ENOTFOUND', false],
  ['NOT_FOUND', true],
  ['UNAUTHENTICATED', true],
  ['FORBIDDEN', true],
  ['BAD_USER_INPUT', true],
  ['SUMMONER_DOES_NOT_EXIST', true],
])('to a signed-out user, the code %s leaves nothing to ask for again: %s', async (code, expected) => {
  const { gql, backends } = await setUp();
  backends.failingFields.add('account');
  backends.errorCode = code;
  const connection = await gql.getConnection(ACCOUNT_GQL_CONNECTION);
  // This makes UNAUTHENTICATED final. With a token, as in the test of refused tokens above, the
  // same code leaves the answer open, because another token may come.
  connection.setAuthToken(null);
  const ask = () => connection.rawRequest<object, unknown>({ query: PARTLY_FAILING });
  expect(isWhole(await ask())).toBe(expected);

  // These errors have no `extensions`, so the code has to be found in the message.
  const errors = [{ message: code ?? 'the database is down' }];
  // The failure sits inside the data, next to the field it belongs to, and the answer has no
  // `errors` at its top. The empty list beside it has no error and is no gap: otherwise the rows
  // that expect true would fail.
  const data = { tft: { metaCompositions: { items: [] }, myCompositions: { items: null, errors } } };
  backends.misbehave('Partly', { instead: () => Response.json({ data }) });
  expect(isWhole(await ask())).toBe(expected);
});

test.each<[Fault, string, string]>([
  [{ status: 500 }, 'Request failed', '"status":500'],
  ['garbage', 'Request failed', '"status":200,"error":"the answer is no JSON"'],
  ['hang-up', 'Request completed with unknown reason', '"error":"fetch failed: other side closed"'],
  ['stall', 'Request completed with unknown reason', '"error":"no answer within 60000 ms"'],
])('a backend that does %j yields null, and the log tells which and why', async (fault, logged, reason) => {
  const { gql, backends, clock, env } = await setUp();
  backends.site.misbehave(fault);

  const answer = gqlRequest(await gql.getConnection(ACCOUNT_GQL_CONNECTION), AccountSrepTokenQuery, {});
  // A stalled request ends only when the clock reaches `GQL_REQUEST_LIMIT_MS`; the other faults
  // settle by themselves.
  if (fault === 'stall') await clock.advance(60_000);

  expect(await answer).toBeNull();
  // What follows the expected words in the log. If they were never logged this is undefined, and
  // the checks below fail.
  const line = loggedText().split(`Raw request | ${logged}`)[1];
  expect(line).toContain(`"endpoint":"${env.getConfig().accountGqlHttpUrl}"`);
  expect(line).toContain(reason);
});

test('a connection without an address yields null', async () => {
  const { gql } = await setUp({ NOTIFICATION_GQL_HTTP_URL: '' });
  const connection = await gql.getConnection(NOTIFICATION_GQL_CONNECTION);

  expect(await connection.request({ query: AccountSrepTokenQuery })).toBeNull();
});

test('under the shared policy partial data is accepted at once, and a refusal is tried three times', async () => {
  const { gql, backends, clock } = await setUp();
  const connection = await gql.getConnection(ACCOUNT_GQL_CONNECTION);
  // Even waits of 0 ms need the clock to be moved. The logger does it from inside the call, since
  // the test itself is busy awaiting that call.
  const policy = { ...DEFAULT_RETRY_CONFIG, delay: 0, logger: () => void clock.advance(0) };
  const ask = () => gqlRequestWithRetryWrapper(clock, connection, PARTLY_FAILING, {}, policy);

  expect(await ask()).toMatchObject({ account: null });
  backends.site.misbehave({ status: 500 });
  await expect(ask()).rejects.toThrow('giving up');
  // One for the partial answer, which was accepted, and three for the refusal.
  expect(backends.site.requests()).toHaveLength(1 + 3);
});

// Each pair is one request: how long it takes and what it yields, null being of no use. The second
// try starts at 7000 ms, so an answer after 6000 ms is taken then without a second request, and
// one after 8000 ms ends the call while the second try still runs. If that try fails at 7500 ms,
// an answer that came at 9000 ms is taken at 11,500 ms. A late null changes nothing: the second
// try then decides, at 7000 + 500 or 7000 + 2000 ms.
test.each<[string, [ms: number, data: string | null][], { data: string; ms: number; requests: number }]>([
  ['before the next try', [[6000, 'late']], { data: 'late', ms: 7000, requests: 1 }],
  [
    'during the next try',
    [
      [8000, 'late'],
      [60_000, null],
    ],
    { data: 'late', ms: 8000, requests: 2 },
  ],
  [
    'after a next try that fails',
    [
      [9000, 'late'],
      [500, null],
    ],
    { data: 'late', ms: 11_500, requests: 2 },
  ],
  [
    'before the next try, and is of no use',
    [
      [6000, null],
      [500, 'good'],
    ],
    { data: 'good', ms: 7500, requests: 2 },
  ],
  [
    'during the next try, and is of no use',
    [
      [8000, null],
      [2000, 'good'],
    ],
    { data: 'good', ms: 9000, requests: 2 },
  ],
])('an answer that comes %s', async (_, answers, outcome) => {
  const { clock, gql } = await setUp();
  const connection = await gql.getConnection(ACCOUNT_GQL_CONNECTION);
  let requests = 0;
  connection.rawRequest = async <Data>() => {
    // A request beyond those in the table finds undefined here and throws.
    const [ms, data] = answers[requests++]!;
    await sleep(clock, ms);
    return data as Data | null;
  };
  const start = clock.monotonic();
  // Time and count are read as the call settles, not after the long advance below.
  const call = gqlRequestWithRetryWrapper(clock, connection, PARTLY_FAILING, {}, DEFAULT_RETRY_CONFIG).then(
    (data) => ({ data, ms: clock.monotonic() - start, requests }),
  );
  await clock.advance(100_000);
  expect(await call).toEqual(outcome);
});

test('an answer that comes when its call has given up serves the next one of the same match', async () => {
  const { clock, gql } = await setUp();
  const connection = await gql.getConnection(ACCOUNT_GQL_CONNECTION);
  let requests = 0;
  connection.rawRequest = async <Data>() => {
    // The number is fixed when the request is sent, so it shows later whose answer a call was
    // given.
    const answer = { number: ++requests };
    await sleep(clock, 30_000);
    return answer as Data;
  };
  const match = new MatchConnections(gql, clock);
  const ask = async () => {
    const ofMatch = await match.getConnection(ACCOUNT_GQL_CONNECTION);
    const call = gqlRequestWithRetryWrapper(clock, ofMatch, PARTLY_FAILING, {}, DEFAULT_RETRY_CONFIG);
    // The handler is attached before the clock moves, because the call may reject during the
    // advance, when nobody awaits it yet.
    const answer = call.catch(() => null);
    await clock.advance(31_000);
    return answer;
  };
  // The first call gives up after three requests. Its first answer arrives at 30,000 ms, within
  // the 31,000 of that round, and is kept for the second call, which therefore sends nothing.
  expect([await ask(), await ask(), requests]).toEqual([null, { number: 1 }, 3]);
  // The kept answer serves one call only: this one has to ask anew and gives up before its own
  // answers come.
  expect(await ask()).toBeNull();
  // By now an answer to the third call has come in too, but it goes with the match, so the next
  // call gets null.
  match.endMatch();
  expect(await ask()).toBeNull();
  await clock.advance(60_000);
});

test('what has failed in a match is repeated with one request, to which a slow answer counts', async () => {
  const { clock, gql } = await setUp();
  const connection = await gql.getConnection(ACCOUNT_GQL_CONNECTION);
  let [isDown, requests] = [true, 0];
  connection.rawRequest = async <Data>() => {
    requests++;
    if (isDown) return null;
    await sleep(clock, 12_000);
    return 'there' as Data;
  };
  const ofMatch = await new MatchConnections(gql, clock).getConnection(ACCOUNT_GQL_CONNECTION);
  const ask = async () => {
    const call = gqlRequestWithRetryWrapper(clock, ofMatch, PARTLY_FAILING, {}, DEFAULT_RETRY_CONFIG);
    const answer = call.catch(() => null);
    await clock.advance(20_000);
    return answer;
  };
  // The first call uses all its three tries.
  expect([await ask(), requests]).toEqual([null, 3]);
  // The question is known to fail by now, so its repetition costs one request, not three.
  expect([await ask(), requests]).toEqual([null, 4]);
  isDown = false;
  // The answer takes 12,000 ms, longer than the 7000 after which a first call would send its
  // second request. The repeated call waits for it with its single one.
  expect([await ask(), requests]).toEqual(['there', 5]);
});
