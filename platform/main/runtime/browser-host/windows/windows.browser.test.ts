/*
 * Tests windows, displays and the browser's life through the whole host, comparing the app's
 * answers with what the page sees of its own place. Some tests share a host, while those that need
 * played input, a scripted Windows system or a browser to kill start their own. Bounds are known
 * to the app at once but reach the browser later, so the browser's side is polled. Where an event
 * is awaited, the listener is set before the act that causes it.
 */
import { readdirSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { hwndFromNativeWindowHandle } from '../../../system/native/window-handle';
import { ScriptedSystem } from '../../../system/scripted/scripted-system';
import type { Page } from '../../page.types';
import { next, record, shareHost, startHost } from '../testing/host.fixture';

/** Where the browser itself has the window. */
const realPlace = (page: Page) =>
  page.evaluate('[screenX, screenY, innerWidth, innerHeight, devicePixelRatio]');

test('the displays are known at the start, and their changes are told', async () => {
  const { displays, play } = await startHost({ isPlayed: true });
  const changes = record(displays, 'added', 'removed');
  expect(displays.all()).toMatchObject([
    { bounds: { x: 0, y: 0, width: 1600, height: 900 }, scaleFactor: 1 },
    {
      bounds: { x: 1600, y: 0, width: 1280, height: 720 },
      scaleFactor: 1.5,
      nativeOrigin: { x: 1600, y: 0 },
    },
  ]);

  // The new display lies left of the first and covers x from -800 up to 0, so the point at -5
  // belongs to it.
  const id = await play('displays.plugIn', { x: -800, y: 0, width: 800, height: 600 });
  expect(displays.nearestTo({ x: -5, y: 5 }).id).toBe(id);
  await play('displays.unplug', id);

  expect(changes).toEqual(['added', 'removed']);
});

test('a window opens and moves where it is told, on displays of either scale', async () => {
  const { open } = await shareHost();
  // An x of 1700 is past 1600, where the second display begins, hence the pixel ratio of 1.5
  // below.
  const { window, page } = await open('/page', { position: { x: 1700, y: 60 } });
  const byUser = record(window, 'will-move', 'will-resize');
  await expect.poll(() => realPlace(page)).toEqual([1700, 60, 600, 400, 1.5]);

  window.setBounds({ x: 100, y: 80, width: 500 });
  // Answered at once from what the app asked for, with the height kept at 400, before the browser
  // has moved anything.
  expect(window.getBounds()).toEqual({ x: 100, y: 80, width: 500, height: 400 });
  await expect.poll(() => realPlace(page)).toEqual([100, 80, 500, 400, 1]);

  window.setBounds({ x: 2000, y: 100 });
  await expect.poll(() => realPlace(page)).toEqual([2000, 100, 500, 400, 1.5]);
  expect([window.getBounds(), byUser]).toEqual([{ x: 2000, y: 100, width: 500, height: 400 }, []]);
});

test('maximising and minimising keep the normal bounds', async () => {
  const { open } = await shareHost();
  const { window, page } = await open('/page', { position: { x: 10, y: 20 } });
  const events = record(window, 'maximize', 'unmaximize', 'restore');

  window.maximize();
  // The whole of the first display, on which the window stands.
  await expect.poll(() => realPlace(page)).toEqual([0, 0, 1600, 900, 1]);
  window.minimize();
  await expect.poll(() => page.evaluate('document.hidden')).toBe(true);
  expect([window.isVisible(), window.isMinimized()]).toEqual([false, true]);
  // Brings the window back maximised, as it was before. The browser gets there only by way of the
  // normal state, and that step must not show as an event.
  window.show();
  await expect.poll(() => page.evaluate('document.hidden')).toBe(false);
  expect([window.isMaximized(), window.getNormalBounds()]).toEqual([
    true,
    { x: 10, y: 20, width: 600, height: 400 },
  ]);
  window.unmaximize();

  await expect.poll(() => realPlace(page)).toEqual([10, 20, 600, 400, 1]);
  // One unmaximize, from the call above, and none from the way back out of the minimised state.
  expect(events).toEqual(['maximize', 'restore', 'unmaximize']);
});

test("the user's drag is told as such, within the window's limits, and so is the user's close", async () => {
  const { app, open, play } = await startHost({ isPlayed: true });
  const { window, page } = await open('/page', { minSize: { width: 300, height: 300 } });
  const events = record(window, 'will-move', 'move', 'will-resize', 'resize', 'close', 'closed');

  await play('user.dragWindow', page.id, { x: 1800, y: 50 });
  // The width of 200 is below the minimum of 300, so the window ends up 300 wide, while the height
  // of 400 is within the limit.
  await play('user.dragWindow', page.id, { width: 200 });
  await expect.poll(() => realPlace(page)).toEqual([1800, 50, 300, 400, 1.5]);
  await Promise.all([next(app, 'window-all-closed'), play('user.closeWindow', page.id)]);

  expect(events).toEqual(['will-move', 'move', 'will-resize', 'resize', 'close', 'closed']);
  // Once closed, the window object refuses further calls.
  expect(() => window.show()).toThrow('Object has been destroyed');
});

test('on Windows the handle is that of the window with the title that the blank page was given', async () => {
  const system = new ScriptedSystem('win32');
  const titles = new Map<string, number>();
  // A title takes a moment to reach its window.
  system.native.findWindowByTitleExact = (title) => {
    // The clock for a title starts when it is first asked for.
    const givenAt = titles.get(title) ?? performance.now();
    titles.set(title, givenAt);
    // Zero means not found, so the search goes on every 20 ms until more than 225 ms have passed.
    // Handles count up in the order of the titles: 0x10000 for the first, 0x10001 for the second.
    return performance.now() - givenAt > 225 ? 0x10000 + [...titles.keys()].indexOf(title) : 0;
  };
  const { open } = await startHost({ system });

  // The second window starts to open only when the first is done, which settles which title comes
  // first.
  const windows = [(await open()).window, (await open()).window];

  expect(windows.map((window) => hwndFromNativeWindowHandle(window.getNativeHandle()))).toEqual([
    0x10000, 0x10001,
  ]);
});

test("on Windows the taskbar shows and starts the app, and a window opens though it won't hear of it", async () => {
  const system = new ScriptedSystem('win32');
  system.native.findWindowByTitleExact = () => 77;
  // The refusal comes as a rejected promise, and open() below has to succeed all the same.
  const tell = vi.spyOn(system.native, 'setTaskbarIdentity').mockRejectedValue(new Error('no taskbar'));
  const { app, open } = await startHost({ system, appUserModelId: 'the.app' });

  await open('/page', { icon: 'app.ico' });

  const command = `"${app.paths.executable}" "bootstrap.js"`;
  expect(tell.mock.calls).toEqual([[77, { appId: 'the.app', name: 'Corvantile', command, icon: 'app.ico' }]]);
});

test('a window destroyed before it has opened leaves the next one unharmed', async () => {
  const { site, create, open } = await shareHost();
  const early = create();
  const load = early.page.load(site.origin);
  // Destroyed in the same turn in which it was created and told to load, so the load has to be
  // aborted rather than left hanging.
  early.destroy();

  await expect(load).rejects.toThrow('ERR_ABORTED');
  expect(await (await open()).page.evaluate('host.greeting')).toBe('welcome');
});

test('a browser that dies is a crash of its pages, which a reload brings back; the third death ends the app', async () => {
  const { app, open, exited } = await startHost();
  const { window, page } = await open('/page', { position: { x: 30, y: 40 } });
  const killBrowser = async () => {
    // The first entry is skipped and the second is the browser. The list is read anew for each
    // kill, because a reload brings a browser with another process id.
    const [, browser] = await app.processMetrics();
    process.kill(browser!.pid, 'SIGKILL');
  };

  // Runs for deaths one and two, after which a reload still helps; the third comes after the loop.
  for (let death = 1; death < 3; death++) {
    const [gone, child] = await Promise.all([
      next(page, 'process-gone'),
      next(app, 'child-process-gone'),
      killBrowser(),
    ]);
    expect([...gone, ...child]).toMatchObject([{ reason: 'crashed' }, { type: 'Browser' }]);
    page.reload();
    await next(page, 'load-finished');
    expect(await page.evaluate('host.greeting')).toBe('welcome');
    // The new browser gets the window at its old place, though nobody asked for that again.
    await expect.poll(() => realPlace(page)).toEqual([30, 40, 600, 400, 1]);
    expect(window.isVisible()).toBe(true);
  }
  await killBrowser();

  expect(await exited).toBe(1);
  // Exactly one dump is left, although the browser was killed three times.
  expect(readdirSync(app.paths.crashDumps)).toEqual([expect.stringMatching(/\.dmp$/)]);
});

test('a browser that freezes is replaced like one that died', async () => {
  const { app, open } = await startHost();
  const { page } = await open();
  const [, browser] = await app.processMetrics();

  // A stopped process still exists and keeps its connections but answers nothing, so its state
  // can't be told from an exit.
  process.kill(browser!.pid, 'SIGSTOP');
  expect(await next(page, 'process-gone')).toMatchObject([{ reason: 'crashed' }]);
  page.reload();
  await next(page, 'load-finished');

  expect(await page.evaluate('host.greeting')).toBe('welcome');
  // Signal 0 only asks whether the process exists. ESRCH shows that the frozen browser was ended
  // and not just abandoned.
  expect(() => process.kill(browser!.pid, 0)).toThrow('ESRCH');
});
