/*
 * Puts a started app through hangs, crashes, kills and a sleep, and checks whether it comes back.
 * The tests act from outside, with signals, service calls and a crash-now file, and read the
 * outcome from the logs, the start count and the exit code. Waiting for a log line puts the steps
 * in order: a crash is asked for after the watchdog has said that it is running. Each test has a
 * story of its own, so the stops and kills of one do not reach the processes of another.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { FILE_TROUBLES, troubleFiles } from './harness/file-troubles';
import { receipt } from './harness/installers';
import type { Story } from './harness/story';
import { until } from './harness/until';

// The watchdog keeps real time and nobody else's, so these run side by side. A stopped process is a hung one.
const HANG_TIMEOUT_MS = 20_000;
/** It looks every 5 s. On a busy machine a look is late, but one that is 10 s late passes for a sleep. */
const LATEST_KILL_MS = HANG_TIMEOUT_MS + 10_000;

/**
 * The JSON quotes keep a path with spaces together as one value, because Node splits NODE_OPTIONS
 * at spaces outside double quotes.
 */
const PRELOAD = JSON.stringify(join(import.meta.dirname, 'programs', 'crash-on-demand.cjs'));
const CRASH_ON_DEMAND = { NODE_OPTIONS: `--max-old-space-size=200 --require ${PRELOAD}` };

/**
 * Searches the whole log on each try, so a line written before the call counts too. The match
 * itself is handed back, and callers take their groups from it. Pass a pattern without the g flag:
 * exec would otherwise carry its position from one try to the next.
 */
const watchdogSays = (story: Story, line: RegExp) =>
  until(`the watchdog's ${line}`, () => line.exec(story.log('watchdog')));

/**
 * Fits a story's first restart only. The count must be exactly 2, so a story that has already had
 * a third start would wait here in vain.
 */
async function comesBack(story: Story, windowKey?: string): Promise<void> {
  await until('the second start', () => story.startCount() === 2);
  const page = await story.window(windowKey);
  await page.ready();
}

/**
 * An empty list means that the watchdog has ended as well, so nothing is left that could start the
 * app later.
 */
const allHasEnded = (story: Story) => until('the end of all processes', () => story.processes().length === 0);

/** By this system's id, which is not always the one that the app knows. */
function processOf(story: Story, words: RegExp): number {
  // Takes the first match, so the words must fit one process alone.
  const found = story.processes().find(({ commandLine }) => words.test(commandLine));
  if (!found) throw new Error(`no process has ${words} in its command line`);
  return found.pid;
}

// Concurrent tests take expect and onTestFinished from their own context, because Vitest cannot
// tie the global ones to one of several tests running at once.
test.concurrent('a hung app is killed and started again at once, with its restart count', async ({
  expect,
  onTestFinished,
}) => {
  const story = await beginStory({ isPackaged: true }, onTestFinished);
  const app = await story.start('--restart-attempt=1');
  process.kill(app.pid, 'SIGSTOP');

  // A dot does not match a line break, so the first group is the first word of the very line that
  // reports the silence. It is a time, which is parsed below.
  const [, killedAt = '', silence] = await watchdogSays(
    story,
    /(\S+) .* no heartbeat for (\d+)ms, main process is stuck/,
  );
  // The story began with attempt 1, so the restart must carry 2: the count goes on from the
  // argument and does not begin anew.
  const [, startedAt = ''] = await watchdogSays(story, /(\S+) .* spawn main process .* restart attempt:2/);
  await app.exited;
  expect(Number(silence)).toBeGreaterThan(HANG_TIMEOUT_MS);
  expect(Number(silence)).toBeLessThan(LATEST_KILL_MS);
  // At once means here that less than another hang timeout lies between the kill and the new
  // start.
  expect(Date.parse(startedAt) - Date.parse(killedAt)).toBeLessThan(HANG_TIMEOUT_MS);

  await comesBack(story);
  await watchdogSays(story, /running, .* restart attempt:2/);
  await story.quit();
  await allHasEnded(story);
});

test.concurrent('the third hang in a row is not restarted', async ({ expect, onTestFinished }) => {
  const story = await beginStory({}, onTestFinished);
  // Beginning at attempt 2 makes the first hang count as the third. Two earlier hangs, each of 20
  // s or more, need not be played through.
  const app = await story.start('--restart-attempt=2');
  process.kill(app.pid, 'SIGSTOP');

  await watchdogSays(story, /after 2 restarts, giving up/);
  await allHasEnded(story);
  // Checked after the last process has ended, when no late restart can follow.
  expect(story.startCount()).toBe(1);
});

