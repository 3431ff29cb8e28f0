/*
 * Runs the whole controller against a scripted runtime and a clock moved by hand, and looks at the
 * reports, logs and debugger commands that result. Each test opens a main window with adjustable
 * figures, changes them and lets time pass until the page has been read again. Because only the
 * clock moves time, the length of each wait shows which pace the controller chose. The cases cover
 * thresholds, processor load, frames, the limit on warnings, and pages that hang, fail or close.
 */
import { MINUTE } from '@corvantile/corv-shared/common/consts/time';
import type { Frame } from '@corvantile/platform/runtime/page.types';
import { ScriptedRuntime } from '@corvantile/platform/runtime/scripted/scripted-runtime';
import { loggedText, sentReports } from '@corvantile/testing/recorded-output';
import { testBed } from '@corvantile/testing/test-bed';
import { describe, expect, test } from 'vitest';
import { getRendererMemorySnapshot } from '../../core/page-diagnostics/renderer-memory-snapshot';
import { RENDERER_STATS_SCRIPT } from './diagnostics/page-scripts';
import { GB, MB } from './diagnostics/units';
import { MemoryMonitorControllerImpl } from './memory-monitor-controller.impl';

const PAGE_URL = 'https://app.example/lol/champions';
const hoard = { functionName: 'hoard', url: 'https://app.example/main.js', lineNumber: 0 };
const HOARD_KEY = 'hoard https://app.example/main.js:1';

const messages = () => sentReports().map(({ message }) => message);
const lastContexts = () => sentReports().at(-1)?.contexts;

/** A window whose page answers with `figures`. */
function openWindow(runtime: ScriptedRuntime) {
  const window = runtime.windows.create();
  const { page } = window;
  // The page reads this object at each answer, so a test changes the page by assigning to it.
  const figures = { heapGB: 0.1, domNodes: 500, nodesAlive: 900, checks: 0 };
  page.url = PAGE_URL;
  page.answerScript = (script) => {
    // Any script but the one for figures gets this answer, which serves as the DOM hotspots.
    if (script !== RENDERER_STATS_SCRIPT) return { 'wide: body': 'many' };
    figures.checks++;
    // No list length is given, so the reports carry `dataLayerLength: null`.
    return { usedJSHeapSize: figures.heapGB * GB, jsHeapSizeLimit: 4 * GB, domNodes: figures.domNodes };
  };
  // Commands without an entry answer with an empty object, which the probe takes as success.
  page.debugger.answer = (method) =>
    ({
      'Memory.getDOMCounters': { documents: 3, nodes: figures.nodesAlive, jsEventListeners: 40 },
      'HeapProfiler.getSamplingProfile': {
        profile: { head: { callFrame: hoard, selfSize: 300 * MB, children: [] } },
      },
      'DOM.getDetachedDomNodes': { detachedNodes: [{ treeNode: { nodeName: 'LI' } }] },
      'Profiler.stop': {
        profile: { nodes: [{ id: 1, callFrame: hoard, hitCount: 1 }], startTime: 0, endTime: 5e6 },
      },
    })[method] ?? {};
  return { window, page, figures };
}

function setUp() {
  const { clock, own } = testBed();
  const runtime = new ScriptedRuntime();
  const main = openWindow(runtime);
  const overlays = new Map<string, Pick<typeof main, 'window'>>();
  // The test keeps this object to raise its processor time or swap its process id later. 700 *
  // 1024 KB show up as 700 MB in reports.
  const metric = { pid: 1000 + main.page.id, cpuSeconds: 0, privateKB: 700 * 1024, workingSetKB: 800 * 1024 };
  runtime.app.metrics = [metric];
  const windows = { windowMap: new Map([['CORV_WEB_ROOT', main.window]]) };
  own(
    new MemoryMonitorControllerImpl(
      windows,
      { windowMap: overlays },
      { getData: () => null },
      runtime,
      clock,
    ),
  ).run();

  /** Lets time pass until the main window's figures have been read once more; gives how long that took. */
  const nextCheck = async (figures: Partial<typeof main.figures> = {}, busyCores = 0) => {
    // `checks` rises when the figures are read, not when the check is over. Work that follows the
    // reading, such as a CPU profile, may still be pending on return.
    const [before, startedAt] = [main.figures.checks, clock.now()];
    Object.assign(main.figures, figures);
    while (main.figures.checks === before) {
      // Each step lasts five seconds, so one busy core adds five seconds of processor time.
      metric.cpuSeconds += busyCores * 5;
      await clock.advance(5000);
    }
    return clock.now() - startedAt;
  };
  const commands = () => main.page.debugger.commands.map(({ method }) => method);
  return { ...main, clock, runtime, overlays, metric, nextCheck, commands };
}

