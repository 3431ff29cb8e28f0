import type { GqlApiService } from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import { Generation } from '@corvantile/framework/async/generation';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import type { MayhemAugmentsTiersEvent } from '@corvantile/game-lol/live-companion/augment-offers';
import {
  isMayhemStatShard,
  markRecommendedAugments,
  type MayhemAugmentTierIndex,
  normalizeMayhemAugmentName,
} from '@corvantile/game-lol/rules/mayhem-augments';
import type { RequestClock } from '../../api/request-kinds';
import { getLogger, LolLoggingCategory } from '../../logging';
import type { LolLiveCompanionService } from '../live-companion-service.types';
import { MayhemTiers } from './mayhem-tiers';
import { type OfferedNames, parseOffer } from './offer';

const logger = getLogger(LolLoggingCategory.LolLcMayhemAugmentsServiceImpl);

type Companion = Pick<LolLiveCompanionService, 'viewState'>;

/** Tells the overlay the tier of each offered augment, and which of them to recommend. */
export class LolLcMayhemAugmentsServiceImpl {
  readonly #bus: BaseEventBus;
  readonly #companion: Companion;
  readonly #tiers: MayhemTiers;
  readonly #offers = new Generation();
  /** Normalized, as are the offer's. */
  readonly #pickedNames = new Set<string>();
  #currentOfferNames: string[] | null = null;
  #shownTiers: MayhemAugmentsTiersEvent | null = null;

  constructor(bus: BaseEventBus, gql: GqlApiService, companion: Companion, clock: RequestClock) {
    this.#bus = bus;
    this.#companion = companion;
    this.#tiers = new MayhemTiers(gql, clock);
  }

  /** An offer that has to wait for the tiers is dropped when a newer one, a pick or a reset comes meanwhile. */
  async onLiveAugmentsEvent(text: string): Promise<void> {
    const isOnScreen = this.#offers.next();
    const names = parseOffer(text);
    if (!names) return logger.warn('onLiveAugmentsEvent: augments json parse error', text);
    const present = names.filter(isDef);
    const offerNames = present.map(normalizeMayhemAugmentName);
    const isOfShards = present.some(isMayhemStatShard);
    // An augment is picked once in a match, a shard any number of times: this is an old offer, reported again.
    if (!isOfShards && offerNames.some((name) => this.#pickedNames.has(name))) return;
    this.#currentOfferNames = offerNames;
    if (isOfShards) return;

    const index = await this.#getTierIndex();
    const tiers = isOnScreen() && tiersOf(names, index);
    if (!tiers) return;
    this.#shownTiers = tiers;
    this.#bus.dispatchEvent(LolEventBusKeys.LOL_MAYHEM_SHOW_AUGMENTS_TIERS, tiers);
  }

  onPickedAugmentEvent(name: string): void {
    const picked = normalizeMayhemAugmentName(name);
    this.#pickedNames.add(picked);
    // The report of a pick may come after the next offer.
    if (this.#currentOfferNames && !this.#currentOfferNames.includes(picked)) return;
    this.#endOffer();
    this.#bus.dispatchEvent(LolEventBusKeys.LOL_MAYHEM_HIDE_AUGMENTS_TIERS);
  }

  /** Loads the tiers, so that the match's first offer needn't wait. */
  preload(): void {
    void this.#getTierIndex();
  }

  reset(): void {
    this.#endOffer();
    this.#pickedNames.clear();
    this.#tiers.forgetChampions();
  }

  /** For a page that opens during an offer. */
  getShownTiers(): MayhemAugmentsTiersEvent | null {
    return this.#shownTiers;
  }

  #endOffer(): void {
    this.#offers.next();
    this.#currentOfferNames = null;
    this.#shownTiers = null;
  }

  #getTierIndex(): Promise<MayhemAugmentTierIndex> {
    return this.#tiers.getTierIndex(this.#companion.viewState().player.championSlug ?? '');
  }
}

/** Null when none of the names is known. */
function tiersOf(names: OfferedNames, index: MayhemAugmentTierIndex): MayhemAugmentsTiersEvent | null {
  const entries = names.map((name) => {
    const entry = name ? index.get(normalizeMayhemAugmentName(name)) : undefined;
    if (name && !entry) logger.error('Unknown augment', { name, size: index.size });
    return entry;
  });
  const found = entries.filter(isDef);
  if (found.length === 0) return null;
  const marked = markRecommendedAugments(found);
  const [augment1, augment2, augment3] = entries.map((entry) =>
    entry ? marked[found.indexOf(entry)] : null,
  );
  return { augment1, augment2, augment3 };
}
