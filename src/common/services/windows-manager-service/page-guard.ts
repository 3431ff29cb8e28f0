import { AppPath } from '@corvantile/corv-shared/common/types/url';
import { isSameOrigin, isWebAddress, joinUrl } from '@corvantile/framework/text/origins';
import type { Cancellable } from '@corvantile/platform/runtime/app.types';
import { isInScope } from '@corvantile/platform/runtime/bridge-scope';
import type { Desktop } from '@corvantile/platform/runtime/desktop.types';
import {
  ERR_ABORTED,
  ERR_TIMED_OUT,
  ERR_UNSAFE_REDIRECT,
  type LoadFailure,
  type Page,
} from '@corvantile/platform/runtime/page.types';
import type { ResolvedWindowEntry } from '../../core/manifests/window-entry';
import { logger } from './windows-log';

/** Nobody's server is to blame: the page was led elsewhere or stopped. */
const LED_ASTRAY = [ERR_ABORTED, ERR_UNSAFE_REDIRECT];

export interface GuardRules extends Pick<ResolvedWindowEntry, 'pageUrl' | 'bridgeScope'> {
  desktop: Desktop;
  /** An overlay stays where it is when asked for the web app's root: the onboarding would cover the game. */
  isOverlay: boolean;
  /** The page is missing, and the way back has failed too. `missed` is what the window should show. */
  onLoadFailed(failure: LoadFailure, missed: string | undefined): void;
}

/** Does not wait: a failure comes back as the page's `load-failed`. */
export function startLoading(page: Page, url: string | undefined): void {
  if (url) page.load(url).catch(() => {});
}

/** Keeps a window, be it on the desktop or over a game, where its entry points. It ends with the page. */
export class PageGuard {
  readonly #page: Page;
  readonly #rules: GuardRules;
  /** The load after the page was led astray, until there is one again. */
  #wayBack: Promise<void> | undefined;

  constructor(page: Page, rules: GuardRules) {
    this.#page = page;
    this.#rules = rules;
    page.on('new-window', (url) => this.#openInBrowser(url));
    page.on('will-navigate', (url, event) => this.#judgeNavigation(url, event));
    page.on('dom-ready', () => (this.#wayBack = undefined));
    page.on('load-failed', (failure) => {
      const missed = isInScope(failure.url, rules.bridgeScope) ? failure.url : rules.pageUrl;
      if (!this.#turnBack(failure, missed)) rules.onLoadFailed(failure, missed);
    });
  }

  /** The page's `load`. If the page is led astray, this settles with the way back. */
  load(url: string): Promise<void> {
    return this.#page.load(url).catch((error: unknown) => this.#wayBack ?? Promise.reject(error));
  }

  #openInBrowser(url: string): void {
    if (!isWebAddress(url) || !isInScope(this.#page.getUrl(), this.#rules.bridgeScope)) return;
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

  #turnBack({ code }: LoadFailure, way: string | undefined): boolean {
    if (!way) return false;
    // A local page needs no server, so whatever has stopped it, the next try may do.
    const mayReturn = way.startsWith('file:')
      ? code === ERR_TIMED_OUT || LED_ASTRAY.includes(code)
      : !this.#wayBack && LED_ASTRAY.includes(code);
    if (!mayReturn) return false;
    this.#wayBack = this.#page.load(way);
    this.#wayBack.catch(() => {});
    return true;
  }
}
