/*
 * Starts and ends the overlay by following the client's flow phases and the overlay settings. Each
 * state that arrives goes through #processState, which remembers the phase and enters it only when
 * it differs from the last one. Entering InProgress starts the data feed and the input tracking,
 * raises #isOverlayOn and opens the window. Lost selections, interruptions, finished matches and a
 * stopped game share one teardown, which also forgets the phase, so the next state is entered
 * anew. The bus listeners are registered in onGameStarted, so nothing is followed before it has
 * run.
 */
import {
  BaseOverlayControllerImpl,
  type OverlayWidgetEntry,
} from '@corvantile/common/game-controllers/overlay/base-overlay-controller.impl';
import type { OverlayManagerService } from '@corvantile/common/services/overlay-manager-service/overlay-manager-service.types';
import { setWindowBoundsToFullScreen } from '@corvantile/common/utils/widget-position';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { SubscriptionScope } from '@corvantile/framework/subscription-scope';
import type { Timers } from '@corvantile/framework/time/waits';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import { getServedQueueId } from '@corvantile/game-lol/client/queues';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { lolManifest, LolWindowKey } from '@corvantile/game-lol/manifest';
import { OverlayBridgeEventType } from '@corvantile/game-lol/overlay/events';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import { LcuFlowSessionPhase as Phase } from '@corvantile/game-lol/types/game-flow';
import { LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import type { ClientFollower } from '../client/flow/client-followers';
import type { LcuStateServiceImpl } from '../client/state/lcu-state-service';
import type { CombosRunesSpells } from '../live-companion/static-data/combos-runes-spells';
import type { LolStaticDataServiceImpl } from '../live-companion/static-data/static-data-service';
import { getLogger, LolLoggingCategory } from '../logging';
import { announceAllSettings, announceSetting } from './announce-setting';
import type { LolOverlayInputTrackingServiceImpl } from './hotkeys/input-tracking-service';
import type { LolOverlayMixpanelServiceImpl } from './overlay-analytics';
import type { LolOverlayServiceImpl } from './overlay-service';

/** They load the players' combos. A match's end forgets those, so that any later phase would load them all again. */
const PHASES_WITH_TEAMS = new Set<Phase>([Phase.ChampSelect, Phase.GameStart, Phase.InProgress]);

export interface OverlayControllerServices {
  overlay: LolOverlayServiceImpl;
  overlays: OverlayManagerService;
  client: Pick<LcuStateServiceImpl, 'getState'>;
  staticData: Pick<LolStaticDataServiceImpl, 'getStaticData'>;
  staticCache: Pick<
    CombosRunesSpells,
    'fetchPerks' | 'fetchSummonerSpells' | 'fetchChampionCombos' | 'resetData'
  >;
  inputTracking: Pick<LolOverlayInputTrackingServiceImpl, 'start' | 'stop'>;
  analytics: Pick<
    LolOverlayMixpanelServiceImpl,
    'startOverlayLoadedEventTracking' | 'stopOverlayLoadedEventTracking'
  >;
}

/** Keeps the overlay live, and its one window over the game, while a match is in progress and the user wants it. */
export class LolOverlayControllerImpl extends BaseOverlayControllerImpl implements ClientFollower {
  /** Without the client: a player may close it during the match, and the overlay lies over the game. */
  protected readonly manifest = { gameIds: lolManifest.gameIds.filter((id) => id !== OwGameId.LCU_Launcher) };
  protected override readonly logger = getLogger(LolLoggingCategory.LolOverlayController);
  /**
   * The two closures run when they are called, not when the map is built, so shouldOpen answers
   * with the flag of that moment.
   */
  protected readonly widgets = new Map<string, OverlayWidgetEntry>([
    [
      LolWindowKey.OVERLAY_MAIN_ELECTRON,
      {
        shouldOpen: () => this.#isOverlayOn,
        initPosition: ({ size }, browserWindow) =>
          setWindowBoundsToFullScreen({
            browserWindow,
            physicalGameWidth: size.width,
            physicalGameHeight: size.height,
          }),
      },
    ],
  ]);
  readonly #services: OverlayControllerServices;
  /**
   * Holds the listeners that belong to a live match. It is apart from this.subscriptions so that
   * the end of a match drops these and keeps the ones that wait for the next match.
   */
  readonly #whileLive: SubscriptionScope;
  /**
   * Raised in #onEnterLivePhase and lowered in #onTurnOffOverlay. Both change it before they touch
   * the windows, because shouldOpen reads it.
   */
  #isOverlayOn = false;
  /** The phase of the last state that was followed; null for another game's, and while the overlay is disabled. */
  #phase: Phase | null = null;

  constructor(bus: BaseEventBus, clock: Timers, services: OverlayControllerServices) {
    super(bus, services.overlays, clock);
    this.#services = services;
    this.#whileLive = new SubscriptionScope(bus);
  }

  override async onGameStarted(gameInfo: GameLaunchedEvent): Promise<void> {
    await super.onGameStarted(gameInfo);
    const scope = this.subscriptions;
    scope.listen(LolEventBusKeys.LOL_PHASE_CHANGED, ({ state }) => this.#processState(state));
    scope.listen(LOL_IPC_MESSAGE.LOL_OVERLAY_ENABLED, (isEnabled) => this.#turnOverlay(isEnabled));
    scope.listen(CommonEventBusKeys.APP_SETTINGS_SET, ({ key }) => this.#onStoreServiceSet(key));
    scope.listen(CommonEventBusKeys.RESET_APP_SETTINGS, () => this.#onSettingsReset());
    // The event carries the whole settings object, so a mere change of scale or opacity arrives
    // here as well, with enabled still true.
    scope.listen(OverlayBridgeEventType.OVERLAY_SETTINGS_CHANGED_ELECTRON, ({ enabled }) =>
      this.#onOverlaySettingsChanged(enabled),
    );
    // This event also goes out at GameStart, before the overlay is on; shouldOpen then still
    // answers false.
    scope.listen(OverlayBridgeEventType.WIDGET_ENABLED_CHANGED, () => this.#openWindow());

    // The app may have started in the middle of a match, after the game's window was reported.
    this.windowInfo = this.findGameWindow();
    // Hands the window just found to the overlay service. If none was found, this does nothing.
    await this.onGameInfoChanged();
  }

  /**
   * The overlay need not have been live for this: the teardown runs in full anyway, dropping the
   * combos loaded during the selection and forgetting the phase. A new ChampSelect then counts as
   * a change again.
   */
  onSelectionLost(): void {
    this.#endMatch();
  }

  onMatchInterrupted(): void {
    this.#endMatch();
  }

  onMatchOver(): void {
    this.#endMatch();
  }

  override async onGameStopped(gameInfo: GameLaunchedEvent): Promise<void> {
    this.#endMatch();
    await super.onGameStopped(gameInfo);
  }

  override [Symbol.dispose](): void {
    // The base class cannot reach #whileLive, a private field of this class, so its listeners have
    // to be dropped here.
    super[Symbol.dispose]();
    this.#whileLive.clear();
  }

  override async rearrangeAllWidgets(): Promise<void> {
    // The base's work is started but not awaited, so the returned promise may resolve before the
    // widgets have moved. A change of scale or a settings reset leads here too, and then the
    // resolution is announced again although it is the same.
    void super.rearrangeAllWidgets();
    if (this.windowInfo) this.#services.overlay.dispatchGameClientResolutionChange(this.windowInfo);
  }

  protected override async onGameInfoChanged(): Promise<void> {
    // From this the service answers getGameClientResolution. While there is no window nothing is
    // passed on, and the service keeps the one it had.
    if (this.windowInfo) this.#services.overlay.setGameInfo(this.windowInfo);
  }

  /**
   * A state is ignored, and #phase left as it was, when the overlay is disabled, when there is no
   * phase, or when the queue is not a served one. For ChampSelect, ChampSelect, InProgress, #enter
   * runs at the first and the third state, but all three look for combos, because picks change
   * within a phase.
   */
  #processState(state: LcuState): void {
    const [phase, queueId] = [state.flowPhase, getServedQueueId(state.queueInfo)];
    if (!this.#services.overlay.settings.getOverlaySettings().enabled || !phase || queueId === null) return;
    const prevPhase = this.#phase;
    this.#phase = phase;
    if (phase !== prevPhase) this.#enter(phase, queueId);
    if (PHASES_WITH_TEAMS.has(phase)) this.#ensureChampionsCombosLoaded(state);
  }

  /**
   * A match seen from its beginning passes both branches, so #onLivePhaseStarted runs twice. An
   * app started in mid match sees InProgress alone and gets no reset here. Other phases,
   * ChampSelect among them, are remembered but start nothing.
   */
  #enter(phase: Phase, queueId: number): void {
    if (phase === Phase.GameStart) {
      this.#services.overlay.reset();
      this.#onLivePhaseStarted(queueId);
    } else if (phase === Phase.InProgress) {
      this.#onLivePhaseStarted(queueId);
      this.#onEnterLivePhase();
    }
  }

  /**
   * A widget counts as active only if the queue offers it and the user has it switched on. The
   * dispatch at the end tells the page about the new queue, and also reaches this controller's own
   * listener, which tries to open the window.
   */
  #onLivePhaseStarted(queueId: number): void {
    const { settings } = this.#services.overlay;
    const activeWidgets = Object.values(WidgetName).filter(
      (widget) =>
        // Has settings and data, but no page draws it.
        widget !== WidgetName.JUNGLE_TIMERS &&
        settings.isWidgetAvailableForCurrentQueue(widget) &&
        settings.isWidgetEnabled(widget),
    );
    this.#services.analytics.startOverlayLoadedEventTracking(activeWidgets, queueId);
    settings.dispatchWidgetEnabledChanged();
    this.logger.info('live phase handled successfully');
  }

  /** Runs again at each change of the overlay's settings, and then doubles nothing. */
  #onEnterLivePhase(): void {
    const { overlay, staticCache, inputTracking, client } = this.#services;
    // The end of the last match emptied this cache, so both are asked for again. Neither is
    // awaited: the overlay opens without them.
    void staticCache.fetchPerks();
    void staticCache.fetchSummonerSpells();
    overlay.ensurePerformanceTrackersTierMetricsLoaded();
    void inputTracking.start();
    overlay.onLiveGameStarted();
    // Must come before #openWindow, or shouldOpen would still refuse.
    this.#isOverlayOn = true;
    // Drops the pair of listeners from an earlier run. Without it, a change of opacity in mid
    // match would add a second pair, and one key press would then be dispatched as two level-ups.
    this.#whileLive.clear();
    // Champions known only by id were skipped if the static data was not there yet. Its arrival
    // gives them a second chance, with the client's present state.
    this.#whileLive.listen(LolEventBusKeys.LOL_STATIC_DATA, () =>
      this.#ensureChampionsCombosLoaded(client.getState()),
    );
    this.#whileLive.listen(LolEventBusKeys.LOL_ABILITY_LEVEL_UP_HOTKEY_PRESSED, ({ skillKey }) =>
      overlay.processAbilityLevelUp(skillKey),
    );
    this.#openWindow();
  }

  #endMatch(): void {
    this.logger.info('onEnterNotLiveGamePhase');
    this.#services.analytics.stopOverlayLoadedEventTracking();
    this.#stopFollowing();
  }

  /** What comes next is entered anew, even the same match. */
  #stopFollowing(): void {
    this.#phase = null;
    this.#onTurnOffOverlay();
  }

  #onTurnOffOverlay(): void {
    const { overlay, staticCache, inputTracking } = this.#services;
    // Lowered first, so that an attempt to open the window from here on is refused.
    this.#isOverlayOn = false;
    inputTracking.stop();
    overlay.onGameFinished();
    this.#whileLive.clear();
    void this.closeAllOverlayWindows();
    staticCache.resetData();
    // Has to follow onGameFinished: while the service still counts as live, reset would start the
    // new feed at once.
    overlay.reset();
  }

  /** Without a game window yet, its first report opens the overlay. */
  #openWindow(): void {
    if (this.windowInfo) void this.openAllOverlayWindows();
  }

  /**
   * Switching on replays the client's present state as if it had just arrived. #stopFollowing has
   * cleared the phase, so a match in progress is entered in full, provided the stored setting says
   * enabled too.
   */
  #turnOverlay(isEnabled: boolean): void {
    if (isEnabled) this.#processState(this.#services.client.getState());
    else this.#stopFollowing();
  }

  #onOverlaySettingsChanged(isEnabled: boolean): void {
    // With the match already followed, say after a change of scale, only the live part runs again,
    // and the analytics are not started a second time.
    if (!isEnabled) this.#stopFollowing();
    else if (this.#phase === Phase.InProgress) this.#onEnterLivePhase();
    // It has just been switched on, perhaps in the middle of a match.
    else this.#processState(this.#services.client.getState());
  }

  /** Not the value: any setting of the app passes here. */
  #onStoreServiceSet(key: string): void {
    this.logger.info('onStoreServiceSet', { key });
    // The scale alone also moves the widgets; the key is then passed on to announceSetting
    // whatever it is.
    if (key === LolSettingsKey.LOL_OVERLAY_SCALE) void this.rearrangeAllWidgets();
    announceSetting(this.#services.overlay, key);
  }

  /** A reset may change all settings, and is announced for none by itself. */
  #onSettingsReset(): void {
    void this.rearrangeAllWidgets();
    announceAllSettings(this.#services.overlay);
  }

  #ensureChampionsCombosLoaded({ allies, enemies }: LcuState): void {
    const { championsById } = this.#services.staticData.getStaticData();
    for (const { selectedChampionSlug, selectedChampion } of [...allies, ...enemies]) {
      // The state's own slug wins; otherwise the champion's id is looked up, so id 103 with no
      // slug gives championsById[103].slug. An unpicked champion, or static data not yet loaded,
      // yields none and is skipped. No record is kept of what was asked for, so each state
      // requests the same slugs again.
      const slug = selectedChampionSlug || championsById?.[selectedChampion]?.slug;
      if (slug) void this.#services.staticCache.fetchChampionCombos(slug);
    }
  }
}
