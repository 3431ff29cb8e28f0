import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameLaunchedEvent, GepGameEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { getLogger } from '../core/logger/logger';
import { LoggingCategory } from '../core/logger/logging-category';
import { BaseGameController } from './base-game-controller';
import type { GameIdentity } from './game-run';

const logger = getLogger(LoggingCategory.BaseLiveDataController);

/** Category, then key, then the value. A game event has no category and stands under its feature. */
export type LiveGameEvent = Record<string, Record<string, unknown>>;

/** While its game runs, hands everything that the provider reports of it to `onGameEvent`. */
export class BaseLiveDataControllerImpl extends BaseGameController {
  protected readonly manifest: GameIdentity;

  constructor(manifest: GameIdentity, desktopEventBus: BaseEventBus) {
    super(desktopEventBus);
    this.manifest = manifest;
  }

  async onGameStarted(_gameInfo: GameLaunchedEvent): Promise<void> {
    logger.info(`start BaseLiveDataControllerImpl for ${this.manifest.game}`);
    this.subscriptions.clear();
    this.subscriptions.listen(DesktopEventBusKeys.GAME_INFO, (update) => this.#pass(update, update.category));
    this.subscriptions.listen(DesktopEventBusKeys.GAME_EVENT, (event) => this.#pass(event, event.feature));
  }

  override async onGameStopped(gameInfo: GameLaunchedEvent): Promise<void> {
    logger.info(`stop BaseLiveDataControllerImpl for ${this.manifest.game}`);
    await super.onGameStopped(gameInfo);
  }

  /** Not awaited: the next report may come while this one is being handled. */
  protected async onGameEvent(_feature: string, _event: LiveGameEvent): Promise<void> {}

  #pass({ gameId, feature, key, value }: GepGameEvent, category: string): void {
    if (!this.manifest.gameIds.includes(gameId)) return;
    void this.onGameEvent(feature, { [category]: { [key]: value } });
  }
}
