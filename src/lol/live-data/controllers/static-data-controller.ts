/*
 * Loads the static data that the live game state is built from and puts them into the storage
 * shared with the live game service. A load starts when the phase changes to in progress, and
 * again when other static data are announced during the match. After each load the service is told
 * to try building its state once more, so a record that came before the items is not lost.
 */
import { BaseGameController } from '@corvantile/common/game-controllers/base-game-controller';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { isPhaseChanged } from '@corvantile/game-lol/client/flow-phases';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import type { LcStaticDataRecord } from '@corvantile/game-lol/live-companion/static-data';
import { LcuFlowSessionPhase } from '@corvantile/game-lol/types/game-flow';
import type { LolGameSettingsServiceImpl } from '../../client/game-settings/lol-game-settings-service';
import type { LolStaticDataServiceImpl } from '../../live-companion/static-data/static-data-service';
import { getLogger, LolLoggingCategory } from '../../logging';
import type { LolLiveGameDataServiceImpl } from '../state/live-game-data-service';
import type { LolStaticDataStorageImpl } from '../state/static-data-storage';

const logger = getLogger(LolLoggingCategory.LolStaticDataController);

export type StaticDataSource = Pick<
  LolStaticDataServiceImpl,
  | 'ensureGameItems'
  | 'ensureGameOverlayCoreItems'
  | 'ensureGameOverlayItemsShowNotifications'
  | 'ensureChampions'
>;
type GameSettings = Pick<LolGameSettingsServiceImpl, 'getSettingsData'>;
type LiveGame = Pick<LolLiveGameDataServiceImpl, 'tryToProcessState' | 'setGameClientSettings'>;

/** When a match loads, fetches the items without which there is no live game state, and again when they change. */
export class LolStaticDataControllerImpl extends BaseGameController {
  readonly #source: StaticDataSource;
  readonly #gameSettings: GameSettings;
  readonly #liveGame: LiveGame;
  readonly #storage: LolStaticDataStorageImpl;
  /**
   * Follows each phase event, so that news of static data leads to a load only during a match.
   */
  #isInGame = false;
  /**
   * The last record announced, compared by identity: a new object counts as new data even if its
   * content is equal.
   */
  #content: LcStaticDataRecord | undefined;

  constructor(
    bus: BaseEventBus,
    source: StaticDataSource,
    gameSettings: GameSettings,
    liveGame: LiveGame,
    storage: LolStaticDataStorageImpl,
  ) {
    super(bus);
    this.#source = source;
    this.#gameSettings = gameSettings;
    this.#liveGame = liveGame;
    this.#storage = storage;
  }

  async onGameStarted(): Promise<void> {
    logger.info('registerListeners');
    this.subscriptions.listen(LolEventBusKeys.LOL_PHASE_CHANGED, ({ from, to }) => {
      this.#isInGame = to === LcuFlowSessionPhase.InProgress;
      // The same phase told again must not load everything a second time.
      if (this.#isInGame && isPhaseChanged(from, to)) void this.#ensureData();
    });
    this.subscriptions.listen(LolEventBusKeys.LOL_STATIC_DATA, (content) => {
      if (content === this.#content) return;
      // Remembered outside a match too, where nothing is loaded; the next match start does that
      // anyway.
      this.#content = content;
      if (this.#isInGame) void this.#ensureData();
    });
    logger.info('successfully running');
  }

  override async onGameStopped(gameInfo: GameLaunchedEvent): Promise<void> {
    await super.onGameStopped(gameInfo);
    logger.info('successfully stopped');
  }

  /**
   * Started without being awaited, so records may reach the live game service while the load is
   * still under way.
   */
  async #ensureData(): Promise<void> {
    const settings = this.#gameSettings.getSettingsData();
    // The four run side by side, and nothing is stored until all have resolved. The items may
    // still come back as null, in which case a later announcement brings another try.
    const [items, coreTypes, notifyingTypes, { championsByIdDict }] = await Promise.all([
      this.#source.ensureGameItems(),
      this.#source.ensureGameOverlayCoreItems(),
      this.#source.ensureGameOverlayItemsShowNotifications(),
      this.#source.ensureChampions(),
    ]);
    logger.info('static data loaded');
    // Has to come before `tryToProcessState`, which would otherwise work with the old data in the
    // storage.
    this.#storage.setStaticData(items, coreTypes, notifyingTypes, championsByIdDict);
    this.#liveGame.tryToProcessState();
    // Without settings, the service keeps those it has.
    if (settings) this.#liveGame.setGameClientSettings(settings);
  }
}
