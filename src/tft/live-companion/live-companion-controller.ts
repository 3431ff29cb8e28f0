/*
 * Turns the states that the base class delivers in order into one start and one end for each
 * match. The start clears what the last match left in the services, announces the companion and
 * then waits for the game set and the players' names, which may come in either order, before it
 * asks for profiles. `#isInProgress` keeps the repeated states of a match from starting it again.
 * Listeners that belong to the match live in `#whileInMatch` and go when it ends. The report for
 * analytics runs beside this, through `MatchStartReport`.
 */
import { formatCorvantileMode } from '@corvantile/corv-shared/common/format/analytics';
import { parseUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import type { SettingsAccess } from '@corvantile/corv-shared/desktop/bridge/settings-access';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { SubscriptionScope } from '@corvantile/framework/subscription-scope';
import { isMatchPhase } from '@corvantile/game-lol/client/flow-phases';
import { type LcuState, summarizeState } from '@corvantile/game-lol/client/lcu-state';
import { LcuFlowSessionPhase as Phase } from '@corvantile/game-lol/types/game-flow';
import type { TftDesktopOperations } from '@corvantile/game-tft/desktop-bridge';
import { TFT_IPC_MESSAGE, TftEventBusKeys } from '@corvantile/game-tft/events';
import type { TftPlayerTagline } from '@corvantile/game-tft/live-data/records';
import { TftSettingsKey } from '@corvantile/game-tft/types/desktop/settings.types';
import type { GameSet } from '@corvantile/game-tft/types/game-set';
import type { TftClientStateService } from '../client/client-state-service.types';
import { hasMatchBegun } from '../client/session-views';
import { type Auth, SignedInController } from '../client/signed-in-controller';
import type { TftLiveGameDataService } from '../live-data/live-game-data-service.types';
import { getLogger, TftLoggingCategory } from '../logging';
import type { TftCompetitorsMatchHistoryServiceImpl } from '../match-help/match-history-service';
import type { TftPreGameDataServiceImpl } from '../match-help/pre-game-data-service';
import type { TftCurrentSummonerSpecificDataServiceImpl } from '../match-help/summoner-metrics-service';
import type { TftAnalyticsServiceImpl } from '../overlay/analytics-service';
import type { TftDataService } from '../set-data/data-service.types';
import { MatchStartReport } from './match-start-report';

const logger = getLogger(TftLoggingCategory.TftLiveCompanionController);

/**
 * Each service is narrowed to the methods used here, so that a test can pass a plain object with
 * just those.
 */
export interface LiveCompanionServices {
  clientState: Pick<TftClientStateService, 'getState' | 'hasMatchReports'>;
  auth: Auth;
  data: Pick<TftDataService, 'getGameSet'>;
  preGame: Pick<TftPreGameDataServiceImpl, 'reset' | 'setCurrentSummoner' | 'fetchData'>;
  histories: Pick<TftCompetitorsMatchHistoryServiceImpl, 'reset'>;
  liveData: Pick<TftLiveGameDataService, 'getPlayers'>;
  metrics: Pick<TftCurrentSummonerSpecificDataServiceImpl, 'start' | 'stop'>;
  settings: Pick<SettingsAccess, 'get'>;
  bridge: Pick<TftDesktopOperations, 'tftLcAsSeparateWindowEnabled' | 'getTftCurrentDefaultSet'>;
  analytics: Pick<TftAnalyticsServiceImpl, 'matchStarted'>;
}

/** Starts and ends a match's work for a signed-in user: the players' profiles, and what fares well at their rank. */
export class TftLiveCompanionControllerImpl extends SignedInController {
  readonly #bus: BaseEventBus;
  readonly #services: LiveCompanionServices;
  /**
   * Only the callback is created here. It reads `#services` when it is called, and by then the
   * constructor has set it.
   */
  readonly #matchStart = new MatchStartReport((state) => this.#reportMatchStart(state));
  readonly #whileInMatch: SubscriptionScope;
  #isInProgress = false;

  constructor(bus: BaseEventBus, services: LiveCompanionServices) {
    super(bus, services.clientState, services.auth);
    this.#bus = bus;
    this.#services = services;
    this.#whileInMatch = new SubscriptionScope(bus);
    logger.info('constructor initialized');
  }

  override async onGameStarted(): Promise<void> {
    // Done on each start, because the base class clears its subscriptions on each stop.
    this.subscriptions.use(this.#whileInMatch);
    await super.onGameStarted();
    logger.info('started');
  }

  override async onGameStopped(): Promise<void> {
    // The base class goes first: it ends the run, so states still waiting for their sign-in check
    // are dropped. Otherwise one of them could start a match again after the reset below.
    await super.onGameStopped();
    this.#onGameEnd();
    logger.info('stopped');
  }

  protected processState(state: LcuState, flowPhase: Phase): void {
    logger.info('processState', summarizeState(state));
    // The report gets every state of a match phase, also when the match has long begun. Champion
    // select passes only the second check: it starts the work but reports nothing.
    if (isMatchPhase(flowPhase)) this.#matchStart.onMatchState(state);
    if (hasMatchBegun(flowPhase)) this.#onGameStart(state);
    else this.#onOtherPhase(flowPhase);
  }

  protected override processUnfollowed(flowPhase: Phase): void {
    // Signing out in mid-match takes neither branch: the match stays in progress, and signing in
    // again does not start it anew. In a phase outside the match, the match ends as it would for a
    // signed-in user.
    if (!hasMatchBegun(flowPhase)) this.#onOtherPhase(flowPhase);
    // The overlay opens all the same, and would show the last match's players.
    else if (!this.#isInProgress) this.#services.preGame.reset();
  }

  /** The menus end a match too, since its closing phases may not have come. */
  #onOtherPhase(flowPhase: Phase): void {
    // `Reconnect` leaves the match open, so `InProgress`, `Reconnect`, `InProgress` is one start
    // and no end.
    if (this.#isInProgress && flowPhase !== Phase.Reconnect) this.#onGameEnd();
  }

  #onGameStart(state: LcuState): void {
    // Champion select and the match phases after it all lead here, and only the first of them gets
    // past this line.
    if (this.#isInProgress) return;
    this.#isInProgress = true;
    const { preGame, histories, metrics } = this.#services;
    preGame.reset();
    histories.reset();
    // `#onGameEnd` does not stop the metrics, so the previous run is stopped here before the next
    // one starts.
    metrics.stop();
    metrics.start();
    preGame.setCurrentSummoner(state.observableSummoner);
    this.#bus.dispatchEvent(TFT_IPC_MESSAGE.TFT_LIVE_COMPANION_STARTED);
    this.#scout(state);
  }

  /** Asks for the profiles once the set is known, and again when that has changed or further players are named. */
  #scout(state: LcuState): void {
    const { clientState, data, liveData } = this.#services;
    const { TFT_PLAYERS_TAGLINE, TFT_GAME_SET_CHANGED } = TftEventBusKeys;
    // What was last asked for. It lives as long as this match's listeners, so the next match
    // begins with nothing scouted.
    let scouted: { gameSet?: GameSet; competitors?: unknown } = {};
    // Where nobody names the players, the user's own profile still tells the rank.
    const own = clientState.hasMatchReports() ? null : ownTaglineOf(state);
    const check = () => {
      const [gameSet, competitors] = [data.getGameSet(), own ?? liveData.getPlayers()];
      // An `own` that is empty is still not null, so the live players do not replace it, and
      // without a name nothing is requested.
      if (competitors.length === 0) return;
      // Compares by identity. `own` is made once for the match, so after its first request only a
      // different set leads to another one.
      if (competitors === scouted.competitors && gameSet === scouted.gameSet) return;
      logger.info('onDefineCompetitors', { gameSet, competitors });
      // Leaves `scouted` as it was, so the same players get through once `TFT_GAME_SET_CHANGED`
      // brings the set.
      if (!gameSet) return;
      scouted = { gameSet, competitors };
      this.#fetchPreGameData(state, competitors);
    };
    this.#whileInMatch.listen(TFT_PLAYERS_TAGLINE, check);
    this.#whileInMatch.listen(TFT_GAME_SET_CHANGED, check);
    // Names and set may both be known already, as when the user signs in during a match, and then
    // no event would come to start the request.
    check();
  }

  #fetchPreGameData({ observableSummoner: own }: LcuState, competitors: readonly TftPlayerTagline[]): void {
    if (!own) return;
    // The provider names no regions, and all players of a match are on one server.
    const summoners = competitors.map(({ playerName: name, tagline: tagLine }) => ({
      name,
      tagLine,
      summonerId: 0,
      riotId: `${name}#${tagLine}`,
      region: own.region,
      riotRegion: own.riotRegion,
    }));
    void this.#services.preGame.fetchData(summoners);
  }

  /**
   * Also runs when the game stops with no match in progress, so every step has to bear being
   * repeated.
   */
  #onGameEnd(): void {
    this.#matchStart.onMatchEnd();
    this.#whileInMatch.clear();
    logger.info('reset');
    this.#isInProgress = false;
  }

  #reportMatchStart({ queueInfo, matchId, observableSummoner }: LcuState): void {
    const { analytics, settings, bridge, data } = this.#services;
    const isOverlayEnabled = Boolean(settings.get(TftSettingsKey.TFT_OVERLAY_IS_ENABLED));
    // What the state does not know goes out as null. The game set falls back to the bridge's
    // default while the data service has none.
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

function ownTaglineOf({ observableSummoner }: LcuState): TftPlayerTagline[] {
  const { gameName, tagLine } = parseUserRiotId(observableSummoner?.riotId);
  // Asks only for a name. An empty list, unlike null, tells `check` that the user is unknown and
  // that there is nobody to ask for.
  return gameName ? [{ playerName: gameName, tagline: tagLine }] : [];
}
