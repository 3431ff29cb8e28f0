import { HOUR, MINUTE, WEEK } from '@corvantile/corv-shared/common/consts/time';
import { TOKEN_PATH } from '@corvantile/stand-ins/sign-in/sign-in-server';
import { holdFile } from '@corvantile/testing/hold-file';
import { loggedText } from '@corvantile/testing/recorded-output';
import { expect, test, vi } from 'vitest';
import { SecureStoreServiceImpl } from '../store-service/secure-store-service.impl';
import { authBed } from './auth-service.fixture';
import { AuthServiceImpl } from './auth-service.impl';

test('two sign-ins may be pending, and each callback finishes its own', async () => {
  const { auth, consent, signIns, store, clock, tracked, server } = await authBed();
  const [first, second] = [await consent(undefined, '/first'), await consent()];

  // Finished in the reverse order of their starts, so a service that took the flows in turn, or
  // knew just the latest, would mix up the paths.
  await auth.finishAuth(second);
  const tokens = (await auth.finishAuth(first))!;

  expect(signIns.map(({ pathToNavigate }) => pathToNavigate)).toEqual([undefined, '/first']);
  // The sign-in that finished last is the one that counts, although it was started first.
  expect(await auth.getCurrentAuthCredentials()).toBe(signIns[1]?.accessToken);
  expect(JSON.parse(store.get<string>('AUTH'))).toEqual({
    accessToken: tokens.access_token,
    refreshToken: tokens.refresh_token,
    expiresAt: clock.now() + WEEK,
    createdAt: clock.now(),
    expirationDate: clock.now() + 31_536_000_000,
  });
  expect(tracked.map(([event]) => event.split(' ')[1])).toEqual(['started', 'started', 'success', 'success']);
  expect(server.site.requests(TOKEN_PATH)[0]?.headers['user-agent']).toBe('corvantile-ow-electron');
});

test('credentials that were held throughout the start sign the user in as soon as they can be read', async () => {
  const { signIn, signIns, store, clock, own, env, bus, runtime, system, games } = await authBed();
  const accessToken = await signIn(WEEK);
  // The first store has to let go of its file before the test holds it.
  await store[Symbol.asyncDispose]();
  const release = holdFile('data');
  const held = own(new SecureStoreServiceImpl(runtime, clock));
  // The clock moves while `init` is pending, so that the wait for the held file can run out and
  // the service starts without credentials.
  await Promise.all([held.init(), clock.advance(5000)]);
  const auth = own(new AuthServiceImpl(held, env, bus, runtime, system, clock, games));
  expect(await auth.isAuthorized()).toBe(false);

  release();
  await clock.advance(1000);
  // The first event belongs to the sign-in that prepared the test, on the same bus.
  expect(signIns.slice(1)).toEqual([{ accessToken, isRestored: true }]);
});

// Each row gives the changes to the answer's query and the time that passes before it arrives. The
// reordered scopes fail after their flow was found, the other two because no flow is found, yet
// the error is the same. A flow is gone as soon as `maxAge` equals the present, so an answer at
// the very end of its time is late.
test.each([
  ['a wrong state', { state: 'forged' }, 0],
  ['the scopes in another order', { scope: 'offline core.* game.*' }, 0],
  ['an answer after five minutes', {}, 5 * MINUTE],
])('%s matches no sign-in', async (_, changes, wait) => {
  const { auth, consent, errors, tracked, clock, tokenRequests } = await authBed();
  const answer = await consent();
  for (const [name, value] of Object.entries(changes)) answer.searchParams.set(name, value);
  await clock.advance(wait);

  await expect(auth.finishAuth(answer)).rejects.toThrow("Auth flow data doesn't match");

  // One error, and no token request: the code of a refused answer is not spent.
  expect([errors.length, tokenRequests(), await auth.isAuthorized()]).toEqual([1, 0, false]);
  expect(tracked.at(-1)?.[1]).toMatchObject({
    Error: "Auth exception: Auth flow data doesn't match,authEntry",
  });
});

test('a callback that comes twice at once spends its code once', async () => {
  const { auth, consent, tokenRequests, signIns } = await authBed();
  const answer = await consent();
  // Both calls begin before either has ended, so the second joins the exchange that runs under the
  // same state.
  const [tokens, same] = await Promise.all([auth.finishAuth(answer), auth.finishAuth(answer)]);
  expect([same, tokenRequests(), signIns.length]).toEqual([tokens, 1, 1]);
});