test.concurrent('a crash leaves a dump, which brings the app back; a kill does not', async ({
  expect,
  onTestFinished,
}) => {
  const story = await beginStory({ processEnv: CRASH_ON_DEMAND }, onTestFinished);
  await story.start();
  await watchdogSays(story, /running/);
  writeFileSync(join(story.computer.roaming, 'crash-now'), '');

  // The dump line comes before the wait for the second start, so the test fails here if the app
  // came back for another reason.
  await watchdogSays(story, /dump file was \S+\.dmp created/);
  await comesBack(story);
  await watchdogSays(story, /running, .* restart attempt:1/);

  // The restarted app was not started by this test, so there is no handle with its id. The app is
  // asked for it.
  story.computer.kill(await story.desk.call('app.pid'));
  await allHasEnded(story);
  expect(story.startCount()).toBe(2);
});

test.concurrent('a crash that leaves no dump brings the app back too', async ({ expect, onTestFinished }) => {
  const story = await beginStory({ processEnv: CRASH_ON_DEMAND }, onTestFinished);
  await story.start();
  await watchdogSays(story, /running/);
  // The same crash file as in the test before, but no dump line is awaited: the second start alone
  // has to show that the crash was noticed.
  writeFileSync(join(story.computer.roaming, 'crash-now'), 'abort');
  await comesBack(story);
  await watchdogSays(story, /running, .* restart attempt:1/);
  await story.quit();
  await allHasEnded(story);
  expect(story.startCount()).toBe(2);
});

test.concurrent.for([
  { latest: 'next', release: '1.2.0', crash: '' },
  { latest: 'next', release: '1.2.0', crash: 'abort' },
  // Its maker has taken the broken one back.
  { latest: 'previous', release: '1.0.0', crash: 'abort' },
])('a version that crashes at every start gives way to the $latest one: $crash', async (scene, context) => {
  const { expect, onTestFinished } = context;
  const story = await beginStory(
    { isPackaged: true, version: '1.1.0', processEnv: CRASH_ON_DEMAND },
    onTestFinished,
  );
  // The feed has to offer its release before the app starts. Version 1.1.0 runs, so 1.2.0 is a
  // step forward and 1.0.0 a step back.
  story.standIns.updateFeed.publish(scene.release);
  // With two restarts already counted, the next crash is one too many for a plain restart, and the
  // installer has to run instead.
  await story.start('--restart-attempt=2');
  await watchdogSays(story, /running/);
  writeFileSync(join(story.computer.roaming, 'crash-now'), scene.crash);
  await until('the installer at work', () => receipt(story));
  await allHasEnded(story);
  // For the first scene the receipt reads "1.2.0 /S --updated" and a line break. The start count
  // of 1 shows that the broken version was not tried again.
  expect([receipt(story), story.startCount()]).toEqual([`${scene.release} /S --updated\n`, 1]);
});

test.concurrent('an app that crashes while it quits stays closed', async ({ expect, onTestFinished }) => {
  const story = await beginStory({ processEnv: CRASH_ON_DEMAND }, onTestFinished);
  const app = await story.start();
  await watchdogSays(story, /running/);
  // The page must be ready before it is made to hang. Its endless loop sits in a timer so that
  // evaluate can return first.
  const page = await story.window();
  await page.ready();
  // The quit waits a second for a page that hangs.
  await page.evaluate('void setTimeout(() => { for (;;); })');
  await story.desk.call('app.quit');
  // Written while the quit is still waiting for the hung page, so the crash falls in the middle of
  // quitting.
  writeFileSync(join(story.computer.roaming, 'crash-now'), 'abort');
  // A null exit code means that a signal ended the process. An orderly quit would give 0, and then
  // the crash would not have been tested.
  expect(await app.exited).toBeNull();
  await allHasEnded(story);
  expect(story.log('watchdog')).not.toContain('spawn main process');
});

test.concurrent('a sleep restarts nothing', async ({ expect, onTestFinished }) => {
  const story = await beginStory({}, onTestFinished);
  const app = await story.start();
  await watchdogSays(story, /running/);
  const watchdog = processOf(story, /watchdog\.js/);
  // Both are stopped, as in a real sleep. If the app alone were stopped, this would be a hang and
  // the watchdog would be right to kill it.
  for (const pid of [app.pid, watchdog]) process.kill(pid, 'SIGSTOP');
  // 21 s, just past the hang timeout, so a watchdog that took the gap for silence would have cause
  // to kill.
  await delay(HANG_TIMEOUT_MS + 1000);

  // The worst order: the watchdog looks before the app has had a chance to send anything.
  process.kill(watchdog, 'SIGCONT');
  // The app stays stopped until the watchdog has reported the gap. Waking it earlier could let a
  // heartbeat in and hide a wrong decision.
  await watchdogSays(story, /time gap \d+ms \(sleep or stall\)/);
  process.kill(app.pid, 'SIGCONT');
  await story.quit();
  expect(await app.exited).toBe(0);
  expect(story.log('watchdog')).not.toContain('no heartbeat');
});

