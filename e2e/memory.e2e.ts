/*
 * Makes a real page swell, crowd its document or stay healthy, and checks which reports about the
 * renderer reach the error collector and how much processor time the watching takes.
 * `startWatchedPage` loads a script into the page of a packaged app and hands out the tools that
 * the tests share. Its central one is `nextCheck`, which leaps ahead in the app's time if asked
 * and then waits until the monitor has read `dataLayer`. A test first brings the page into some
 * state, then lets a check pass, and then looks at the reports.
 */
import { HOUR, MINUTE } from '@corvantile/corv-shared/common/consts/time';
import type { ProcessMetric } from '@corvantile/platform/runtime/app.types';
import { html, Site } from '@corvantile/stand-ins/kit/site';
import { expect, onTestFinished, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { until } from './harness/until';

/** Every check reads `dataLayer` once, which lets the page tell when one comes. */
const LEAKY_SCRIPT = `
  var check = Promise.withResolvers();
  Object.defineProperty(window, 'dataLayer', { get: () => check.resolve() });
  const kept = [];
  const heapGB = () => performance.memory.usedJSHeapSize / 2 ** 30;
  async function growTo(gb) {
    while (heapGB() < gb) {
      for (let megabyte = 0; megabyte < 16; megabyte++) kept.push(new Array(2 ** 18).fill(1));
      await new Promise((resolve) => setTimeout(resolve, 20));
    }
  }
  function addFrame(properties) {
    const frame = document.body.appendChild(Object.assign(document.createElement('iframe'), properties));
    return new Promise((resolve) => (frame.onload = () => resolve()));
  }
  function leakRow() {
    const row = Object.assign(document.createElement('div'), { id: 'row-7', innerHTML: '<b></b>' });
    kept.push(document.body.appendChild(row));
    row.remove();
  }
  function crowd() {
    const list = document.body.appendChild(Object.assign(document.createElement('ul'), { id: 'feed', hidden: true }));
    list.innerHTML = '<li class="post"></li>'.repeat(100000);
    list.__reactFiber$1 = { type: 'ul', return: { type: function Feed() {}, return: { type: function Home() {} } } };
    let inner = document.body;
    for (let depth = 0; depth < 120; depth++) inner = inner.appendChild(document.createElement('q'));
  }`;

/** A packaged app, since only those send reports, whose page can be told to misbehave. */
async function startWatchedPage() {
  const story = await beginStory({ isPackaged: true });
  const site = await Site.start();
  onTestFinished(() => site[Symbol.asyncDispose]());
  const script = site.route(
    '/leaky.js',
    () => new Response(LEAKY_SCRIPT, { headers: { 'content-type': 'text/javascript' } }),
  );
  // The same server under another host name counts as another site to the browser, so a frame from
  // it gets a process of its own. The expected `[oop]` entry depends on this.
  const otherSite = site.route('/', () => html('<p>advertisement')).replace('127.0.0.1', 'localhost');

  await story.start();
  const page = await story.window();
  await page.ready();
  // Waits for the script to load, since `check`, `growTo` and the rest do not exist before that.
  // The final `then` drops the load event, so that the evaluation yields no value that would have
  // to be carried over.
  await page.evaluate(`new Promise((onload) =>
    document.head.append(Object.assign(document.createElement('script'), { src: '${script}', onload }))).then(() => {})`);

  const reports = () =>
    story.standIns.errorCollector.reports().filter(({ message }) => message?.startsWith('renderer '));
  /** Waits for the next check, after a leap in time if one is given. */
  const nextCheck = async (leapMs = 0) => {
    // The fresh promise must be in place before the leap. Made afterwards, it would miss a check
    // that came during the leap, and the wait would last until another one. `void` keeps the
    // evaluation from waiting for the promise it has just made.
    await page.evaluate('void (check = Promise.withResolvers())');
    if (leapMs) await story.jump(leapMs);
    await page.evaluate('check.promise');
  };
  // Adds up the processor time of the processes that the app lists. It is a running total, so only
  // the difference between two readings tells anything.
  const cpuSeconds = async () =>
    (await story.desk.call<ProcessMetric[]>('app.processMetrics')).reduce(
      (sum, metric) => sum + metric.cpuSeconds,
      0,
    );
  /** An upper bound of the monitor's share of one core: it counts all that the app and its browser do meanwhile. */
  const percentOfCore = async (spanMs: number, letPass: () => Promise<void>) => {
    const before = await cpuSeconds();
    await letPass();
    // For example, 0.05 s of processor time over a span of 10,000 ms is 100 * 0.05 / 10 = 0.5 %.
    return (100 * ((await cpuSeconds()) - before)) / (spanMs / 1000);
  };
  return { story, page, script, otherSite, reports, nextCheck, percentOfCore };
}

test('a page that grows past 2, 2.5 and 3 GB is reported once for each, at last with what holds the memory', async ({
  annotate,
}) => {
  const { story, page, script, otherSite, reports, nextCheck, percentOfCore } = await startWatchedPage();
  // Counts from one, and waits until that many reports have come.
  const reportNumber = (number: number) => until(`report ${number}`, () => reports()[number - 1]);
  await page.evaluate(
    `Promise.all([addFrame({ src: '${otherSite}' }), addFrame({ name: 'slot1', srcdoc: 'a' }), leakRow()])`,
  );

  // The check at 1.8 GB lies below the first threshold and must leave no trace in the log.
  await page.evaluate('growTo(1.8)');
  await nextCheck(MINUTE);
  await page.evaluate('growTo(2.05)');
  expect(story.log('common')).not.toContain('renderer memory');
  await nextCheck(MINUTE);
  const first = await reportNumber(1);

  // From here on the checks come every ten seconds by themselves.
  await page.evaluate('growTo(2.55)');
  await reportNumber(2);
  await page.evaluate('growTo(2.85)');
  // A check at 2.85 GB crosses no new threshold. If it reported anything, the list below would not
  // match its three entries.
  await nextCheck();
  await page.evaluate('growTo(3.05)');
  const last = await reportNumber(3);
  await annotate(
    `watching it costs at most ${(await percentOfCore(10_000, nextCheck)).toFixed(2)} % of one core`,
  );

  expect(reports().map(({ message, tags }) => [message, tags?.memory_threshold])).toEqual(
    ['2GB', '2.5GB', '3GB'].map((size) => [`renderer memory above ${size}`, size]),
  );
  expect(first).toMatchObject({
    level: 'warning',
    tags: { window_key: 'CORV_WEB_ROOT', game: 'onboarding', account_level: 'Guest' },
  });
  for (const [index, { contexts }] of reports().entries()) {
    // The ranges are 2048 to 2560, 2560 to 3072 and 3072 to 3584 MB. The upper end matters too: a
    // report that came only after the next threshold was passed would fail.
    const thresholdMB = 2048 + index * 512;
    expect(contexts?.memory?.usedJSHeapMB).toSatisfy(
      (mb: number) => mb >= thresholdMB && mb < thresholdMB + 512,
    );
    expect(contexts?.memory?.privateMB).toBeGreaterThan(thresholdMB);
  }
  const adOrigin = new URL(otherSite).origin;
  // Numbers in names are replaced by N, so `slot1` is counted as `slotN` and `row-7` as `row-N`.
  // The detached tree has two nodes, the removed `div` and the `b` within it. It can be found
  // because `kept` still refers to the row.
  expect(last.contexts).toMatchObject({
    frames_created: { [adOrigin]: 1, 'about:srcdoc slotN': 1 },
    frames_live: { [`${adOrigin} [oop]`]: 1, 'about:srcdoc slotN': 1 },
    frames_oop_memory_mb: { [adOrigin]: expect.any(Number) },
    detached_dom: { byRoot: { 'div#row-N': { trees: 1, nodes: 2 } } },
  });
  // The function that holds the most is expected to come first. The fallbacks turn a missing
  // record into a failed expectation instead of an error while destructuring.
  const [holder, heldMB] = Object.entries(last.contexts?.heap_by_function ?? {})[0] ?? [];
  expect(holder).toContain(`growTo ${script}`);
  expect(heldMB).toBeGreaterThan(100);
});

test('a crowded page is reported with its widest and its deepest place', async () => {
  const { page, reports, nextCheck } = await startWatchedPage();
  await page.evaluate('crowd()');
  await nextCheck(MINUTE);

  const report = await until('the report', () => reports()[0]);
  expect(report.message).toBe('renderer dom above 100000 nodes');
  // The wide entry describes the list by its first 1000 children and names the components found by
  // following `return` from the fiber that `crowd` attached. The deep entry shows the last eight
  // elements of the path, while its depth of 121 is the 120 nested `q` and the body.
  expect(report.contexts?.dom_hotspots).toEqual({
    'wide: body > ul#feed': '100000 children (first 1000: li.post x1000) react: Feed < Home',
    'deep: q > q > q > q > q > q > q > q': 'depth 121 (q x120, body x1)',
  });
  expect(report.contexts?.dom?.nodesAlive).toBeGreaterThan(100_000);
  expect(report.contexts?.cpu_by_script).toBeDefined();
});

test('watching a healthy page reports nothing and costs next to nothing', async ({ annotate }) => {
  const { reports, nextCheck, percentOfCore } = await startWatchedPage();
  await nextCheck(MINUTE);

  // Sixty leaps of a minute make up the hour of the app's time, while the processor time is real.
  // The limit of 0.5 % therefore allows 18 s of it for 3600 s.
  const share = await percentOfCore(HOUR, async () => {
    for (let minute = 0; minute < 60; minute++) await nextCheck(MINUTE);
  });

  await annotate(`watching it costs at most ${share.toFixed(3)} % of one core`);
  expect(share).toBeLessThan(0.5);
  expect(reports()).toEqual([]);
});
