/*
 * Ties events from the system, the app and the bus to the services that must react to them. The
 * constructor subscribes to everything and keeps the subscriptions on one stack, so disposing the
 * controller ends them together; `run` comes afterwards and deals with the first window. Second
 * starts, tray clicks, sign-ins and sign-outs meet in `#bringToFront`, which raises the active
 * window or, if no window can be opened, shows a message instead. A failure in a side job such as
 * the tray or the device report is logged and does not stop the rest.
 */
import { AppPath } from '@corvantile/corv-shared/common/types/url';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { InFlight } from '@corvantile/framework/async/in-flight';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import { tellOfMissingBrowser } from '../../core/missing-browser';
import { outsideGames } from '../../services/game-manager-service/outside-games';
import {
  APPLICATION_INITIALIZED,
  CMP_SETTINGS_ACCEPTED_STORE_KEY,
} from '../../services/store-service/store-keys';
import { AppTray } from './app-tray';
import { setupAutoRun } from './auto-run';
import type { BackgroundController, BackgroundServices } from './background-controller.types';
import { processDeepLinking } from './deep-links';
import { describeLaunch, isSecondStartIgnored, isStartedUnasked } from './launch-rules';
import { impressPeripheralDevices } from './peripherals-analytics';
import { setupDeepLinking } from './url-scheme';

const IDLE_SECONDS = 30 * 60;
const IDLE_CHECK_INTERVAL_MS = 60_000;

export class BackgroundControllerImpl implements BackgroundController, Disposable {
  readonly #logger = getLogger(LoggingCategory.Background);
  readonly #owned = new DisposableStack();
  readonly #services: BackgroundServices;
  /** At most one message is on the screen, however often the player clicks. */
  readonly #messages = new InFlight<void>();

  constructor(services: BackgroundServices) {
    this.#services = services;
    const { runtime, system, clock, games, localStore, userDelivery } = services;
    const { app } = runtime;
    // Has to be read before the constructor stores `true` at its end, or no start would count as
    // the first. A missing value counts as a first launch too.
    const firstLaunch = localStore.get(APPLICATION_INITIALIZED) !== true;

    // dxdiag can take a minute, and a match must not share it.
    this.#owned.use(outsideGames(clock, games, () => this.#reportPeripherals()));
    this.#owned.use(setupAutoRun(firstLaunch, services, this.#logger));
    this.#owned.use(clock.every(IDLE_CHECK_INTERVAL_MS, () => this.#announceIdle()));
    this.#owned.use(app.on('second-instance', (argv) => this.#onSecondStart(argv)));
    this.#owned.use(app.on('before-quit', () => this.#saveAnalytics()));
    this.#owned.use(
      runtime.windows.on('created', ({ page }) =>
        page.on('process-gone', ({ reason }) => reason === 'launch-failed' && this.#onWindowFailed()),
      ),
    );
    this.#setupTray();
    void userDelivery.run();
    void setupDeepLinking(app, system, this.#logger);
    this.#setupAuth();
    this.#setupAdsCmp();
    this.#owned.use(app.on('window-all-closed', () => this.#logger.info('All windows was closed!')));
    // Stored last, so an exception further up leaves the flag as it was and the next start tries
    // the first launch again.
    localStore.set(APPLICATION_INITIALIZED, true);
  }

  async run(earlyStarts: readonly string[][] = []): Promise<void> {
    const { runtime, system, windows } = this.#services;
    const launch = describeLaunch(runtime.app.argv);
    this.#logger.debug('showWindowOnLaunch', launch);
    // This test comes first, so an unasked start gets `restoreUnasked` whatever `describeLaunch`
    // says about skipping.
    if (isStartedUnasked(runtime.app.argv)) windows.restoreUnasked(windows.getActiveWindow());
    else if (!launch.shouldSkipRestore) {
      // The player has started this process, but its window is the browser's.
      system.native.shareForeground();
      windows.restore(windows.getActiveWindow(), true);
    }
    // Replayed only after the first window has been dealt with, and through the same filter as
    // later starts.
    for (const argv of earlyStarts) this.#onSecondStart(argv);
  }

  [Symbol.dispose](): void {
    this.#owned.dispose();
  }

  async #reportPeripherals(): Promise<void> {
    try {
      await impressPeripheralDevices(await this.#services.logs.getSystemInfo(), this.#logger);
    } catch (error) {
      this.#logger.error('unable to get system info by dxdiag', error);
    }
  }

  #announceIdle(): void {
    const { runtime, bus } = this.#services;
    const idleSeconds = runtime.desktop.idleSeconds();
    // Sent again at each check while the idle time lasts: 1799 seconds send nothing, 1800 and a
    // minute later 1860 both do.
    if (idleSeconds >= IDLE_SECONDS) bus.dispatchEvent(CommonEventBusKeys.SYSTEM_IS_IDLE, idleSeconds);
  }

