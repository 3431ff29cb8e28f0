/*
 * Keeps the state of the TFT client's session and announces its changes on the event bus. Input
 * comes as bus events, as snapshots read from the provider, or from a source of its own when the
 * provider has no match reports. It all ends in `#setState`, which derives the published state,
 * compares it with the last one and dispatches events only if they differ. The state getters read
 * that published form, while the session keeps what was actually reported. `start` and `stop` may
 * alternate, and a generation counter keeps a slow snapshot from one run out of the next.
 */
import type { GameManagerService } from '@corvantile/common/services/game-manager-service/game-manager-service.types';
import type { LiveCompanionOverallStatus } from '@corvantile/corv-shared/common-lol-tft/types/analytics.types';
import { deepCopy } from '@corvantile/corv-shared/common/utils/deep-copy';
import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import { Generation } from '@corvantile/framework/async/generation';
import { dispose } from '@corvantile/framework/disposable';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { SubscriptionScope } from '@corvantile/framework/subscription-scope';
import type { Clock } from '@corvantile/framework/time/clock';
import { limitsOf } from '@corvantile/framework/time/waits';
import { type LcuState, resetState } from '@corvantile/game-lol/client/lcu-state';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import { LcuFlowSessionPhase as Phase } from '@corvantile/game-lol/types/game-flow';
import type { TftCurrentSummoner, TftGameSetInputs } from '@corvantile/game-tft/client/client-state';
import { TftClientEventKeys } from '@corvantile/game-tft/client/events';
import { TFT_IPC_MESSAGE, TftEventBusKeys } from '@corvantile/game-tft/events';
import { getLogger, TftLoggingCategory } from '../logging';
import { GAME_SET_INPUT_TIMEOUT_MS, type TftClientStateService } from './client-state-service.types';
import type { SessionSource } from './own-source/session-source';
import {
  activeTftGameIds,
  isTftGameId,
  type Provider,
  readSnapshot,
  type TftGepSourceItem,
} from './provider';
import {
  applySessionItems,
  isMatchStateItem,
  isTftSessionItem,
  sessionItemsOfSnapshot,
  type Session,
  toPublishedState,
  withCommandLine,
  withMatchState,
} from './session-items';
import { currentSummonerOf, overallStatusOf, toLcState } from './session-views';

const logger = getLogger(TftLoggingCategory.TftClientStateService);

const { TFT_CLIENT_STATE_CHANGED, TFT_CLIENT_VERSION_CHANGED } = TftClientEventKeys;

/** The phases whose waiting time the pages show. */
const WAIT_MESSAGES = new Map([
  [Phase.Matchmaking as Phase | null, TFT_IPC_MESSAGE.TFT_LC_GAME_SEARCH_TIME_PAST],
  [Phase.ReadyCheck, TFT_IPC_MESSAGE.TFT_LC_READY_CHECK_TIME_PAST],
]);

/** A window that comes up now disturbs nobody. */
const MENU_PHASES = new Set<Phase | null>([Phase.None, Phase.Lobby, Phase.Matchmaking, Phase.EndOfGame]);

type Games = Pick<GameManagerService, 'getRunningGames' | 'setInMenus'>;

export class TftClientStateServiceImpl implements TftClientStateService, Disposable {
  readonly #games: Games;
  readonly #bus: BaseEventBus;
  readonly #provider: Provider;
  readonly #clock: Clock;
  readonly #ownSource: SessionSource;
  readonly #subscriptions: SubscriptionScope;
  /**
   * Moved on by `stop` and by disposal. A snapshot read holds the check it took at its beginning
   * and is dropped if the run has changed since.
   */
  readonly #runs = new Generation();
  /**
   * Keeps a second `start` from adding the listeners twice, and `initialize` from reading before
   * the start.
   */
  #isStarted = false;
  /**
   * Keeps the own source from being followed twice in one run, as the question comes up again with
   * each GAME_DATA_AVAILABLE.
   */
  #isOnOwnSource = false;
  /**
   * Holds the state as reported, also for an unknown queue, so that a known queue arriving later
   * can bring the real phase back.
   */
  #session: Session = { state: resetState(), gameVersion: null, leftMatchId: null };
  /** Differs from the session's state only in an unknown queue. */
  #published = resetState();
  /**
   * The clock's reading at the last change of the published flow phase; the waiting times count
   * from here.
   */
  #phaseStartedAt = 0;
  #phaseTimer: Disposable | undefined;

  constructor(games: Games, bus: BaseEventBus, provider: Provider, clock: Clock, ownSource: SessionSource) {
    this.#games = games;
    this.#bus = bus;
    this.#provider = provider;
    this.#clock = clock;
    this.#ownSource = ownSource;
    this.#subscriptions = new SubscriptionScope(bus);
  }

