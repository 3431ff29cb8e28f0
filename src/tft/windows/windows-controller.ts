import {
  type Displays,
  FirstPlacement,
  type Store,
} from '@corvantile/common/game-controllers/first-placement';
import { mayBeAtMatch } from '@corvantile/common/game-controllers/running-match';
import type { OverlayManagerService } from '@corvantile/common/services/overlay-manager-service/overlay-manager-service.types';
import type { WindowsManagerService } from '@corvantile/common/services/windows-manager-service/windows-manager-service.types';
import { LiveCompanionGamePhase } from '@corvantile/corv-shared/common-lol-tft/types/live-companion.types';
import { Game } from '@corvantile/corv-shared/common/types/game';
import { AppPath } from '@corvantile/corv-shared/common/types/url';
import { matchRoute } from '@corvantile/corv-shared/common/utils/route-matching';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import { dispose } from '@corvantile/framework/disposable';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Timers } from '@corvantile/framework/time/waits';
import { isBetweenMatches, isMatchPhase } from '@corvantile/game-lol/client/flow-phases';
import { type LcuState, summarizeState } from '@corvantile/game-lol/client/lcu-state';
import { LcuFlowSessionPhase as Phase } from '@corvantile/game-lol/types/game-flow';
import type { TftClientStateAccess } from '@corvantile/game-tft/client/client-state';
import { TftClientEventKeys } from '@corvantile/game-tft/client/events';
import type { TftDesktopOperations } from '@corvantile/game-tft/desktop-bridge';
import { buildTftSetRoute } from '@corvantile/game-tft/format/routes';
import { TftWindowKey } from '@corvantile/game-tft/manifest';
import { isTftMatchOver } from '@corvantile/game-tft/rules/flow-phases';
import { type Auth, SignedInController } from '../client/signed-in-controller';
import { getLogger, TftLoggingCategory } from '../logging';
import type { TftDataService } from '../set-data/data-service.types';
import type { GameSetUpdates } from './game-set-updates';

const logger = getLogger(TftLoggingCategory.TftWindowsController);

const { CORV_WEB_TFT: MAIN, CORV_LC_TFT: COMPANION } = TftWindowKey;
const CLIENT_WINDOW_TITLE = 'League of Legends';

export const COMPANION_CLOSE_DELAY_MS = 1000;

export const TftStoreKeys = {
  TFT_LC_WINDOW_DEFAULT_MONITORS_TOTAL: 'TFT_LC_WINDOW_DEFAULT_MONITORS_TOTAL',
  TFT_MAIN_WINDOW_DEFAULT_MONITORS_TOTAL: 'TFT_MAIN_WINDOW_DEFAULT_MONITORS_TOTAL',
} as const;

/** The set may be another: the player chooses the queue in the lobby, and on a real PC the search is the first to name it. */
const SET_PHASES = new Set<Phase>([Phase.Lobby, Phase.Matchmaking, Phase.ChampSelect]);

/** A declined or dodged match leads back into the same search. */
const SEARCH_PHASES = new Set<Phase | null>([Phase.Matchmaking, Phase.ReadyCheck, Phase.ChampSelect]);

const PLACED_WINDOWS = {
  main: { key: MAIN, storeKey: TftStoreKeys.TFT_MAIN_WINDOW_DEFAULT_MONITORS_TOTAL },
  companion: { key: COMPANION, storeKey: TftStoreKeys.TFT_LC_WINDOW_DEFAULT_MONITORS_TOTAL },
  logger,
};

export interface WindowsServices {
  clientState: Pick<TftClientStateAccess, 'getState' | 'getGameSetInputs'>;
  auth: Auth;
  windows: WindowsManagerService;
  displays: Displays;
  store: Store;
  games: Parameters<typeof mayBeAtMatch>[0];
  overlays: Pick<OverlayManagerService, 'getActiveGameWindowInfo'>;
  bridge: Pick<TftDesktopOperations, 'tftLcAsSeparateWindowEnabled' | 'setTftLCInitialParams'>;
  data: Pick<TftDataService, 'getGameSet'>;
  gameSets: Pick<GameSetUpdates, 'update'>;
}

