/*
 * Checks the app's windows as a player meets them: where they stand, what they show, and what is
 * still there after a restart. Most tests run on two pretended displays with different scales, and
 * click, drag and read through a page driver. What the page says of itself is compared with what
 * the window manager, the desktop or the files on disk say. The last test leaves a half-written
 * settings file behind and expects the earlier settings to survive.
 */
import { execFileSync } from 'node:child_process';
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { open, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import type { PageDriver } from './harness/page-driver';
import type { Story } from './harness/story';
import { until } from './harness/until';

const MANAGER = 'windows-manager-service';
const SETTINGS = 'app-settings-service';
/**
 * The second display has 2880x1620 pixels at a scale of 1.5, which makes 1920x1080 in window
 * units. It begins where the first one ends, at x 1920.
 */
const ROOMY_DISPLAYS = {
  processEnv: { CORVANTILE_SCREENS: '{0,0 1920x1080}{1920,0 2880x1620 devicePixelRatio=1.5}' },
};
/**
 * Lies wholly on the second display: it spans x 2020 to 3620 of 1920 to 3840, and y 60 to 920 of
 * 1080. A place across the edge would leave the scale in doubt.
 */
const ON_SECOND_DISPLAY = { x: 2020, y: 60, width: 1600, height: 860 };

/** Waits for the web app to be up at this path, or for a local page to have loaded. */
const shows = (page: PageDriver, path: string) =>
  until(path, () =>
    page.evaluate(`location.pathname.endsWith('${path}') &&
      (location.protocol === 'file:' ? document.readyState === 'complete' : document.body?.dataset.ready)`),
  );

/**
 * Waits for the path as well as the window, because a window can exist before its page has loaded
 * and clicks would then go nowhere.
 */
async function mainWindow(story: Story, key = 'CORV_WEB_ROOT', path = '/onboarding'): Promise<PageDriver> {
  const page = await story.window(key);
  await shows(page, path);
  return page;
}

/** Pictures for the eye: on both window backgrounds, at 100 % and at 150 %. */
async function photograph(story: Story, page: PageDriver, name: string): Promise<void> {
  // The x alone chooses the display: 100 is on the first, 2020 on the second.
  for (const [scale, x] of [
    [1, 100],
    [1.5, ON_SECOND_DISPLAY.x],
  ]) {
    await story.user('user.dragWindow', page.pageId, { x, y: 60 });
    // The scale changes some time after the move. A picture taken earlier would show the old one
    // under the new name.
    await expect.poll(() => page.evaluate('devicePixelRatio')).toBe(scale);
    for (const [theme, color] of Object.entries({ dark: '#12121F', light: '#141134' })) {
      await story.callService(MANAGER, 'setWindowBackground', color);
      await page.screenshot(`${name}-${theme}-${scale}`);
    }
  }
}

test('settings and the place of the window are as the player left them', async () => {
  const story = await beginStory(ROOMY_DISPLAYS);
  await story.start();
  const first = await mainWindow(story);
  // Centred on the first display: 190 + 1540 + 190 is 1920, and 140 + 800 + 140 is 1080.
  expect(await first.state()).toMatchObject({
    isVisible: true,
    bounds: { x: 190, y: 140, width: 1540, height: 800 },
  });

  await first.click('#switch-language');
  // The path is the same before and after the reload, so the navigation type is what tells the new
  // document from the old.
  await until('the reload', () =>
    first.evaluate(`performance.getEntriesByType('navigation')[0].type === 'reload'`),
  );
  await shows(first, '/onboarding');
  await first.click('#switch-notifications');
  await expect.poll(() => first.text('#notifications')).toBe('off');
  await story.user('user.dragWindow', first.pageId, ON_SECOND_DISPLAY);
  await expect.poll(() => first.text('#display')).toBe('1920 × 1080 at 150 %');
  await first.screenshot('windows');
  await first.click('#close');
  // The app outlives its last window, so the quit that follows is a step of its own.
  await expect.poll(() => story.windows()).toEqual([]);
  await story.quit();

  await story.start();
  const second = await mainWindow(story);
  expect([await second.text('#language'), await second.text('#notifications')]).toEqual(['de_de', 'off']);
  expect((await second.state())?.bounds).toEqual(ON_SECOND_DISPLAY);
  // The page's own view of its place, which must agree with the bounds that the app reports.
  await expect.poll(() => second.evaluate('[screenX, screenY, devicePixelRatio]')).toEqual([2020, 60, 1.5]);
  expect(await story.callService(MANAGER, 'isMainWindowPlacedByUser')).toBe(true);

  await second.click('#maximize');
  await expect.poll(() => second.text('#maximized')).toBe('true');
  await story.quit();
  await story.start();
  // The x of 1920 is the left edge of the second display: the window is maximised where it was,
  // not on the first display.
  expect(await (await mainWindow(story)).state()).toMatchObject({ isMaximized: true, bounds: { x: 1920 } });
});

test('an app that starts offline says so, comes back by itself and navigates', async () => {
  const story = await beginStory(ROOMY_DISPLAYS);
  const { site } = story.standIns.webApp;
  // Set before the start, so that the very first load fails.
  site.misbehave('hang-up');
  await story.start();
  const page = await mainWindow(story, 'CORV_WEB_ROOT', '/offline/index.html');
  expect(await page.evaluate(`document.querySelector('h1').innerText`)).toBe('No Internet\nConnection');
  await photograph(story, page, 'offline');

  // A mark on the old document. The path stays the same after the refresh, so the missing mark is
  // what proves a new load.
  await page.evaluate('window.isEarlier = true');
  await page.click('#refresh');
  await until('the offline page anew', () =>
    page.evaluate(`!window.isEarlier && location.protocol === 'file:'`),
  );
  await shows(page, '/offline/index.html');

  // The player's line is back, and the fault is the server's.
  site.misbehave({ status: 503 });
  await expect
    .poll(() => page.evaluate(`document.querySelector('main').innerText`))
    .toContain('Our server has a problem');
  await page.screenshot('server-down');

  // Nothing is clicked after this: the app has to notice by itself that the server is well again.
  site.behave();
  await shows(page, '/onboarding');
  await page.click('#go-lol');
  await shows(page, '/lol');

  const foreign = site.origin.replace('127.0.0.1', 'localhost');
  await page.evaluate(`location.assign('${foreign}/lured'), void open('${foreign}/link')`);
  // Only the address given to open() goes to the desktop. The navigation to /lured is neither
  // followed nor passed on.
  await expect.poll(() => story.user('desktop.openedUrls')).toEqual([`${foreign}/link`]);
  await page.evaluate(`location.assign('/')`);
  await shows(page, '/onboarding');
  // Asked after the page has loaded once more, so the two foreign addresses have had time to
  // arrive if they were let through.
  expect([...site.requests('/lured'), ...site.requests('/link')]).toEqual([]);
  expect(await story.windows()).toHaveLength(1);
});

test('LoL and TFT share the main window, and the last one returns to its place at the next start', async () => {
  const story = await beginStory(ROOMY_DISPLAYS);
  await story.start();
  const page = await mainWindow(story);
  await story.user('user.dragWindow', page.pageId, ON_SECOND_DISPLAY);
  for (const game of ['lol', 'tft']) {
    await story.callService(MANAGER, 'restore', `CORV_WEB_${game.toUpperCase()}`);
    await shows(page, `/${game}`);
  }
  // The same page id after both games, and a list of one: the window was reused and no second one
  // opened.
  expect(await story.windows()).toMatchObject([{ pageId: page.pageId }]);

  await story.callService(MANAGER, 'restore', 'CORV_LC_LOL', false);
  expect(await (await mainWindow(story, 'CORV_LC_LOL', '/lol')).text('#window-token')).toBe('lc-lol-token');
  expect(await story.windows()).toHaveLength(2);

  await story.quit();
  await story.start();
  // The companion window was restored last, yet the main window comes back with TFT, the last game
  // that it showed.
  const returned = await mainWindow(story, 'CORV_WEB_TFT', '/tft');
  expect((await returned.state())?.bounds).toEqual(ON_SECOND_DISPLAY);
});

test('the about window tells the version, copies it and packs the logs', async () => {
  const story = await beginStory({ ...ROOMY_DISPLAYS, version: '3.2.1' });
  await story.start();
  await (await mainWindow(story)).click('#about');
  const about = await story.window('ABOUT_WINDOW');
  await expect.poll(() => about.text('#description')).toBe('Version: 3.2.1');
  expect((await about.state())?.bounds).toMatchObject({ width: 360, height: 360 });
  // Exactly one font, and loaded. A missing font file would give another status and the text would
  // be drawn in a fallback.
  expect(
    await about.evaluate(`document.fonts.ready.then((fonts) => [...fonts].map(({ status }) => status))`),
  ).toEqual(['loaded']);

  await about.click('#copy-version');
  await expect.poll(() => story.user('clipboard.read')).toBe('3.2.1');
  await photograph(story, about, 'about');
  await about.click('#create-logs');
  await expect.poll(() => about.text('#notice')).toBe('Creating archive ... Done');
  expect(readdirSync(join(story.userData, 'logs')).filter((name) => name.endsWith('-logs.zip'))).toHaveLength(
    1,
  );

  await about.click('#close');
  await expect.poll(() => about.state()).toBeUndefined();
});

// Left out on Windows, which has no mkfifo.
test.skipIf(process.platform === 'win32')(
  'a kill in the middle of a write loses nothing written before',
  async () => {
    const story = await beginStory();
    const app = await story.start();
    const file = join(story.userData, 'app_settings');
    const temporary = `${file}.tmp`;
    await story.callService(SETTINGS, 'set', 'language', 'de_de');
    // Both conditions are needed: the value must be in the file, and no temporary file may be
    // left, or mkfifo would find its name taken.
    await until(
      'the first write',
      () => readFileSync(file, 'utf8').includes('de_de') && !existsSync(temporary),
    );

    // A pipe that is not read to its end holds the next write half way.
    execFileSync('mkfifo', [temporary]);
    // A million characters are far more than a pipe holds, so the writer is stuck until someone
    // reads on.
    await story.callService(SETTINGS, 'set', 'ballast', 'x'.repeat(1_000_000));
    await using pipe = await open(temporary);
    // Takes up to 1000 bytes, which frees the writer only for a moment. The kill then strikes in
    // the middle of the write.
    const { buffer: beginning } = await pipe.read(Buffer.alloc(1000));
    process.kill(app.pid, 'SIGKILL');
    await app.exited;
    // The pipe gives way to a plain file with the same beginning, which is what a kill during an
    // ordinary write would leave on disk.
    await rm(temporary);
    await writeFile(temporary, beginning);

    await story.start();
    expect(await (await mainWindow(story)).text('#language')).toBe('de_de');
    // The cut-off write must be dropped as a whole, while the language written before it stays.
    expect(await story.callService(SETTINGS, 'has', 'ballast')).toBe(false);
  },
);
