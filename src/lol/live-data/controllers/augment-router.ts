import { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { getLogger, LolLoggingCategory } from '../../logging';

const logger = getLogger(LolLoggingCategory.LolInMemoryDataController);

/** As the provider reports it. */
export interface AugmentsInfo {
  /** The three on offer, as a JSON text. */
  augments?: string;
  picked_augment?: string;
}

export interface AugmentsService {
  onLiveAugmentsEvent(offer: string): unknown;
  onPickedAugmentEvent(name: string): unknown;
  reset(): void;
}

export type MayhemAugmentsService = AugmentsService & { preload(): unknown };

interface Companion {
  viewState(): { queueType?: Nullable<GameQueueType> };
}

/** Arena and Mayhem report their augments alike, so only the queue tells whose an offer is. */
export class AugmentRouter {
  readonly #arena: AugmentsService;
  readonly #mayhem: MayhemAugmentsService;
  readonly #companion: Companion;
  /** What came before the queue was known, as when the app starts in the middle of a match. */
  #pending: AugmentsInfo | undefined;

  constructor(arena: AugmentsService, mayhem: MayhemAugmentsService, companion: Companion) {
    this.#arena = arena;
    this.#mayhem = mayhem;
    this.#companion = companion;
  }

  onAugmentsInfo(info: AugmentsInfo): void {
    const { queueType } = this.#companion.viewState();
    if (queueType) return this.#route(info, queueType);
    this.#pending = { ...this.#pending, ...info };
    logger.debug('augments info deferred until queue type is known', info);
  }

  onQueueType(queueType: Nullable<GameQueueType>): void {
    const info = this.#pending;
    if (!queueType || !info) return;
    this.#pending = undefined;
    logger.debug('deferred augments info released', { queueType, info });
    this.#route(info, queueType);
  }

  reset(): void {
    this.#pending = undefined;
    this.#arena.reset();
    this.#mayhem.reset();
  }

  /** Mayhem makes its first offer as the game begins. */
  prepareForMatch(): void {
    if (this.#companion.viewState().queueType === GameQueueType.ARAM_MAYHEM) void this.#mayhem.preload();
  }

  #route({ augments, picked_augment: picked }: AugmentsInfo, queueType: GameQueueType): void {
    const service = queueType === GameQueueType.ARAM_MAYHEM ? this.#mayhem : this.#arena;
    if (augments) void service.onLiveAugmentsEvent(augments);
    if (picked) void service.onPickedAugmentEvent(picked);
  }
}
