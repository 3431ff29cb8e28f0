import { setTimeout as delay } from 'node:timers/promises';
import { HOUR, MINUTE, SECOND } from '@corvantile/corv-shared/common/consts/time';
import { recordsOf } from '@corvantile/stand-ins/analytics-collector/analytics-collector';
import type { StandIns } from '@corvantile/stand-ins/deployment';
import type { Fault } from '@corvantile/stand-ins/kit/site';
import { PLAYER } from '@corvantile/stand-ins/sign-in/sign-in-server';
import { test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { signIn } from './harness/sign-in';
import { until } from './harness/until';

// The clients outside the app's own clock take real time to come back, so these run side by side.

/** The document client waits longer after each failure, up to a minute and a half, and so does its channel. */
const RECONNECT_LIMIT_MS = 4 * MINUTE;

/** What each client may ask in a minute without a network. Analytics tries at each of its ticks, 2 s apart. */
const ALLOWANCE = {
  token: 0,
  graphql: 1,
  flags: 2,
  analytics: 35,
  documentSignIn: 0,
  documentConnections: 30,
};

/**
 * Gives running totals since the servers began, with the same keys as `ALLOWANCE`, so that two
 * readings can be subtracted client by client.
 */
function requestCounts({
  signIn,
  backends,
  flagProxy,
  analytics,
  documentStore,
}: StandIns): typeof ALLOWANCE {
  return {
    token: signIn.site.requests().length,
    graphql: backends.site.requests().length,
    flags: flagProxy.site.requests().length,
    analytics: analytics.site.requests().length,
    documentSignIn: documentStore.site.requests().length,
    documentConnections: documentStore.watches.connectionAttempts,
  };
}

/** Gives the function that ends it. */
function breakServers(standIns: StandIns, fault: Fault, { but }: { but?: unknown } = {}): () => void {
  // `but` is compared by identity, so it has to be the very server object. Left out, it spares
  // none of them. The watch channel of the document store is added by hand to the list of sites.
  const servers = [...standIns.sites, standIns.documentStore.watches].filter((server) => server !== but);
  for (const server of servers) server.misbehave(fault);
  return () => servers.forEach((server) => server.behave());
}

test.concurrent(
  'the network goes for a minute, and everything comes back by itself',
  { timeout: 7 * MINUTE },
  async ({ expect, onTestFinished }) => {
    // Tests that run side by side take `expect` and `onTestFinished` from their own context, so
    // that failures and cleanup belong to the right test.
    const story = await beginStory({}, onTestFinished);
    const { standIns } = story;
    const redirectToken = () => story.callService('account-service', 'getRawAccountInfo');
    await story.start();
    const page = await story.window();
    await until('the web app', async () => (await page.text('#account-login')) === 'nobody');
    await signIn(story);
    await until('the flags of the user', async () =>
      (await page.text('#feature-flags'))?.includes('Highlights'),
    );
    // Both watches must stand before the first reading. Otherwise the requests of a sign-in still
    // under way would count as made without a network.
    await expect.poll(() => standIns.documentStore.watches.watchCount).toBe(2);

    const before = requestCounts(standIns);
    const reconnect = breakServers(standIns, 'hang-up');
    expect(await redirectToken()).toBeNull();
    // Sent while the channel is down, so it can reach the page only if the client catches up on
    // what it missed after it reconnects.
    standIns.notifications.notify('Sent while away');
    // A real minute, since the flag and document clients keep their own time.
    for (let passed = 0; passed < MINUTE; passed += 5 * SECOND) {
      // Twelve rounds, with `passed` running from 0 to 55 s. The last event is the one looked for
      // after the reconnection, which shows that events gathered during the whole minute arrive.
      await story.callService('mixpanel-service', 'trackEvent', 'While away', { passed });
      expect(await story.callService('auth-service', 'isAuthorized')).toBe(true);
      await delay(5 * SECOND);
    }
    // Read before the servers heal, so that the burst of returning clients is not counted.
    const after = requestCounts(standIns);
    reconnect();
    const backAt = performance.now();

    const clients = Object.keys(ALLOWANCE) as (keyof typeof ALLOWANCE)[];
    // An allowance of 0, as for the token, means that a single request in that minute fails the
    // test.
    const made = (client: keyof typeof ALLOWANCE) => after[client] - before[client];
    console.log(`Requests in the minute: ${clients.map((client) => `${client} ${made(client)}`).join(', ')}`);
    expect(clients.filter((client) => made(client) > ALLOWANCE[client])).toEqual([]);

    expect(await redirectToken()).toEqual({ redirectToken: { srep: expect.any(String) } });
    expect(await page.text('#account-login')).toBe(PLAYER.login);
    await expect
      .poll(() => standIns.analytics.events('While away').at(-1)?.properties.passed)
      .toBe(55 * SECOND);
    await until(
      'the notification',
      async () => (await page.text('#last-notification')) === 'Sent while away',
      RECONNECT_LIMIT_MS,
    );
    console.log(`Notifications were back after ${Math.round((performance.now() - backAt) / SECOND)} s`);
  },
);

test.concurrent('silent servers hold up neither the start nor the quit, and unsent events wait for the next run', async ({
  expect,
  onTestFinished,
}) => {
  const story = await beginStory({}, onTestFinished);
  const { standIns } = story;
  const { analytics } = standIns;
  // So short that every use of the token begins with a refresh.
  standIns.signIn.tokenLifeMs = HOUR;
  await story.start();
  await signIn(story);
  await story.quit();

  // The web app's own server goes on answering, since the page has to load before it can show that
  // the player is signed in.
  const answerAgain = breakServers(standIns, 'stall', { but: standIns.webApp.site });
  const requestsBefore = analytics.site.requests().length;
  await story.start();
  const page = await story.window();
  await until('the token to reach the page', () =>
    page.evaluate(`!document.querySelector('#sign-out').hidden`),
  );
  await story.callService('mixpanel-service', 'trackEvent', 'Before the quit');
  // The count taken before the start is the index of the first request of this run. The entry is
  // undefined until that request arrives, which keeps the wait going.
  const inFlight = await until('a batch in flight', () => analytics.site.requests()[requestsBefore]);
  // The batch has been sent but not answered, so the app cannot know that it arrived and has to
  // keep its records for the next run.
  await story.quit();

  answerAgain();
  await story.start();
  await expect.poll(() => analytics.events('Before the quit')).toHaveLength(1);
  // The records of the unanswered batch must turn up again, and the event before the quit exactly
  // once.
  expect(analytics.events()).toEqual(expect.arrayContaining(recordsOf(inFlight)));
});

test.concurrent('a window whose server falls silent is not taken for hung, and gets the offline page', async ({
  expect,
  onTestFinished,
}) => {
  const story = await beginStory({}, onTestFinished);
  const { site } = story.standIns.webApp;
  await story.start();
  const page = await story.window();
  await page.ready();
  // Only a page that has answered a ping is watched.
  await story.jump(5 * SECOND);
  await page.ready();

  site.misbehave('stall', '/lol');
  // The timer lets the evaluation return before the navigation tears down the page it runs in.
  await page.evaluate(`void setTimeout(() => (location.href = '/lol'))`);
  // Time may leap only once the request hangs at the server. The ten steps of 4 s then make 40 s
  // of silence.
  await until('the request', () => site.requests('/lol').length);
  // In steps, since one long leap would pass for a sleep.
  for (let step = 0; step < 10; step++) await story.jump(4 * SECOND);

  await until('the offline page', async () => (await page.state())?.url.includes('offline'), MINUTE);
  await expect.poll(() => story.log('common')).toContain('ERR_TIMED_OUT');
  // The silence must end as a timeout of the load, not as a window judged to be stuck.
  expect(story.log('CORV_WEB_ROOT')).not.toContain('stuck');
});
