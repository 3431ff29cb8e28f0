import { BaseGameController } from '@corvantile/common/game-controllers/base-game-controller';
import {
  type Displays,
  FirstPlacement,
  type Store,
} from '@corvantile/common/game-controllers/first-placement';
import type { AuthService } from '@corvantile/common/services/auth-service/auth-service.types';
import type { WindowsManagerService } from '@corvantile/common/services/windows-manager-service/windows-manager-service.types';
import { LiveCompanionGamePhase } from '@corvantile/corv-shared/common-lol-tft/types/live-companion.types';
import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import { Game } from '@corvantile/corv-shared/common/types/game';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import { dispose } from '@corvantile/framework/disposable';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Timers } from '@corvantile/framework/time/waits';
import { type LcuState, summarizeState } from '@corvantile/game-lol/client/lcu-state';
import { QueueGameMode, QueueId } from '@corvantile/game-lol/client/queue-ids';
import { isAram, isArena, isNexusBlitz } from '@corvantile/game-lol/client/queues';
import type { LolClientBridge } from '@corvantile/game-lol/desktop-bridge';
import { LolEventBusKeys, type LolPhaseChangedEvent } from '@corvantile/game-lol/events';
import { LolWindowKey } from '@corvantile/game-lol/manifest';
import { LcuFlowSessionPhase as Phase } from '@corvantile/game-lol/types/game-flow';
import { LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import type { ClientFollower } from '../client/flow/client-followers';
import { getLogger, LolLoggingCategory } from '../logging';

const logger = getLogger(LolLoggingCategory.LolWindowController);

const { CORV_WEB_LOL: MAIN, CORV_LC_LOL: COMPANION } = LolWindowKey;

export const LolStoreKeys = {
  LOL_LC_WINDOW_DEFAULT_MONITORS_TOTAL: 'lol-lc-window-default-monitors-total',
  LOL_MAIN_WINDOW_DEFAULT_MONITORS_TOTAL: 'lol-main-window-default-monitors-total',
} as const;

const PLACED_WINDOWS = {
  main: { key: MAIN, storeKey: LolStoreKeys.LOL_MAIN_WINDOW_DEFAULT_MONITORS_TOTAL },
  companion: { key: COMPANION, storeKey: LolStoreKeys.LOL_LC_WINDOW_DEFAULT_MONITORS_TOTAL },
  logger,
};

const CLIENT_WINDOW = ['LeagueClientUx', 'League of Legends'] as const;

/** The client takes the front when champion select begins; the companion comes after it. */
export const CHAMP_SELECT_DELAY_MS = 1000;

/** The moments of a match at which windows come up, each once until the user is back in the lobby. */
type Moment = 'matchmaking' | 'champSelect' | 'championLock' | 'loadingScreen' | 'liveGame' | 'endOfGame';
const WHOLE_MATCH: readonly Moment[] = ['matchmaking', 'champSelect', 'championLock', 'endOfGame'];

type Bridge = Pick<LolClientBridge, 'isLcAsSeparateWindowEnabled'>;
type Auth = Pick<AuthService, 'isAuthorized'>;

/**
 * Brings the main window and the live companion's own window up as the client goes through a match. Another game may
 * run beside the client, and the search may end in the middle of it.
 */
export class LolWindowControllerImpl extends BaseGameController implements ClientFollower {
  readonly #bridge: Bridge;
  readonly #windows: WindowsManagerService;
  readonly #auth: Auth;
  readonly #displays: Displays;
  readonly #clock: Timers;
  readonly #placement: FirstPlacement;
  /**
   * Each step first waits for the sign-in check, and none may overtake another there. The check can take seconds while
   * the token is due for renewal, so all run at once.
   */
  readonly #steps = new SerialQueue();
  readonly #passed = new Set<Moment>();
  /** The phase of the newest event, whose step may still be waiting. */
  #flowPhase: Phase | undefined;
  #champSelectTimer: Disposable | undefined;

  constructor(
    bus: BaseEventBus,
    bridge: Bridge,
    windows: WindowsManagerService,
    auth: Auth,
    displays: Displays,
    store: Store,
    clock: Timers,
  ) {
    super(bus);
    this.#bridge = bridge;
    this.#windows = windows;
    this.#auth = auth;
    this.#displays = displays;
    this.#clock = clock;
    this.#placement = new FirstPlacement(PLACED_WINDOWS, windows, displays, store);
  }

  async onGameStarted(): Promise<void> {
    for (const message of [LOL_IPC_MESSAGE.LOL_MULTIPLE_SCREEN_TOGGLE, LOL_IPC_MESSAGE.SHOW_CORV_LC_LOL])
      this.subscriptions.listen(message, () =>
        this.#step((isSignedIn) => this.#updateLCWindow({ isSignedIn, isAsked: true })),
      );
    this.subscriptions.listen(LolEventBusKeys.LOL_PHASE_CHANGED, (event) => {
      this.#flowPhase = event.to;
      void this.#step((isSignedIn) => this.#onPhaseChanged(event, isSignedIn));
    });
  }

  /** The next match brings the windows up anew. */
  onBackInMenus(): Promise<unknown> {
    return this.#steps.add(() => this.#reset());
  }

  onClientStopped(): Promise<unknown> {
    return this.onBackInMenus();
  }

  override [Symbol.dispose](): void {
    dispose(this.#champSelectTimer);
    super[Symbol.dispose]();
  }

  #step(run: (isSignedIn: boolean) => unknown): Promise<unknown> {
    const check = this.#auth.isAuthorized();
    return this.#steps.add(async () => run(await check));
  }

  #onPhaseChanged({ to, state }: LolPhaseChangedEvent, isSignedIn: boolean): void {
    logger.info('process state start', summarizeState(state));
    const isOver = WHOLE_MATCH.every((moment) => this.#passed.has(moment));
    // No window comes up for a phase that has passed.
    if (isSignedIn && !isOver && hasQueue(state) && to === this.#flowPhase) this.#processState(state);
    if (to === Phase.WaitingForStats || to === Phase.PreEndOfGame) this.#windows.close(COMPANION);
    logger.info('process state end');
  }

  #processState(state: LcuState): void {
    const { flowPhase, phase, queueType } = state;
    this.#displays.updateData();
    if (flowPhase === Phase.Matchmaking && this.#pass('matchmaking')) this.#onMatchmaking(queueType);
    if (flowPhase === Phase.ChampSelect) {
      this.#awaitChampSelect(queueType);
      if (hasUserLockedIn(state) && this.#pass('championLock')) this.#onChampionLock(queueType);
    }
    if (phase === LiveCompanionGamePhase.LOADING_SCREEN && this.#pass('loadingScreen'))
      this.#showBesideGame();
    if (phase === LiveCompanionGamePhase.LIVE && this.#pass('liveGame')) this.#showBesideGame();
    if (flowPhase === Phase.WaitingForStats || flowPhase === Phase.PreEndOfGame)
      this.#windows.restoreUnasked(MAIN);
    if (flowPhase === Phase.EndOfGame && this.#pass('endOfGame')) {
      // The client may have skipped the phases before.
      this.#windows.close(COMPANION);
      this.#restoreMainWindow();
      this.#windows.bringToFrontUnasked(MAIN);
    }
  }

  /** True the first time. */
  #pass(moment: Moment): boolean {
    if (this.#passed.has(moment)) return false;
    this.#passed.add(moment);
    return true;
  }

  #reset(): void {
    dispose(this.#champSelectTimer);
    this.#champSelectTimer = undefined;
    this.#windows.close(COMPANION);
    this.#passed.clear();
  }

  #onMatchmaking(queueType: GameQueueType | null): void {
    if (queueType && !isArena(queueType) && !isAram(queueType) && !isNexusBlitz(queueType))
      this.#updateLCWindow();
    this.#updateMainWindow(() => this.#placement.placeMainWindow());
  }

  /** The timer stays on record after it has fired, so there is one for each champion select. */
  #awaitChampSelect(queueType: GameQueueType | null): void {
    if (this.#champSelectTimer) return;
    const timer: Disposable = (this.#champSelectTimer = this.#clock.after(CHAMP_SELECT_DELAY_MS, () =>
      this.#step((isSignedIn) => {
        // It may have begun in the last second of champion select, or before somebody left.
        const isWanted = timer === this.#champSelectTimer && this.#flowPhase === Phase.ChampSelect;
        if (isSignedIn && isWanted) this.#onChampSelect(queueType);
      }),
    ));
  }

  #onChampSelect(queueType: GameQueueType | null): void {
    this.#passed.add('champSelect');
    if (!isNexusBlitz(queueType) && this.#updateLCWindow()) this.#windows.bringToFrontUnasked(COMPANION);
    this.#updateMainWindow();
  }

  #onChampionLock(queueType: GameQueueType | null): void {
    const isSeparate = this.#updateLCWindow();
    if (isSeparate) this.#windows.bringToFrontUnasked(COMPANION);
    // In ARAM the champion is dealt at once and can still be swapped, so the client stays in front.
    if (!queueType || isAram(queueType)) return this.#updateMainWindow();
    this.#restoreMainWindow();
    if (!isSeparate) this.#windows.bringToFrontUnasked(MAIN);
  }

  /**
   * Never with the focus: that would take the keyboard from the game, or minimise it. The browser gives the focus
   * to every window that it opens and to a maximised one that comes back, so those stay away.
   */
  #showBesideGame(): void {
    if (!this.#windows.isOpened(COMPANION) || this.#windows.getIsMaximized(COMPANION)) return;
    this.#placement.noteSingleDisplay();
    if (!this.#bridge.isLcAsSeparateWindowEnabled()) return this.#windows.close(COMPANION);
    this.#windows.restore(COMPANION, false);
    this.#windows.bringToFront(COMPANION, false);
  }

  #restoreMainWindow(onShown?: () => void): void {
    this.#windows.changeActiveWindowByGame(Game.LOL);
    this.#windows.restoreUnasked(MAIN, onShown);
  }

  #updateMainWindow(place?: () => void): void {
    logger.info('updateMainWindow');
    this.#restoreMainWindow(() => {
      this.#windows.showWindowBehind(MAIN, ...CLIENT_WINDOW);
      place?.();
    });
  }

  /** Opens or closes the live companion's own window, and tells whether it has one at all. */
  #updateLCWindow({ isSignedIn = true, isAsked = false } = {}): boolean {
    const lcAsSeparateWindowEnable = this.#bridge.isLcAsSeparateWindowEnabled();
    logger.info('updateLCWindow', { lcAsSeparateWindowEnable });
    this.#placement.noteSingleDisplay();
    if (!lcAsSeparateWindowEnable) this.#windows.close(COMPANION);
    else if (isSignedIn && this.#passed.values().some((moment) => moment !== 'liveGame')) {
      logger.info('restore LC_WINDOW');
      if (!isAsked) this.#windows.restoreUnasked(COMPANION, () => this.#placeCompanion());
      else {
        this.#windows.restore(COMPANION);
        this.#placeCompanion();
      }
    }
    return lcAsSeparateWindowEnable;
  }

  #placeCompanion(): void {
    logger.info('show behind LC_WINDOW');
    this.#windows.showWindowBehind(COMPANION, ...CLIENT_WINDOW);
    this.#placement.placeCompanion();
  }
}

/** A client that has no lobby reports the practice queue without a game mode. */
function hasQueue({ queueInfo }: LcuState): boolean {
  return (
    !!queueInfo && !(queueInfo.id === QueueId.PRACTICE_GAME && queueInfo.gameMode === QueueGameMode.NONE)
  );
}

function hasUserLockedIn({ allies, observableSummoner }: LcuState): boolean {
  return allies.find(({ riotId }) => riotId === observableSummoner?.riotId)?.championLocked ?? false;
}
