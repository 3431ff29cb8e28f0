/*
 * Takes the whole app through its start, its page's life and its end. Each test begins a story of
 * its own, starts the app in it, and judges by the page's answers, the logs, the count of
 * completed starts and the exit code. story.start serves the runs that come up, story.launch those
 * that may end early and whose exit the test awaits itself. The app runs in other processes, so a
 * fact that may lag behind is polled, while the lack of a log line counts once a quit or an exit
 * has made the log final.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { PLAYER } from '@corvantile/stand-ins/sign-in/sign-in-server';
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { FILE_TROUBLES, troubleFiles } from './harness/file-troubles';
import type { PageDriver } from './harness/page-driver';
import { signIn } from './harness/sign-in';
import { until } from './harness/until';

/**
 * Serves as the window's key and as the name of its log, so story.window and story.log take the
 * same constant.
 */
const MAIN = 'CORV_WEB_ROOT';

/** No answer comes from a page that is crashing. */
const crash = (page: PageDriver) => void page.debug('Page.crash').catch(() => {});

test('the app starts, its page talks to it, and quitting leaves complete logs', async () => {
  const story = await beginStory({ version: '3.2.1' });
  const app = await story.start();
  const page = await story.window(MAIN);
  await page.ready();
  expect([await page.text('#version'), await page.text('#window-token')]).toEqual([
    '3.2.1',
    'web-root-token',
  ]);
  expect(story.standIns.webApp.site.requests('/onboarding')[0]?.headers['user-agent']).toMatch(
    / corvantile-ow-electron$/,
  );

  // The listener has to be there before the setting changes, or the event could pass unheard and
  // the promise would never resolve. The old value is read first, to show that the event tells of
  // a real change from true to false.
  const heard = await page.evaluate(`(async () => {
    const { eventBus, settingsV2 } = __DESKTOP__BRIDGE__;
    const change = new Promise((resolve) => eventBus.addRemoteEventListener('APP_SETTINGS_SET', resolve));
    const before = await settingsV2().get('show-notifications');
    await settingsV2().set('show-notifications', false);
    return { before, change: await change };
  })()`);
  expect(heard).toMatchObject({ before: true, change: { key: 'show-notifications', data: false } });

  // The page hands over a function, not just data: 21 goes in, the callback in the page doubles
  // it, and 42 has to come back.
  await story.desk.call('bridge.bindCallingBack', 'lol', 'MAIN');
  expect(
    await page.evaluate(`__DESKTOP__BRIDGE__.getGameBridge('lol').callBack((value) => value * 2, 21)`),
  ).toBe(42);

  // The timer moves both failures out of the evaluated expression, which would otherwise fail
  // itself instead of leaving them unhandled.
  await page.evaluate(
    `void setTimeout(() => { Promise.reject(new Error('forgotten')); throw new Error('thrown'); })`,
  );
  await expect.poll(() => story.log(MAIN)).toMatch(/renderer-unhandled-rejection .*forgotten/);
  // Needs no poll: the thrown error is reported as the timer's callback ends, the rejection only
  // after it, so this line is the earlier one in the log.
  expect(story.log(MAIN)).toMatch(/renderer-error .*thrown/);
  await page.screenshot('start');

  await page.evaluate('__LOGGER__.info("what cannot be copied is dropped", document.body)');
  await page.click('#write-log');
  // The click on the button comes right before the quit, so the page's last line is in the log
  // only if quitting writes out what is still pending.
  await story.quit();
  expect(await app.exited).toBe(0);
  expect(story.log(MAIN)).toContain(`[INFO] [${MAIN}] › Hello from the page {"at":"/onboarding"}\n`);
  expect(story.log('common')).toContain('[INFO] [Background] › App started {"version":"3.2.1"}\n');
  expect(story.log('bootstrap')).toContain('"name":"bootstrap:done"');
  expect(story.log('bootstrap')).not.toContain('[ERROR]');
  await expect.poll(() => story.processes()).toEqual([]);
});

test('settings and a sign-in that are locked throughout the start count as soon as they can be read', async () => {
  const story = await beginStory({ processEnv: FILE_TROUBLES });
  await story.start();
  const settings = join(story.userData, 'app_settings');
  await signIn(story);
  await story.callService('app-settings-service', 'set', 'language', 'de_de');
  await story.callService('windows-manager-service', 'changeActiveWindowByGame', 'tft');
  // The first run, with its files readable, exists only to store a sign-in, a language and an
  // active game. The settings are edited after it has quit, so that no running app can write over
  // the edit.
  await story.quit();
  const chosen = JSON.parse(readFileSync(settings, 'utf8')) as Record<string, string>;
  // A group that the app never draws.
  chosen['ab-test-group'] = 'Z';
  writeFileSync(settings, JSON.stringify(chosen));

  // The lock is set before the second start and held until the returned function is called, so the
  // app cannot catch a readable moment while it starts.
  const unlock = troubleFiles(story, 'locked');
  await story.start();
  const page = await story.window(MAIN);
  await page.ready();
  const seen = () =>
    page.evaluate(`(async ({ getAbTestKey, getActiveGame, settingsV2 }) => [
      await getAbTestKey(),
      await getActiveGame(),
      await settingsV2().get('language'),
      document.querySelector('#account-login').textContent,
    ])(__DESKTOP__BRIDGE__)`);
  // With nothing readable the app shows its defaults: a group drawn anew, no active game, English
  // and nobody signed in.
  await expect.poll(seen).toEqual([expect.stringMatching(/[AB]/), null, 'en_us', 'nobody']);
  await page.reloadedBy(unlock);
  // The two files are read one after the other, and the page is loaded anew for each.
  await expect.poll(seen, { timeout: 10_000 }).toEqual(['Z', 'tft', 'de_de', PLAYER.login]);
  await story.quit();
  // The defaults that were in use during the lock must not have reached the file, so it still
  // equals what was written by hand.
  expect(JSON.parse(readFileSync(settings, 'utf8'))).toEqual(chosen);
});

