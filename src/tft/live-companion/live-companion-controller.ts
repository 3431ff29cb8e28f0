import { formatCorvantileMode } from '@corvantile/corv-shared/common/format/analytics';
import type { SettingsAccess } from '@corvantile/corv-shared/desktop/bridge/settings-access';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { SubscriptionScope } from '@corvantile/framework/subscription-scope';
import { isMatchPhase } from '@corvantile/game-lol/client/flow-phases';
import { type LcuState, summarizeState } from '@corvantile/game-lol/client/lcu-state';
import { LcuFlowSessionPhase as Phase } from '@corvantile/game-lol/types/game-flow';
import type { TftClientStateAccess } from '@corvantile/game-tft/client/client-state';
import type { TftDesktopOperations } from '@corvantile/game-tft/desktop-bridge';
import { TFT_IPC_MESSAGE, TftEventBusKeys } from '@corvantile/game-tft/events';
import type { TftPlayerTagline } from '@corvantile/game-tft/live-data/records';
import { TftSettingsKey } from '@corvantile/game-tft/types/desktop/settings.types';
import { type Auth, SignedInController } from '../client/signed-in-controller';
import type { TftLiveGameDataService } from '../live-data/live-game-data-service.types';
import { getLogger, TftLoggingCategory } from '../logging';
import type { TftPreGameDataServiceImpl } from '../match-help/pre-game-data-service';
import type { TftCurrentSummonerSpecificDataServiceImpl } from '../match-help/summoner-metrics-service';
import type { TftAnalyticsServiceImpl } from '../overlay/analytics-service';
import type { TftDataService } from '../set-data/data-service.types';
import { MatchStartReport } from './match-start-report';

const logger = getLogger(TftLoggingCategory.TftLiveCompanionController);

export interface LiveCompanionServices {
  clientState: Pick<TftClientStateAccess, 'getState'>;
  auth: Auth;
  data: Pick<TftDataService, 'getGameSet' | 'getGameVersion'>;
  preGame: Pick<TftPreGameDataServiceImpl, 'reset' | 'setCurrentSummoner' | 'fetchData'>;
  liveData: Pick<TftLiveGameDataService, 'start' | 'stop'>;
  metrics: Pick<TftCurrentSummonerSpecificDataServiceImpl, 'start' | 'stop'>;
  settings: Pick<SettingsAccess, 'get'>;
  bridge: Pick<TftDesktopOperations, 'tftLcAsSeparateWindowEnabled' | 'getTftCurrentDefaultSet'>;
  analytics: Pick<TftAnalyticsServiceImpl, 'matchStarted'>;
}

/** Starts and ends the work of each match: its live data, and one request for the players' profiles. */
export class TftLiveCompanionControllerImpl extends SignedInController {
  readonly #bus: BaseEventBus;
  readonly #services: LiveCompanionServices;
  readonly #matchStart = new MatchStartReport((state) => this.#reportMatchStart(state));
  /** What the request for the profiles still waits for: the players, then perhaps the set. */
  readonly #waits: SubscriptionScope;
  #isInProgress = false;

  constructor(bus: BaseEventBus, services: LiveCompanionServices) {
    super(bus, services.clientState, services.auth);
    this.#bus = bus;
    this.#services = services;
    this.#waits = new SubscriptionScope(bus);
    logger.info('constructor initialized');
  }

  override async onGameStarted(): Promise<void> {
    this.subscriptions.use(this.#waits);
    await super.onGameStarted();
    logger.info('started');
  }

  override async onGameStopped(): Promise<void> {
    await super.onGameStopped();
    this.#onGameEnd();
    logger.info('stopped');
  }

  protected processState(state: LcuState, flowPhase: Phase): void {
    logger.info('processState', summarizeState(state));
    if (isMatchPhase(flowPhase)) this.#matchStart.onMatchState(state);
    if (isMatchPhase(flowPhase) || flowPhase === Phase.ChampSelect) this.#onGameStart(state);
    // The menus end it too: its closing phases may not have come, or come while the user was signed out.
    else if (this.#isInProgress && flowPhase !== Phase.Reconnect) this.#onGameEnd();
  }

  #onGameStart(state: LcuState): void {
    if (this.#isInProgress) return;
    this.#isInProgress = true;
    const { liveData, preGame, metrics } = this.#services;
    // Before the live data start, whose snapshot may hold the players.
    this.#waits.listen(TftEventBusKeys.TFT_PLAYERS_TAGLINE, (competitors) => {
      logger.info('onDefineCompetitors', { competitors });
      this.#fetchPreGameData(state, competitors);
    });
    liveData.start();
    preGame.reset();
    metrics.stop();
    metrics.start();
    preGame.setCurrentSummoner(state.observableSummoner);
    this.#bus.dispatchEvent(TFT_IPC_MESSAGE.TFT_LIVE_COMPANION_STARTED);
  }

  #fetchPreGameData(state: LcuState, competitors: TftPlayerTagline[]): void {
    this.#waits.clear();
    const { data, preGame } = this.#services;
    const gameSet = data.getGameSet();
    if (!gameSet) {
      logger.warn("can't fetch pre game data", { gameSet, currentState: summarizeState(state), competitors });
      return this.#waits.listen(TftEventBusKeys.TFT_GAME_SET_CHANGED, () =>
        this.#fetchPreGameData(state, competitors),
      );
    }
    const { queueType, observableSummoner: own } = state;
    if (!queueType || !own) return;
    // The provider names no regions, and all players of a match are on one server.
    const summoners = competitors.map(({ playerName: name, tagline: tagLine }) => ({
      name,
      tagLine,
      summonerId: 0,
      riotId: `${name}#${tagLine}`,
      region: own.region,
      riotRegion: own.riotRegion,
    }));
    void preGame.fetchData(summoners, gameSet, queueType, data.getGameVersion());
  }

  #onGameEnd(): void {
    this.#matchStart.onMatchEnd();
    this.#waits.clear();
    this.#services.liveData.stop();
    logger.info('reset');
    this.#isInProgress = false;
  }

  #reportMatchStart({ queueInfo, matchId, observableSummoner }: LcuState): void {
    const { analytics, settings, bridge, data } = this.#services;
    const isOverlayEnabled = Boolean(settings.get(TftSettingsKey.TFT_OVERLAY_IS_ENABLED));
    analytics.matchStarted({
      mode: formatCorvantileMode(isOverlayEnabled, bridge.tftLcAsSeparateWindowEnabled()),
      queueId: queueInfo?.id ?? null,
      queueType: queueInfo?.type ?? null,
      gameMode: queueInfo?.gameMode ?? null,
      matchId,
      summonerRiotId: observableSummoner?.riotId ?? null,
      summonerRegion: observableSummoner?.region ?? null,
      gameSet: data.getGameSet() ?? bridge.getTftCurrentDefaultSet(),
    });
  }
}
