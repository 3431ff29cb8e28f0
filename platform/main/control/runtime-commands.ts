import { monitorEventLoopDelay } from 'node:perf_hooks';
import { setTimeout as delay } from 'node:timers/promises';
import type { Rect, Size } from '@corvantile/framework/geometry';
import type { MovableClock } from '../clock/movable-clock';
import type { Page } from '../runtime/page.types';
import type { Runtime } from '../runtime/runtime.types';
import { sendDebugCommand } from '../runtime/send-debug-command';
import type { AppWindow } from '../runtime/window.types';
import type { Control } from './control.types';
import { measureHoldings } from './holdings';

export interface WindowState {
  pageId: number;
  /** Null until a page with the bridge has loaded. */
  key: string | null;
  url: string;
  bounds: Rect;
  isVisible: boolean;
  isMinimized: boolean;
  isMaximized: boolean;
}

/** Lets stories see and use the app's windows, and move its time. */
export function serveRuntimeCommands(control: Control, { app, windows }: Runtime, clock: MovableClock): void {
  const keys = new WeakMap<Page, string | null>();
  windows.on('created', ({ page }) =>
    page.on('dom-ready', () => {
      // Asked now, because a page that hangs later cannot say.
      page.evaluate<string | null>('globalThis.__WINDOW_KEY__').then(
        (key) => key && keys.set(page, key),
        () => {},
      );
    }),
  );
  const pageOf = (pageId: number) => {
    const page = windows.fromPageId(pageId)?.page;
    if (!page) throw new Error(`no window shows page ${pageId}`);
    return page;
  };

  control.handle('windows.list', () =>
    windows.all().map((window) => stateOf(window, keys.get(window.page) ?? null)),
  );
  control.handle('windows.setMinimumSize', (pageId: number, size: Size) =>
    windows.fromPageId(pageId)?.setMinimumSize(size),
  );
  control.handle('page.evaluate', (pageId: number, expression: string) =>
    pageOf(pageId).evaluate(expression),
  );
  control.handle('page.processId', (pageId: number) => pageOf(pageId).processId());
  control.handle('page.debug', (pageId: number, method: string, params: object) =>
    sendDebugCommand(pageOf(pageId), method, params),
  );
  // For commands that build on one another, such as those of a profile.
  control.handle('page.keepDebugger', (pageId: number) => pageOf(pageId).debugger.attach());
  control.handle('clock.jump', (ms: number) => clock.jump(ms));
  control.handle('clock.hurry', (ms: number) => clock.hurry(ms));
  control.handle('clock.hold', (ms: number) => clock.hold(ms));
  control.handle('app.pid', () => process.pid);
  control.handle('app.cpuMs', () => (process.cpuUsage().user + process.cpuUsage().system) / 1000);
  control.handle('app.processMetrics', () => app.processMetrics());
  control.handle('app.holdings', measureHoldings);
  control.handle('app.quit', () => void setImmediate(() => app.quit()));
  serveEventLoopWatch(control);
}

/** The watch wakes the process every millisecond, so it runs only from the one command to the other. */
function serveEventLoopWatch(control: Control): void {
  const delays = monitorEventLoopDelay({ resolution: 1 });
  let ticks: NodeJS.Timeout | undefined;
  let longestWorkMs = 0;
  control.handle('app.watchEventLoop', async () => {
    clearInterval(ticks);
    longestWorkMs = 0;
    let before = processorMs();
    ticks = setInterval(() => {
      const now = processorMs();
      longestWorkMs = Math.max(longestWorkMs, now - before);
      before = now;
    }, 1);
    delays.reset();
    delays.enable();
    // It measures from its first tick on.
    await delay(5);
  });
  control.handle('app.longestBlockMs', () => {
    clearInterval(ticks);
    delays.disable();
    return delays.max / 1e6;
  });
  // In processor time, which leaves out what other programs take on a busy machine.
  control.handle('app.longestWorkMs', () => longestWorkMs);
}

function processorMs(): number {
  const { user, system } = process.threadCpuUsage();
  return (user + system) / 1000;
}

function stateOf(window: AppWindow, key: string | null): WindowState {
  return {
    pageId: window.page.id,
    key,
    url: window.page.getUrl(),
    bounds: window.getBounds(),
    isVisible: window.isVisible(),
    isMinimized: window.isMinimized(),
    isMaximized: window.isMaximized(),
  };
}
