import { AppPath } from '@corvantile/corv-shared/common/types/url';
import { isSameOrigin, joinUrl } from '@corvantile/framework/text/origins';
import type { Desktop } from '@corvantile/platform/runtime/desktop.types';
import { ERR_ABORTED, type Page } from '@corvantile/platform/runtime/page.types';
import type { AppWindow } from '@corvantile/platform/runtime/window.types';
import { isWebAddress } from '../platform-service/misc.utils';
import { logger } from './windows-log';

export const OFFLINE_PAGE = 'common/windows/offline/index.html';

export function isOfflinePage(url: string): boolean {
  return url.startsWith('file:') && url.endsWith(OFFLINE_PAGE);
}

/** Does not wait: a failure comes back as the page's `load-failed`. */
export function startLoading(page: Page, url: string | undefined): void {
  if (url) page.load(url).catch(() => {});
}

/** Whatever a window shows gets the bridge, so a page may only go where its entry points. */
export function decideNavigation(
  target: string,
  entryUrl: string | undefined,
  appOrigin: string,
): 'allow' | 'drop' | 'onboarding' {
  if (isSameOrigin(target, appOrigin) && URL.parse(target)?.pathname === '/') return 'onboarding';
  if (!entryUrl) return 'drop';
  const isOwn = entryUrl.startsWith('file:')
    ? target.split(/[?#]/)[0] === entryUrl
    : isSameOrigin(target, entryUrl);
  return isOwn ? 'allow' : 'drop';
}

export function protectExternalLinks(
  page: Page,
  entryUrl: string | undefined,
  appOrigin: string,
  desktop: Desktop,
): void {
  page.on('new-window', (url) => {
    if (!isWebAddress(url)) return;
    desktop.openExternal(url).catch((error: unknown) => logger.error('unable to open a link', error));
  });
  page.on('will-navigate', (url, event) => {
    const decision = decideNavigation(url, entryUrl, appOrigin);
    if (decision !== 'allow') event.preventDefault();
    if (decision === 'onboarding') startLoading(page, joinUrl(appOrigin, AppPath.ONBOARDING_ROOT));
  });
}

/** Also puts the offline page in the place of a web page that failed to load. */
export function attachCrashLogging(window: AppWindow, offlineUrl: string): void {
  const { page } = window;
  page.on('process-gone', (details) => logger.error('renderer gone', details));
  page.on('load-failed', (failure) => {
    if (!failure.isMainFrame) return;
    logger.error('did-fail-load', failure);
    if (failure.code === ERR_ABORTED || failure.url.startsWith('file:') || window.isDestroyed()) return;
    startLoading(page, offlineUrl);
  });
  window.on('unresponsive', () => logger.warn('renderer unresponsive'));
  page.on('unresponsive', async () => {
    const stack = await page.collectCallStack().catch(() => null);
    logger.warn(`Renderer unresponsive\n${stack ?? ''}`);
  });
}