test('a repeated callback is an error, but no failed registration and no sign-out', async () => {
  const { auth, consent, errors, tracked } = await authBed();
  const answer = await consent();
  await auth.finishAuth(answer);

  // The first call deleted the flow, so this one is a stranger's answer. The session is still
  // valid, which is why the error is announced but not tracked as a failed registration.
  await expect(auth.finishAuth(answer)).rejects.toThrow("doesn't match");

  expect([errors.length, tracked.at(-1)?.[0], await auth.isAuthorized()]).toEqual([
    1,
    'Registration success',
    true,
  ]);
});

test('a declined sign-in is refused', async () => {
  const { auth, consent } = await authBed();
  // The state is known here; what is missing is a usable answer, and the message repeats the link
  // with the server's reason.
  await expect(auth.finishAuth(await consent('decline'))).rejects.toThrow(
    /^Invalid auth response: .*access_denied/,
  );
});

test('a server that repeats neither scope nor refresh token signs the user in and keeps them so', async () => {
  const { auth, signIn, server, signOuts, refreshes } = await authBed();
  server.isTerse = true;
  // The renewed tokens last 47 hours as well, so the next use renews again. That second renewal
  // can work only if the refresh token was kept when the server did not repeat it.
  await signIn(47 * HOUR);

  // Each use renews a token with so little time left.
  for (const count of [1, 2]) {
    expect(await auth.getCurrentAuthCredentials()).toBe(refreshes.at(-1));
    expect([refreshes.length, signOuts]).toEqual([count, []]);
  }
});

test.each(['refuse', 'garbage', 'hang-up'] as const)(
  'a server that does "%s" is asked three times, and the sign-in can still be finished later',
  async (fault) => {
    const { auth, consent, errors, server, throughAllTries, tokenRequests } = await authBed();
    const answer = await consent();
    server.site.misbehave(fault);

    // The bed lets 2 seconds pass after the first try and 4 after the second. The failure of the
    // third then surfaces as an invalid response.
    await expect(throughAllTries(() => auth.finishAuth(answer))).rejects.toThrow(
      'Invalid refresh token response',
    );
    expect([errors.length, tokenRequests(), await auth.isAuthorized()]).toEqual([1, 3, false]);

    // The failed exchange left its flow in place, so the very same answer succeeds now.
    server.site.behave();
    await auth.finishAuth(answer);
    expect(await auth.isAuthorized()).toBe(true);
  },
);

/** With a loopback server, for whose port the sign-in server has no rule. */
async function loopbackBed() {
  // Port 0 lets the operating system pick a free one.
  const bed = await authBed(0);
  const { auth, runtime, server } = bed;
  const tokens = { access_token: 'a', refresh_token: 'r', expires_in: 1e6, scope: 's', token_type: 'bearer' };
  server.site.misbehave({ instead: () => Response.json(tokens) }, TOKEN_PATH);
  return {
    ...bed,
    /** Gives the address to which the browser would bring the answer. */
    async begin(): Promise<URL> {
      await auth.startAuth();
      // The answer is built from the address that the app opened, so state, scope and port are
      // those of the sign-in that was just started.
      const asked = new URL(runtime.desktop.openedUrls.at(-1)!).searchParams;
      const [state, scope] = [asked.get('state')!, asked.get('scope')!];
      return new URL(
        `?${new URLSearchParams({ code: 'the-code', state, scope })}`,
        asked.get('redirect_uri')!,
      );
    },
  };
}

test('with a loopback server, links are ignored and only the callback path finishes a sign-in', async () => {
  const { auth, begin, errors, signIns } = await loopbackBed();
  const answer = await begin();

  // The link carries the right state and code, so it is the listening server alone that makes it
  // void.
  expect(await auth.finishAuth(new URL(`corvantile-ow://auth${answer.search}`))).toBeNull();
  // The same query on another path must not spend the code either.
  await fetch(new URL(`/favicon.ico${answer.search}`, answer));
  expect([errors, signIns]).toEqual([[], []]);
  const page = await fetch(answer);

  expect(page.url).toMatch(/\/desktop\/sign-in-complete$/);
  // The page can arrive before the exchange has ended, hence the polling.
  await expect.poll(() => signIns).toHaveLength(1);
  expect(loggedText()).not.toContain('the-code');
});

/**
 * A response of whatever status counts as open; a refused connection gives false.
 */
const isOpen = ({ origin }: URL) => fetch(`${origin}/ping`).then(Boolean, () => false);

