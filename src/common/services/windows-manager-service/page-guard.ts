import { AppPath } from '@corvantile/corv-shared/common/types/url';
import { isSameOrigin, joinUrl, originOf } from '@corvantile/framework/text/origins';
import { isWebAddress } from '@corvantile/framework/text/origins';
import type { Cancellable } from '@corvantile/platform/runtime/app.types';
import { isInScope } from '@corvantile/platform/runtime/bridge-scope';
import type { Desktop } from '@corvantile/platform/runtime/desktop.types';
import { ERR_ABORTED, type LoadFailure, type Page } from '@corvantile/platform/runtime/page.types';
import type { ResolvedWindowEntry } from '../../core/manifests/window-entry';
import { logger } from './windows-log';

/** The browser's own name and number for a load that leads where it must not. */
const LED_ELSEWHERE = { code: -311, desc: 'ERR_UNSAFE_REDIRECT' };

export interface GuardRules extends Pick<ResolvedWindowEntry, 'pageUrl' | 'bridgeScope'> {
  desktop: Desktop;
  /** An overlay stays where it is when asked for the web app's root: the onboarding would cover the game. */
  isOverlay: boolean;
  /** The main frame has no document of the app, and none is on its way. Not called for an aborted load. */
  onLoadFailed(failure: LoadFailure): void;
}

/** Does not wait: a failure comes back as the page's `load-failed`. */
export function startLoading(page: Page, url: string | undefined): void {
  if (url) page.load(url).catch(() => {});
}

/** The address that is being loaded comes first: judged by the one that it replaces, it would be loaded twice. */
export function destinationOf(page: Page): string {
  return page.getPendingUrl() ?? page.getUrl();
}

/** Keeps a window, be it on the desktop or over a game, where its entry points. It ends with the page. */
export class PageGuard {
  readonly #page: Page;
  readonly #rules: GuardRules;
  /** The load of the entry after the page was led elsewhere, until a document of the app arrives. */
  #wayBack: Promise<void> | undefined;

  constructor(page: Page, rules: GuardRules) {
    this.#page = page;
    this.#rules = rules;
    page.on('new-window', (url) => this.#openInBrowser(url));
    page.on('will-navigate', (url, event) => this.#judgeNavigation(url, event));
    page.on('will-redirect', (url, event) => {
      if (this.#isOwn(url)) return;
      event.preventDefault();
      this.#turnBack(url);
    });
    // Chromium (156) lets the host refuse no request that a prefetch or a service worker has answered.
    page.on('navigated', (url) => {
      if (!this.#isOwn(url)) this.#turnBack(url);
    });
    page.on('dom-ready', () => {
      if (this.#isOwn(page.getUrl())) this.#wayBack = undefined;
    });
    page.on('load-failed', (failure) => {
      if (failure.isMainFrame && failure.code !== ERR_ABORTED) rules.onLoadFailed(failure);
    });
  }

  /** The page's `load`. If the address leads out of the app, the entry is loaded instead, and this settles with that. */
  load(url: string): Promise<void> {
    return this.#page.load(url).catch((error: unknown) => this.#wayBack ?? Promise.reject(error));
  }

  #isOwn(url: string): boolean {
    return isInScope(url, this.#rules.bridgeScope);
  }

  #openInBrowser(url: string): void {
    if (!isWebAddress(url) || !this.#isOwn(this.#page.getUrl())) return;
    this.#rules.desktop
      .openExternal(url)
      .catch((error: unknown) => logger.error('unable to open a link', error));
  }

  #judgeNavigation(target: string, event: Cancellable): void {
    const { pageUrl = '', isOverlay } = this.#rules;
    const isOnEntryOrigin = isSameOrigin(target, pageUrl);
    const isRoot = isOnEntryOrigin && new URL(target).pathname === '/';
    const isAllowed = isOnEntryOrigin ? !isRoot : target.split(/[?#]/)[0] === pageUrl;
    if (!isAllowed) event.preventDefault();
    if (isRoot && !isOverlay)
      startLoading(this.#page, joinUrl(new URL(target).origin, AppPath.ONBOARDING_ROOT));
  }

  #turnBack(elsewhere: string): void {
    const { pageUrl, onLoadFailed } = this.#rules;
    // Only the origin: a sign-in portal's address may hold a session.
    const url = originOf(elsewhere) ?? '';
    logger.warn(`a window was led to ${url || 'a page without an origin'}, which is refused`);
    if (this.#wayBack || !pageUrl) return onLoadFailed({ ...LED_ELSEWHERE, url, isMainFrame: true });
    this.#wayBack = this.#page.load(pageUrl);
    this.#wayBack.catch(() => {});
  }
}
