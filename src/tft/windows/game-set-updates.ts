/*
 * Works out the active game set from the client's queue and game version, then sends events for
 * what differs from the last announcement. An update first asks the data service for the set and
 * then compares both the default and the active set with the remembered ones. If the data service
 * fails, the error is logged and nothing is announced or remembered.
 */
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { TftClientStateAccess } from '@corvantile/game-tft/client/client-state';
import { TFT_IPC_MESSAGE } from '@corvantile/game-tft/events';
import type { GameSet } from '@corvantile/game-tft/types/game-set';
import { getLogger, TftLoggingCategory } from '../logging';
import type { SetDataSettings, TftDataService } from '../set-data/data-service.types';

const logger = getLogger(TftLoggingCategory.TftWindowsController);

type ClientState = Pick<TftClientStateAccess, 'getGameSetInputs'>;
type Settings = Pick<SetDataSettings, 'getCurrentDefaultSet'>;
type SetData = Pick<TftDataService, 'applyGameVersion' | 'defineGameSet'>;

/** Has the set defined for the session's version and queue, and tells the web app's windows what has changed. */
export class GameSetUpdates {
  readonly #bus: BaseEventBus;
  readonly #clientState: ClientState;
  readonly #settings: Settings;
  readonly #data: SetData;
  /**
   * The version of the last update that succeeded. It serves the debug message and decides
   * nothing.
   */
  #gameVersion: string | null = null;
  /** The last that the pages know. The overlay's own load can change it too. */
  #defaultSet: GameSet;
  #activeGameSet: GameSet | null = null;

  constructor(bus: BaseEventBus, clientState: ClientState, settings: Settings, data: SetData) {
    this.#bus = bus;
    this.#clientState = clientState;
    this.#settings = settings;
    this.#data = data;
    this.#defaultSet = settings.getCurrentDefaultSet();
  }

  /** Takes as long as the backend with all retries. Never fails. */
  async update(newVersion?: string): Promise<void> {
    // Read before any wait, so queue and version come from the same moment. A version passed in
    // wins over the known one.
    const { queueId, gameVersion: knownVersion } = this.#clientState.getGameSetInputs();
    const gameVersion = newVersion ?? knownVersion;
    logger.debug(
      `updating LCU version for queue ${queueId} result ${gameVersion}, old version is ${this.#gameVersion}`,
    );
    try {
      // Without a new version nothing is applied. When applying gives null, the set is defined
      // from the same version and queue instead.
      const applied = newVersion ? await this.#data.applyGameVersion(newVersion, queueId) : null;
      const gameSet = applied ?? (await this.#data.defineGameSet(gameVersion, queueId));
      this.#gameVersion = gameVersion;
      this.#announce(gameSet);
    } catch (error) {
      logger.error('Unable to apply TFT game version', { error, gameVersion, queueId });
    }
  }

  /**
   * The default set is compared first, so its change is announced even when no active set was
   * found.
   */
  #announce(gameSet: GameSet | null): void {
    const defaultSet = this.#settings.getCurrentDefaultSet();
    if (defaultSet !== this.#defaultSet) {
      // Remembered before the event goes out, so a listener that triggers another update doesn't
      // cause the same event again.
      this.#defaultSet = defaultSet;
      logger.debug(`default game set changed: ${defaultSet}`);
      this.#bus.dispatchEvent(TFT_IPC_MESSAGE.TFT_CURRENT_DEFAULT_SET_CHANGED, defaultSet);
    }
    // Null keeps the earlier active set: after set A, null and A again, the pages have heard of A
    // once.
    if (!gameSet || gameSet === this.#activeGameSet) return;
    this.#activeGameSet = gameSet;
    logger.debug(`active game set changed: ${gameSet}`);
    this.#bus.dispatchEvent(TFT_IPC_MESSAGE.TFT_ACTIVE_GAME_SET_CHANGED, gameSet);
  }
}
