import { BaseGameController } from '@corvantile/common/game-controllers/base-game-controller';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import type { SettingsAccess } from '@corvantile/corv-shared/desktop/bridge/settings-access';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { CaptureResult } from '@corvantile/corv-shared/desktop/types/video-capture';
import { dispose } from '@corvantile/framework/disposable';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Clock } from '@corvantile/framework/time/clock';
import { isBetweenMatches, isPhaseChanged } from '@corvantile/game-lol/client/flow-phases';
import { type LcuState, resetState } from '@corvantile/game-lol/client/lcu-state';
import { LolEventBusKeys, type LolPhaseChangedEvent } from '@corvantile/game-lol/events';
import type { LolLiveData } from '@corvantile/game-lol/live-data/live-client-data';
import type { LiveGameState } from '@corvantile/game-lol/live-data/live-game-state';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import { LcuFlowSessionPhase as Phase } from '@corvantile/game-lol/types/game-flow';
import type { LolGameHighlightsServiceImpl } from '../highlights/recording/highlights-service';
import type { LolLiveCompanionServiceImpl } from '../live-companion/live-companion-service.impl';
import type { LolLiveGameDataServiceImpl } from '../live-data/state/live-game-data-service';
import { getLogger, LolLoggingCategory } from '../logging';
import type { GameUpdates } from './game-update';
import type { LolLcPostGameDataStorageImpl } from './post-game-storage';
import type { ResultCollector } from './result-collector';
import { companionFactsOf, type UnfinishedMatch } from './unfinished-match';

const logger = getLogger(LolLoggingCategory.LolPostGameController);

export interface PostGameServices {
  settings: Pick<SettingsAccess, 'get'>;
  companion: Pick<LolLiveCompanionServiceImpl, 'viewState'>;
  liveGame: Pick<LolLiveGameDataServiceImpl, 'getGameStateTimeLine' | 'continueMatch'>;
  recording: Pick<
    LolGameHighlightsServiceImpl,
    | 'start'
    | 'stop'
    | 'startCapturing'
    | 'endCapturing'
    | 'resetGameHighlightsStore'
    | 'removeOldRawClips'
    | 'rejoinMatch'
  >;
  storage: LolLcPostGameDataStorageImpl;
  updates: GameUpdates;
  collector: ResultCollector;
}

/** The match that is being played. */
type RunningMatch = Pick<UnfinishedMatch, 'matchId' | 'beganAt' | 'lcuState' | 'capturingResult'> &
  Partial<Pick<UnfinishedMatch, 'companion'>>;

/** Has a match recorded and remembered while it runs, and its result collected once it is over. */
export class LolPostGameControllerImpl extends BaseGameController {
  readonly #bus: BaseEventBus;
  readonly #clock: Pick<Clock, 'now'>;
  readonly #services: PostGameServices;
  #running: RunningMatch | undefined;
  /** The running match or the last one, whose capture may end after it. */
  #captured: RunningMatch | undefined;
  #waitToStartCapturing = false;
  #waitToRegister = false;

  constructor(bus: BaseEventBus, clock: Pick<Clock, 'now'>, services: PostGameServices) {
    super(bus);
    this.#bus = bus;
    this.#clock = clock;
    this.#services = services;
  }

  /** At the app's start: the raw clips of matches that were given up need not wait for the next match. */
  async tidyUp(): Promise<void> {
    const { storage, recording } = this.#services;
    await storage.load();
    await recording.removeOldRawClips(storage.getIds());
  }

