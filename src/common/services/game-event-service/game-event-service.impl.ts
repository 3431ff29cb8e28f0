/*
 * Listens to the platform's game events provider once its package is ready, and passes what it
 * hears to the event bus. A detected game is either refused because it needs administrator rights,
 * which is kept as an error, or enabled, announced as launched and then asked for its features.
 * Those features are required from the provider, and data is announced as available. The set of
 * running games, the active id and the feature answers change with launches and exits. Each new
 * `ready` replaces the provider's listeners and empties the set and the answers.
 */
import { EventProp, SuperProps } from '@corvantile/corv-shared/common/types/analytics.types';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { Mixpanel } from '@corvantile/corv-shared/common/utils/mixpanel';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameError } from '@corvantile/corv-shared/desktop/events/game-events';
import { dispose } from '@corvantile/framework/disposable';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Clock } from '@corvantile/framework/time/clock';
import type {
  DetectedGame,
  GameEventsProvider,
  GameInfoSnapshot,
} from '@corvantile/platform/overlay/game-events-provider.types';
import type { OverlayPlatform } from '@corvantile/platform/overlay/overlay-platform.types';
import type { NativeCalls } from '@corvantile/platform/system/native/native-calls.types';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import { DEFAULT_RETRY_CONFIG, requestWithRetryWrapper } from '../../utils/request';
import { toLaunchReport } from '../game-manager-service/launch-report';
import type { GameEventService } from './game-event-service.types';

const logger = getLogger(LoggingCategory.GameEventService);

type Elevation = { readonly native: Pick<NativeCalls, 'isCurrentProcessElevated'> };

export class GameEventServiceImpl implements GameEventService, Disposable {
  readonly #bus: BaseEventBus;
  readonly #system: Elevation;
  readonly #clock: Clock;
  readonly #readiness: Disposable;
  readonly #activeGameIds = new Set<number>();
  readonly #gameErrors = new Map<number, GameError>();
  /**
   * No entry means that no answer has come, false that the provider named an empty list.
   */
  readonly #hasFeatures = new Map<number, boolean>();
  #provider: GameEventsProvider | undefined;
  #activeGameId = 0;