test('a page below every threshold is only asked for its figures, once a minute', async () => {
  const { page, nextCheck, commands, clock } = setUp();
  // 1.99 GB are 2037.76 MB, just short of the first threshold and shown as 2038 below.
  expect(await nextCheck({ heapGB: 1.99, domNodes: 99_999 }, 0.79)).toBe(MINUTE);
  expect(await nextCheck({}, 0.79)).toBe(MINUTE);

  // No command at all: a page in good health never has the debugger attached.
  expect([messages(), commands()]).toEqual([[], []]);
  expect(getRendererMemorySnapshot(page)).toEqual({
    collectedAt: clock.now(),
    usedJSHeapMB: 2038,
    domNodes: 99_999,
    privateMB: 700,
    heapByScript: null,
    heapByFunction: null,
  });
});

describe('heap', () => {
  test('each threshold is reported once, and sampling begins at 2.5 GB', async () => {
    const { page, nextCheck, commands } = setUp();
    await nextCheck({ heapGB: 2 });
    // The first report has put the page above a threshold, so the next check comes after ten
    // seconds and not a minute.
    expect(await nextCheck({ heapGB: 2.4 })).toBe(10_000);
    // A set, because the counters may be asked for more than once. Below 2.5 GB nothing is
    // sampled, so the debugger is let go after each use.
    expect([new Set(commands()), page.debugger.isAttached()]).toEqual([
      new Set(['Memory.getDOMCounters']),
      false,
    ]);

    await nextCheck({ heapGB: 2.5 });
    // Sampling only begins with this check, so its report has counters but no ranking yet.
    expect(lastContexts()).toMatchObject({ heap_by_function: null, memory: { documents: 3 } });
    await nextCheck({ heapGB: 3 });

    expect(messages()).toEqual(['2GB', '2.5GB', '3GB'].map((size) => `renderer memory above ${size}`));
    // One start and one listing of detached trees, although sampling goes on over another check:
    // neither is repeated.
    expect(commands().filter((method) => /startSampling|Detached/.test(method))).toHaveLength(2);
    expect(getRendererMemorySnapshot(page)?.heapByFunction).toEqual({ [HOARD_KEY]: 300 });
    // The checks fall at 60, 70, 80 and 90 seconds, and 1.5 minutes round to a `pageAgeMin` of 2.
    // 3 GB are 3072 MB.
    expect(sentReports().at(-1)).toEqual({
      message: 'renderer memory above 3GB',
      level: 'warning',
      tags: { window_key: 'CORV_WEB_ROOT', game: 'lol', account_level: 'Guest', memory_threshold: '3GB' },
      contexts: {
        memory: {
          url: PAGE_URL,
          pageAgeMin: 2,
          appUptimeMin: 1,
          processAgeMin: 2,
          pageLoadsInProcess: 1,
          spaNavigations: 0,
          recentPaths: ['/lol/champions'],
          diagnosticsAgeSec: 0,
          usedJSHeapMB: 3072,
          domNodesInDocument: 500,
          dataLayerLength: null,
          jsHeapLimitMB: 4096,
          privateMB: 700,
          workingSetMB: 800,
          freeSystemMB: 8192,
          documents: 3,
          domNodesTotal: 900,
          jsEventListeners: 40,
          documentsWithoutFrame: 2,
          outOfProcessFramesMB: 0,
          debuggerDataAgeSec: 10,
        },
        frames_created: {},
        frames_live: { 'https://app.example': 1 },
        frames_removed: {},
        frames_oop_memory_mb: {},
        heap_by_script: { 'https://app.example/main.js': 300 },
        heap_by_function: { [HOARD_KEY]: 300 },
        detached_dom: { trees: 1, nodes: 1, byRoot: { li: { trees: 1, nodes: 1 } } },
        previous_page: null,
      },
    });
  });

  test('a leap over several thresholds is one report, and only a new document is reported again', async () => {
    const { page, nextCheck } = setUp();
    // 3.1 GB passes three thresholds at once and is reported under the highest. Falling to 1 GB
    // does not rearm them, so the second 3.1 stays silent. With 350,000 nodes alive the detached
    // trees are skipped.
    for (const heapGB of [3.1, 3.6, 1, 3.1]) await nextCheck({ heapGB, nodesAlive: 350_000 });
    expect(messages()).toEqual(['renderer memory above 3GB', 'renderer memory above 3.5GB']);
    expect(lastContexts()?.detached_dom).toEqual({ skipped: '350000 nodes alive' });

    // More navigations than the 20 paths that are kept; the count still says 25.
    for (let step = 1; step <= 25; step++) page.emit('navigated-in-page', `${PAGE_URL}?step=${step}`, true);
    page.navigateItself(`${PAGE_URL}?step=25#top`);
    // The old document's sampling is over, or the debugger would have stayed attached.
    expect(page.debugger.isAttached()).toBe(false);
    await nextCheck({ heapGB: 2.1 });

    expect(messages().at(-1)).toBe('renderer memory above 2GB');
    // The new document starts from zero, while the last figures of the old one move to
    // `previous_page`: 3.1 GB are 3174 MB.
    expect(lastContexts()).toMatchObject({
      memory: { pageLoadsInProcess: 2, spaNavigations: 0 },
      heap_by_script: null,
      previous_page: {
        navigation: 'reload',
        spaNavigations: 25,
        recentPaths: { length: 20 },
        usedJSHeapMB: 3174,
        documents: 3,
      },
      previous_page_heap_by_script: { 'https://app.example/main.js': 300 },
    });
  });
});

