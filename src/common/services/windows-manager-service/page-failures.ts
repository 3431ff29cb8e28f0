import type { LoadFailure, Page } from '@corvantile/platform/runtime/page.types';
import type { AppWindow } from '@corvantile/platform/runtime/window.types';
import { localPageUrl } from '../../core/manifests/window-entry';
import { startLoading } from './page-guard';
import { logger } from './windows-log';

const OFFLINE_PAGE = 'common/windows/offline/index.html';

export function isOfflinePage(url: string): boolean {
  return url.startsWith('file:') && url.endsWith(OFFLINE_PAGE);
}

/** In the place of a web page that failed to load. */
export function showOfflinePage(page: Page, { url }: LoadFailure, appFolder: string): void {
  if (!url.startsWith('file:') && !page.isDestroyed())
    startLoading(page, localPageUrl(appFolder, OFFLINE_PAGE));
}

export function attachCrashLogging(window: AppWindow): void {
  const { page } = window;
  page.on('process-gone', (details) => logger.error('renderer gone', details));
  page.on('load-failed', (failure) => failure.isMainFrame && logger.error('did-fail-load', failure));
  window.on('unresponsive', () => logger.warn('renderer unresponsive'));
  page.on('unresponsive', async () => {
    const stack = await page.collectCallStack().catch(() => null);
    logger.warn(`Renderer unresponsive\n${stack ?? ''}`);
  });
}
