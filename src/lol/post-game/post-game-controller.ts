import { BaseGameController } from '@corvantile/common/game-controllers/base-game-controller';
import { deepCopy } from '@corvantile/corv-shared/common/utils/deep-copy';
import type { SettingsAccess } from '@corvantile/corv-shared/desktop/bridge/settings-access';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import { Generation } from '@corvantile/framework/async/generation';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { isPhaseChanged } from '@corvantile/game-lol/client/flow-phases';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import { LolEventBusKeys, type LolPhaseChangedEvent } from '@corvantile/game-lol/events';
import type { LolLiveData } from '@corvantile/game-lol/live-data/live-client-data';
import type { LcPostGameDataSourceSet } from '@corvantile/game-lol/post-game/data-source';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import { LcuFlowSessionPhase as Phase } from '@corvantile/game-lol/types/game-flow';
import type { RequestClock } from '../api/request-kinds';
import type { LolGameHighlightsServiceImpl } from '../highlights/recording/highlights-service';
import type { LolLiveCompanionServiceImpl } from '../live-companion/live-companion-service.impl';
import type { LolLiveGameDataServiceImpl } from '../live-data/state/live-game-data-service';
import { getLogger, LolLoggingCategory } from '../logging';
import { ClientMatchReader, type MatchHistoryApi } from './client-data';
import type { GameUpdates } from './game-update';
import type { MatchFinisher } from './match-finisher';
import type { LolLcPostGameDataStorageImpl } from './post-game-storage';

const logger = getLogger(LolLoggingCategory.LolPostGameController);

export interface PostGameServices {
  settings: Pick<SettingsAccess, 'get'>;
  api: MatchHistoryApi;
  companion: Pick<LolLiveCompanionServiceImpl, 'getState'>;
  liveGame: Pick<LolLiveGameDataServiceImpl, 'getState' | 'getGameStateTimeLine'>;
  recording: Pick<
    LolGameHighlightsServiceImpl,
    'start' | 'stop' | 'startCapturing' | 'stopCapturing' | 'resetGameHighlightsStore'
  >;
  storage: LolLcPostGameDataStorageImpl;
  updates: GameUpdates;
  finisher: MatchFinisher;
}

/** Follows a match's phases: has it recorded while it runs, and gathers what its post-game needs when it ends. */
export class LolPostGameControllerImpl extends BaseGameController {
  readonly #bus: BaseEventBus;
  readonly #clock: RequestClock;
  readonly #services: PostGameServices;
  /** Moves on when a match begins. */
  readonly #match = new Generation();
  #lastAcquredMatchID = 0;
  #waitToStartCapturing = false;

  constructor(bus: BaseEventBus, clock: RequestClock, services: PostGameServices) {
    super(bus);
    this.#bus = bus;
    this.#clock = clock;
    this.#services = services;
  }

  async onGameStarted(): Promise<void> {
    logger.info('register listeners');
    const [scope, { storage, recording }] = [this.subscriptions, this.#services];
    scope.listen(LolEventBusKeys.LOL_PHASE_CHANGED, (event) => this.#onPhaseChanged(event));
    scope.listen(LolEventBusKeys.LOL_POST_GAME_DATA_SOURCE_READY, (set) => this.#processPostGameData(set));
    scope.listen(LolEventBusKeys.LOL_LIVE_DATA, (data) => this.#onLiveData(data));
    scope.listen(DesktopEventBusKeys.CAPTURE_RESULT_EVENT, (result) => storage.setCapturingResult(result));
    // It may download the watermark, for which the controllers after this one must not wait.
    void recording.start();
  }

  override async onGameStopped(gameInfo: GameLaunchedEvent): Promise<void> {
    this.#services.recording.stop();
    logger.info('unregister listeners');
    await super.onGameStopped(gameInfo);
  }

  override [Symbol.dispose](): void {
    this.#match.next();
    super[Symbol.dispose]();
  }

  get #areHighlightsEnabled(): boolean {
    return Boolean(this.#services.settings.get(LolSettingsKey.LOL_HIGHLIGHTS_IS_ENABLED));
  }

  #onPhaseChanged({ from, to, state }: LolPhaseChangedEvent): void {
    if (!isPhaseChanged(from, to) || to === Phase.Reconnect) return;
    if (to === Phase.InProgress) return this.#onEnterGameStartPhase(state);
    if (this.#areHighlightsEnabled) this.#services.recording.stopCapturing();
    if (to === Phase.WaitingForStats) void this.#onEnterWaitingForStatsPhase(state);
  }

  #onEnterGameStartPhase(state: LcuState): void {
    const { storage, recording, updates } = this.#services;
    this.#match.next();
    this.#bus.dispatchEvent(LolEventBusKeys.LOL_MATCH_BEGUN);
    storage.reset();
    void recording.resetGameHighlightsStore();
    if (state.queueInfo?.gameMode !== 'TFT' && this.#areHighlightsEnabled) this.#waitToStartCapturing = true;
    void updates.registerMatch(state);
  }

  /** The game answers during its loading screen too, with its clock standing near 0. */
  #onLiveData({ gameData }: LolLiveData): void {
    if (!this.#waitToStartCapturing || !(gameData.gameTime > 1)) return;
    this.#waitToStartCapturing = false;
    if (this.#areHighlightsEnabled) void this.#services.recording.startCapturing();
  }

  async #onEnterWaitingForStatsPhase(state: LcuState): Promise<void> {
    const { api, companion, liveGame, storage } = this.#services;
    this.#waitToStartCapturing = false;
    if (typeof state.matchId !== 'number') return logger.error('lcuState.matchId not defined!');

    // Copied before any wait: the lobby resets the companion, and the next match empties the timeline.
    const [lcuState, lcState, liveGameState] = [deepCopy(state), companion.getState(), liveGame.getState()];
    const liveTimeline = new Map(liveGame.getGameStateTimeLine());
    const isCurrent = this.#match.current();
    const client = new ClientMatchReader(api, this.#clock, isCurrent);

    const matchId = state.matchId || (await client.getEndOfGameStats())?.gameId;
    if (!isCurrent()) return;
    if (!matchId) return logger.error('Cannot resolve matchId. Skipping end of game stats');
    storage.setLcuState({ ...lcuState, matchId });
    storage.setLcState(lcState);
    if (liveGameState) storage.setLiveGameState(liveGameState);
    storage.setLiveGameStateTimeLine(liveTimeline);

    const clientData = await client.getPostGameDataSource(matchId);
    if (isCurrent()) storage.setPostGameDataSource(clientData);
  }

  #processPostGameData(set: LcPostGameDataSourceSet): void {
    const { matchId } = set.lcuState;
    if (!matchId) return logger.warn("match ID hasn't been set");
    if (matchId === this.#lastAcquredMatchID)
      return logger.warn('match has already been processed', { matchId });
    this.#lastAcquredMatchID = matchId;
    void this.#services.finisher.finish(matchId, set, this.#match.current());
  }
}