test('a crashed page comes back once, then its window goes', async () => {
  const story = await beginStory();
  await story.start();
  const page = await story.window(MAIN);
  await page.reloadedBy(() => crash(page));
  expect(await page.evaluate('__DESKTOP__BRIDGE__.settingsV2().get("language")')).toBe('en_us');
  crash(page);
  await expect.poll(() => story.windows()).toEqual([]);
  // The matches keep their order, so the list proves one reload after the first crash and none
  // after the second.
  await expect
    .poll(() => story.log('bootstrap').match(/renderer gone|reload window/g))
    .toEqual(['renderer gone', 'reload window', 'renderer gone']);
});

test('a killed page takes its window at once', async () => {
  const story = await beginStory();
  await story.start();
  const page = await story.window(MAIN);
  process.kill(await page.processId(), 'SIGKILL');
  await expect.poll(() => story.windows()).toEqual([]);
  // The quit makes the log final, and only then does the absence of a reload mean that none will
  // follow.
  await story.quit();
  expect(story.log('bootstrap')).toContain('"reason":"killed"');
  expect(story.log('bootstrap')).not.toContain('reload window');
});

test('a hung page is reported with its call stack and opened anew', async () => {
  const story = await beginStory({ isPackaged: true });
  await story.start();
  const hung = await story.window(MAIN);
  await hung.ready();
  // The log line tells the test that the loop is about to begin, and the function has a name so
  // that the call stack can be recognised by it.
  await hung.evaluate('void setTimeout(function spinForever() { __LOGGER__.info("spinning"); for (;;); })');
  await expect.poll(() => story.log(MAIN)).toContain('spinning');

  // In steps, since one long leap would pass for a sleep.
  for (let step = 0; step < 10; step++) await story.jump(3000);
  await expect.poll(() => hung.state()).toBeUndefined();
  await (await story.window(MAIN)).ready();
  // The pattern uses [^]* because the stack may stand on later lines, which a dot would not reach.
  await expect
    .poll(() => story.log(MAIN))
    .toMatch(/Window CORV_WEB_ROOT stuck, reopening\.\.\.[^]*spinForever/);
  await expect
    .poll(() =>
      story.standIns.errorCollector.reports().find(({ message }) => message === 'window stuck, reopening'),
    )
    .toMatchObject({
      tags: { window_key: MAIN },
      contexts: { hang: { callStack: expect.stringContaining('spinForever') } },
    });
});

test('a second start hands its arguments over, without a sign-in code, and ends with 0', async () => {
  const story = await beginStory();
  await story.start();
  expect(await story.launch('--hello', '--parameters=corvantile-ow://auth?code=top-secret').exited).toBe(0);
  await expect
    .poll(() => story.log('bootstrap'))
    .toMatch(/second instance .*,--hello,--parameters=corvantile-ow:\/\/auth/);
  expect(story.log('bootstrap')).toContain('unable to get lock - exit');
  expect(story.log('bootstrap')).not.toContain('top-secret');
  expect(story.startCount()).toBe(1);
});

test('a start right after the exit takes the place of the app that is quitting', async () => {
  const story = await beginStory();
  const first = await story.start();
  const page = await story.window(MAIN);
  await page.ready();
  // The quit waits a second for a page that hangs.
  await page.evaluate('void setTimeout(() => { for (;;); })');
  await story.desk.call('app.quit');
  // Launched without waiting for the first exit, so it meets an app that is still alive but on its
  // way out.
  story.launch();
  expect(await first.exited).toBe(0);
  await until('the second start', () => story.startCount() === 2);
  await (await story.window(MAIN)).ready();
});

test('a quit during the start ends it there, without a window or a failure', async () => {
  const story = await beginStory();
  const { site } = story.standIns.manifestHost;
  const answer = Promise.withResolvers();
  site.misbehave({ lateUntil: answer.promise });
  const app = story.launch();
  // Both are needed: the request shows that the start now waits for the held answer, and without
  // the connection the quit could not be ordered.
  await until('the request for the manifests', () => site.requests().length > 0 && story.desk.isConnected);
  await story.desk.call('app.quit');
  // Released only after the quit was ordered, so the start cannot have gone on before it.
  answer.resolve(undefined);
  expect(await app.exited).toBe(0);
  expect(story.startCount()).toBe(0);
  expect(story.log('bootstrap')).not.toContain('[ERROR]');
});

test.each([
  ['unknown log level loud', { APP_LOGGING_LEVEL: 'loud' }],
  ['unable to find env with name AUTH_WEB_URL', { AUTH_WEB_URL: undefined }],
])('a wrong build ends its start with "%s"', async (message, envTable) => {
  const story = await beginStory({ envTable });
  // Even a fatal error ends with 0, so the exit code alone tells nothing. The log line and a start
  // count of 0 do.
  expect(await story.launch().exited).toBe(0);
  expect(story.log('bootstrap')).toContain(`fatal Error: ${message}`);
  expect(story.startCount()).toBe(0);
  await expect.poll(() => story.processes()).toEqual([]);
});
