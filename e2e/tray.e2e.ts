/*
 * Takes the app through a life in the tray: started by a game without a window, opened by a click,
 * closed again and finally ended from the tray's menu. What the user would see is asked through
 * `story.user`, and what the app did is read from its logs.
 */
import { readZip } from '@corvantile/common/services/logs-service/read-zip.fixture';
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';

test('started for a game, the app waits in the tray, and lives on there when its window is closed', async () => {
  const story = await beginStory();
  const app = await story.start('--ow-game-launch');
  expect(await story.windows()).toEqual([]);

  await story.user('tray.click');
  const page = await story.window();
  await page.ready();
  // `void` drops what the subscription returns, and the listener leaves the seconds on `window`,
  // where a later `evaluate` can find them.
  await page.evaluate(
    `void __DESKTOP__BRIDGE__.eventBus.addRemoteEventListener('SYSTEM_IS_IDLE', (seconds) => (window.idle = seconds))`,
  );
  // The answer comes after the subscription has arrived.
  await page.evaluate('__DESKTOP__BRIDGE__.getIsWindowMaximized()');
  // The idle time is set before the clock jumps a minute, so the value is there when the app next
  // looks; the page must get the same 1800.
  await story.user('desktop.setIdleSeconds', 1800);
  await story.jump(60_000);
  await expect.poll(() => page.evaluate('window.idle')).toBe(1800);

  await story.user('user.closeWindow', page.pageId);
  await expect.poll(() => story.log('common')).toContain('All windows was closed!');
  await story.user('tray.choose', 'Check for Updates...');
  expect(await story.user('notifications.list')).toEqual([{ body: 'Update not available', silent: false }]);

  // No window is open by now, so both this choice and the one before it show that the tray still
  // works alone.
  await story.user('tray.choose', 'Create logs');
  const [archive = ''] = await story.user('desktop.shownFiles');
  const files = readZip(archive);
  expect([...files.keys()]).toEqual(expect.arrayContaining(['bootstrap.log', 'game-events.db']));
  expect(String(files.get('common.log'))).toContain('App started');

  // The app may be gone before its answer is out.
  await story.user('tray.choose', 'Exit').catch(() => {});
  expect(await app.exited).toBe(0);
});
