/*
 * Logs the failures of a window and its page, without trying to mend any of them.
 */
import type { AppWindow } from '@corvantile/platform/runtime/window.types';
import { logger } from './windows-log';

export function attachCrashLogging(window: AppWindow): void {
  const { page } = window;
  page.on('process-gone', (details) => logger.error('renderer gone', details));
  page.on('load-failed', (failure) => logger.error('did-fail-load', failure));
  page.on('error-status', (status, url) =>
    // The query may hold a token.
    logger.error(`the server answers ${status} for the page ${url.split(/[?#]/)[0]}`),
  );
  window.on('unresponsive', () => logger.warn('renderer unresponsive'));
  page.on('unresponsive', async () => {
    // If the stack can't be had, the catch gives null and the warning is still logged, with
    // nothing after its first line.
    const stack = await page.collectCallStack().catch(() => null);
    logger.warn(`Renderer unresponsive\n${stack ?? ''}`);
  });
}