// 1,200,000 elements pass more than one threshold, and only the highest is named.
test.each([
  [100_000, '100000'],
  [1_200_000, '1000000'],
])('%i elements are reported once, with hotspots and a CPU profile', async (domNodes, threshold) => {
  const { page, nextCheck } = setUp();
  await nextCheck({ domNodes });
  // The first check is still taking its five-second CPU profile when the figures have been read.
  // Further checks let that report arrive and show that no second one follows.
  await nextCheck();
  expect(await nextCheck()).toBe(10_000);

  expect(sentReports()).toMatchObject([
    {
      message: `renderer dom above ${threshold} nodes`,
      tags: { dom_threshold: threshold },
      contexts: {
        dom: { nodesInDocument: domNodes, nodesAlive: 900, documents: 3, jsEventListeners: 40 },
        dom_hotspots: { 'wide: body': 'many' },
        cpu_by_function: { [HOARD_KEY]: 5000 },
      },
    },
  ]);
  // The CPU capture releases the debugger itself, as no sampling runs here.
  expect(page.debugger.isAttached()).toBe(false);
});

describe('processor', () => {
  test('a busy minute is reported once', async () => {
    const { nextCheck } = setUp();
    for (let check = 0; check < 6; check++) await nextCheck({}, 1);
    // One busy interval at the slow pace makes the 60 seconds. The five later ones add no report.
    expect(sentReports()).toMatchObject([
      { message: 'renderer high cpu', contexts: { cpu: { busyCores: 1, highCpuSec: 60, profileMs: 5000 } } },
    ]);
  });

  test('at the quick pace it takes 30 busy seconds in a row, of one process', async () => {
    const { page, metric, nextCheck } = setUp();
    await nextCheck({ heapGB: 2 });
    // Two busy intervals make 20 seconds, and the half-busy one breaks the row.
    for (const busyCores of [1, 1, 0.5]) await nextCheck({}, busyCores);
    // A new process with a large total of its own: measured against the old process, it would look
    // like an enormous load.
    Object.assign(metric, { pid: 77, cpuSeconds: 9000 });
    page.processId = async () => 77;
    // The first reading of the new process is only a starting point, so these three checks make 20
    // seconds. The one after them makes 30.
    for (const busyCores of [1, 1, 1]) await nextCheck({}, busyCores);
    expect(messages()).not.toContain('renderer high cpu');

    await nextCheck({}, 1);
    expect(lastContexts()?.cpu).toMatchObject({ highCpuSec: 30 });
  });
});

