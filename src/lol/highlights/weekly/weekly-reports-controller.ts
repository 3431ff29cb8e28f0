/*
 * Looks for a due weekly report at the start, at a fixed interval, when the app gets the focus and
 * when a page subscribes, and sends it over the event bus. The page answers with a "shown"
 * message, and only that answer moves the stored progress on, so an unconfirmed report can be
 * offered again. Progress lives in four settings: run writes the launch count and the first launch
 * time, the confirmation writes the other two. One subscription scope holds all that run starts,
 * and disposing clears it.
 */
import type { MainEventBus } from '@corvantile/common/core/event-bus/main-event-bus';
import { mayBeInMatch, type RunningGames } from '@corvantile/common/game-controllers/running-match';
import type { AppSettingsService } from '@corvantile/common/services/app-settings-service/app-settings-service.types';
import type { AuthService } from '@corvantile/common/services/auth-service/auth-service.types';
import type { WindowControl } from '@corvantile/common/services/windows-manager-service/windows-manager-service.types';
import type { AppStateStorage } from '@corvantile/common/storages/app-state-storage/app-state-storage.types';
import { SECOND } from '@corvantile/corv-shared/common/consts/time';
import { Game } from '@corvantile/corv-shared/common/types/game';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { type ScheduledTask, Scheduler } from '@corvantile/corv-shared/common/utils/scheduler';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { SubscriptionScope } from '@corvantile/framework/subscription-scope';
import type { Clock } from '@corvantile/framework/time/clock';
import { throttle } from '@corvantile/framework/time/throttle';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import { LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import type { LolLcStatusServiceImpl } from '../../live-companion/status/status-service';
import { getLogger, LolLoggingCategory } from '../../logging';
import type { WeeklyReportMaker } from './report-maker';
import {
  isLaunchLimitReached,
  isSuitableLcStatus,
  isTimeLimitSinceFirstLaunchReached,
  isWeekOverSince,
  LOL_HIGHLIGHTS_WEEKLY_REPORTER_REPORT_CHECK_INTERVAL as CHECK_INTERVAL,
} from './report-rules';

const logger = getLogger(LolLoggingCategory.LolWeeklyHighlightsReportsController);

const {
  LOL_HIGHLIGHTS_WEEKLY_REPORTER_LAUNCHES_COUNT: LAUNCHES_COUNT,
  LOL_HIGHLIGHTS_WEEKLY_REPORTER_FIRST_LAUNCH_TIME: FIRST_LAUNCH_TIME,
  LOL_HIGHLIGHTS_WEEKLY_REPORTER_IS_FIRST_REPORT_CREATED: IS_FIRST_REPORT_CREATED,
  LOL_HIGHLIGHTS_WEEKLY_REPORTER_LAST_REPORT_TIME: LAST_REPORT_TIME,
} = LolSettingsKey;

const THROTTLE_MS = 5 * SECOND;

/**
 * These types name just the members used here, so small objects with those members are enough to
 * build the controller.
 */
type Settings = Pick<AppSettingsService, 'get' | 'set' | 'assume'>;
type AppState = Pick<AppStateStorage, 'isAppFocused'>;
type Windows = Pick<WindowControl, 'getActiveWindow' | 'bringToFrontUnasked' | 'changeActiveWindowByGame'>;
type Auth = Pick<AuthService, 'isAuthorized'>;
type Status = Pick<LolLcStatusServiceImpl, 'getStatus'>;
type Pages = Pick<MainEventBus, 'onPageSubscribed'>;

/** Offers the web app a report whenever one is due, until that confirms having shown it. */
export class LolWeeklyHighlightsReportsControllerImpl implements Disposable {
  readonly #settings: Settings;
  readonly #appState: AppState;
  readonly #windows: Windows;
  readonly #auth: Auth;
  readonly #bus: BaseEventBus;
  readonly #pages: Pages;
  readonly #reports: WeeklyReportMaker;
  readonly #status: Status;
  readonly #games: RunningGames;
  readonly #clock: Clock;
  readonly #subscriptions: SubscriptionScope;

  constructor(
    settings: Settings,
    appState: AppState,
    windows: Windows,
    auth: Auth,
    bus: BaseEventBus,
    pages: Pages,
    reports: WeeklyReportMaker,
    status: Status,
    games: RunningGames,
    clock: Clock,
  ) {
    this.#settings = settings;
    this.#appState = appState;
    this.#windows = windows;
    this.#auth = auth;
    this.#bus = bus;
    this.#pages = pages;
    this.#reports = reports;
    this.#status = status;
    this.#games = games;
    this.#clock = clock;
    this.#subscriptions = new SubscriptionScope(bus);
  }

  /** Once for each start of the app. */
  run(): void {
    // Counted before the first check, so the current start is included: a stored 1 becomes 2,
    // which already reaches the launch limit.
    this.#settings.assume(LAUNCHES_COUNT, this.#settings.get(LAUNCHES_COUNT) + 1);
    // Later starts keep the stored time, or the one-day timeout would begin anew with each of
    // them.
    if (!this.#settings.get(FIRST_LAUNCH_TIME)) this.#settings.assume(FIRST_LAUNCH_TIME, this.#clock.now());

    const scope = this.#subscriptions;
    // Focus and page subscription share this one throttled function, so a burst of both does not
    // start a check for each event. The scheduled checks bypass it.
    const checkSoon = scope.use(throttle(this.#clock, THROTTLE_MS, () => this.checkWeeklyReport()));
    scope.listen(CommonEventBusKeys.APP_FOCUSED, checkSoon);
    // The check at the start is over long before the page is there to hear of a report.
    scope.use(
      this.#pages.onPageSubscribed(LOL_IPC_MESSAGE.LOL_HIGHLIGHTS_NEW_WEEKLY_REPORT_READY, checkSoon),
    );
    // A report that was not shown changes no setting, so it stays due and a later check offers it
    // again.
    scope.listen(LOL_IPC_MESSAGE.LOL_HIGHLIGHTS_NEW_WEEKLY_REPORT_SHOWN, ({ isShown, path }) =>
      isShown ? this.#processShownReport() : logger.info('Weekly report was not shown', { path }),
    );
    // The next run is requested only once this check has ended, so scheduled checks do not
    // overlap. This relies on checkWeeklyReport catching its errors: a rejection would skip next()
    // and end the chain.
    const check: ScheduledTask = (next) => this.checkWeeklyReport().then(() => next());
    scope.use(new Scheduler(this.#clock, CHECK_INTERVAL, check, logger, true)).start();
  }

  /** Never fails. */
  async checkWeeklyReport(): Promise<void> {
    try {
      // The status is asked for only when the user is signed in.
      if (!(await this.#auth.isAuthorized()) || !isSuitableLcStatus(await this.#status.getStatus())) return;
      // The due test comes first because it reads only settings, focus and clock. While it is
      // false, the report maker is not called at all.
      const report = this.#isReportDue() && (await this.#reports.mayBeCreateReport());
      // The status may name an obstacle instead of the match, and the first report brings the window forward.
      if (report && !mayBeInMatch(this.#games))
        this.#bus.dispatchEvent(LOL_IPC_MESSAGE.LOL_HIGHLIGHTS_NEW_WEEKLY_REPORT_READY, report);
    } catch (error) {
      // The error ends this check only; the schedule goes on and tries again after the interval.
      logger.error('Weekly report processing error', getErrorMessage(error));
    }
  }

  [Symbol.dispose](): void {
    this.#subscriptions.clear();
  }

  /** The first report introduces the feature and needs no focus; later ones wait until the user looks. */
  #isReportDue(): boolean {
    const now = this.#clock.now();
    // From the second report on both conditions must hold. A week that ends while the app is in
    // the background leads to a report at a check made once the app has the focus.
    if (this.#settings.get(IS_FIRST_REPORT_CREATED))
      return this.#appState.isAppFocused && isWeekOverSince(this.#settings.get(LAST_REPORT_TIME), now);
    // Either condition is enough. With a single launch and the app left running, the first report
    // becomes due after one day.
    return (
      isLaunchLimitReached(this.#settings.get(LAUNCHES_COUNT)) ||
      isTimeLimitSinceFirstLaunchReached(this.#settings.get(FIRST_LAUNCH_TIME), now)
    );
  }

  /**
   * Records a confirmed report. The first confirmation also brings the window forward, unless a
   * match may be running.
   */
  #processShownReport(): void {
    try {
      if (!this.#settings.get(IS_FIRST_REPORT_CREATED)) {
        // Set even when a match keeps the window back, so a later confirmation does not bring it
        // forward instead. It also switches #isReportDue to the rules for later reports.
        this.#settings.set(IS_FIRST_REPORT_CREATED, true);
        // The page may confirm long after the offer, and the window would take the focus from a match.
        if (!mayBeInMatch(this.#games)) {
          this.#windows.bringToFrontUnasked(this.#windows.getActiveWindow());
          this.#windows.changeActiveWindowByGame(Game.LOL);
        }
      }
      // The week is counted from the confirmation, not from the offer, and this holds for the
      // first report as well as later ones.
      this.#settings.set(LAST_REPORT_TIME, this.#clock.now());
    } catch (error) {
      logger.error('Error occurred during process shown report', getErrorMessage(error));
    }
  }
}