test('the callback listens only while a sign-in runs', async () => {
  const { begin, clock, signIns } = await loopbackBed();

  const forgotten = await begin();
  await clock.advance(4 * MINUTE);
  const answer = await begin();
  // Five minutes after the first start its flow is over, but the second is one minute old and
  // keeps the server on the same port.
  await clock.advance(MINUTE);
  expect([answer.port, await isOpen(answer)]).toEqual([forgotten.port, true]);
  await fetch(answer);
  await expect.poll(() => isOpen(answer)).toBe(false);
  expect(signIns).toHaveLength(1);

  // One of the two is finished at once. The other is still awaited, so the server stays until its
  // five minutes have passed.
  const [unused, used] = [await begin(), await begin()];
  await fetch(used);
  await expect.poll(() => signIns).toHaveLength(2);
  expect(await isOpen(unused)).toBe(true);
  await clock.advance(5 * MINUTE);
  await expect.poll(() => isOpen(unused)).toBe(false);

  const abandoned = await begin();
  expect(await isOpen(abandoned)).toBe(true);
  // The system sets its clock by the network's now and then.
  vi.spyOn(clock, 'now').mockReturnValue(clock.now());
  await clock.advance(HOUR);
  await expect.poll(() => isOpen(abandoned)).toBe(false);
});

test('who signs in too slowly is sent on and told, and can start anew', async () => {
  const { begin, clock, errors, signIns } = await loopbackBed();
  const late = await begin();
  // The flow is long over, but the server still listens: the browser gets its page and the player
  // an error.
  await clock.advance(58 * MINUTE);

  expect((await fetch(late)).url).toMatch(/\/desktop\/sign-in-complete$/);
  expect([errors.map(String), signIns]).toEqual([["Error: Auth flow data doesn't match"], []]);

  const answer = await begin();
  // The first sign-in's hour ends meanwhile.
  await clock.advance(4 * MINUTE);
  await fetch(answer);
  await expect.poll(() => signIns).toHaveLength(1);
  await expect.poll(() => isOpen(answer)).toBe(false);
});

test('a web page that floods the callback gets no word of its own to the player, and costs nothing', async () => {
  const { begin, errors, signIns, tracked } = await loopbackBed();
  const answer = await begin();
  const forged = new URL(answer);
  // The forged state is 14 characters 500 times over, or 7000. With a limit of 2000 on what is
  // kept, not even one copy may reach the log or the analytics.
  forged.searchParams.set('state', 'Call 555-0100 '.repeat(500));
  const kept = () => loggedText().length + JSON.stringify(tracked).length;
  const before = kept();

  // The redirect is not followed, as the page at its end does not matter here.
  for (let count = 0; count < 50; count++) await fetch(forged, { redirect: 'manual' });

  // Fifty forged answers give one error, and its text holds nothing of theirs.
  expect(errors.map(String)).toEqual(["Error: Auth flow data doesn't match"]);
  expect(kept() - before).toBeLessThan(2000);
  await fetch(answer);
  await expect.poll(() => signIns).toHaveLength(1);
});

test('signing out opens the sign-out page, and overtakes an exchange that is under way', async () => {
  const { auth, consent, holdingAnswer, runtime, signIns, signOuts } = await authBed();
  const answer = await consent();
  let finishing: Promise<unknown> | undefined;
  // `void` keeps the bed from awaiting the exchange, which cannot end before `release` is called.
  const release = await holdingAnswer(() => void (finishing = auth.finishAuth(answer)));

  await auth.signOut('/onboarding');
  release();

  await expect(finishing).rejects.toThrow('Signed out');
  // The path is passed on with the sign-out event; the tokens that arrive afterwards sign nobody
  // in.
  expect([signIns, signOuts, await auth.isAuthorized()]).toEqual([[], ['/onboarding'], false]);
  expect(runtime.desktop.openedUrls.at(-1)).toMatch(/\/desktop\/sign-out\?lang=en&theme=lol$/);
});

test('a start that fails is reported and does not reject', async () => {
  const { auth, runtime, tracked } = await authBed();
  vi.spyOn(runtime.desktop, 'openExternal').mockRejectedValue(new Error('no browser'));
  await auth.startAuth();
  // `startAuth` does not wait for the browser, so the report may come after it has resolved.
  await expect
    .poll(() => tracked.at(-1))
    .toMatchObject(['Registration error', { Error: 'Auth exception: startAuth exception:no browser' }]);
});

test('no fault of the registry keeps a player from signing in', async () => {
  const { system, signIn, auth } = await authBed();
  // Reading the link handler fails now, and the sign-in goes on without the command.
  system.registry.failure = new Error('spawn REG ENOENT');
  await signIn(WEEK);
  expect(await auth.isAuthorized()).toBe(true);
});

// One record is cut off and does not parse; the other is valid JSON, but a string and no object.
test.each(['{"accessToken":"secret-text', '"secret-text"'])(
  'the record %s counts as none',
  async (record) => {
    const { auth, store } = await authBed();
    store.set('AUTH', record);

    expect(await auth.isAuthorized()).toBe(false);
    // The message of a JSON parse error can quote the text that it failed on, and here that would
    // be a token.
    expect(loggedText()).not.toContain('secret');
  },
);
