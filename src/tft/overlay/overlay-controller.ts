/*
 * Turns the client's state reports into the opening and closing of the three overlay windows and
 * the loading of the set's data. The flow phase, the user's switch or the end of the game asks for
 * a start or an end. Both run one at a time through a serial queue, while an abort signal reaches
 * a start that is running or still waits its turn. The callback that places a window first
 * announces the game's size, because that size can choose the scale which the placing then reads.
 */
import { once } from 'node:events';
import {
  BaseOverlayControllerImpl,
  type OverlayWidgetEntry,
} from '@corvantile/common/game-controllers/overlay/base-overlay-controller.impl';
import type { OverlayManagerService } from '@corvantile/common/services/overlay-manager-service/overlay-manager-service.types';
import type { WindowsManagerService } from '@corvantile/common/services/windows-manager-service/windows-manager-service.types';
import { resolutionOf } from '@corvantile/common/utils/window';
import { AppPath } from '@corvantile/corv-shared/common/types/url';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { clamp } from '@corvantile/corv-shared/common/utils/math';
import { buildPath } from '@corvantile/corv-shared/common/utils/url';
import type { SettingsAccess } from '@corvantile/corv-shared/desktop/bridge/settings-access';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { GameWindowInfo } from '@corvantile/corv-shared/desktop/types/game-window';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Size } from '@corvantile/framework/geometry';
import { SubscriptionScope } from '@corvantile/framework/subscription-scope';
import type { Timers } from '@corvantile/framework/time/waits';
import { isMatchAbandoned } from '@corvantile/game-lol/client/flow-phases';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import { LcuFlowSessionPhase as Phase } from '@corvantile/game-lol/types/game-flow';
import { TftAnalytics } from '@corvantile/game-tft/analytics/tft-analytics';
import { TftClientEventKeys } from '@corvantile/game-tft/client/events';
import { TFT_IPC_MESSAGE, TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import { tftManifest, TftWindowKey } from '@corvantile/game-tft/manifest';
import { TftOverlayWidgetNameElectron as WidgetName } from '@corvantile/game-tft/overlay/widgets';
import { isTftFlowPhaseChanged } from '@corvantile/game-tft/rules/flow-phases';
import { TftSettingsKey } from '@corvantile/game-tft/types/desktop/settings.types';
import { DEFAULT_TFT_OVERLAY_SCALE } from '@corvantile/game-tft/utils/settings.utils';
import type { OverlayWindow } from '@corvantile/platform/overlay/overlay-package.types';
import type { TftClientStateService } from '../client/client-state-service.types';
import { getLogger, TftLoggingCategory } from '../logging';
import type { TftDataService } from '../set-data/data-service.types';
import type { TftDimensionsServiceImpl } from './dimensions-service';
import type { TftOverlayServiceImpl } from './overlay-service';
import type { TftSettingsServiceImpl } from './settings-service';

const MATCH_PHASES = new Set<Phase | null>([Phase.GameStart, Phase.InProgress]);
const END_PHASES = new Set<Phase | null>([
  Phase.PreEndOfGame,
  Phase.EndOfGame,
  Phase.TerminatedInError,
  Phase.WaitingForStats,
]);

/** The widgets are drawn for a game of this size. */
const DESIGN_SIZE: Size = { width: 1920, height: 1080 };

/** Never below 1: the page itself shrinks the widgets for a narrower game, and twice that leaves no text to read. */
export function calcBestScale(overlaySize: Size | null | undefined): number {
  // A missing or zero side counts as the design side, so its ratio is 1. The smaller ratio wins,
  // so that the widgets fit both ways: 5120 by 1440 gives 1.33 because of its height, and 1280 by
  // 720 gives 0.67, which is raised to 1.
  const times = (side: keyof Size) => (overlaySize?.[side] || DESIGN_SIZE[side]) / DESIGN_SIZE[side];
  return clamp(Math.min(times('width'), times('height')), 1, 2);
}

export interface OverlayControllerServices {
  client: Pick<TftClientStateService, 'getState' | 'waitForGameSetInputs' | 'hasMatchReports'>;
  data: Pick<TftDataService, 'init' | 'clear' | 'getGameSet'>;
  recommendations: { reset(): void };
  overlay: TftOverlayServiceImpl;
  dimensions: TftDimensionsServiceImpl;
  settings: TftSettingsServiceImpl;
  windows: Pick<WindowsManagerService, 'isOpened' | 'isHidden'>;
  overlays: OverlayManagerService;
  appSettings: Pick<SettingsAccess, 'get'>;
}

/** Keeps the three windows over the game, and the set's data loaded, from a match's start to its end. */
export class TftOverlayControllerImpl extends BaseOverlayControllerImpl {
  protected readonly manifest = tftManifest;
  protected override readonly logger = getLogger(TftLoggingCategory.TftOverlayController);
  /**
   * The entries hold closures because this map is built before the constructor has assigned
   * `#services`; calling one while the fields are still being set up would fail.
   */
  protected readonly widgets = new Map(
    [WidgetName.MAIN_WINDOW, WidgetName.LIVE_COMPANION_WINDOW, WidgetName.HIGHLIGHTS].map(
      (name): [string, OverlayWidgetEntry] => [
        name,
        {
          // Evaluated when asked: `#startGame` must have raised the flag before it opens the
          // windows, or this refuses them.
          shouldOpen: () => this.#isWindowsOpened && this.#hasContent(name),
          initPosition: (game, window) => this.#place(name, game, window),
        },
      ],
    ),
  );

  readonly #services: OverlayControllerServices;
  readonly #forLife: SubscriptionScope;
  /** Opening and closing never overlap. */
  readonly #transitions = new SerialQueue();
  /**
   * Shared by the starts asked for since the last cancel, so that one abort reaches the running
   * start and the queued ones.
   */
  #startup = new AbortController();
  /**
   * Kept up to date even while the overlay is switched off, since switching it on in the middle of
   * a match looks here.
   */
  #phase: Phase | null = null;
  /** A start has begun, and no close has run since. */
  #isInProgress = false;
  #isWindowsOpened = false;

  constructor(bus: BaseEventBus, clock: Timers, services: OverlayControllerServices) {
    super(bus, services.overlays, clock);
    this.#services = services;
    this.#forLife = new SubscriptionScope(bus);
    this.#forLife.listen(Event.TFT_OVERLAY_SIZE_CHANGED, ({ overlaySize }) =>
      this.#chooseFirstScale(overlaySize),
    );
    this.#forLife.listen(Event.TFT_OVERLAY_SCALE_CHANGED, () => this.#onScaleChanged());
    // The stored choices go first, so that the event carries the scale that holds after the reset.
    // It also reaches the listener above, which rearranges the widgets if there is a game window.
    this.#forLife.listen(CommonEventBusKeys.RESET_APP_SETTINGS, () => {
      services.settings.forget();
      // This chooses the scale anew.
      if (this.windowInfo) this.#announceSize(this.windowInfo);
      bus.dispatchEvent(Event.TFT_OVERLAY_SCALE_CHANGED, services.settings.getDefaultScale());
      services.dimensions.announcePositions();
    });
  }

  override async onGameStarted(gameInfo: GameLaunchedEvent): Promise<void> {
    await super.onGameStarted(gameInfo);
    const scope = this.subscriptions;
    scope.listen(TftClientEventKeys.TFT_CLIENT_STATE_CHANGED, (state) => this.#processState(state));
    scope.listen(Event.TFT_GUIDE_SELECTED, () => this.#onGuideSelected());
    scope.listen(CommonEventBusKeys.APP_SETTINGS_SET, ({ key, data }) => {
      if (key === TftSettingsKey.TFT_OVERLAY_IS_ENABLED) this.#onSwitched(Boolean(data));
    });
    scope.listen(CommonEventBusKeys.RESET_APP_SETTINGS, () =>
      this.#onSwitched(this.#services.settings.isOverlayEnabled()),
    );
    // The listener hears of later changes only, so the state that holds already is fed in by hand;
    // otherwise a match in progress would go unnoticed until the next report.
    this.#processState(this.#services.client.getState());
  }

  /**
   * The end is asked for before the base class does its part, so that a start still waiting for
   * data gives up at once. `closed` can't reject, because `#runTransition` logs a failure instead.
   */
  override async onGameStopped(gameInfo: GameLaunchedEvent): Promise<void> {
    const closed = this.#end();
    this.#phase = null;
    await super.onGameStopped(gameInfo);
    await closed;
  }

  /**
   * Nothing is queued here, as disposal can't wait. A start still in the queue finds its signal
   * aborted and returns, and the lowered flag makes `shouldOpen` refuse.
   */
  override [Symbol.dispose](): void {
    super[Symbol.dispose]();
    this.#forLife.clear();
    this.#cancelStartup();
    this.#isWindowsOpened = false;
  }

  protected override async onGameInfoChanged(): Promise<void> {
    if (this.windowInfo) this.#services.dimensions.setGameScreenInfo(resolutionOf(this.windowInfo));
  }

  #processState({ isGameSupported, observableSummoner, flowPhase, queueInfo, phase }: LcuState): void {
    const riotRegion = observableSummoner?.riotRegion;
    this.logger.debug('processState', { phase, queueId: queueInfo?.id, riotRegion });
    // Compared with false itself: while support isn't known yet, the phase is processed as usual.
    if (isGameSupported === false) {
      this.#phase = null;
      void this.#end();
    } else {
      this.#processPhase(flowPhase);
    }
  }

  /** The players and the shop are known only from inside the match. */
  #hasContent(name: WidgetName): boolean {
    return name === WidgetName.MAIN_WINDOW || this.#services.client.hasMatchReports();
  }

  /**
   * Stores the phase before any early return, so that the next comparison and `#onSwitched` see
   * the latest one. An abandoned match closes the overlay even when the setting is off. If both
   * GameStart and InProgress ask for a start, the second returns at once because the first is in
   * progress.
   */
  #processPhase(phase: Phase | null): void {
    const prevPhase = this.#phase;
    this.#phase = phase;
    if (isMatchAbandoned(prevPhase, phase)) return void this.#end();
    const isEnabled = this.#services.appSettings.get(TftSettingsKey.TFT_OVERLAY_IS_ENABLED);
    if (!isEnabled || !isTftFlowPhaseChanged(prevPhase, phase)) return;
    if (MATCH_PHASES.has(phase)) this.#start();
    else if (END_PHASES.has(phase)) void this.#end();
  }

  /**
   * Off and on again within a match keeps its order: the end aborts the old signal and queues a
   * close, then the start takes the fresh signal and waits behind that close.
   */
  #onSwitched(isEnabled: boolean): void {
    if (!isEnabled) void this.#end();
    // Between two matches it would lie over the menus, and the next match opens it anyway.
    else if (MATCH_PHASES.has(this.#phase)) this.#start();
  }

  #start(): void {
    // Taken now: a start that is cancelled before its turn must do nothing then.
    const { signal } = this.#startup;
    void this.#runTransition(() => this.#openGameOverlay(signal));
  }

  /**
   * The abort happens outside the queue. Were it part of the queued close, that close would wait
   * behind a start which itself waits for the client or the backend.
   */
  #end(): Promise<void> {
    this.#cancelStartup();
    return this.#runTransition(() => this.#closeGameOverlay());
  }

  /**
   * An aborted signal stays aborted, so later starts need a new controller; with the old one they
   * would return without opening anything.
   */
  #cancelStartup(): void {
    this.#startup.abort();
    this.#startup = new AbortController();
  }

  #runTransition(transition: () => void | Promise<void>): Promise<void> {
    return this.#transitions
      .add(transition)
      .catch((error: unknown) => this.logger.error('Unable to complete TFT overlay transition', error));
  }

  async #openGameOverlay(signal: AbortSignal): Promise<void> {
    // The first test drops a start cancelled while it waited its turn, the second a repeated start
    // in the same match.
    if (signal.aborted || this.#isInProgress) return;
    this.#isInProgress = true;
    try {
      this.#stopGame();
      this.#services.settings.reset();
      this.#services.recommendations.reset();
      await this.#startGame(signal);
      // A cancelled `#startGame` returns normally rather than throwing, so the flag has to be
      // lowered here too.
      if (signal.aborted) this.#isInProgress = false;
    } catch (error) {
      this.logger.error("can't run TftGameController", { error: getErrorMessage(error) });
      // Called directly, not through `#end`: this already runs inside a transition, and waiting
      // for one queued behind it would never finish. With the flag lowered, a later start can try
      // again.
      await this.#closeGameOverlay();
    }
  }

  async #startGame(signal: AbortSignal): Promise<void> {
    const { client, data } = this.#services;
    try {
      this.#isWindowsOpened = true;
      // Begun before the windows open, which takes a while: after a crash in mid-match the game names no queue.
      const waiting = client.waitForGameSetInputs(signal);
      await this.openAllOverlayWindows();
      const inputs = await waiting;
      // Without inputs the windows stay open with no data loaded. The abort test has to come right
      // before the race, because a signal that has already aborted fires no further event, and the
      // race would then wait for the load alone.
      if (!inputs || signal.aborted) return;
      // A load from a silent backend takes minutes, and neither the close nor the next match may wait for it.
      await Promise.race([once(signal, 'abort'), data.init(inputs.gameVersion, inputs.queueId)]);
    } catch (error) {
      this.logger.error("can't fetch game version", { error: getErrorMessage(error) });
      throw error;
    }
  }

  async #closeGameOverlay(): Promise<void> {
    this.#isInProgress = false;
    this.#stopGame();
    await this.closeAllOverlayWindows();
  }

  /**
   * Runs before each start as well as at each close. The set is looked up before the data is
   * cleared, and a second run in a row reports no unload, as the first has lowered the flag.
   */
  #stopGame(): void {
    // The page has reported itself loaded once it knew the set.
    if (this.#isWindowsOpened && this.#services.data.getGameSet())
      TftAnalytics.gameOverlay.tftOverlayUnloaded();
    this.#services.data.clear();
    this.#services.settings.setSelectableCompositions(null);
    this.#isWindowsOpened = false;
    this.windowInfo = null;
  }

  #place(widgetName: WidgetName, game: GameWindowInfo, browserWindow: OverlayWindow): void {
    const { overlay, settings } = this.#services;
    // First, since the first size chooses the scale.
    this.#announceSize(game);
    if (widgetName !== WidgetName.LIVE_COMPANION_WINDOW) {
      const { width: physicalGameWidth, height: physicalGameHeight } = game.size;
      overlay.adjustInitialPositionForWindow({
        windowKey: widgetName,
        browserWindow,
        physicalGameWidth,
        physicalGameHeight,
      });
      return;
    }
    const gameSize = { logicalGameWidth: game.logicWidth, logicalGameHeight: game.logicHeight };
    // Stores the value that the next line reads; where that is null or 0, the default scale is
    // used.
    overlay.calculateWidgetMaxScale({ widgetName, ...gameSize });
    const userScale = overlay.getWidgetMaxScale(widgetName) || settings.getDefaultScale();
    overlay.adjustLiveCompanionWindowInitialPosition({ browserWindow, userScale, ...gameSize });
  }

  #announceSize(game: GameWindowInfo): void {
    const { dimensions } = this.#services;
    // An app that starts in the middle of a match has missed the report of the game's window.
    dimensions.setGameScreenInfo(resolutionOf(game));
    dimensions.setOverlaySize({ width: game.logicWidth, height: game.logicHeight });
  }

  /**
   * Changes the scale only while it equals the constant, so a different value picked earlier
   * stays. If the calculated value equals the constant as well, the next size is tried again.
   */
  #chooseFirstScale(overlaySize: Size | null | undefined): void {
    const { settings } = this.#services;
    if (settings.getDefaultScale() === DEFAULT_TFT_OVERLAY_SCALE)
      settings.setDefaultScale(calcBestScale(overlaySize), true);
  }

  #onScaleChanged(): void {
    if (!this.windowInfo) return;
    this.#announceSize(this.windowInfo);
    void this.rearrangeAllWidgets();
  }

  #onGuideSelected(): void {
    const { data, settings, windows } = this.#services;
    const [set, slug] = [data.getGameSet(), settings.getSelectedTeamCompositionSlug()];
    if (!set || !slug) return;
    // Anybody can publish a composition, and its slug must not lead to another page.
    const compositionSlug = encodeURIComponent(slug);
    const path = buildPath(AppPath.TFT_COMPOSITION_GUIDE, { compositionSlug, set }, true);
    this.logger.info('onGuideSelected', path);
    // A window that is open but hidden doesn't count, since the guide would appear where the
    // player can't see it.
    const hasSecondScreen =
      windows.isOpened(TftWindowKey.CORV_LC_TFT) && !windows.isHidden(TftWindowKey.CORV_LC_TFT);
    this.eventBus.dispatchEvent(
      hasSecondScreen ? TFT_IPC_MESSAGE.TFT_LIVE_COMPANION_NAVIGATE : CommonEventBusKeys.ON_NAVIGATE,
      path,
    );
  }
}
