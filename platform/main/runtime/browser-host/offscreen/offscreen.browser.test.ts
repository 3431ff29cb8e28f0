/*
 * Tests offscreen windows from the outside, by their PNG frames, their answers to the pointer,
 * their processes and what the debugging protocol reports. `startWatching` serves the HTML as
 * `/page`, opens a window of 300 by 150 on it and waits for the view to catch up, so that `pixel`
 * has a frame to read. Tests that need a real screen pass the environment from `startScreen`, and
 * the others take the host from `shareHost`. Process ids are followed through `/proc`, which ties
 * those tests to Linux.
 */
import { existsSync, readFileSync } from 'node:fs';
import type { Protocol } from 'devtools-protocol';
import { expect, test, vi } from 'vitest';
import { decodePng } from '../../../overlay/png';
import type { OffscreenWindow } from '../../offscreen.types';
import { sendDebugCommand } from '../../send-debug-command';
import { next, shareHost, startHost } from '../testing/host.fixture';
import { startScreen } from '../testing/screen.fixture';

/**
 * An upper limit for slow machines. A poll ends as soon as its condition holds, so a quick run
 * loses nothing.
 */
const PATIENTLY = { timeout: 120_000 };
/**
 * Covers pixels 0 to 39 both ways, so 39 and 40 lie on either side of its edge. A box inside a box
 * is fixed too and covers the same square.
 */
const box = (style: string, content = '') =>
  `<div style="position: fixed; top: 0; left: 0; width: 40px; height: 40px; ${style}">${content}</div>`;

async function startWatching(html: string, env?: NodeJS.ProcessEnv) {
  const host = await (env ? startHost({ env }) : shareHost());
  host.site.routes['/page'] = html;
  const open = async () => {
    const window = host.createOffscreen({ size: { width: 300, height: 150 } });
    const frames: Uint8Array[] = [];
    // Listens before the load and before watching starts, so that the first frame is collected as
    // well.
    window.view.on('frame', (png) => frames.push(png));
    await window.page.load(`${host.site.origin}/page`);
    window.view.setWatched(true);
    await window.view.catchUp();
    const pixel = (x: number, y: number) => {
      const { width, rgba } = decodePng(frames.at(-1)!);
      // Four bytes for each pixel, row by row. In a frame 300 wide, pixel 39, 39 starts at (39 *
      // 300 + 39) * 4 = 46956.
      return [...rgba.subarray((y * width + x) * 4, (y * width + x + 1) * 4)];
    };
    return { window, page: window.page, view: window.view, frames, pixel };
  };
  return { host, open, ...(await open()) };
}

/**
 * Climbs from the page's process to its ancestors. Chromium starts its helper processes with
 * `--type=`, so the first one without it is the browser itself. There can be more than one step,
 * as a renderer's parent may be a helper too.
 */
async function browserPidOf({ page }: OffscreenWindow): Promise<number> {
  for (let pid = (await page.processId())!; ;) {
    if (!readFileSync(`/proc/${pid}/cmdline`, 'utf8').includes('--type=')) return pid;
    pid = Number(/^PPid:\s*(\d+)/m.exec(readFileSync(`/proc/${pid}/status`, 'utf8'))![1]);
  }
}

test('frames keep alpha, premultiplied, and have the size of the window at any zoom', async () => {
  const { window, page, view, frames, pixel } = await startWatching(box('background: #ff000080'));
  // Alpha 0x80 is 128, and red premultiplied by it is 255 * 128 / 255 = 128. Without
  // premultiplying, red would be 255.
  expect([pixel(39, 39), pixel(40, 40)[3]]).toEqual([[128, 0, 0, 128], 0]);

  window.setBounds({ width: 450, height: 301 });
  page.setZoomFactor(1.5);
  await view.catchUp();
  expect(decodePng(frames.at(-1)!)).toMatchObject({ width: 450, height: 301 });
  // At zoom 1.5 the box is 40 * 1.5 = 60 pixels wide, so 59 is its last pixel, while the frame
  // keeps the size of the window.
  expect([pixel(59, 59)[3], pixel(60, 60)[3]]).toEqual([128, 0]);
  // Hover takes window pixels: 58 / 1.5 is about 38.7 and inside the box, 62 / 1.5 is about 41.3
  // and outside.
  expect([await view.hover({ x: 58, y: 58 }), await view.hover({ x: 62, y: 62 })]).toEqual([true, false]);
});