  async onGameStarted(): Promise<void> {
    // The client may be in the middle of a match that the last run of the app has seen begin.
    await this.#services.storage.load();
    logger.info('register listeners');
    const [scope, { recording }] = [this.subscriptions, this.#services];
    scope.listen(LolEventBusKeys.LOL_PHASE_CHANGED, (event) => this.#onPhaseChanged(event));
    scope.listen(LolEventBusKeys.LOL_LCU_STATE_CHANGED, (state) => this.#onClientState(state));
    scope.listen(LolEventBusKeys.LOL_LIVE_DATA, (data) => this.#onLiveData(data));
    // With every state, since no phase may come after the last one.
    scope.listen(LolEventBusKeys.LOL_LIVE_DATA_STATE_CHANGED, (state) => this.#remember(state));
    scope.listen(DesktopEventBusKeys.CAPTURE_RESULT_EVENT, (result) => this.#onCaptureResult(result));
    // It may download the watermark, for which the controllers after this one must not wait.
    void recording.start();
  }

  override async onGameStopped(gameInfo: GameLaunchedEvent): Promise<void> {
    this.#services.collector.follow(resetState(), this.#endMatch());
    this.#services.recording.stop();
    logger.info('unregister listeners');
    await super.onGameStopped(gameInfo);
  }

  override [Symbol.dispose](): void {
    dispose(this.#services.collector);
    super[Symbol.dispose]();
  }

  get #areHighlightsEnabled(): boolean {
    return Boolean(this.#services.settings.get(LolSettingsKey.LOL_HIGHLIGHTS_IS_ENABLED));
  }

  #onPhaseChanged({ from, to, state }: LolPhaseChangedEvent): void {
    if (!isPhaseChanged(from, to)) return;
    if (to === Phase.InProgress) this.#onEnterGameStartPhase(state);
    else if (to === Phase.TerminatedInError) void this.#services.recording.endCapturing();
  }

  /** Also after a reconnect, and when the app or the client is back in the middle of a match. */
  #onEnterGameStartPhase(state: LcuState): void {
    const { storage, liveGame, recording, updates } = this.#services;
    const matchId = state.matchId ?? 0;
    const known = matchId ? storage.get(matchId) : undefined;
    this.#running = { ...known, matchId, beganAt: known?.beganAt ?? this.#clock.now(), lcuState: state };
    this.#captured = this.#running;
    if (known) {
      liveGame.continueMatch(known.liveTimeline, known.liveGameState);
      recording.rejoinMatch();
    } else {
      this.#bus.dispatchEvent(LolEventBusKeys.LOL_MATCH_BEGUN);
      void recording.resetGameHighlightsStore(storage.getIds());
    }
    if (state.queueInfo?.gameMode !== 'TFT' && this.#areHighlightsEnabled) this.#waitToStartCapturing = true;
    this.#waitToRegister = !isPlayerListed(state);
    if (!this.#waitToRegister) void updates.registerMatch(state);
  }

  #onClientState(state: LcuState): void {
    if (state.flowPhase === Phase.InProgress && this.#running) {
      this.#running.lcuState = state;
      this.#running.matchId ||= state.matchId ?? 0;
    }
    const { collector } = this.#services;
    if (isBetweenMatches(state.flowPhase)) collector.follow(state, this.#endMatch());
    else collector.follow(null);
  }

  /** Completes when the last clip is there. Never fails, since the result waits for it. */
  async #endMatch(): Promise<void> {
    this.#waitToStartCapturing = this.#waitToRegister = false;
    this.#running = undefined;
    try {
      await this.#services.recording.endCapturing();
    } catch (error) {
      logger.error('the capture has not ended', getErrorMessage(error));
    }
  }

  /** The game answers during its loading screen too, with its clock standing near 0. */
  #onLiveData({ gameData }: LolLiveData): void {
    if (!(gameData.gameTime > 1)) return;
    if (this.#waitToRegister && this.#running) {
      this.#waitToRegister = false;
      void this.#services.updates.registerMatch(this.#running.lcuState);
    }
    if (!this.#waitToStartCapturing) return;
    this.#waitToStartCapturing = false;
    if (this.#areHighlightsEnabled) void this.#services.recording.startCapturing();
  }

  #onCaptureResult(capturingResult: CaptureResult): void {
    if (!this.#captured) return;
    this.#captured.capturingResult = capturingResult;
    const known = this.#services.storage.get(this.#captured.matchId);
    if (known) this.#services.storage.set({ ...known, capturingResult });
  }

  #remember(liveGameState: LiveGameState): void {
    if (!this.#running) return;
    const { storage, companion, liveGame } = this.#services;
    const facts = companionFactsOf(companion.viewState());
    // A client that goes in mid-match takes the companion's knowledge with it.
    if (facts.queueType || !this.#running.companion) this.#running.companion = facts;
    storage.set({
      ...this.#running,
      companion: this.#running.companion,
      liveGameState,
      liveTimeline: liveGame.getGameStateTimeLine(),
    });
  }
}

/**
 * The client tells of a friend's match that the player watches as of his own, but may also leave out a player who hides
 * his name. Only the game knows which it is.
 */
function isPlayerListed({ allies, enemies, observableSummoner }: LcuState): boolean {
  const name = observableSummoner?.riotId;
  return [...allies, ...enemies].some(({ riotId }) => name && riotId === name);
}
