import { once } from 'node:events';
import { readFileSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:net';
import { join } from 'node:path';
import { DAY, HOUR, SECOND } from '@corvantile/corv-shared/common/consts/time';
import { answerConsent } from '@corvantile/stand-ins/sign-in/consent';
import { PLAYER, TOKEN_PATH } from '@corvantile/stand-ins/sign-in/sign-in-server';
import { expect, onTestFinished, test } from 'vitest';
import { beginStory, beginTalkativeStory } from './harness/begin-story';
import { FILE_TROUBLES, troubleFiles } from './harness/file-troubles';
import { startOpenIdServer } from './harness/openid-server';
import type { PageDriver } from './harness/page-driver';
import { placesWithSecrets } from './harness/secrets';
import { addressOpenedBy, deliverAnswer, signIn } from './harness/sign-in';
import type { Story } from './harness/story';
import { until } from './harness/until';
import { WebVisitor } from './harness/web-visitor';

const FIRST_PORT = 8089;
const FAILURE = 'section:has(#account-login) .failure';

/**
 * A selector that matches nothing yet counts as not shown, so this also waits for the element to
 * appear.
 */
const shows = (page: PageDriver, selector: string, text: string) =>
  until(`"${text}" in ${selector}`, async () => (await page.text(selector))?.includes(text));

/**
 * Waits for the expected login, so a caller that names the player also proves that the stored
 * session was taken up without a new sign-in.
 */
async function startAs(story: Story, login: string): Promise<PageDriver> {
  await story.start();
  const page = await story.window();
  await shows(page, '#account-login', login);
  return page;
}

/**
 * Returns the answer without delivering it, so that a test can alter it, hold it back or deliver
 * it twice.
 */
async function answerFromButton(story: Story, page: PageDriver, choice?: 'decline'): Promise<URL> {
  return answerConsent(await addressOpenedBy(story, () => page.click('#sign-in')), choice);
}

/** Waits its turn while the app of another story has the port; true once this story holds it. */
function holdPort(port: number): Promise<boolean> {
  const holder = createServer();
  onTestFinished(() => void holder.close());
  // `once` rejects when the server reports an error, as it does for a port in use, so such an
  // attempt does not count as success.
  const listen = () => once(holder.listen(port, '127.0.0.1'), 'listening');
  // A port that stays taken gives false instead of a failed test. It is busy then as well, which
  // is all that the app has to cope with.
  return until(`port ${port}`, listen, 2000).then(Boolean, () => false);
}

test('a player signs in through the browser, stays signed in, and leaves no secret on the disk', async () => {
  const story = await beginTalkativeStory();
  const { backends, signIn: server, notifications, analytics } = story.standIns;
  const isHeld = await holdPort(FIRST_PORT);
  const page = await startAs(story, 'nobody');

  const answer = await answerFromButton(story, page);
  // If somebody else had the port, they may have let go of it before the app came.
  if (isHeld) expect(answer.port).not.toBe(String(FIRST_PORT));
  await deliverAnswer(story, answer);
  await shows(page, '#account-login', PLAYER.login);
  expect(await page.text('#path')).toBe('/welcome');
  const token = await story.callService<string>('auth-service', 'getCurrentAuthCredentials');
  // The last query is taken, since the page may have asked before the sign-in, without a token.
  const pageQuery = backends.site.requests('/account').findLast(({ method }) => method === 'POST');
  expect(pageQuery?.headers.authorization).toBe(token);

  await page.click('#send-notification');
  await shows(page, '#last-notification', 'Mission 1 completed');
  notifications.signal({ __typename: 'BattlePassXpEarnedPayload', bpId: 'season', xp: 75 });
  await shows(page, '#last-signal', '75 XP');
  await shows(page, '#feature-flags', 'HighlightsInstreamAd');
  await page.click('#track-event');
  await shows(page, '#analytics-event', 'sent');
  expect(analytics.events('Stand-in button clicked')[0]?.properties).toMatchObject({
    distinct_id: PLAYER.uid,
    Experiments: ['HighlightsInstreamAd', 'electron-ad-group.house'],
  });
  expect(analytics.events('Registration success')).toHaveLength(1);
  const accountPage = await fetch(await addressOpenedBy(story, () => page.click('#open-account')));
  expect(await accountPage.text()).toContain('signed you in here too');
  expect(await page.evaluate(`__DESKTOP__BRIDGE__.iterableJWTGenerate({ userID: 'u' })`)).toMatch(
    /^ey.+\.ey.+\..+/,
  );
  await page.screenshot('sign-in');

  await story.quit();
  await startAs(story, PLAYER.login);
  await expect.poll(() => story.callService('user-delivery-service', 'getNotifications')).toHaveLength(1);
  // Still the one request of the sign-in, although the app has been restarted: it went on with the
  // stored token.
  expect(server.site.requests(TOKEN_PATH)).toHaveLength(1);

  await story.jump(DAY + HOUR);
  await expect.poll(() => story.callService('auth-service', 'getCurrentAuthCredentials')).not.toBe(token);
  await story.callService('user-delivery-service', 'markSeen', [notifications.notifications[0]!.id]);
  // It is not enough that the app holds a new token; the request has to carry it too.
  expect(backends.requests('MarkSeenMutation')[0]?.headers.authorization).not.toBe(token);
  expect(notifications.notifications[0]?.seenAt).not.toBeNull();

  await story.quit();
  expect(placesWithSecrets(story)).toEqual([]);
  // Shows that the search can find something at all. The `x` in front shifts the token by one
  // byte, so its Base64 form differs from that of the token alone, and the search has to know this
  // form as well.
  writeFileSync(join(story.root, 'planted'), btoa(`x${token}`));
  expect(placesWithSecrets(story)).toEqual(['planted']);
});

test('a standard OpenID Connect server signs the player in, renews his token and signs him out', async () => {
  const server = await startOpenIdServer();
  const story = await beginStory({ envTable: server.deployment });
  const { backends } = story.standIns;
  // The account comes from the backend and not from the OpenID server, so the page shows
  // `PLAYER.login` although the visitor signs in as Alex.
  backends.resolve('account', { account: () => PLAYER });
  const page = await startAs(story, 'nobody');
  const visitor = new WebVisitor('Alex');

  const address = await addressOpenedBy(story, () => page.click('#sign-in'));
  await deliverAnswer(story, await visitor.visit(address));
  await shows(page, '#account-login', PLAYER.login);

  // The size of the set tells how many different tokens were seen: more than 0 after the sign-in,
  // more than 1 after the first renewal, more than 2 after the second. A repeated token does not
  // let the wait end.
  const tokens = new Set<string | undefined>();
  for (const renewals of [0, 1, 2]) {
    if (renewals > 0) await story.jump(DAY + HOUR);
    await until('a new token', async () => {
      // Marks nothing as seen; the call is there to cause a request whose header shows the current
      // token.
      await story.callService('user-delivery-service', 'markSeen', []);
      const token = backends.requests('MarkSeenMutation').at(-1)?.headers.authorization;
      return tokens.add(token).size > renewals;
    });
    // A set keeps the order of insertion, so its last entry is the newest token.
    expect(await server.ownerOf([...tokens].at(-1))).toBe('Alex');
  }

  const signOut = await addressOpenedBy(story, () => page.click('#sign-out'));
  // The app is signed out before the browser has visited the address. The visit afterwards ends
  // the session on the server.
  await shows(page, '#account-login', 'nobody');
  expect((await visitor.visit(signOut)).pathname).toBe('/session/end/success');
});

test('a declined consent, a wrong state and a repeated code sign nobody in or out', async () => {
  const story = await beginTalkativeStory();
  const tokenRequests = () => story.standIns.signIn.site.requests(TOKEN_PATH);
  const page = await startAs(story, 'nobody');

  await deliverAnswer(story, await answerFromButton(story, page, 'decline'));
  await expect.poll(() => story.log('common')).toMatch(/can't finish auth process.*access_denied/);

  const answer = await answerFromButton(story, page);
  // A copy, as the untouched answer is needed again below.
  const forged = new URL(answer);
  forged.searchParams.set('state', 'forged');
  await deliverAnswer(story, forged);
  await shows(page, FAILURE, "Auth flow data doesn't match");
  expect(await page.text(FAILURE)).not.toContain('forged');
  // No token request at all: the app must turn the forged answer down before it hands in the code.
  expect([tokenRequests().length, await page.text('#account-login')]).toEqual([0, 'nobody']);

  // The true answer still works after the forged one, so a stranger's answer cannot spoil a
  // sign-in under way.
  await deliverAnswer(story, answer);
  await shows(page, '#account-login', PLAYER.login);
  // Nobody listens there any more, unless the app of another story has got the port.
  await deliverAnswer(story, answer).catch(() => {});
  // The repeated code has neither led to a second exchange nor ended the session.
  expect([tokenRequests().length, await story.callService('auth-service', 'isAuthorized')]).toEqual([
    1,
    true,
  ]);

  await story.quit();
  expect(placesWithSecrets(story)).toEqual([]);
});

test('signing out is for good, also in the middle of a refresh', async () => {
  const story = await beginTalkativeStory();
  const { signIn: server, documentStore, backends } = story.standIns;
  let page = await startAs(story, 'nobody');
  await signIn(story);
  await shows(page, '#account-login', PLAYER.login);
  // Makes sure that the watches exist, or their number falling to 0 after the sign-out would mean
  // nothing.
  await expect.poll(() => documentStore.watches.watchCount).toBe(2);

  // Holds back the server's reply until the test lets it go, which places the sign-out in the
  // middle of the refresh.
  const refresh = Promise.withResolvers<void>();
  server.site.misbehave({ lateUntil: refresh.promise }, TOKEN_PATH);
  await story.jump(DAY + HOUR);
  // The first request belongs to the sign-in and the second is the refresh. The click has to wait
  // for it, or the sign-out might come before the refresh.
  await expect.poll(() => server.site.requests(TOKEN_PATH)).toHaveLength(2);
  expect(await addressOpenedBy(story, () => page.click('#sign-out'))).toContain('/desktop/sign-out?');
  await shows(page, '#account-login', 'nobody');
  // The late reply arrives when the player is already signed out. The scheduler must report a
  // failure and not bring the session back.
  refresh.resolve();
  await expect.poll(() => story.log('common')).toContain('TokenRefreshScheduler: fail');

  expect(await story.callService('auth-service', 'isAuthorized')).toBe(false);
  await story.callService('user-delivery-service', 'markSeen', []);
  expect(backends.requests('MarkSeenMutation')[0]?.headers).not.toHaveProperty('authorization');
  await expect.poll(() => documentStore.watches.watchCount).toBe(0);

  await story.quit();
  page = await startAs(story, 'nobody');
  await page.screenshot('signed-out');
  await story.quit();
  expect(placesWithSecrets(story)).toEqual([]);
});

test('a session whose refresh is refused ends visibly, while the app runs and at its next start', async () => {
  const story = await beginStory();
  const { standIns } = story;
  const openedTabs = () => standIns.desk.notices('desktop.opened').length;
  const refuseRefreshes = () => {
    // Spends each known secret as a refresh token, so that the server refuses the next refresh
    // with any of them.
    for (const secret of standIns.signIn.tokens.secrets) standIns.signIn.tokens.spend('refresh', secret);
  };
  // So short that every use of the token begins with a refresh.
  standIns.signIn.tokenLifeMs = HOUR;

  for (const lapses of ['while the app runs', 'between two starts']) {
    const page = await startAs(story, 'nobody');
    await signIn(story);
    await shows(page, '#account-login', PLAYER.login);
    const tabs = openedTabs();
    // In the second round the app is closed while its session lapses, so it can learn of this only
    // at its next start. In the first round the question whether it is authorized brings the
    // refusal to light.
    if (lapses === 'between two starts') await story.quit();
    refuseRefreshes();
    if (lapses === 'between two starts') await startAs(story, 'nobody');
    else expect(await story.callService('auth-service', 'isAuthorized')).toBe(false);
    await shows(await story.window(), '#account-login', 'nobody');
    // The session ends in the app alone: unlike a click on the sign-out button, it must not open a
    // page in the browser.
    expect(openedTabs()).toBe(tabs);
    await story.quit();
  }
});

test('a sign-in that was refreshed on a full disk is written once there is room, and survives a kill', async () => {
  const story = await beginStory({ processEnv: FILE_TROUBLES });
  const { secrets } = story.standIns.signIn.tokens;
  // Counts the access tokens given out so far: one for the sign-in, one for the refresh on the
  // full disk, one for the refresh after the kill.
  const grants = () => [...secrets].filter((secret) => secret.startsWith('access-')).length;
  const app = await story.start();
  await signIn(story);
  const stored = () => readFileSync(join(story.userData, 'data'), 'utf8');
  // The first sign-in has to be on the disk before the room runs out, so that there is an older
  // content to compare with.
  await until('the stored sign-in', stored);
  const makeRoom = troubleFiles(story, 'full');
  await story.jump(DAY + HOUR);
  await expect.poll(() => story.log('common')).toContain("can't flush settings");
  const before = stored();
  makeRoom();
  // Nothing else changes the settings in between, so the new content shows that the app itself
  // tries the failed write again.
  await story.jump(10 * SECOND);
  await expect.poll(stored).not.toBe(before);

  // A kill leaves the app no chance to save anything on its way out, so the next start has just
  // what was already written.
  process.kill(app.pid, 'SIGKILL');
  await until('the end of all processes', () => story.processes().length === 0);
  // The old refresh token has been spent, so this tells whether the new one was kept.
  await story.start();
  await story.jump(DAY + HOUR);
  // A third token can be had only with the refresh token from the second grant. With the old one
  // the count would stay at 2.
  await expect.poll(grants).toBe(3);
});
