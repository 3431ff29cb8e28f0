/*
 * Checks the app's pages for memory and processor trouble on a timer and reports what it finds. A
 * page gets one record when its window appears, which lasts over all checks until the page is
 * destroyed. Each round takes the process metrics once, passes the records of the open windows and
 * overlays to the page check one after another, and picks the delay to the next round from the
 * result. Troubles from checks and out-of-memory events end in the same reporting method, which
 * logs them all but limits the warnings sent.
 */
import { dispose } from '@corvantile/framework/disposable';
import type { Clock } from '@corvantile/framework/time/clock';
import type { Page } from '@corvantile/platform/runtime/page.types';
import type { Runtime } from '@corvantile/platform/runtime/runtime.types';
import type { AppWindow } from '@corvantile/platform/runtime/window.types';
import { errorReporter } from '../../core/error-reports/error-reports';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import { gameOf } from '../../core/page-diagnostics/report-url';
import type { AccountService } from '../../services/account-service/account-service.types';
import type { MemoryMonitorController } from './memory-monitor-controller.types';
import { MonitoredPage } from './monitored-page';
import { type Check, checkPage, type Trouble } from './page-check';
import { reportContexts } from './report-contexts';

/** Both count from the end of a check, so checks never overlap. */
const CHECK_INTERVAL_MS = 60_000;
const ELEVATED_CHECK_INTERVAL_MS = 10_000;
const MAX_WARNINGS_PER_SESSION = 10;

interface WindowHolder<Entry> {
  readonly windowMap: ReadonlyMap<string, Entry>;
}

export class MemoryMonitorControllerImpl implements MemoryMonitorController, Disposable {
  readonly #logger = getLogger(LoggingCategory.MemoryMonitorController);
  readonly #windows: WindowHolder<AppWindow>;
  readonly #overlays: WindowHolder<{ window: AppWindow }>;
  readonly #account: Pick<AccountService, 'getData'>;
  readonly #runtime: Runtime;
  readonly #clock: Clock;
  readonly #tracked = new Map<Page, { record: MonitoredPage; tracking: Disposable }>();
  /**
   * Its `disposed` state is also the sign by which a running check sees that the controller has
   * ended.
   */
  readonly #owned = new DisposableStack();
  #nextCheck: Disposable | undefined;
  #warningsSent = 0;

  constructor(
    windows: WindowHolder<AppWindow>,
    overlays: WindowHolder<{ window: AppWindow }>,
    account: Pick<AccountService, 'getData'>,
    runtime: Runtime,
    clock: Clock,
  ) {
    this.#windows = windows;
    this.#overlays = overlays;
    this.#account = account;
    this.#runtime = runtime;
    this.#clock = clock;
  }

  run(): void {
    const { windows } = this.#runtime;
    // Pages are followed from their creation and not from their first check, so a process that
    // dies before then is still noticed.
    for (const { page } of windows.all()) this.#track(page);
    this.#owned.use(windows.on('created', ({ page }) => this.#track(page)));
    this.#scheduleCheck(CHECK_INTERVAL_MS);
  }

  [Symbol.dispose](): void {
    // Comes first, so that a check under way skips its remaining windows and sets no new timer.
    this.#owned.dispose();
    dispose(this.#nextCheck);
    // Each disposal deletes its entry from the map being walked, which Map iteration allows.
    for (const { tracking } of this.#tracked.values()) dispose(tracking);
  }

  #scheduleCheck(delayMs: number): void {
    if (this.#owned.disposed) return;
    this.#nextCheck = this.#clock.after(delayMs, async () => {
      // A failure is logged and leaves no true result, so the next check comes at the slow pace.
      const isElevated = await this.#checkAll().catch((error: unknown) =>
        this.#logger.error('memory check failed', error),
      );
      this.#scheduleCheck(isElevated ? ELEVATED_CHECK_INTERVAL_MS : CHECK_INTERVAL_MS);
    });
  }

  /** Tells whether any page is above a threshold. */
  async #checkAll(): Promise<boolean> {
    // One set of metrics serves all pages of the round. The properties are evaluated in order, so
    // `metricsAt` is read after the metrics have arrived.
    const check: Check = {
      clock: this.#clock,
      desktop: this.#runtime.desktop,
      metrics: await this.#runtime.app.processMetrics(),
      metricsAt: this.#clock.monotonic(),
      report: (record, trouble) => this.#report(record, trouble),
    };
    let isElevated = false;
    for (const [windowKey, window] of this.#getWindows()) {
      // Asked anew for each window, since any of them can close while an earlier page is being
      // checked.
      if (this.#owned.disposed || window.isDestroyed() || window.page.isDestroyed()) continue;
      const record = this.#track(window.page);
      // Only the window maps know the key, so a page that dies before its first check is reported
      // without it.
      record.windowKey = windowKey;
      // The check runs even when an earlier page was already elevated; testing the flag first
      // would skip the pages after it.
      if (await checkPage(record, check)) isElevated = true;
    }
    return isElevated;
  }

  #getWindows(): (readonly [string, AppWindow])[] {
    const overlays = Array.from(this.#overlays.windowMap, ([key, { window }]) => [key, window] as const);
    return [...this.#windows.windowMap, ...overlays];
  }

  #track(page: Page): MonitoredPage {
    // Makes repeated calls harmless: a second record would listen to the same page twice.
    const known = this.#tracked.get(page);
    if (known) return known.record;

    const tracking = new DisposableStack();
    const record = tracking.use(new MonitoredPage(page, this.#clock, this.#logger));
    tracking.use(
      page.on('process-gone', ({ reason }) => {
        // Reported before the record notes the loss, so the contexts come from its state up to
        // then.
        if (reason === 'oom') this.#report(record, { message: 'renderer out of memory', level: 'error' });
        record.noteProcessGone();
      }),
    );
    tracking.use(page.on('destroyed', () => tracking.dispose()));
    // A stack unwinds backwards, so the entry leaves the map first and the record is disposed
    // last.
    tracking.defer(() => this.#tracked.delete(page));
    this.#tracked.set(page, { record, tracking });
    return record;
  }

  #report(record: MonitoredPage, { message, level, ...trouble }: Trouble): void {
    const { windowKey, page } = record;
    const moment = { now: this.#clock.now(), uptimeSeconds: this.#runtime.app.uptimeSeconds() };
    // Contexts of the trouble replace general ones of the same name.
    const contexts = { ...reportContexts(record, moment), ...trouble.contexts };
    this.#logger.warn(message, { windowKey, ...contexts });

    if (level === 'warning') {
      // Already logged at this point. The eleventh warning stops here, while errors pass
      // uncounted.
      if (this.#warningsSent >= MAX_WARNINGS_PER_SESSION) return;
      this.#warningsSent++;
    }
    const tags = {
      window_key: windowKey,
      game: gameOf(page.getUrl()),
      account_level: this.#account.getData()?.level ?? 'Guest',
      ...trouble.tags,
    };
    errorReporter().report({ message, level, tags, contexts });
  }
}
