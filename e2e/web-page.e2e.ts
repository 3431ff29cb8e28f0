import { readFileSync } from 'node:fs';
import { LolWindowKey } from '@corvantile/game-lol/manifest';
import { html } from '@corvantile/stand-ins/kit/site';
import { answerConsent } from '@corvantile/stand-ins/sign-in/consent';
import { fromRoot } from '@corvantile/tools/project';
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { untilClientFollowed } from './harness/lol';
import type { PageDriver } from './harness/page-driver';
import { addressOpenedBy, deliverAnswer } from './harness/sign-in';
import type { Story, StoryOptions } from './harness/story';

/**
 * The tests read the current path from #path and the received notifications from the page's app
 * object.
 */
const PAGE = '<!doctype html><body><p id="path"></p><script type="module" src="/web-page.js"></script>';

/** A story in which a small page, written from the description of the bridge alone, is the web app. */
async function beginWithOwnPage(options?: StoryOptions): Promise<Story> {
  const story = await beginStory(options);
  const { site } = story.standIns.webApp;
  const script = readFileSync(fromRoot('e2e/programs/web-page.js'));
  // One document answers every path but the script's, so /onboarding and /lol/champions load
  // alike. The script needs its content type: browsers refuse a module that is not served as
  // JavaScript.
  site.route('*', ({ url }) =>
    url.pathname === '/web-page.js'
      ? new Response(script, { headers: { 'content-type': 'text/javascript' } })
      : html(PAGE),
  );
  return story;
}

const signInFrom = async (story: Story, page: PageDriver, returnPath: string) => {
  // Handed over as a function, so that addressOpenedBy decides when the sign-in begins. The path
  // is pasted between single quotes and must not contain one.
  const start = () => page.evaluate(`__DESKTOP__BRIDGE__.startAuth({ returnPath: '${returnPath}' })`);
  await deliverAnswer(story, await answerConsent(await addressOpenedBy(story, start)));
};

/**
 * Each name serves twice: Pause is sent as LOL_LC_CHALLENGE_PAUSE and expected as a PauseChallenge
 * request. Activate takes another id than the five actions after it, and it has to come first.
 */
const CHALLENGE_ACTIONS = [
  ['Activate', 'harvest'],
  ...['Pause', 'Resume', 'Acknowledge', 'Restart', 'Cancel'].map((action) => [action, 'my-harvest'] as const),
] as const;

/** The documents that the web app's server has been asked for so far. */
const loads = ({ standIns }: Story) =>
  standIns.webApp.site
    .requests()
    .filter(({ headers }) => headers['sec-fetch-dest'] === 'document')
    .map(({ url }) => url.pathname);

test("a new user's page stays where it is, through sign-in, minimising, the client's start and a restart", async () => {
  const story = await beginWithOwnPage();
  await story.start();
  const page = await story.mainWindow('/onboarding');
  await signInFrom(story, page, '/lol/champions');
  await story.mainWindow('/lol/champions');

  await page.evaluate('__DESKTOP__BRIDGE__.minimizeWindow()');
  await expect.poll(() => page.state()).toMatchObject({ isMinimized: true });
  await page.evaluate('__DESKTOP__BRIDGE__.restoreWindow()');
  await expect.poll(() => page.state()).toMatchObject({ isVisible: true });
  expect(await page.text('#path')).toBe('/lol/champions');

  await story.standIns.lol.client.start();
  await untilClientFollowed(story);
  await expect.poll(() => page.text('#path')).toBe('/lol/profile');
  // /lol/profile is missing although the page shows it: the page followed the client without
  // asking for a new document. A reload at any step above would add an entry here.
  expect(loads(story)).toEqual(['/onboarding', '/lol/champions']);

  await story.quit();
  await story.start();
  await story.mainWindow('/lol');
  // The restart adds exactly one load, straight at /lol, with no detour through /onboarding.
  expect(loads(story)).toEqual(['/onboarding', '/lol/champions', '/lol']);
});