  /**
   * Listeners come first, then what is already there: the running game's command line and the
   * sources. Nothing is awaited in the body, so all listeners stand by the time the caller has its
   * promise.
   */
  async start(): Promise<void> {
    if (this.#isStarted) return;
    this.#isStarted = true;
    const { GAME_INFO, GAME_LAUNCHED, GAME_DATA_AVAILABLE, OVERLAY_ENABLED_CHANGED } = DesktopEventBusKeys;
    const scope = this.#subscriptions;
    // The state itself has not changed here, so `#setState` would stay silent; the status is sent
    // directly.
    scope.listen(OVERLAY_ENABLED_CHANGED, () => this.#announceStatus());
    scope.listen(TftEventBusKeys.TFT_MATCH_STATE_CHANGED, (isInProgress) =>
      this.#setState(withMatchState(this.#session.state, isInProgress)),
    );
    scope.listen(GAME_INFO, ({ gameId, feature, key, value }) => {
      if (isTftGameId(gameId)) this.#applyItems([{ feature, key, value }]);
    });
    scope.listen(GAME_LAUNCHED, (game) => isTftGameId(game.classId) && this.#onLaunched(game));
    // The set of active games may have changed, so both questions are asked again: whether the
    // provider reports matches, and what its snapshots say.
    scope.listen(GAME_DATA_AVAILABLE, () => {
      this.#followWithoutProvider();
      return this.#initializeActiveGames();
    });

    // Covers a game launched before this service listened. Without one, the command line is
    // undefined.
    this.#setState(withCommandLine(this.#session.state, this.#runningGame()?.commandLine));
    this.#followWithoutProvider();
    // Not awaited: the launch of the game must not hang on the provider's answer.
    void this.#initializeActiveGames();
  }

  /**
   * The run ends and the listeners go before the reset, so no late report can refill the state.
   * The reset passes through `#setState`, so the pages hear of it, and the change to a null phase
   * ends a running timer.
   */
  stop(): void {
    this.#isStarted = this.#isOnOwnSource = false;
    this.#runs.next();
    this.#subscriptions.clear();
    this.#session.gameVersion = this.#session.leftMatchId = null;
    this.#setState(resetState());
  }

  async initialize(gameId: number): Promise<void> {
    if (!this.#isStarted) return;
    // Taken before the await; taken after it, the check would accept a snapshot requested before a
    // restart.
    const isSameRun = this.#runs.current();
    try {
      const snapshot = await readSnapshot(this.#clock, this.#provider, gameId);
      // The game may also have closed during the read, and its snapshot would then bring back a
      // session that is over.
      if (isSameRun() && this.#provider.getActiveGameIds().includes(gameId))
        this.#applyItems(sessionItemsOfSnapshot(snapshot));
    } catch (error) {
      // Logged and swallowed, because `start` drops this promise and a rejection would go
      // unhandled.
      logger.error('Unable to initialize TFT source data', { gameId }, error);
    }
  }

  /**
   * A copy, so that a caller who changes it cannot upset the comparison in `#setState`.
   */
  getState(): LcuState {
    return deepCopy(this.#published);
  }

  getLcState(): LcState {
    return toLcState(this.#published);
  }

  /**
   * The running game is asked for separately, since the state alone does not tell an idle client
   * from a closed one.
   */
  async getOverallStatus(): Promise<LiveCompanionOverallStatus> {
    return overallStatusOf(this.#published, this.#runningGame() !== undefined);
  }

  async getGameVersion(): Promise<string | null> {
    return this.#session.gameVersion;
  }

  /**
   * `??` replaces only null and undefined, so a queue id of 0 would be kept.
   */
  getGameSetInputs(): TftGameSetInputs {
    return { gameVersion: this.#session.gameVersion, queueId: this.#published.queueInfo?.id ?? null };
  }

  /**
   * Only a plain `false` counts against the provider; an answer not yet known passes as true. With
   * no active TFT game the result is true, and with two, one `false` is enough to make it false.
   */
  hasMatchReports(): boolean {
    return !activeTftGameIds(this.#provider).some((id) => this.#provider.hasFeatures(id) === false);
  }

  async waitForGameSetInputs(signal: AbortSignal): Promise<TftGameSetInputs | null> {
    // An aborted signal fires no further event, so the listener below would miss it.
    if (signal.aborted) return null;
    if (!this.hasMatchReports()) return this.getGameSetInputs();
    // The first call of `resolve` wins; those from the timer, the abort or a later report then
    // change nothing.
    const { promise, resolve } = Promise.withResolvers<TftGameSetInputs | null>();
    const check = () => {
      const inputs = this.getGameSetInputs();
      // The version must be non-empty, while the queue is tested against null, so an id of 0 would
      // count as known.
      if (inputs.gameVersion && inputs.queueId !== null) resolve(inputs);
    };
    const abort = () => resolve(null);
    // Ends the listeners, the timer and the abort handler together, whichever way the wait
    // finishes.
    using wait = new SubscriptionScope(this.#bus);
    wait.listen(TFT_CLIENT_STATE_CHANGED, check);
    wait.listen(TFT_CLIENT_VERSION_CHANGED, check);
    wait.use(limitsOf(this.#clock).after(GAME_SET_INPUT_TIMEOUT_MS, () => resolve(this.getGameSetInputs())));
    signal.addEventListener('abort', abort);
    wait.use({ [Symbol.dispose]: () => signal.removeEventListener('abort', abort) });
    // Both inputs may be known already, and then no event would come to trigger the check.
    check();
    // The `await` is needed: returning the bare promise would dispose of the scope at once, and
    // with it everything that could settle the wait.
    return await promise;
  }

  async getCurrentSummoner(): Promise<TftCurrentSummoner | null> {
    return currentSummonerOf(this.#published);
  }

  /**
   * Ends quietly: unlike `stop` it publishes no reset, so the timer has to be disposed of here.
   */
  [Symbol.dispose](): void {
    this.#runs.next();
    this.#subscriptions.clear();
    dispose(this.#phaseTimer);
  }

  #runningGame(): GameLaunchedEvent | undefined {
    return this.#games.getRunningGames().find(({ classId }) => isTftGameId(classId));
  }

  #onLaunched({ classId, commandLine }: GameLaunchedEvent): Promise<void> {
    this.#setState(withCommandLine(this.#session.state, commandLine));
    return this.initialize(classId);
  }

  /**
   * The snapshots are read side by side. `initialize` catches its own failures, so one bad read
   * does not spoil the others.
   */
  async #initializeActiveGames(): Promise<void> {
    await Promise.all(activeTftGameIds(this.#provider).map((gameId) => this.initialize(gameId)));
  }

  #followWithoutProvider(): void {
    if (this.#isOnOwnSource || this.hasMatchReports()) return;
    this.#isOnOwnSource = true;
    this.#subscriptions.use(this.#ownSource.follow((items) => this.#applyItems(items)));
  }

  #applyItems(items: TftGepSourceItem[]): void {
    const relevant = items.filter((item) => isTftSessionItem(item) || isMatchStateItem(item));
    if (relevant.length === 0) return;
    // Read before the session is replaced below, or there would be nothing to compare with.
    const versionBefore = this.#session.gameVersion;
    const { state, gameVersion } = (this.#session = applySessionItems(this.#session, relevant, logger));
    this.#setState(state);
    // Sent after the state's events, and only for a new, non-empty version; a repeated report
    // stays silent.
    if (gameVersion && gameVersion !== versionBefore)
      this.#bus.dispatchEvent(TFT_CLIENT_VERSION_CHANGED, gameVersion);
  }

  #setState(state: LcuState): void {
    this.#session.state = state;
    const game = this.#runningGame();
    // Runs before the comparison and uses the reported phase. In a match of unknown queue 1240 the
    // published phase is None, a menu phase, but the reported one is InProgress, so the game is
    // rightly not marked as in menus.
    if (game) this.#games.setInMenus(game.classId, MENU_PHASES.has(state.flowPhase));
    const published = toPublishedState(state);
    if (isDeepEqual(published, this.#published)) return;
    // Has to run before `#published` is replaced, and before the wait is announced, so that a new
    // phase starts counting at 0.
    if (published.flowPhase !== this.#published.flowPhase) this.#timePhase(published.flowPhase);
    // Set before the first dispatch, so a listener that calls a getter sees the new state.
    this.#published = published;
    this.#announceWait();
    this.#bus.dispatchEvent(TFT_IPC_MESSAGE.TFT_LC_STATE, this.getLcState());
    // The status is worked out now but dispatched after an await, so it reaches listeners after
    // the event below.
    void this.#announceStatus();
    this.#bus.dispatchEvent(TFT_CLIENT_STATE_CHANGED, this.getState());
  }

  #timePhase(flowPhase: Phase | null): void {
    // The old phase's timer goes even if the new phase has no message, or it would tick on beside
    // the next one.
    dispose(this.#phaseTimer);
    this.#phaseStartedAt = this.#clock.now();
    if (WAIT_MESSAGES.has(flowPhase)) this.#phaseTimer = this.#clock.every(1000, () => this.#announceWait());
  }

  /**
   * Called by the timer and by each published change, so a change in mid-wait sends an extra
   * reading. Phases without a message send nothing.
   */
  #announceWait(): void {
    const message = WAIT_MESSAGES.get(this.#published.flowPhase);
    if (message) this.#bus.dispatchEvent(message, this.#clock.now() - this.#phaseStartedAt);
  }

  async #announceStatus(): Promise<void> {
    try {
      this.#bus.dispatchEvent(TFT_IPC_MESSAGE.TFT_LC_OVERALL_STATUS, await this.getOverallStatus());
    } catch (error) {
      logger.error('Unable to read TFT LC status', error);
    }
  }
}
