/*
 * Remembers which games run, since when, and with which window, from the launch, exit and window
 * events on the bus. `start` subscribes and `stop` ends the subscriptions. Callers read the state
 * at once, or wait with `gameWindowAppears` until a window report or the exit of the game wakes
 * them. A second, independent count of running games comes from the platform's utility package and
 * is built anew whenever that package becomes ready.
 */
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { GameWindowInfo } from '@corvantile/corv-shared/desktop/types/game-window';
import { Emitter } from '@corvantile/framework/emitter';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Clock } from '@corvantile/framework/time/clock';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import type { OverlayPlatform, UtilityPackage } from '@corvantile/platform/overlay/overlay-platform.types';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { GameManagerService, RunningGame } from './game-manager-service.types';

const logger = getLogger(LoggingCategory.GameManagerService);

export class GameManagerServiceImpl implements GameManagerService, Disposable {
  readonly #bus: BaseEventBus;
  readonly #platform: OverlayPlatform;
  readonly #clock: Clock;
  readonly #runningGames = new Map<number, RunningGame>();
  readonly #launchTimes = new Map<number, number>();
  /**
   * No entry means that no window was ever reported, null that there is none now, for example
   * after the exit.
   */
  readonly #windows = new Map<number, GameWindowInfo | null>();
  readonly #windowWaiters = new Emitter<Record<number, [GameWindowInfo | null]>>();
  /**
   * Filled by the utility package and not by the bus, so it also holds games for which no launch
   * event comes.
   */
  readonly #utilityGames = new Set<number>();
  #subscriptions: DisposableStack | undefined;
  #utilitySubscriptions: DisposableStack | undefined;

  constructor(bus: BaseEventBus, platform: OverlayPlatform, clock: Clock) {
    this.#bus = bus;
    this.#platform = platform;
    this.#clock = clock;
  }

  start(): void {
    // A second start would subscribe again and handle each event twice.
    if (this.#subscriptions) return;
    const { GAME_WINDOW_UPDATED, GAME_LAUNCHED, GAME_EXIT } = DesktopEventBusKeys;
    const bus = this.#bus;
    const owned = (this.#subscriptions = new DisposableStack());
    // The second report of a launch may come once the game's module has told of its menus.
    owned.use(
      bus.addEventListener(GAME_LAUNCHED, (game) => {
        // A repeated report keeps the time of the first, until the exit removes it.
        if (!this.#launchTimes.has(game.classId))
          this.#launchTimes.set(game.classId, this.#clock.monotonic());
        const isInMenus = this.#runningGames.get(game.classId)?.isInMenus;
        // A report replaces the old one, but a known menu state, false included, is carried over.
        this.#runningGames.set(game.classId, isInMenus === undefined ? game : { ...game, isInMenus });
      }),
    );
    owned.use(bus.addEventListener(GAME_EXIT, ({ classId }) => this.#onExit(classId)));
    owned.use(
      bus.addEventListener(GAME_WINDOW_UPDATED, ({ gameId, gameWindowInfo }) =>
        this.#onWindow(gameId, gameWindowInfo),
      ),
    );
    owned.use(
      this.#platform.packages.on(
        'ready',
        (name) => name === 'utility' && this.#track(this.#platform.utility),
      ),
    );
    logger.info('GameManagerService started');
  }

  stop(): void {
    this.#subscriptions?.dispose();
    this.#subscriptions = undefined;
    // May already be disposed from an earlier stop. Disposing a `DisposableStack` again does
    // nothing.
    this.#utilitySubscriptions?.dispose();
    logger.info('GameManagerService stopped');
  }

  getGameRunningInfo(id: number): RunningGame | undefined {
    return this.#runningGames.get(id);
  }

  getLaunchTime(id: number): number | undefined {
    return this.#launchTimes.get(id);
  }

  setInMenus(id: number, isInMenus: boolean): void {
    const game = this.#runningGames.get(id);
    // Stores a copy, because the stored object can be the very one that was handed to the other
    // listeners of the launch event. An unknown game is ignored.
    if (game) this.#runningGames.set(id, { ...game, isInMenus });
  }

  getRunningGames(): GameLaunchedEvent[] {
    return [...this.#runningGames.values()];
  }

  hasRunningGame(): boolean {
    // Can be true while `getRunningGames` is empty, as the two have different sources.
    return this.#utilityGames.size > 0;
  }

  getGameWindowInfo(id: number): GameWindowInfo | null | undefined {
    return this.#windows.get(id);
  }

  /**
   * Resolves with the window, or with null when the game exits first. A limit of 0 means to wait
   * without end, and a limit that runs out rejects. A stored null does not count as known, so the
   * call waits for the next window.
   */
  async gameWindowAppears(id: number, timeoutMs = 0): Promise<GameWindowInfo | null> {
    const known = this.#windows.get(id);
    if (known) {
      logger.debug('window info from cache', { id });
      return known;
    }
    const { promise, resolve } = Promise.withResolvers<GameWindowInfo | null>();
    // `using` removes the waiter on every way out. After a timeout it would otherwise stay
    // registered and be counted among the waiters.
    using _waiter = this.#windowWaiters.once(id, resolve);
    logger.debug('waiting for game window', {
      id,
      waiters: this.#windowWaiters.listenerCount(id),
      timeoutMs,
    });
    try {
      const info = await (timeoutMs ? withTimeLimit(this.#clock, timeoutMs, promise, 'timeout') : promise);
      logger.debug(info ? 'window info received from event' : 'window info null received', { id });
      return info;
    } catch (error) {
      logger.warn('waiting for game window timed out', { id, timeoutMs });
      throw error;
    }
  }

  [Symbol.dispose](): void {
    this.stop();
  }

  #onWindow(id: number, info: GameWindowInfo | null): void {
    logger.debug('GAME_INFO_UPDATED', { id, hasWindowInfo: info !== null });
    this.#windows.set(id, info);
    const waiters = this.#windowWaiters.listenerCount(id);
    // A report of null is stored but wakes nobody, so a wait outlasts it until a real window
    // comes.
    if (!info || waiters === 0) return;
    logger.debug('resolving window waiters', { id, waiters });
    this.#windowWaiters.emit(id, info);
  }

  #onExit(id: number): void {
    this.#runningGames.delete(id);
    this.#launchTimes.delete(id);
    logger.info('GAME_EXIT', { id, waiters: this.#windowWaiters.listenerCount(id) });
    // Ends the waits here, since `#onWindow` below stores the null without waking anyone.
    this.#windowWaiters.emit(id, null);
    this.#onWindow(id, null);
  }

  /**
   * Runs at each `ready` of the package. It drops the earlier games and listeners first, so
   * nothing is counted twice, and catches the failure of `trackGames` itself, because the caller
   * does not wait for it.
   */
  async #track(utility: UtilityPackage | undefined): Promise<void> {
    if (!utility) return;
    this.#utilityGames.clear();
    this.#utilitySubscriptions?.dispose();
    const owned = (this.#utilitySubscriptions = new DisposableStack());
    // Launchers are reported as well, but must not count as running games.
    owned.use(utility.on('game-launched', ({ id, type }) => type === 'Game' && this.#utilityGames.add(id)));
    owned.use(utility.on('game-exit', ({ id }) => this.#utilityGames.delete(id)));
    try {
      await utility.trackGames({ all: true, includeUnsupported: true });
    } catch (error) {
      logger.error('unable to track games with utility', error);
    }
  }
}
