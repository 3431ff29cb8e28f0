import { captureSentry } from '@corvantile/common/core/error-reports/error-reports';
import { stripLocalPaths } from '@corvantile/common/core/page-diagnostics/report-url';
import type { Logger } from '@corvantile/framework/log-levels';
import type { Clock } from '@corvantile/framework/time/clock';
import type { GoneDetails, GoneReason, Page } from '@corvantile/platform/runtime/page.types';
import type { AppWindow, Windows } from '@corvantile/platform/runtime/window.types';

const RENDER_PROCESS_RESTART_PERIOD = 60_000;
const RELOADABLE: readonly GoneReason[] = ['oom', 'integrity-failure', 'launch-failed', 'crashed'];
/** The overlay platform's own pages, which it looks after itself. */
const PLATFORM_PAGES = 'owepm:';

/**
 * A crashed page comes back at most once a minute; any other end of its process takes the window with it. One that
 * would have to be opened anew may first have to give way to a game, and is then looked after.
 */
export function watchPageCrashes(
  windows: Windows,
  clock: Clock,
  log: Logger,
  givesWay: (window: AppWindow) => boolean,
): Disposable {
  return windows.on('created', (window) => {
    let reloadedAt = -Infinity;
    const mayReload = ({ reason }: GoneDetails) =>
      RELOADABLE.includes(reason) && clock.monotonic() - reloadedAt > RENDER_PROCESS_RESTART_PERIOD;

    window.page.on('unresponsive', () => void reportUnresponsive(window.page, log));
    window.page.on('process-gone', (details) => {
      const reload = mayReload(details);
      if (reload) reloadedAt = clock.monotonic();
      handleGone(window, details, reload, log, givesWay);
    });
  });
}

function handleGone(
  window: AppWindow,
  details: GoneDetails,
  reload: boolean,
  log: Logger,
  givesWay: (window: AppWindow) => boolean,
): void {
  const url = window.page.getUrl();
  log.error(`renderer gone URL:${url}`, details);
  if (url.startsWith(PLATFORM_PAGES) || window.isDestroyed()) return;
  // After the other listeners, which want to see the window as the crash left it.
  queueMicrotask(() => {
    try {
      if (!reload) return window.destroy();
      if (details.isWindowGone && givesWay(window)) return;
      log.info(`reload window after crash URL:${url}`);
      window.page.reload();
    } catch (error) {
      log.error(`'render-process-gone exception with renderer web contents: ${error}`);
      captureSentry('render-process-gone exception with renderer web contents', error);
    }
  });
}

async function reportUnresponsive(page: Page, log: Logger): Promise<void> {
  const stack = await page.collectCallStack().catch(() => null);
  log.error(`Renderer unresponsive\n ${stack ?? ''}`);
  captureSentry('Renderer unresponsive', stack ? stripLocalPaths(stack) : undefined);
}
