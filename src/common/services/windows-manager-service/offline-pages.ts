import { dispose } from '@corvantile/framework/disposable';
import { TryAgain } from '@corvantile/framework/time/try-again';
import type { Timers } from '@corvantile/framework/time/waits';
import { isInScope } from '@corvantile/platform/runtime/bridge-scope';
import type { LoadFailure, Page } from '@corvantile/platform/runtime/page.types';
import { type AppFacts, localPageUrl, type ResolvedWindowEntry } from '../../core/manifests/window-entry';
import { destinationOf, startLoading } from './page-guard';

const OFFLINE_PAGE = 'common/windows/offline/index.html';
/** Tells the page that the server has answered, but with an error. */
const SERVER_DOWN = '?server-down';
const PACE = { firstMs: 2000, longestMs: 30_000 };
const ANSWER_LIMIT_MS = 10_000;

export function isOfflinePage(url: string): boolean {
  return url.startsWith('file:') && url.replace(SERVER_DOWN, '').endsWith(OFFLINE_PAGE);
}

/** Asked by the offline page, since only the browser knows the system's proxy. Any answer will do. */
const canReach = (url: string) =>
  `fetch(${JSON.stringify(url)}, {
    method: 'HEAD', mode: 'no-cors', cache: 'no-store', signal: AbortSignal.timeout(${ANSWER_LIMIT_MS}),
  }).then(() => true)`;

/** Stand in the place of web pages that failed to load, until those can be had again. */
export class OfflinePages implements Disposable {
  readonly #absences = new Map<Page, TryAgain>();
  readonly #app: Pick<AppFacts, 'appFolder'>;
  readonly #clock: Timers;

  constructor(app: Pick<AppFacts, 'appFolder'>, clock: Timers) {
    this.#app = app;
    this.#clock = clock;
  }

  /** Call it for each failed load of the page. */
  show(page: Page, { url, status }: LoadFailure, { pageUrl, bridgeScope }: ResolvedWindowEntry): void {
    if (url.startsWith('file:') || page.isDestroyed()) return;
    const offlinePage = localPageUrl(this.#app.appFolder, OFFLINE_PAGE);
    startLoading(page, status ? offlinePage + SERVER_DOWN : offlinePage);
    const missed = isInScope(url, bridgeScope) ? url : pageUrl;
    if (missed) this.#tryLater(page, missed);
  }

  [Symbol.dispose](): void {
    this.#absences.forEach(dispose);
  }

  #tryLater(page: Page, missed: string): void {
    const absence = this.#absences.get(page) ?? this.#follow(page);
    absence.later(() => this.#try(page, missed));
  }

  async #try(page: Page, missed: string): Promise<void> {
    const isThere = await page.evaluate<boolean>(canReach(missed)).catch(() => false);
    // The player may have asked for it himself meanwhile.
    if (!this.#absences.has(page) || !isOfflinePage(destinationOf(page))) return;
    if (isThere) startLoading(page, missed);
    else this.#tryLater(page, missed);
  }

  /** Begins the tries for a page that is missing. They end when the window shows a page of its own again. */
  #follow(page: Page): TryAgain {
    const absence = new TryAgain(this.#clock, PACE);
    const subscriptions = new DisposableStack();
    const end = () => {
      dispose(absence);
      subscriptions.dispose();
      this.#absences.delete(page);
    };
    subscriptions.use(page.on('destroyed', end));
    subscriptions.use(page.on('dom-ready', () => isOfflinePage(destinationOf(page)) || end()));
    this.#absences.set(page, absence);
    return absence;
  }
}
