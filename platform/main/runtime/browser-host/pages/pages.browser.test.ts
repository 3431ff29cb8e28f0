/*
 * Drives pages in a browser against a server whose answers each test sets in `site.routes`, and
 * checks what the host tells of them. `next` promises one event and `record` gathers them in a
 * growing list. Where an event could come before the act returns, the test listens first and
 * awaits afterwards. What the browser reports in its own time, with no promise to await, is
 * polled.
 */
import type { ServerResponse } from 'node:http';
import { describe, expect, test } from 'vitest';
import { ERR_ABORTED } from '../../page.types';
import { next, record, shareHost } from '../testing/host.fixture';

/**
 * The timer lets the call that starts this return before the page hangs. The message leaves before
 * the loop, so a test knows when the hang begins, and the names `timer` and `spin` are looked for
 * in the stack.
 */
const HANG =
  'function spin() { for (;;); } void setTimeout(function timer() { host.send("hanging"); spin() })';

const answer = (status: number) => (response: ServerResponse) =>
  response.writeHead(status).end(`<p>${status}</p>`);

describe('loads', () => {
  test('tell their steps, follow redirects and leave no way back to the blank page', async () => {
    const { site, create } = await shareHost();
    site.routes['/old'] = (response) => response.writeHead(302, { location: '/new' }).end();
    const { page } = create();
    const steps = record(page, 'will-navigate', 'navigated', 'dom-ready', 'load-finished', 'load-failed');
    // A new page already has a blank document, but that one is not told, so the address stays
    // empty.
    expect(page.getUrl()).toBe('');

    await page.load(`${site.origin}/old`);
    // There is no `will-navigate`, since the host began this itself, and the redirect adds no
    // second `navigated`: only `/new` is ever committed.
    expect(steps).toEqual(['navigated', 'dom-ready', 'load-finished']);
    // The history is reset by a command that goes out at `dom-ready` and that `load` doesn't wait
    // for.
    await expect.poll(() => page.evaluate('history.length')).toBe(1);

    // The page is at `/new` already, so this only moves within the document. No load event
    // follows, and the promise must resolve all the same.
    await page.load(`${site.origin}/new#part`);
    await page.evaluate(`history.pushState(null, '', '/inner')`);
    await expect.poll(() => page.getUrl()).toBe(`${site.origin}/inner`);
  });

  // The first server cuts the connection, so there is no status to tell. The second does answer,
  // and its 503 is told both as a status and as the general failure -2.
  test.each([
    [-101, 'ERR_CONNECTION_RESET', (response: ServerResponse) => response.socket?.resetAndDestroy(), []],
    [-2, 'ERR_FAILED', answer(503), [503]],
  ])(
    'that fail with %i are told once, whoever began them, and a listener can load something else',
    async (code, desc, fail, statuses) => {
      const { site, open } = await shareHost();
      site.routes['/broken'] = fail;
      site.routes['/offline'] = answer(404);
      const { page } = await open();
      const failures: unknown[] = [];
      const answered: number[] = [];
      page.on('error-status', (status) => answered.push(status));
      // This loads from within the event, so the failed load must be cleared away before listeners
      // hear of it. The 404 of `/offline` counts as an arrival; were it a failure, this listener
      // would call itself forever.
      page.on('load-failed', (failure) => {
        failures.push(failure);
        void page.load(`${site.origin}/offline`);
      });
      const failure = {
        code,
        desc,
        url: `${site.origin}/broken?token=1`,
        isMainFrame: true,
        status: statuses[0],
      };

      let recovered = next(page, 'load-finished');
      // The message leaves out `?token=1`, while the failure that listeners get keeps the whole
      // address.
      await expect(page.load(failure.url)).rejects.toThrow(
        `${desc} (${code}) loading '${site.origin}/broken'`,
      );
      await recovered;
      recovered = next(page, 'load-finished');
      await page.evaluate(`location.href = '${failure.url}'`);
      await recovered;

      expect(failures).toEqual([failure, failure]);
      expect(answered).toEqual([...statuses, 404, ...statuses, 404]);
      expect(page.getUrl()).toBe(`${site.origin}/offline`);
    },
  );

  test('that a service worker answers fail when it hands on an error of the server, and only then', async () => {
    const { site, create, open } = await shareHost();
    // The worker makes up the answer to `/stored` itself and hands everything else on to the
    // server, errors included.
    site.routes['/worker.js'] = (response) =>
      response.setHeader('content-type', 'text/javascript').end(`onfetch = (event) => event.respondWith(
        event.request.url.endsWith('/stored') ? new Response('stored') : fetch(event.request))`);
    const { page } = await open();
    await page.evaluate(`navigator.serviceWorker.register('/worker.js')
      .then(() => navigator.serviceWorker.ready).then(() => {})`);
    // Changed only now, because the page had to arrive whole once to register the worker.
    site.routes['/page'] = answer(503);
    const url = `${site.origin}/page`;

    const other = create().page;
    // The three ways to begin are a reload by the host, a navigation by the page itself and the
    // first load of another page, whose promise must reject as well. The timer lets `evaluate`
    // return before its document goes.
    for (const [failing, begin] of [
      [page, () => page.reload()],
      [page, () => page.evaluate(`void setTimeout(() => (location.href = '/page'))`)],
      [other, () => expect(other.load(url)).rejects.toThrow('ERR_FAILED')],
    ] as const) {
      const failed = next(failing, 'load-failed');
      await begin();
      expect(await failed).toEqual([expect.objectContaining({ url, status: 503 })]);
      await failing.load(`${site.origin}/stored`);
      expect(await failing.evaluate('document.body.textContent')).toBe('stored');
    }
    // The page stays, but may only stand in for the app's.
    site.routes['/page'] = answer(404);
    const whole = next(page, 'dom-ready');
    await page.load(url);
    // A 404 resolves the load, and `dom-ready` carries the status, by which a listener can tell
    // such a page from a good one.
    expect(await whole).toEqual([404]);
  });

  test.each(['at once', 'while the server stalls'])(
    'a load that is replaced %s counts as aborted',
    async (when) => {
      const { site, create } = await shareHost();
      // The route's handler is the promise's own `resolve`: it settles when the request arrives,
      // and the request never gets an answer.
      const requested = new Promise((resolve) => (site.routes['/stalls'] = resolve));
      const { page } = create();
      const guarded = record(page, 'will-navigate');
      // Caught here and turned into a value, because the rejection comes while the second load is
      // still being awaited.
      const first = page.load(`${site.origin}/stalls`).catch((error: unknown) => error);
      if (when !== 'at once') await requested;
      expect(page.getPendingUrl()).toBe(`${site.origin}/stalls`);
      const pendingOnArrival: unknown[] = [];
      page.on('navigated', () => pendingOnArrival.push(page.getPendingUrl()));

      await page.load(`${site.origin}/second`);

      expect(await first).toMatchObject({ code: ERR_ABORTED });
      expect([page.getUrl(), guarded]).toEqual([`${site.origin}/second`, []]);
      // One entry means that the stalled load never arrived. It is undefined because a load stops
      // pending once its document is there, before `navigated` is told.
      expect(pendingOnArrival).toEqual([undefined]);
    },
  );
});