  #onSecondStart(argv: string[]): void {
    // Returns before the link is read, so a link in an ignored start is dropped with it.
    if (isSecondStartIgnored(argv)) return;
    const { mail, auth } = this.#services;
    // Not awaited, yet a navigation is dispatched before the first pause inside, and so before the
    // window comes up.
    void processDeepLinking(argv, mail, auth, this.#logger);
    this.#bringToFront();
  }

  #saveAnalytics(): void {
    // Caught here so that a failing analytics call cannot disturb the quit that is under way.
    try {
      this.#services.analytics.onBeforeQuit();
    } catch (error) {
      this.#logger.error('Error during onBeforeQuit', error);
    }
  }

  #setupTray(): void {
    try {
      // If the tray cannot be made, nothing is put on the stack and the constructor goes on to the
      // steps after it.
      this.#owned.use(new AppTray(this.#services, this.#logger, () => this.#bringToFront()));
    } catch (error) {
      this.#logger.error('unable to setup tray', error);
    }
  }

  #setupAuth(): void {
    const { bus, mail, windows, account, localStore, games, system } = this.#services;
    this.#owned.use(
      bus.addEventListener(CommonEventBusKeys.SIGN_IN, ({ pathToNavigate, isRestored }) => {
        // The user may have closed the window while he was in the browser.
        if (pathToNavigate) mail.dispatchEvent(CommonEventBusKeys.WINDOW_RELOAD, pathToNavigate);
        else bus.dispatchEvent(CommonEventBusKeys.WINDOW_RELOAD);
        // A restored session only reloads the page; the player did not just sign in, so no window
        // may come forward.
        if (isRestored) return;
        system.native.claimForeground();
        this.#bringToFront();
      }),
    );
    this.#owned.use(
      bus.addEventListener(CommonEventBusKeys.SIGN_OUT, (pathToNavigate) => {
        windows.changeActiveWindowByGame(null);
        // `||` sends an empty path to the onboarding page as well as a missing one.
        bus.dispatchEvent(CommonEventBusKeys.ON_NAVIGATE, pathToNavigate || AppPath.ONBOARDING_ROOT);
        account.setData(null);
        localStore.set(CMP_SETTINGS_ACCEPTED_STORE_KEY, false);
        // A session also lapses by itself, which must neither take the player out of a match nor open a window.
        if (!games.hasRunningGame() && windows.isOpened(windows.getActiveWindow())) this.#bringToFront();
      }),
    );
  }

  #setupAdsCmp(): void {
    const { bus, localStore } = this.#services;
    this.#owned.use(
      bus.addEventListener(CommonEventBusKeys.CMP_SETTINGS_SET, () =>
        localStore.set(CMP_SETTINGS_ACCEPTED_STORE_KEY, true),
      ),
    );
  }

  #bringToFront(): void {
    const { runtime, windows } = this.#services;
    const key = windows.getActiveWindow();
    // An open window can be raised even when no new one could be opened, so it is asked about
    // first.
    if (windows.isOpened(key) || runtime.app.canOpenWindows()) return windows.bringToFront(key, true);
    this.#tellOfMissingBrowser();
  }

  #tellOfMissingBrowser(): void {
    const { runtime, system } = this.#services;
    this.#logger.warn('no browser to open a window in');
    void this.#messages.share(undefined, () => tellOfMissingBrowser(runtime.app, system));
  }

  /** A browser that may not be used on this PC starts, and fails only at its first window. */
  #onWindowFailed(): void {
    const { runtime, games } = this.#services;
    // Asked again at this moment, because one failed window says nothing while the browser can
    // still open others.
    if (!runtime.app.canOpenWindows() && !games.hasRunningGame()) this.#tellOfMissingBrowser();
  }
}