test('a burst of changes gives few frames and ends with its last state; a still page gives none', async () => {
  const { page, view, frames, pixel } = await startWatching(box(''));
  const startedAt = performance.now();
  // Waits for an animation frame before each change, so the 90 changes are spread out and not
  // merged into one paint.
  await page.evaluate(`(async () => {
    for (let red = 1; red <= 90; red++) {
      await new Promise(requestAnimationFrame);
      document.querySelector('div').style.background = 'rgb(' + red + ' 0 0)';
    }
  })()`);
  await expect.poll(() => pixel(0, 0), PATIENTLY).toEqual([90, 0, 0, 255]);
  // However slow the machine: at most a frame, and one that was on its way, for each pause.
  expect(frames.length).toBeLessThan(4 + (performance.now() - startedAt) / 100);

  // The point lies off the box. A frame with the same data as the last is not passed on by
  // `Screencast`, so catching up must leave the count as it is.
  const count = frames.length;
  await view.hover({ x: 100, y: 100 });
  await view.catchUp();
  expect(frames).toHaveLength(count);
});

test('the pointer is taken by what is drawn or made to be used, unless that ignores it', async () => {
  const { page, view } = await startWatching('<!doctype html><body style="margin: 0">');
  // The pointer is at 10, 10: a border of 2px does not reach it, one of 12px lies under it.
  // `pointer-events: none` is inherited by what is inside, until an inner box sets `auto` again.
  const cases: [html: string, isTaken: boolean][] = [
    ['', false],
    [box(''), false],
    [box('background: red'), true],
    [box('', 'text'), true],
    [box('border: 2px solid'), false],
    [box('border: 12px solid'), true],
    [box('cursor: grab'), true],
    [box('background: red', box('')), true],
    [box('background: red; pointer-events: none'), false],
    [box('', box('background: red; pointer-events: none', 'text')), false],
    [box('background: red; pointer-events: none', box('pointer-events: auto', '<button>ok</button>')), true],
  ];
  for (const [html, isTaken] of cases) {
    await page.evaluate(`document.body.innerHTML = ${JSON.stringify(html)}`);
    expect(await view.hover({ x: 10, y: 10 }), html).toBe(isTaken);
  }
});

test('each of two pages gets its frames and its input', async () => {
  const list = box('overflow: auto; background: red', '<p style="height: 900px">');
  const { open, ...first } = await startWatching(
    `${list}<script>onclick = () => (window.clicked = true)</script>`,
  );
  // Goes back to the first page after the second, to show that opening another has not taken its
  // frames or input away. The reset below is needed because that page was already clicked and
  // scrolled.
  for (const { page, view, pixel } of [first, await open(), first]) {
    await page.evaluate(`window.clicked = false, document.querySelector('div').scrollTop = 0`);
    for (const type of ['down', 'up'] as const) await view.input({ type, button: 'left', x: 5, y: 5 });
    await view.input({ type: 'wheel', deltaY: 100, x: 5, y: 5 });
    await expect
      .poll(() => page.evaluate(`[clicked, document.querySelector('div').scrollTop]`), PATIENTLY)
      .toEqual([true, 100]);
    await page.evaluate(`document.querySelector('div').style.background = 'blue'`);
    await expect.poll(() => pixel(5, 5), PATIENTLY).toEqual([0, 0, 255, 255]);
  }
});

test('a page is not live while it or its browser hangs, and is again afterwards', async () => {
  const { window, page, view } = await startWatching(box('background: red'));
  // Stopping the page's process and stopping the browser's are tried in turn. SIGSTOP freezes a
  // process without ending it, so the silence is the sole sign, and SIGCONT lets it answer again.
  const pids = [(await page.processId())!, await browserPidOf(window)];
  for (const pid of pids) {
    process.kill(pid, 'SIGSTOP');
    await expect.poll(() => [view.isLive, view.isAnswering], PATIENTLY).toEqual([false, false]);
    process.kill(pid, 'SIGCONT');
    await expect.poll(() => view.isLive, PATIENTLY).toBe(true);
  }
});

test('its browser comes back from any number of deaths, and ends with the last window', async () => {
  const { host, window, page, view, pixel } = await startWatching(box('background: red'));
  const desktop = await host.open();
  for (let deaths = 0; deaths < 4; deaths++) {
    // Looked up anew in each round, since the restarted browser is another process.
    process.kill(await browserPidOf(window), 'SIGKILL');
    await next(page, 'process-gone');
    expect(view.isLive).toBe(false);
    page.reload();
    await view.catchUp();
    // The corner shows that the page is drawn again, and the alpha of 0 beside the box that the
    // new browser was given the transparent ground too.
    expect([pixel(0, 0), pixel(50, 50)[3]]).toEqual([[255, 0, 0, 255], 0]);
  }
  // If the deaths had made the host exit, `exited` could win the race. The greeting also shows
  // that the first browser still answers.
  expect(await Promise.race([host.exited, desktop.page.evaluate('host.greeting')])).toBe('welcome');

  // Collected before the close, because afterwards the page can no longer be asked.
  const pids = [await page.processId(), await browserPidOf(window)];
  expect((await host.app.processMetrics()).map(({ pid }) => pid)).toEqual(expect.arrayContaining(pids));
  window.close();
  await expect.poll(() => existsSync(`/proc/${pids[1]}`), PATIENTLY).toBe(false);
});