describe('a page that wants to leave', () => {
  test('stays, and asks no server, when a listener prevents it', async () => {
    const { site, open } = await shareHost();
    const { page } = await open();
    page.on('will-navigate', (url, event) => url.includes('allowed') || event.preventDefault());
    // A global lives as long as its document, so finding it later proves that the page was never
    // replaced.
    await page.evaluate('stillHere = true');

    // The first is refused at its request, which names the address without `#top`, so the two must
    // be compared without the fragment. The second makes no request to the server at all.
    for (const url of [`${site.foreignOrigin}/forbidden#top`, 'mailto:someone@example.com']) {
      const [[asked]] = await Promise.all([
        next(page, 'will-navigate'),
        page.evaluate(`location.href = '${url}'`),
      ]);
      expect([asked, await page.evaluate('stillHere')]).toEqual([url, true]);
    }
    await Promise.all([next(page, 'load-finished'), page.evaluate(`location.href = '/allowed'`)]);

    expect(page.getUrl()).toBe(`${site.origin}/allowed`);
    expect(site.requests.map(({ url }) => url)).not.toContain('/forbidden');
  });

  test('is asked about again when the server sends it on', async () => {
    const { site, open } = await shareHost();
    site.routes['/out'] = (response) =>
      response.writeHead(302, { location: `${site.foreignOrigin}/in` }).end();
    const { page } = await open();
    const prevented = new Promise((resolve) => {
      // The listener is asked twice: about `/out`, which it lets pass, and then about the address
      // that the redirect names.
      page.on('will-navigate', (url, event) => {
        if (url.startsWith(site.origin)) return;
        event.preventDefault();
        resolve(url);
      });
    });

    await page.evaluate(`location.href = '/out'`);

    expect(await prevented).toBe(`${site.foreignOrigin}/in`);
    expect(await page.evaluate('location.href')).toBe(`${site.origin}/page`);
    expect(site.requests.map(({ url }) => url)).not.toContain('/in');
  });

  test('gets no new window, is not held up by one, and may still lead its own on', async () => {
    const { site, open, windows } = await shareHost();
    // `hasStopped` turns true if the page is told that it is offline, or if the frame reports the
    // same of itself by a message.
    site.routes['/page'] =
      `<script>hasStopped = false; onoffline = onmessage = () => (hasStopped = true)</script>
      <a href="/by-link" target="other"></a><form action="/by-form" target="other"></form>
      <iframe src="${site.foreignOrigin}/frame"></iframe>`;
    // The link covers the whole frame, so a click anywhere in it will hit. The request for
    // `/drawn` after two animation frames tells the test that there is something to click.
    site.routes['/frame'] = `<a href="/by-stranger" target="other" style="position: fixed; inset: 0"></a>
      <script>
        onoffline = () => parent.postMessage('offline', '*');
        requestAnimationFrame(() => requestAnimationFrame(() => fetch('/drawn')));
      </script>`;
    const { page } = await open();
    const asked: string[] = [];
    page.on('new-window', (url) => asked.push(new URL(url).pathname));
    await page.debugger.attach();
    // The gesture makes the script count as the user's act, so the browser's own rule against
    // unasked windows is not what stops them. The `, 0` in some expressions keeps a window from
    // being the result.
    const asUser = (expression: string) =>
      page.debugger.send('Runtime.evaluate', { expression, userGesture: true });

    await asUser(`opened = open('/by-script'), 0`);
    await asUser(`document.querySelector('a').click()`);
    await asUser(`document.forms[0].submit()`);
    await expect.poll(() => site.requests.map(({ url }) => url)).toContain('/drawn');
    // This point lies inside the frame, which starts near the top left corner and is 300 by 150
    // unless styled. Real input is needed, as the page can't reach into a foreign document to
    // click.
    const click = { x: 50, y: 50, button: 'left', clickCount: 1 };
    for (const type of ['mousePressed', 'mouseReleased'])
      await page.debugger.send('Input.dispatchMouseEvent', { type, ...click });
    await expect.poll(() => asked).toEqual(['/by-script', '/by-link', '/by-form', '/by-stranger']);
    await open('/own');

    expect(site.requests.filter(({ url }) => url?.startsWith('/by-'))).toEqual([]);
    // These are the two that the test opened itself, so the host can still open windows after
    // refusing the page's.
    expect(windows.all()).toHaveLength(2);
    expect(await page.evaluate('[opened, hasStopped]')).toEqual([null, false]);
    await asUser(`open('/next', '_self'), 0`);
    await expect.poll(() => page.getUrl()).toBe(`${site.origin}/next`);
  });
});