test('frames are counted by where they first went, also those that are gone at once', async () => {
  const { page, nextCheck } = setUp();
  // Only the frame `ad` lives in another process; the others share that of the page.
  page.processId = async (frameId) => (frameId === 'ad' ? 2000 : 1000 + page.id);
  const create = (id: string, name: string, urls: string[], stays: boolean) => {
    // The frame shows its last address, while the count of created frames must go by the first
    // real one: ads.example and not about:blank or tracker.example.
    const frame: Frame = { id, name, parentId: 'main', url: urls.at(-1) ?? '' };
    page.emit('frame-created', frame);
    for (const url of urls)
      page.emit('navigation-started', { frame, url, isMainFrame: false, isSameDocument: false });
    // Frames that do not stay are announced but never listed, as if gone before anyone could look.
    if (stays) page.subFrames.push(frame);
  };
  create('ad', '', ['about:blank', 'https://ads.example/1', 'https://tracker.example/2'], true);
  create('own', '', ['https://app.example/embed'], true);
  create('gone-1', 'slot1', [], false);
  create('gone-2', 'slot2', [], false);

  await nextCheck({ heapGB: 2 });

  // slot1 and slot2 fall together under slotN. The two live frames of app.example are the main
  // frame and the embedded one.
  expect(lastContexts()).toMatchObject({
    frames_created: { '(initial) slotN [disposed]': 2, 'https://ads.example': 1, 'https://app.example': 1 },
    frames_live: { 'https://app.example': 2, 'https://tracker.example [oop]': 1 },
  });
  // An exact match, because the frame in the other process must not count as removed.
  expect(lastContexts()?.frames_removed).toEqual({ '(initial) slotN': 2 });
});

test('after ten warnings only the log gets more, but a page that runs out of memory is still reported', async () => {
  const { page, runtime, nextCheck } = setUp();
  // Each round is a fresh document after a crash, so the same threshold is reported anew: eleven
  // warnings, one over the limit.
  for (let load = 0; load < 11; load++) {
    page.emit('process-gone', { reason: 'crashed', exitCode: 1 });
    page.reload();
    await nextCheck({ heapGB: 2 });
  }
  expect(lastContexts()?.previous_page).toMatchObject({ navigation: 'crash-recovery' });
  // This window is in neither window map, so no check gives it a key and the report says
  // 'unknown'.
  openWindow(runtime).page.emit('process-gone', { reason: 'oom', exitCode: 1 });

  expect(loggedText().match(/renderer memory above 2GB/g)).toHaveLength(11);
  // What follows the ten warnings is the error alone; the eleventh warning is only in the log.
  expect(sentReports().slice(10)).toMatchObject([
    { message: 'renderer out of memory', level: 'error', tags: { window_key: 'unknown' } },
  ]);
});

test('a hung page holds the check up for five seconds, and a refused debugger costs only its figures', async () => {
  const { page, runtime, overlays, clock } = setUp();
  // Never settles, so only the time limit gets the check past this page.
  page.answerScript = () => new Promise(() => {});
  const overlay = openWindow(runtime);
  overlay.figures.domNodes = 100_000;
  // Each debugger command fails here, which turns the counters and the CPU profile into null but
  // leaves the figures from the script.
  overlay.page.debugger.attach = () => Promise.reject(new Error('refused'));
  overlays.set('overlay-main-electron', overlay);

  // A minute to the first check, then five seconds until the main page is given up and the overlay
  // has its turn.
  await clock.advance(MINUTE + 5000);

  expect(sentReports()).toMatchObject([
    {
      tags: { window_key: 'overlay-main-electron' },
      contexts: { dom: { nodesInDocument: 100_000, nodesAlive: null }, cpu_by_script: null },
    },
  ]);
});

test('a check that fails is logged, and the next comes after a minute', async () => {
  const { page, nextCheck } = setUp();
  // The profile has no nodes, so adding up its hits throws outside the probe's protection and ends
  // the whole check.
  page.debugger.answer = () => ({ profile: {} });
  await nextCheck({ domNodes: 100_000 });
  // Five seconds for the CPU profile, then a full minute: a failed check does not count as
  // elevated.
  expect(await nextCheck()).toBe(5000 + MINUTE);
  expect(loggedText()).toContain('memory check failed TypeError');
});

test('a closed window leaves nothing behind', async () => {
  const { window, page, clock } = setUp();
  page.emit('frame-created', { id: 'late', parentId: 'main', name: '', url: '' });
  window.destroy();
  // Moves no time, but lets pending promises settle before the listeners are counted.
  await clock.advance(0);
  // The one timer left is that of the next check, which belongs to the controller and not to the
  // page.
  expect([page.listenerCount(), page.debugger.listenerCount(), clock.pendingTimers]).toEqual([0, 0, 1]);
});
