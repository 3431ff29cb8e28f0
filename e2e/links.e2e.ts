/*
 * Sends custom-scheme links to the app and checks where its page goes and what reaches the logs. A
 * link travels as an argument of a second process of the same executable, which must exit with 0,
 * while the first process acts on it. That takes a moment, so outcomes are polled, and the logs
 * are searched for unwanted words only after the app has quit.
 */
import { join } from 'node:path';
import { answerConsent } from '@corvantile/stand-ins/sign-in/consent';
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { placesWithSecrets } from './harness/secrets';
import { addressOpenedBy } from './harness/sign-in';
import type { Story, StoryOptions } from './harness/story';

async function startWithWebApp(options?: StoryOptions) {
  const story = await beginStory(options);
  await story.start();
  const page = await story.window();
  await page.ready();
  return { story, page };
}

/** Starts the executable as Windows does for a link, and waits until it has handed the link over. */
async function openLink(story: Story, link: string): Promise<void> {
  const second = story.launch('-launchapp', story.root, '--origin=urlscheme', `--parameters=${link}`);
  expect(await second.exited).toBe(0);
}

test('an open link navigates the running app and brings it to the front', async () => {
  const { story, page } = await startWithWebApp();
  await page.evaluate('__DESKTOP__BRIDGE__.minimizeWindow()');
  // Without this wait, the later check for `isMinimized: false` could pass before the window had
  // been minimized at all.
  await expect.poll(() => page.state()).toMatchObject({ isMinimized: true });

  await openLink(story, 'corvantile-ow://open/?returnPath=lol/champions%3Frole%3Dmid&tier=gold');
  // The decoded `lol/champions?role=mid` lacks a leading slash and has a query already, so the
  // slash is added and the other parameter follows as `&tier=gold`.
  await expect.poll(() => page.text('#path')).toBe('/lol/champions?role=mid&tier=gold');
  await expect.poll(() => page.state()).toMatchObject({ isVisible: true, isMinimized: false });

  await openLink(story, 'corvantile-ow://open?returnPath=/tft&refresh=1');
  await expect.poll(() => story.standIns.webApp.site.requests('/tft')).toHaveLength(1);
  expect([story.startCount(), (await story.windows()).length]).toEqual([1, 1]);
});

test('a link that arrives during the start opens its page once the web app listens', async () => {
  const story = await beginStory();
  const { promise: lateUntil, resolve: answer } = Promise.withResolvers<void>();
  const { manifestHost, webApp } = story.standIns;
  // Both hosts hold their answers back until `answer()`, which keeps the app without its page
  // while the link comes in.
  for (const { site } of [manifestHost, webApp]) site.misbehave({ lateUntil });
  story.launch();
  await expect.poll(() => manifestHost.site.requests()).not.toEqual([]);
  await openLink(story, 'corvantile-ow://open?returnPath=/tft/comps');
  answer();

  const page = await story.window();
  await page.ready();
  await expect.poll(() => page.text('#path')).toBe('/tft/comps');
});

test('an auth link finishes the sign-in and reaches no log', async () => {
  // With no port to listen on, the browser's answer has to come as a link.
  const NODE_OPTIONS = `--require ${JSON.stringify(join(import.meta.dirname, 'programs/busy-sign-in-ports.cjs'))}`;
  // The story sets an empty `NODE_OPTIONS` of its own, which this one replaces because
  // `processEnv` is laid over it.
  const { story, page } = await startWithWebApp({
    processEnv: { NODE_OPTIONS },
    envTable: { APP_LOGGING_LEVEL: 'silly' },
  });
  const signInPage = await addressOpenedBy(story, () => page.evaluate('__DESKTOP__BRIDGE__.startAuth()'));
  const link = await answerConsent(signInPage);
  expect(link.protocol).toBe('corvantile-ow:');

  // The right code alone is turned down, and must leave the sign-in open: the complete link after
  // it still has to succeed.
  await openLink(story, `corvantile-ow://auth?code=${link.searchParams.get('code')}`);
  await expect.poll(() => story.log('common')).toContain("can't finish auth process");
  await openLink(story, link.href);
  await expect.poll(() => story.callService('auth-service', 'isAuthorized')).toBe(true);

  await story.quit();
  // The line break right after `auth` shows that the query, which carries the code, was cut off.
  expect(story.log('common')).toContain('originalUrl corvantile-ow://auth\n');
  expect(placesWithSecrets(story)).toEqual([]);
});

test('odd, long and hostile links do no harm', async () => {
  const { story, page } = await startWithWebApp();
  const { origin } = story.standIns.webApp.site;
  const links = [
    '',
    '[?refresh=1',
    'settings?returnPath=/lol',
    'open?returnPath=%E0%A4%A&%=%&__proto__=x&constructor=y',
    'open?returnPath=a&returnPath=b',
    `open?returnPath=${'long/'.repeat(6000)}`,
    'open?returnPath=javascript:document.write(1)',
    'open?returnPath=../../../etc/passwd" & calc.exe',
  ];
  for (const link of links) await openLink(story, `corvantile-ow://${link}`);
  // `%5C` decodes to a backslash, and URL parsers read `/\evil.example` like `//evil.example`,
  // which names another host. The page has to stay at the web app's origin, with that name as a
  // mere folder.
  await openLink(story, 'corvantile-ow://open?refresh=1&returnPath=/%5Cevil.example/sign-in');

  await expect.poll(() => page.state()).toMatchObject({ url: `${origin}/evil.example/sign-in?` });
  await page.ready();
  await story.quit();
  expect(story.log('bootstrap')).not.toContain('[ERROR]');
  expect(story.log('CORV_WEB_ROOT')).not.toContain('renderer-error');
});