describe('the process of a page', () => {
  test.each([
    ['SIGKILL', 'killed'],
    // In a sandbox, which it lacks only for root, the browser doesn't learn of the signal.
    ['SIGABRT', process.getuid?.() === 0 ? 'crashed' : 'abnormal-exit'],
  ])('ended by %s is told as %s, and a reload brings the bridge back', async (signal, reason) => {
    const { open } = await shareHost();
    const [{ page }, other] = await Promise.all([open(), open()]);
    const pid = await page.processId();
    const unanswered = page.evaluate('new Promise(() => {})').catch(String);
    // Its answer shows that the page has taken in the command before it too, which is thus surely
    // pending when the process dies.
    await page.evaluate('0');

    process.kill(pid!, signal);
    expect(await next(page, 'process-gone')).toMatchObject([{ reason }]);
    expect(await unanswered).toContain('crashed');
    // A crashed page has no process until its next document arrives.
    expect(await page.processId()).toBeNull();
    page.reload();
    await next(page, 'load-finished');

    expect(await page.evaluate('host.greeting')).toBe('welcome');
    expect(await page.processId()).not.toBe(pid);
    expect(await other.page.evaluate('host.greeting')).toBe('welcome');
  });

  test('that hangs is reported, tells its stack and its id, and ends with its window', async () => {
    const { site, app, messages, open } = await shareHost();
    site.routes['/page'] =
      `<script>\nhost.on('ping', () => host.send('pong')); hang = () => { ${HANG} }</script>`;
    const { window, page } = await open();
    expect(await page.collectCallStack()).toBeNull();
    const reports = [next(page, 'unresponsive'), next(window, 'unresponsive')];
    await Promise.all([new Promise((resolve) => messages.on('hanging', resolve)), page.evaluate('hang()')]);

    const pongs = record(messages, 'pong');
    // The page can't take this in while it loops. Pausing it for the stack must not let the
    // message through, or a hung page would seem alive.
    messages.send([page], 'ping');
    const stacks = await Promise.all([page.collectCallStack(), page.collectCallStack()]);
    // Finding the process needs the page's help, so this works only if the loop is interrupted for
    // it.
    const pid = await page.processId();
    await Promise.all(reports);
    window.destroy();

    for (const stack of stacks) expect(stack).toMatch(/^ +at spin \(http:.*\/page:2:\d+\)\n +at timer /);
    expect(pid).toBeGreaterThan(0);
    expect(pongs, 'a pause is no sign of life').toEqual([]);
    // A hung page can't take part in its closing, so its process may go a while after `destroy`
    // returns.
    await expect
      .poll(async () => (await app.processMetrics()).map((metric) => metric.pid))
      .not.toContain(pid);
  }, 60_000);

  // With a `beforeunload` handler, the hung page would have to run code before it could be left.
  test.each(['', 'onbeforeunload = () => {};'])(
    'that hangs has no excuse in being loaded anew, unlike one whose server is silent (%j)',
    async (farewell) => {
      const { site, messages, open } = await shareHost();
      site.routes['/silent'] = () => {};
      const { page } = await open();
      const waiting = (await open()).page;
      void waiting.evaluate(`void (location.href = '/silent')`);
      await expect.poll(() => waiting.mayBeSilent()).toBe(true);

      // Not awaited, since the loop never ends; the rejection that comes with the page's end is
      // swallowed.
      page.evaluate(`${farewell} host.send('hanging'); for (;;);`).catch(() => {});
      await new Promise((resolve) => messages.on('hanging', resolve));
      page.reload();
      await expect.poll(() => page.isNavigating()).toBe(true);
      await expect.poll(() => page.mayBeSilent()).toBe(false);
      expect([page.isNavigating(), waiting.mayBeSilent()]).toEqual([true, true]);
    },
  );

  test('that was only busy loses no message to the look at its stack', async () => {
    const { site, messages, open } = await shareHost();
    site.routes['/page'] = `<script>host.on('ping', () => host.send('pong'))</script>`;
    const { page } = await open();
    // Three seconds are long enough to look at the stack, but the loop does end, after which the
    // waiting `ping` must be answered exactly once.
    const work = page.evaluate(
      `host.send('working'); for (const end = Date.now() + 3000; Date.now() < end; );`,
    );
    await new Promise((resolve) => messages.on('working', resolve));
    const pongs = record(messages, 'pong');

    messages.send([page], 'ping');
    expect(await page.collectCallStack()).not.toBeNull();
    await work;

    await expect.poll(() => pongs).toEqual(['pong']);
  });

  test('and those of its frames can be told apart and measured', async () => {
    const { site, app, create } = await shareHost();
    site.routes['/page'] =
      `<iframe name="own" src="/inner"></iframe><iframe name="ad" src="${site.foreignOrigin}/ad"></iframe>`;
    // The address is relative to the ad's own, so `/inner` here belongs to the foreign origin,
    // unlike the one in the frame `own`.
    site.routes['/ad'] = '<iframe name="nested" src="/inner"></iframe>';
    const { page } = create();
    const created = record(page, 'frame-created');
    await page.load(`${site.origin}/page`);

    const [main, own, ad, nested] = page.frames();
    const pids = await Promise.all(page.frames().map(({ id }) => page.processId(id)));
    const metric = (await app.processMetrics()).find(({ pid }) => pid === pids[0]);

    expect(created).toHaveLength(3);
    expect([own, ad, nested]).toMatchObject([
      { name: 'own', url: `${site.origin}/inner`, parentId: main!.id },
      { name: 'ad', url: `${site.foreignOrigin}/ad`, parentId: main!.id },
      { name: 'nested', url: `${site.foreignOrigin}/inner`, parentId: ad!.id },
    ]);
    // The browser keeps foreign sites in processes apart from the page's, while a frame of the
    // same origin shares the page's.
    expect(pids.map((pid) => pid === pids[0])).toEqual([true, true, false, false]);
    expect(metric!.privateKB).toBeGreaterThan(1000);
    expect(metric!.workingSetKB).toBeGreaterThan(metric!.privateKB);

    // Removing the outer frame must take the nested one out of the list too.
    await page.evaluate(`document.querySelector('[name=ad]').remove()`);
    await expect.poll(() => page.frames()).toEqual([main, own]);
  });
});