/**
 * Brings the main window and the live companion's own window up as the session goes through a match. The companion
 * opens on its display during the search: the browser gives the focus to every window that it opens, and in a match
 * that would take the keyboard from the game, or minimise it. A companion that missed the search, since the app started
 * or the user signed in after it, comes up as soon as the player is at another window than the game's.
 */
export class TftWindowsControllerImpl extends SignedInController {
  readonly #services: WindowsServices;
  readonly #clock: Timers;
  readonly #placement: FirstPlacement;
  #prevFlowPhase: Phase | null = null;
  #isRaisedForLoading = false;
  /** Once a match is enough: what the user closes or minimises stays so. */
  #hasOpenedCompanion = false;
  /** The app has opened it, or a match has left it behind. */
  #isCompanionOurs = false;
  #pendingClose: Disposable | undefined;

  constructor(bus: BaseEventBus, clock: Timers, services: WindowsServices) {
    super(bus, services.clientState, services.auth);
    this.#services = services;
    this.#clock = clock;
    this.#placement = new FirstPlacement(PLACED_WINDOWS, services.windows, services.displays, services.store);
    logger.debug('Tft windows controller created');
  }

  override async onGameStarted(): Promise<void> {
    const { clientState, gameSets } = this.#services;
    this.subscriptions.listen(TftClientEventKeys.TFT_CLIENT_VERSION_CHANGED, (version) =>
      gameSets.update(version),
    );
    this.subscriptions.listen(DesktopEventBusKeys.GAME_WINDOW_UPDATED, () => this.#onGameWindowChanged());
    await super.onGameStarted();
    const { gameVersion } = clientState.getGameSetInputs();
    if (gameVersion) void gameSets.update(gameVersion);
  }

  override async onGameStopped(): Promise<void> {
    await super.onGameStopped();
    if (this.#isCompanionOurs || isTftMatchOver(this.#prevFlowPhase, Phase.None)) this.#closeCompanion();
    this.#isRaisedForLoading = false;
    this.#prevFlowPhase = null;
  }

  protected processState(state: LcuState, flowPhase: Phase): void {
    logger.debug('processState', summarizeState(state));
    const { windows, displays, gameSets } = this.#services;
    const mayTakeFocus = !this.#isInMatch(flowPhase);
    if (mayTakeFocus && flowPhase !== Phase.Lobby && windows.getActiveWindow() !== MAIN) this.#showMain();
    displays.updateData();

    if (SET_PHASES.has(flowPhase)) void gameSets.update();
    if (flowPhase === Phase.Lobby) this.#hasOpenedCompanion = false;
    if (flowPhase === Phase.Lobby && this.#prevFlowPhase === Phase.Matchmaking) {
      this.#closeCompanion();
      if (mayTakeFocus) this.#showMainBehindClient();
    }
    if (isTftMatchOver(this.#prevFlowPhase, flowPhase)) this.#closeCompanionSoon();
    if (flowPhase === Phase.Matchmaking || isMatchPhase(flowPhase)) this.#showCompanion(state, mayTakeFocus);

    if (!isMatchPhase(flowPhase)) this.#isRaisedForLoading = false;
    this.#prevFlowPhase = flowPhase;
  }

  /** In mid-match the companion stays. */
  protected override processUnfollowed(flowPhase: Phase): void {
    const isOver = isTftMatchOver(this.#prevFlowPhase, flowPhase);
    if (isOver || (this.#isCompanionOurs && isBetweenMatches(flowPhase))) this.#closeCompanionSoon();
    // This search has brought no window yet.
    this.#prevFlowPhase = SEARCH_PHASES.has(flowPhase) ? null : flowPhase;
  }

  /** The session may have moved on while the state waited its turn, and the player may be at another game. */
  #isInMatch(flowPhase: Phase): boolean {
    const { clientState, games } = this.#services;
    const phases = [flowPhase, clientState.getState().flowPhase];
    return phases.some((phase) => isMatchPhase(phase) || phase === Phase.Reconnect) || mayBeAtMatch(games);
  }

  #isPlayerAway(): boolean {
    return this.#services.overlays.getActiveGameWindowInfo()?.focused === false;
  }

  #onGameWindowChanged(): void {
    const isCompanionDue = !this.#hasOpenedCompanion && this.#services.bridge.tftLcAsSeparateWindowEnabled();
    if (isCompanionDue && isMatchPhase(this.#prevFlowPhase) && this.#isPlayerAway()) void this.repeatState();
  }

  #closeCompanion(): void {
    this.#hasOpenedCompanion = false;
    this.#isCompanionOurs = false;
    this.#services.windows.close(COMPANION);
  }

  #closeCompanionSoon(): void {
    // The game may end before that.
    this.#isCompanionOurs = true;
    dispose(this.#pendingClose);
    this.#pendingClose = this.subscriptions.use(
      this.#clock.after(COMPANION_CLOSE_DELAY_MS, () => this.#closeCompanion()),
    );
  }

  /** Without a window of its own, the live companion is shown in the main window. */
  #showCompanion({ phase, flowPhase }: LcuState, mayTakeFocus: boolean): void {
    const { windows, displays, bridge } = this.#services;
    dispose(this.#pendingClose);
    this.#handOverOpenGuide();
    this.#placement.noteSingleDisplay();
    if (!bridge.tftLcAsSeparateWindowEnabled()) {
      // Once a search is enough here too.
      const isNewSearch = flowPhase === Phase.Matchmaking && !SEARCH_PHASES.has(this.#prevFlowPhase);
      if (isNewSearch || this.#isCompanionOurs) this.#closeCompanion();
      if (!mayTakeFocus || !isNewSearch) return;
      this.#showMainBehindClient(() =>
        this.#placement.placeMainWindow(displays.getDisplays().find(({ isPrimary }) => isPrimary)),
      );
      return;
    }
    if (!this.#hasOpenedCompanion && (mayTakeFocus || this.#isPlayerAway())) {
      windows.restore(COMPANION, false);
      this.#hasOpenedCompanion = true;
      this.#isCompanionOurs = true;
      // Fitting it to a display may maximise it, which takes the focus.
      this.#placement.placeCompanion();
    }
    // Only a window that is open and not maximised can come up without the focus.
    if (!windows.isOpened(COMPANION) || windows.getIsMaximized(COMPANION)) return;
    if (phase !== LiveCompanionGamePhase.LOADING_SCREEN || this.#isRaisedForLoading) return;
    this.#isRaisedForLoading = true;
    windows.bringToFront(COMPANION, false);
  }

  /** TFT's menus are in the game's own window, which the main window would cover. */
  #showMain(onShown?: () => void): void {
    const { windows } = this.#services;
    windows.changeActiveWindowByGame(Game.TFT);
    windows.restoreUnasked(MAIN, onShown);
  }

  #showMainBehindClient(place?: () => void): void {
    this.#showMain(() => {
      this.#services.windows.showWindowBehind(MAIN, undefined, CLIENT_WINDOW_TITLE);
      place?.();
    });
  }

  /** The live companion starts with the guide that the player was reading. */
  #handOverOpenGuide(): void {
    const { windows, bridge, data } = this.#services;
    const path = URL.parse(windows.getWindowPath(MAIN) ?? '')?.pathname;
    if (!path) return;
    logger.info('corv-web current page is', path);
    const match = matchRoute(buildTftSetRoute(AppPath.TFT_COMPOSITION_GUIDE), path);
    const compositionSlug = match?.compositionSlug;
    if (compositionSlug) logger.info('corvWebPathParams:', match);
    bridge.setTftLCInitialParams(compositionSlug ? { set: data.getGameSet(), compositionSlug } : null);
  }
}