  constructor(bus: BaseEventBus, platform: OverlayPlatform, system: Elevation, clock: Clock) {
    this.#bus = bus;
    this.#system = system;
    this.#clock = clock;
    this.#readiness = platform.packages.on('ready', (name, version) => {
      if (name !== 'gep' || !platform.gep) return;
      logger.info(`game event service package is ready: ${version}`);
      this.#follow(platform.gep);
    });
  }

  /**
   * The default is read at the time of the call. As the method is async, the id 0 gives a rejected
   * promise and not a throw at the caller.
   */
  async getInfoForActiveGame(gameId = this.#activeGameId): Promise<GameInfoSnapshot | undefined> {
    if (gameId === 0) throw new Error('no active game');
    return this.#provider?.getInfo(gameId);
  }

  getInfo(gameId: number): Promise<GameInfoSnapshot | undefined> {
    return this.getInfoForActiveGame(gameId);
  }

  getActiveGameIds(): number[] {
    return [...this.#activeGameIds];
  }

  hasFeatures(gameId: number): boolean | undefined {
    return this.#hasFeatures.get(gameId);
  }

  getActiveGameId(): number {
    return this.#activeGameId;
  }

  getGameErrors(): GameError[] {
    // Copies, so that a caller who changes an error does not change the stored one.
    return Array.from(this.#gameErrors.values(), (error) => ({ ...error }));
  }

  clearGameError(gameId: number): void {
    // Runs at each launch and exit, so it stays silent when there was no error to remove.
    if (this.#gameErrors.delete(gameId)) this.#announceErrors();
  }

  [Symbol.dispose](): void {
    dispose(this.#readiness);
    this.#provider?.removeAllListeners();
  }

  #follow(provider: GameEventsProvider): void {
    this.#activeGameIds.clear();
    this.#hasFeatures.clear();
    this.#provider?.removeAllListeners();
    this.#provider = provider;
    // The same provider object can come with a second `ready`. Without this its reports would
    // reach the bus twice. It also means that nobody else can keep listeners on it.
    provider.removeAllListeners();
    void logSupportedGames(provider);

    provider.on('game-detected', (detection, gameId, name, game) => {
      // Leaves before `enable`, so a refused game gets no launch event and does not enter the
      // running games.
      if (game.isElevated && !this.#isElevated()) return this.#recordNeedToRunAsAdmin(gameId);
      this.clearGameError(gameId);
      detection.enable();
      try {
        // Comes before the question for features, because the answer is stored only for an id that
        // is already among the running games.
        this.#onLaunch(gameId, name, game);
      } finally {
        // One listener's failure must not leave the whole match without its data.
        void this.#requireAllFeatures(provider, gameId);
      }
    });
    provider.on('game-exit', (gameId, name, pid) => this.#onExit(gameId, name, pid));
    provider.on('elevated-privileges-required', (gameId, name, pid) => {
      logger.error('elevated-privileges-required', gameId, name, pid);
      if (!this.#isElevated()) this.#recordNeedToRunAsAdmin(gameId);
    });
    provider.on('new-info-update', (_, update) =>
      this.#bus.dispatchEvent(DesktopEventBusKeys.GAME_INFO, update),
    );
    provider.on('new-game-event', (_, event) =>
      this.#bus.dispatchEvent(DesktopEventBusKeys.GAME_EVENT, event),
    );
    provider.on('error', (...details) => {
      logger.error('gep-error', ...details);
      // Only the active id is given up. The games still count as running until their exits are
      // reported.
      this.#activeGameId = 0;
    });
  }

  #onLaunch(classId: number, name: string, { pid, fullPath: path, commandLine }: DetectedGame): void {
    this.#activeGameIds.add(classId);
    this.#activeGameId = classId;
    this.#bus.dispatchEvent(
      DesktopEventBusKeys.GAME_LAUNCHED,
      toLaunchReport({ classId, name, pid, path, commandLine }),
    );
  }

  #onExit(classId: number, name: string, pid: number): void {
    // A refused game exits too. It has an error to clear, while the deletions below find nothing.
    this.clearGameError(classId);
    this.#activeGameIds.delete(classId);
    this.#hasFeatures.delete(classId);
    // No other running game moves up: with 1, 2 and 3 launched in turn, the exit of 3 leaves 0,
    // and the exit of 1 leaves 3.
    if (this.#activeGameId === classId) this.#activeGameId = 0;
    this.#bus.dispatchEvent(DesktopEventBusKeys.GAME_EXIT, { classId, name, pid });
  }

  async #requireAllFeatures(provider: GameEventsProvider, gameId: number): Promise<void> {
    logger.info(`set-required-feature for: ${gameId}`);
    let features: string[];
    try {
      // Without them the provider tells nothing of the whole match.
      const ask = () => provider.getFeatures(gameId);
      features = await requestWithRetryWrapper(this.#clock, ask, DEFAULT_RETRY_CONFIG);
    } catch (error) {
      return logger.error(`unable getFeatures for: ${gameId} , ${error}`);
    }
    // With its retries the answer may come after the exit. The check keeps an ended game from
    // getting an entry that no later exit would remove.
    if (this.#activeGameIds.has(gameId)) this.#hasFeatures.set(gameId, features.length > 0);
    if (features.length > 0) {
      logger.info(`available features: ${features}`);
      provider
        .setRequiredFeatures(gameId, features)
        .catch((error: unknown) => logger.error(`unable set-required-feature for: ${gameId} , ${error}`));
    }
    // Reached with an empty list as well, but not when the features could not be fetched. It does
    // not wait for `setRequiredFeatures`, whose failure is only logged.
    this.#bus.dispatchEvent(DesktopEventBusKeys.GAME_DATA_AVAILABLE);
  }

  #recordNeedToRunAsAdmin(gameId: number): void {
    const kind = 'need_to_run_as_admin';
    const game = OwGameId[gameId];
    const error: GameError = { gameId, game, timestamp: this.#clock.now(), msg: null, kind };
    // Stored before the announcement, so that the announced list holds it. A second report for the
    // same game replaces the first, so there is one error per game.
    this.#gameErrors.set(gameId, error);
    this.#announceErrors();
    Mixpanel.trackEvent('Desktop error', { [EventProp.Type]: kind, [SuperProps.Game]: game });
    this.#bus.dispatchEvent(DesktopEventBusKeys.ERROR, { ...error });
  }

  #announceErrors(): void {
    this.#bus.dispatchEvent(CommonEventBusKeys.GAME_ERRORS_CHANGED, this.getGameErrors());
  }

  #isElevated(): boolean {
    return this.#system.native.isCurrentProcessElevated();
  }
}

/**
 * Catches its own failure because the caller does not wait for it, and a rejection would go
 * unhandled.
 */
async function logSupportedGames(provider: GameEventsProvider): Promise<void> {
  logger.info('GEP supported games:');
  try {
    for (const game of await provider.getSupportedGames()) logger.info(game);
  } catch (error) {
    logger.error('unable get GEP supported games:', error);
  }
}