test('it has the cookies that the windows have when it loads, and none that they have lost', async () => {
  const { host, page } = await startWatching('');
  // Lets a window of the first browser receive the cookie, then loads the offscreen page and reads
  // what it sent. `findLast` skips the earlier requests for `/page`, such as the one by
  // `startWatching`.
  const sentAfter = async (cookie: string) => {
    host.site.routes['/set'] = (response) => response.setHeader('set-cookie', cookie).end();
    await host.open('/set');
    await page.load(`${host.site.origin}/page`);
    return host.site.requests.findLast(({ url }) => url === '/page')?.headers.cookie;
  };
  expect(await sentAfter('session=1; HttpOnly; SameSite=Lax')).toBe('session=1');
  // `Max-Age=0` deletes the cookie in the first browser, so the copy has to remove cookies as well
  // as add them.
  expect(await sentAfter('session=; Max-Age=0')).toBeUndefined();
});

test('its page has the bridge, the User-Agent and `app://`', async () => {
  const { host, page } = await startWatching('');
  // Echoes the address. The page comes from the site's origin, so without the header the fetch
  // would be refused as cross-origin.
  host.web.handleAppScheme(
    ({ url }) => new Response(url, { headers: { 'access-control-allow-origin': '*' } }),
  );
  expect(await page.evaluate(`fetch('app://lol/clip').then((answer) => answer.text())`)).toBe(
    'app://lol/clip',
  );
  expect(await page.evaluate('host.greeting')).toBe('welcome');
  expect(host.site.requests[0]?.headers['user-agent']).toMatch(/ test-agent$/);
});

test('its developer tools open on the screen and reach the page', async () => {
  const { host, page, view, pixel } = await startWatching(box('background: red'), await startScreen());
  const desktop = await host.open();
  // The tools open in the first browser, so their target is looked for through a page of that one.
  const askFirstBrowser = <Result>(method: string, params: object) =>
    sendDebugCommand(desktop.page, method, params) as Promise<Result>;
  page.openDevTools();
  // They learn the address for their title from the page.
  const { targetId } = await vi.waitUntil(async () => {
    const { targetInfos } = await askFirstBrowser<Protocol.Target.GetTargetsResponse>(
      'Target.getTargets',
      {},
    );
    return targetInfos.find(({ url, title }) => url.startsWith('devtools:') && title.includes('/page'));
  }, PATIENTLY);
  expect(page.isDevToolsOpen()).toBe(true);

  // Ends the tools as closing their window would. The pixels below then check that the ground is
  // transparent again up to the last corner, 299, 149.
  await askFirstBrowser('Target.closeTarget', { targetId });
  await expect.poll(() => page.isDevToolsOpen(), PATIENTLY).toBe(false);
  await view.catchUp();
  expect([pixel(0, 0)[3], pixel(299, 149)[3]]).toEqual([255, 0]);
});

test('of the developer tools that open at once none hides another', async () => {
  const { host, page } = await startWatching('', await startScreen());
  const desktop = await host.open();
  const ask = (method: string, params = {}) => sendDebugCommand(desktop.page, method, params);
  // One page of either browser, with no wait in between, so that both tools are being placed at
  // the same time.
  for (const each of [desktop.page, page]) each.openDevTools();
  const countPlaces = async () => {
    const { targetInfos } = (await ask('Target.getTargets')) as Protocol.Target.GetTargetsResponse;
    const tools = targetInfos.filter(({ url }) => url.startsWith('devtools:'));
    const windows = tools.map(({ targetId }) => ask('Browser.getWindowForTarget', { targetId }));
    // Counts distinct left edges, so two windows at the same one count once, and a window without
    // a positive edge is left out. A result of 2 means both are placed and apart.
    const found = (await Promise.all(windows)) as Protocol.Browser.GetWindowForTargetResponse[];
    // Those that are not placed yet lie far away.
    return new Set(found.flatMap(({ bounds: { left = 0 } }) => (left > 0 ? left : []))).size;
  };
  await expect.poll(countPlaces, PATIENTLY).toBe(2);
});

test('a page has the User-Agent of the windows on the screen', async () => {
  const { host, page } = await startWatching('', await startScreen());
  const [own, desktop] = [page, (await host.open()).page].map((each) => each.evaluate('navigator.userAgent'));
  expect(await own).toBe(await desktop);
});