test('what came before the sign-in or while the app was closed reaches the page', async () => {
  const story = await beginWithOwnPage();
  const { notifications } = story.standIns;
  // Returns the poll unfinished, so the toEqual that a caller adds is tried again until the list
  // fits.
  const shown = (page: PageDriver) => expect.poll(() => page.evaluate('app.notifications'));
  notifications.notify('before');
  await story.start();
  await signInFrom(story, await story.mainWindow('/onboarding'), '/lol');
  await shown(await story.mainWindow('/lol')).toEqual(['before']);

  await story.quit();
  notifications.notify('while closed');
  await story.start();
  // The newest comes first, and the one from before the restart is still there.
  await shown(await story.mainWindow()).toEqual(['while closed', 'before']);
});

test('a link opens in the main window, although only the live companion is there to hear it', async () => {
  const story = await beginWithOwnPage();
  await story.start();
  await signInFrom(story, await story.mainWindow('/onboarding'), '/lol');
  await story.callService('windows-manager-service', 'restore', LolWindowKey.CORV_LC_LOL);
  await (await story.window(LolWindowKey.CORV_LC_LOL)).ready();
  // The page goes away while it is answering, so evaluate may fail. That failure is expected and
  // dropped; the poll below checks that the window is gone.
  await (await story.mainWindow('/lol')).evaluate('__DESKTOP__BRIDGE__.closeWindow()').catch(() => {});
  await expect.poll(() => story.mainWindowState()).toBeUndefined();

  // A second launch that only passes the link on and ends. The running app then has to open the
  // main window.
  await story.launch('--parameters=corvantile-ow://open?returnPath=/lol/champions').exited;
  await story.mainWindow('/lol/champions');
});

test('a page starts, pauses and ends a challenge', async () => {
  const story = await beginWithOwnPage();
  const { backends, lol } = story.standIns;
  await story.start();
  await signInFrom(story, await story.mainWindow('/onboarding'), '/lol');
  await lol.client.start();
  await untilClientFollowed(story);
  const page = await story.mainWindow('/lol');
  for (const [action, id] of CHALLENGE_ACTIONS) {
    await page.evaluate(
      `__DESKTOP__BRIDGE__.eventBus.dispatchEvent('LOL_LC_CHALLENGE_${action.toUpperCase()}', '${id}')`,
    );
    // Waiting for the request before the next action keeps the order in which a challenge can be
    // run. The length of 1 also rules out a doubled event.
    await expect.poll(() => backends.requests(`${action}Challenge`)).toHaveLength(1);
  }
});

test('what the page saves and logs as it leaves is there at the next start', async () => {
  const story = await beginWithOwnPage();
  await story.start();
  // A real navigation, so /onboarding is left and fires its farewells. The quit below does the
  // same for /lol/builds.
  await (await story.mainWindow('/onboarding')).evaluate(`void location.assign('/lol/builds')`);
  await story.mainWindow('/lol/builds');
  await story.quit();
  await story.start();

  const farewells = ['/onboarding', '/lol/builds'].flatMap((path) =>
    ['beforeunload', 'pagehide'].map((farewell) => `${farewell} at ${path}`),
  );
  // Four entries in this order: beforeunload and pagehide at /onboarding, then both at
  // /lol/builds. A farewell lost at the quit would shorten the list.
  expect(story.log('CORV_WEB_ROOT').match(/(beforeunload|pagehide) at \S+/g)).toEqual(farewells);
  // A page's settings are those of the game that its path names.
  for (const [game, path] of [
    ['onboarding', '/onboarding'],
    ['lol', '/lol/builds'],
  ]) {
    // The same two keys are read for both games and must give different paths, which shows that
    // the games' settings are kept apart.
    for (const farewell of ['beforeunload', 'pagehide'])
      expect(await story.callService('app-settings-service', 'get', `left-by-${farewell}`, game)).toBe(path);
  }
});
