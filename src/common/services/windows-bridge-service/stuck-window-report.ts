/*
 * Gathers the address, the last memory snapshot, the process's memory and the call stack of a
 * stuck page, then writes a warning to the window's log and sends an error report. The questions
 * that need waiting run side by side under a time limit, so the caller, which destroys the window
 * afterwards, is held up for about 2 s at most.
 */
import type { Clock } from '@corvantile/framework/time/clock';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import type { App, ProcessMetric } from '@corvantile/platform/runtime/app.types';
import type { Page } from '@corvantile/platform/runtime/page.types';
import { errorReporter } from '../../core/error-reports/error-reports';
import { getRendererMemorySnapshot } from '../../core/page-diagnostics/renderer-memory-snapshot';
import { gameOf, stripLocalPaths, toReportUrl } from '../../core/page-diagnostics/report-url';
import type { StuckWindow } from './hang-watch';
import { windowLogger } from './page-logs';

const CALL_STACK_TIMEOUT_MS = 2000;

/** Writes down what can still be learnt of a page that is about to be destroyed. */
export async function reportStuckWindow(
  { window, windowKey, silentMs }: StuckWindow,
  app: App,
  clock: Clock,
): Promise<void> {
  const { page } = window;
  const url = page.getUrl();
  const snapshot = getRendererMemorySnapshot(page);
  // A late or failed answer becomes null, so one missing fact leaves a gap in the report and does
  // not prevent it.
  const inTime = <T>(question: Promise<T>) =>
    withTimeLimit(clock, CALL_STACK_TIMEOUT_MS, question).catch(() => null);
  const [memory, callStack] = await Promise.all([
    inTime(memoryOf(page, app)),
    inTime(page.collectCallStack()),
  ]);

  windowLogger(windowKey).warn(`Window ${windowKey} stuck, reopening...`, callStack ?? undefined);
  // Silence goes in as whole seconds, 35,000 ms as 35, and memory as whole megabytes, 512,000 KB
  // as 500. What could not be learnt is sent as null.
  errorReporter().report({
    message: 'window stuck, reopening',
    level: 'error',
    tags: { window_key: windowKey, game: gameOf(url) },
    contexts: {
      hang: {
        url: toReportUrl(url),
        stuckSec: Math.round(silentMs / 1000),
        privateMB: memory?.privateKB ? Math.round(memory.privateKB / 1024) : null,
        workingSetMB: memory ? Math.round(memory.workingSetKB / 1024) : null,
        lastCheckAgeSec: snapshot ? Math.round((clock.now() - snapshot.collectedAt) / 1000) : null,
        lastCheckHeapMB: snapshot?.usedJSHeapMB ?? null,
        lastCheckDomNodes: snapshot?.domNodes ?? null,
        lastCheckPrivateMB: snapshot?.privateMB ?? null,
        callStack: callStack ? stripLocalPaths(callStack) : null,
      },
      heap_by_script: snapshot?.heapByScript ?? null,
      heap_by_function: snapshot?.heapByFunction ?? null,
    },
  });
}

/**
 * Gives undefined when no metric carries the page's process id, and the report then shows null.
 */
async function memoryOf(page: Page, app: App): Promise<ProcessMetric | undefined> {
  const [pid, metrics] = await Promise.all([page.processId(), app.processMetrics()]);
  return metrics.find((metric) => metric.pid === pid);
}
