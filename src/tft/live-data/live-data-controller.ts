import {
  BaseLiveDataControllerImpl,
  type LiveGameEvent,
} from '@corvantile/common/game-controllers/base-live-data-controller';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { tftManifest } from '@corvantile/game-tft/manifest';
import type { TftLiveGameDataService } from './live-game-data-service.types';

type LiveData = Pick<TftLiveGameDataService, 'processEvent'>;

export class TftLiveDataControllerImpl extends BaseLiveDataControllerImpl {
  readonly #liveData: LiveData;

  constructor(bus: BaseEventBus, liveData: LiveData) {
    super(tftManifest, bus);
    this.#liveData = liveData;
  }

  protected override async onGameEvent(feature: string, event: LiveGameEvent): Promise<void> {
    this.#liveData.processEvent(feature, event);
  }
}