test('zoom scales the layout, follows the window and outlives a reload', async () => {
  const { open } = await shareHost();
  const { window, page } = await open();
  const layout = () => page.evaluate('[innerWidth, innerHeight, devicePixelRatio]');

  await page.evaluate('host.setZoomFactor(2)');
  // The window is 600 by 400, and a zoom of 2 halves what the page can lay out: 300 by 200, at two
  // pixels to the unit. At a width of 800 it becomes 400.
  await expect.poll(layout).toEqual([300, 200, 2]);
  window.setBounds({ width: 800 });
  page.reload();
  await next(page, 'load-finished');
  await expect.poll(layout).toEqual([400, 200, 2]);
  expect(page.getZoomFactor()).toBe(2);

  page.setZoomFactor(1);
  await expect.poll(layout).toEqual([800, 400, 1]);
});

test("inserted rules win over the page's own, under any policy", async () => {
  const { site, open } = await shareHost();
  site.routes['/own.css'] = (response) =>
    response.setHeader('content-type', 'text/css').end('body { opacity: 0.1 }');
  // The policy forbids inline styles but allows the page's own file. Both rules have the same
  // selector, so 0.5 can win only by where it comes from or by its order.
  site.routes['/page'] =
    `<meta http-equiv="content-security-policy" content="default-src 'self'"><link rel="stylesheet" href="/own.css">`;
  const { page } = await open();

  await page.insertCss('body { opacity: 0.5 }');

  expect(await page.evaluate('getComputedStyle(document.body).opacity')).toBe('0.5');
});

test("a debugger session ends its own work and none of the host's", async () => {
  const { open } = await shareHost();
  const { window, page } = await open();
  const detached = record(page.debugger, 'detached');

  await page.debugger.attach();
  // Left running on purpose, as ending it is up to `detach`.
  await page.debugger.send('HeapProfiler.startSampling');
  expect(await page.debugger.send('Memory.getDOMCounters')).toMatchObject({ nodes: expect.any(Number) });
  page.debugger.detach();
  await expect(page.debugger.send('Memory.getDOMCounters')).rejects.toThrow('not attached');
  // The host's session must be unharmed: the `debugger` statement may not leave the page halted,
  // and the synchronous call still needs its answer.
  expect(await page.evaluate(`debugger; host.sendSync('greeting')`)).toBe('welcome');

  await page.debugger.attach();
  window.destroy();
  // Checked without waiting after `destroy`, so the closing must have detached the session at
  // once. The first of the two events came from `detach`.
  expect([detached.length, page.debugger.isAttached()]).toEqual([2, false]);
});
