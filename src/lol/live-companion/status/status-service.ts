/*
 * Works out one status from the settings, the running games, the client's socket and its flow
 * phase. A check looks for obstacles first, then probes whether the game folder can be written to,
 * and turns to the phase last. Phases also come in directly through `processLcuState`, which skips
 * those checks. Both ways end in `#set`, which stores the status and dispatches it on the bus;
 * after `start`, it goes from there to the pages as an IPC message.
 */
import { isMatchRunning, type RunningGames } from '@corvantile/common/game-controllers/running-match';
import { hasAccessToWriteFiles } from '@corvantile/common/utils/write-probe';
import { LiveCompanionOverallStatus as Status } from '@corvantile/corv-shared/common-lol-tft/types/analytics.types';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import type { SettingsAccess } from '@corvantile/corv-shared/desktop/bridge/settings-access';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import { Generation } from '@corvantile/framework/async/generation';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { SubscriptionScope } from '@corvantile/framework/subscription-scope';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { mapLolFlowPhaseToLcStatus } from '@corvantile/game-lol/live-companion/overall-status';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import { LcuFlowSessionPhase as Phase } from '@corvantile/game-lol/types/game-flow';
import { LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import type { System } from '@corvantile/platform/system/system.types';
import type { LcuSocketService } from '../../client/socket/lcu-socket-service.types';
import type { LcuStateServiceImpl } from '../../client/state/lcu-state-service';
import { getLogger, LolLoggingCategory } from '../../logging';

const logger = getLogger(LolLoggingCategory.LolLcStatusService);

/**
 * The data of these events isn't used: each is just a prompt to read the whole situation again.
 */
const REASONS_TO_CHECK = [
  DesktopEventBusKeys.GAME_LAUNCHED,
  DesktopEventBusKeys.GAME_EXIT,
  DesktopEventBusKeys.OVERLAY_ENABLED_CHANGED,
  LolEventBusKeys.LOL_WS_CONNECTED,
  LolEventBusKeys.LOL_WS_DISCONNECTED,
];

type Settings = Pick<SettingsAccess, 'get'>;
type Socket = Pick<LcuSocketService, 'isConnected' | 'wasConnected' | 'shouldBeConnected'>;
type ClientState = Pick<LcuStateServiceImpl, 'getFlowPhase'>;

/** The status line of the live companion: what keeps it from working, or else how far the client has come. */
export class LolLcStatusServiceImpl {
  readonly #bus: BaseEventBus;
  readonly #settings: Settings;
  readonly #games: RunningGames;
  readonly #socket: Socket;
  readonly #clientState: ClientState;
  readonly #system: Pick<System, 'gameFiles'>;
  readonly #evaluations = new Generation();
  /**
   * Checks that were overtaken wait for this one, so whoever awaits them continues after the newer
   * verdict.
   */
  #latestEvaluation = Promise.resolve();
  #status: Status | null = null;

  constructor(
    bus: BaseEventBus,
    settings: Settings,
    games: RunningGames,
    socket: Socket,
    clientState: ClientState,
    system: Pick<System, 'gameFiles'>,
  ) {
    this.#bus = bus;
    this.#settings = settings;
    this.#games = games;
    this.#socket = socket;
    this.#clientState = clientState;
    this.#system = system;
  }

  /** Keeps the status up to date, and tells the pages of it, until the scope is cleared. */
  start(scope: SubscriptionScope): void {
    for (const type of REASONS_TO_CHECK) scope.listen(type, () => this.checkStatus());
    // Other settings are ignored, and so is an empty folder.
    scope.listen(CommonEventBusKeys.APP_SETTINGS_SET, ({ key, data }) =>
      key === LolSettingsKey.LOL_GAME_FOLDER_PATH && data ? this.checkStatus() : undefined,
    );
    // Listening to the service's own event covers checks and direct phases alike, so neither has
    // to know about the pages.
    scope.listen(LolEventBusKeys.LOL_LC_STATUS_CHANGED, (status) =>
      this.#bus.dispatchEvent(LOL_IPC_MESSAGE.LOL_LC_OVERALL_STATUS, status),
    );
  }

  /** Where two evaluations run, the later one counts, and the earlier waits for it. */
  checkStatus(): Promise<void> {
    // `#evaluate` runs synchronously up to the write probe. An obstacle is therefore stored and
    // announced before this method returns.
    return (this.#latestEvaluation = this.#evaluate());
  }

  /** Null when all is well and the client has so far been only in phases without a status. */
  async getStatus(): Promise<Status | null> {
    // While the client is closed, nothing else notices that the folder has been found.
    if (!this.#status || this.#status === Status.GAME_PATH_NOT_SET) await this.checkStatus();
    return this.#status;
  }

  /**
   * A phase doesn't make a running check outdated. That check reads the phase again after its
   * probe and so comes to the same phase, provided the client state already holds it.
   */
  processLcuState(phase: Phase): void {
    this.#set(mapLolFlowPhaseToLcStatus(phase));
  }

  async #evaluate(): Promise<void> {
    // Has to be taken before the await, so that any check started during the probe makes this one
    // outdated.
    const isLatest = this.#evaluations.next();
    const folder = this.#settings.get(LolSettingsKey.LOL_GAME_FOLDER_PATH);
    if (!folder) return this.#set(Status.GAME_PATH_NOT_SET);
    const obstacle = this.#findObstacle();
    if (obstacle) return this.#set(obstacle);

    const canWrite = await hasAccessToWriteFiles(this.#system.gameFiles, folder, logger);
    // The field is read after the await and so holds the newer check's promise, not this one's.
    // Without this line a slow probe could overwrite a later verdict with an older one.
    if (!isLatest()) return this.#latestEvaluation;
    if (!canWrite) return this.#set(Status.NO_ACCESS_TO_WRITE_FILES);
    // Read anew: the client may have moved on during the probe.
    const phase = this.#clientState.getFlowPhase();
    // IDLE stands for no phase at all. A phase that maps to no status gives null, and the former
    // status stays.
    this.#set(phase ? mapLolFlowPhaseToLcStatus(phase) : Status.IDLE);
  }

  /**
   * The first obstacle in this order wins: support switched off, client not running, connection
   * lost. Null means that nothing was found and the check may go on to the probe.
   */
  #findObstacle(): Status | null {
    const flowPhase = this.#clientState.getFlowPhase();
    const isLauncherRunning = Boolean(this.#games.getGameRunningInfo(OwGameId.LCU_Launcher));
    const isInMatch = isMatchRunning(this.#games);
    const isLivePhase = flowPhase === Phase.InProgress || flowPhase === Phase.GameStart;
    const isSupportEnabled = this.#settings.get(LolSettingsKey.LOL_OVERLAY_IS_ENABLED);
    logger.info('check status', {
      flowPhase,
      isLauncherRunning,
      isMatchRunning: isInMatch,
      isLivePhase,
      isSupportEnabled,
    });

    // Comes before the match, so even a running match is reported as disabled.
    if (!isSupportEnabled) return Status.OW_GAME_SUPPORT_IS_DISABLED;
    // A match needs no client.
    if (isInMatch) return null;
    // A live phase counts as well as a running launcher: with no game listed and the phase
    // InProgress, an open socket leads on to GAME_LIVE.
    if (!isLauncherRunning && !isLivePhase) return Status.GAME_CLIENT_IS_NOT_RUNNING;
    const socket = this.#socket;
    // A socket that has not been open yet, and isn't expected to be, is no obstacle. With the
    // client just started, the check goes on and can end in IDLE.
    const isLost = !socket.isConnected() && (socket.wasConnected() || socket.shouldBeConnected());
    return isLost ? Status.LCU_CONNECTION_LOST : null;
  }

  /** Every verdict is announced, also one that changes nothing. */
  #set(status: Status | null): void {
    if (!status) return;
    // Stored before the dispatch, so a listener that asks for the status gets the new one.
    this.#status = status;
    logger.info('set status', { status });
    this.#bus.dispatchEvent(LolEventBusKeys.LOL_LC_STATUS_CHANGED, status);
  }
}
