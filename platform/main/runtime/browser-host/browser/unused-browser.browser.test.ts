import { describe, expect, test } from 'vitest';
import { createSystem } from '../../../system/create-system';
import { ScriptedNativeCalls } from '../../../system/scripted/scripted-native-calls';
import type { App } from '../../app.types';
import { realTime } from '../real-time';
import { next, record, startHost } from '../testing/host.fixture';
import { startScreen } from '../testing/screen.fixture';

const hasBrowser = async (app: App) => (await app.processMetrics()).length > 1;

/** It is ended a minute after it was last needed. */
async function leaveUnused(app: App): Promise<void> {
  realTime.hurry(60_000);
  await expect.poll(() => hasBrowser(app)).toBe(false);
}

test('a browser that nobody needs ends, and an overlay has the next one for its cookies and displays', async () => {
  const { app, site, open, createOffscreen, displays, play } = await startHost({ isPlayed: true });
  const deaths = record(app, 'child-process-gone');
  const { window, page } = await open();
  await page.evaluate(`document.cookie = 'theme=dark; max-age=9999'`);
  window.close();
  await leaveUnused(app);

  const overlay = createOffscreen();
  await overlay.page.load(site.origin);
  expect(await overlay.page.evaluate('document.cookie')).toBe('theme=dark');
  await play('displays.plugIn', { x: -800, y: 0, width: 800, height: 600 });
  realTime.hurry(60_000);
  realTime.hurry(3000);
  expect([await hasBrowser(app), displays.all().length]).toEqual([true, 3]);

  overlay.close();
  await leaveUnused(app);
  await open();
  expect([displays.all().length, deaths]).toEqual([2, []]);
});

test('on Windows a browser is started to tell of a display that has come', async () => {
  const native = new ScriptedNativeCalls();
  const { app } = await startHost({ system: { ...createSystem(), native } });
  await leaveUnused(app);
  const area = { left: 0, top: 0, right: 1600, bottom: 900 };
  native.monitors = [{ rcMonitor: area, rcWork: area, dwFlags: 1, szDevice: 'new' }];
  realTime.jump(3000);
  await expect.poll(() => hasBrowser(app)).toBe(true);
});

describe.runIf(process.platform === 'linux')('on a screen', () => {
  test('a browser that has begun to restart itself opens windows again, at the latest at the second click', async () => {
    const { app, create, open } = await startHost({ env: await startScreen() });
    const beginRestart = async () => {
      const { page } = create();
      // The host never hears that such a page has loaded.
      page.load('chrome://flags').catch(() => {});
      await expect.poll(() => page.evaluate('typeof chrome?.send')).toBe('function');
      const closed = next(app, 'window-all-closed');
      page.evaluate(`chrome.send('restartBrowser')`).catch(() => {});
      await closed;
    };

    await beginRestart();
    await leaveUnused(app);
    (await open()).window.close();

    await beginRestart();
    const both = await Promise.allSettled([open(), open()]);
    expect(both.map(({ status }) => status)).toEqual(['rejected', 'rejected']);
    expect(await (await open()).page.evaluate('host.greeting')).toBe('welcome');
    // Half a minute is the host's own wait, beside five starts of a browser.
  }, 300_000);
});