test.concurrent('an app that keeps beating is left alone', async ({ expect, onTestFinished }) => {
  const story = await beginStory({}, onTestFinished);
  const app = await story.start();
  // 30 s, the latest time at which a hung app would have been killed. A shorter wait would prove
  // nothing.
  await delay(LATEST_KILL_MS);
  expect(story.log('watchdog')).not.toMatch(/no heartbeat|dump file|spawn main process/);
  await story.quit();
  expect(await app.exited).toBe(0);
  await allHasEnded(story);
  expect(story.log('bootstrap')).toContain('main app exit, kill watchdog');
});

/** The browser's own process is the one without a type. Under Wine a Windows program stands before it. */
const browserOf = (story: Story) =>
  until('the browser', () =>
    story
      .processes()
      .find(({ commandLine }) => /^(?![A-Z]:)(?!.*--type=).*--remote-debugging-pipe/.test(commandLine)),
  );

test.concurrent("after the browser's third death the app writes everything down and is started again", async ({
  expect,
  onTestFinished,
}) => {
  const story = await beginStory({}, onTestFinished);
  const app = await story.start();
  await watchdogSays(story, /running/);

  // With no deaths yet, split gives one piece and 1 > 0 passes at once. After the first death the
  // log must hold one "child gone", giving two pieces, and 2 > 1. Without this wait the next kill
  // could come before the app has noticed the last.
  for (let deaths = 0; deaths < 3; deaths++) {
    await until(
      'the last death to be told',
      () => story.log('bootstrap').split('child gone').length > deaths,
    );
    await story.callService('windows-manager-service', 'restore', 'CORV_WEB_ROOT');
    await (await story.window()).ready();
    // Looked up anew in each round, because the browser that was killed has been replaced under
    // another id.
    const { pid } = await browserOf(story);
    // The game changes to tft just before the third kill, so the value must be written down on the
    // way out to be found after the restart.
    await story.callService(
      'windows-manager-service',
      'changeActiveWindowByGame',
      deaths < 2 ? 'lol' : 'tft',
    );
    process.kill(pid, 'SIGKILL');
  }

  expect(await app.exited).toBe(1);
  expect(story.log('bootstrap').match(/child gone/g)).toHaveLength(3);
  await comesBack(story, 'CORV_WEB_TFT');
  expect(await story.callService('windows-manager-service', 'getActiveGame')).toBe('tft');
});

test.concurrent('a frozen browser is replaced under the same app and window', async ({
  expect,
  onTestFinished,
}) => {
  const story = await beginStory({}, onTestFinished);
  await story.start();
  const page = await story.window();
  await page.ready();

  // Only the browser is stopped. The app itself keeps running, so the start count has to stay at
  // 1.
  process.kill((await browserOf(story)).pid, 'SIGSTOP');
  await until('the reload', () => story.log('bootstrap').includes('reload window after crash'));
  // The same page handle is used as before the freeze, which shows that the window was kept and
  // its content loaded again.
  await page.ready();

  expect(story.startCount()).toBe(1);
  expect(story.log('CORV_WEB_ROOT')).not.toContain('stuck');
});

test.concurrent('what is set while another program holds the files survives a kill and a quit', async ({
  expect,
  onTestFinished,
}) => {
  const story = await beginStory({ processEnv: FILE_TROUBLES }, onTestFinished);
  const settings = (method: string, ...args: string[]) =>
    story.callService('app-settings-service', method, ...args);
  const app = await story.start();
  troubleFiles(story, 'held');
  await settings('set', 'before the kill', 'kept');
  // SIGKILL leaves the app no moment to save, so the value must be in the file before the kill.
  await until('the write', () =>
    readFileSync(join(story.userData, 'app_settings'), 'utf8').includes('before the kill'),
  );
  process.kill(app.pid, 'SIGKILL');
  await allHasEnded(story);

  await story.start();
  troubleFiles(story, 'held');
  await settings('set', 'before the quit', 'kept');
  // Here nothing waits for the file: the quit itself has to bring the last value to disk.
  await story.quit();
  await story.start();
  expect([await settings('get', 'before the kill'), await settings('get', 'before the quit')]).toEqual([
    'kept',
    'kept',
  ]);
});
