import { BaseGameController } from '@corvantile/common/game-controllers/base-game-controller';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { isPhaseChanged } from '@corvantile/game-lol/client/flow-phases';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { LcuFlowSessionPhase } from '@corvantile/game-lol/types/game-flow';
import type { LolSettingsServiceImpl } from '../../client/game-settings/lol-settings-service';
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
type GameSettings = Pick<LolSettingsServiceImpl, 'getSettingsData'>;
type LiveGame = Pick<LolLiveGameDataServiceImpl, 'tryToProcessState' | 'setGameClientSettings'>;

/** When a match loads, fetches the items and champions without which there is no live game state. */
export class LolStaticDataControllerImpl extends BaseGameController {
  readonly #source: StaticDataSource;
  readonly #gameSettings: GameSettings;
  readonly #liveGame: LiveGame;
  readonly #storage: LolStaticDataStorageImpl;
  #hasFailed = false;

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
      if (to === LcuFlowSessionPhase.InProgress && isPhaseChanged(from, to)) void this.#ensureData();
    });
    // The client state keeps asking for the champions during a match, so the backend's return does not go unnoticed.
    this.subscriptions.listen(LolEventBusKeys.LOL_STATIC_DATA, () => {
      if (this.#hasFailed) void this.#ensureData();
    });
    logger.info('successfully running');
  }

  override async onGameStopped(gameInfo: GameLaunchedEvent): Promise<void> {
    await super.onGameStopped(gameInfo);
    logger.info('successfully stopped');
  }

  async #ensureData(): Promise<void> {
    this.#hasFailed = false;
    const settings = this.#gameSettings.getSettingsData();
    const [items, coreTypes, notifyingTypes, { championsByIdDict }] = await Promise.all([
      this.#source.ensureGameItems(),
      this.#source.ensureGameOverlayCoreItems(),
      this.#source.ensureGameOverlayItemsShowNotifications(),
      this.#source.ensureChampions(),
    ]);
    logger.info('static data loaded');
    this.#hasFailed = !items || !championsByIdDict;
    this.#storage.setStaticData(items, coreTypes, notifyingTypes, championsByIdDict);
    this.#liveGame.tryToProcessState();
    if (settings) this.#liveGame.setGameClientSettings(settings);
  }
}
