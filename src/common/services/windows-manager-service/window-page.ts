import { HOUR } from '@corvantile/corv-shared/common/consts/time';
import { dispose } from '@corvantile/framework/disposable';
import type { Clock } from '@corvantile/framework/time/clock';
import { TryAgain } from '@corvantile/framework/time/try-again';
import type { LoadFailure, Page } from '@corvantile/platform/runtime/page.types';
import { localPageUrl, type ResolvedWindowEntry } from '../../core/manifests/window-entry';
import { PageGuard } from './page-guard';
import type { WindowsContext } from './windows-context';

const OFFLINE_PAGE = 'common/windows/offline/index.html';
/** Tells the page that the server has answered, but with an error. */
const SERVER_DOWN = '?server-down';
const PACE = { firstMs: 2000, longestMs: 30_000 };
const ANSWER_LIMIT_MS = 10_000;

const isOfflinePage = (url: string) =>
  url.startsWith('file:') && url.replace(SERVER_DOWN, '').endsWith(OFFLINE_PAGE);

/**
 * Asked by the page that stands in, since only the browser knows the system's proxy. A server's own page for an error
 * learns the status, and waits for another (not every server knows HEAD); to the offline page, any answer will do. Many
 * servers forbid their page every request: one without scripts loses nothing by being loaded anew.
 */
const canReach = (url: string, errorStatus: number | undefined) =>
  `fetch(${JSON.stringify(url)}, {
    method: '${errorStatus ? 'GET' : 'HEAD'}',
    mode: 'no-cors',
    cache: 'no-store',
    signal: AbortSignal.timeout(${ANSWER_LIMIT_MS}),
  }).then(
    ({ status, body }) => (void body?.cancel(), status !== ${errorStatus}),
    () => ${errorStatus !== undefined} && document.scripts.length === 0,
  )`;

/**
 * The page of a desktop window. Where it cannot be had, the offline page or the server's own stands in for it, and
 * while one does, a try for the page is always waiting.
 */
export class WindowPage implements Disposable {
  readonly #page: Page;
  readonly #entry: ResolvedWindowEntry;
  readonly #offlinePage: string;
  readonly #clock: Clock;
  readonly #tries: TryAgain;
  #missed: string | undefined;
  /** Of the server's own page for an error, while that is there. */
  #errorStatus: number | undefined;
  #judgedAt = 0;
  /** Whether the offline page is on its way because a load has just failed. */
  #isStandingIn = false;

  constructor(page: Page, entry: ResolvedWindowEntry, { app, clock, runtime }: WindowsContext) {
    this.#page = page;
    this.#entry = entry;
    this.#offlinePage = localPageUrl(app.appFolder, OFFLINE_PAGE);
    this.#clock = clock;
    this.#tries = new TryAgain(clock, PACE);
    new PageGuard(page, {
      ...entry,
      desktop: runtime.desktop,
      isOverlay: false,
      onLoadFailed: (failure, missed) => this.#standIn(failure, missed),
    });
    page.on('dom-ready', (errorStatus) => this.#judge(errorStatus));
    page.on('destroyed', () => dispose(this));
  }

  /** Of the page that is there or on its way; none while that is the offline page. */
  get address(): string | undefined {
    const url = this.#destination;
    return isOfflinePage(url) ? undefined : url;
  }

  load(url: string | undefined): void {
    if (!url) return;
    const { document } = this.#page;
    const wakeTries = () => {
      const isLeftAlone = this.#page.document === document && this.#page.getPendingUrl() === undefined;
      if (isLeftAlone && this.#isStandInShown) this.#tryLater();
    };
    // The player may stop it, or the server have no page to give: what stands in for one stays, and no failure is told.
    this.#page.load(url).then(wakeTries, wakeTries);
  }

  /** For a page that is missing: whoever opens the window need not wait for the next try. */
  tryNow(): void {
    this.#tries.now();
  }

  [Symbol.dispose](): void {
    dispose(this.#tries);
  }

  /** The address that is being loaded comes first: judged by the one that it replaces, it would be loaded twice. */
  get #destination(): string {
    return this.#page.getPendingUrl() ?? this.#page.getUrl();
  }

  get #isStandInShown(): boolean {
    return this.#errorStatus !== undefined || isOfflinePage(this.#page.getUrl());
  }

  #standIn({ url, status }: LoadFailure, missed: string | undefined): void {
    if (url.startsWith('file:') || this.#page.isDestroyed()) return;
    this.#missed = missed;
    this.#isStandingIn = true;
    this.load(status ? this.#offlinePage + SERVER_DOWN : this.#offlinePage);
  }

  #judge(errorStatus: number | undefined): void {
    const url = this.#page.getUrl();
    this.#errorStatus = errorStatus;
    this.#judgedAt = this.#clock.monotonic();
    if (isOfflinePage(url)) {
      // Whoever comes to it by F5 or "Back" wants his page now.
      if (this.#isStandingIn) this.#tryLater();
      else void this.#try();
      this.#isStandingIn = false;
    } else if (errorStatus) {
      this.#missed = url;
      this.#tryLater();
    } else {
      this.#missed = undefined;
      this.#tries.reset();
    }
  }

  /**
   * Many hosts of static files give the web app itself as a page that they don't have. It stays all day, so the longer a
   * page does, the more seldom it is asked for.
   */
  #tryLater(): void {
    const isNoFaultOfServer = this.#errorStatus !== undefined && this.#errorStatus < 500;
    const age = isNoFaultOfServer ? this.#clock.monotonic() - this.#judgedAt : 0;
    this.#tries.later(() => this.#try(), Math.min(age / 4, HOUR));
  }

  async #try(): Promise<void> {
    const errorStatus = this.#errorStatus;
    const [shown, missed] = [this.#destination, this.#missed ?? this.#entry.pageUrl];
    // A page that has moved on by itself works, whatever its server has said.
    if (!missed || (errorStatus && shown !== missed)) return;
    const isThere = await this.#page.evaluate<boolean>(canReach(missed, errorStatus)).catch(() => false);
    // The player may have asked for it himself meanwhile.
    if (this.#page.isDestroyed() || this.#destination !== shown) return;
    if (isThere) this.load(missed);
    else this.#tryLater();
  }
}
