/*
 * Turns the texts reported for Arena augment offers into an event with pick rates, and picks into
 * events that hide them and announce the first prismatic item. An offer is parsed, its names are
 * looked up in a table built from the champion's builds and static data, and the result is sent
 * and kept for pages that open late. Both paths wait for static data, so two generations tell
 * after each wait whether the work still counts. reset must run between matches, as the table and
 * the prismatic flag last for one match.
 */
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { omitAbsent } from '@corvantile/corv-shared/common/utils/object';
import { Generation } from '@corvantile/framework/async/generation';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import type {
  ArenaAugmentPickRate,
  ArenaAugmentsPickRatesEvent,
} from '@corvantile/game-lol/live-companion/augment-offers';
import { getLogger, LolLoggingCategory } from '../../logging';
import type { LolLiveCompanionService } from '../live-companion-service.types';
import type { LolStaticDataServiceImpl } from '../static-data/static-data-service';
import { augmentPickRates, itemPickRates } from './arena-pick-rates';
import { parseOffer } from './offer';

const logger = getLogger(LolLoggingCategory.LolLcArenaAugmentsServiceImpl);

type StaticData = Pick<LolStaticDataServiceImpl, 'ensureStaticData' | 'ensureGameItems'>;
type Companion = Pick<LolLiveCompanionService, 'viewState'>;

/** Tells the overlay how often each offered augment is picked with the player's champion. */
export class LolLcArenaAugmentsServiceImpl {
  readonly #bus: BaseEventBus;
  readonly #staticData: StaticData;
  readonly #companion: Companion;
  /**
   * Advanced by reset only, so picks within one match do not cancel each other.
   */
  readonly #matches = new Generation();
  /**
   * Advanced by every offer, pick and reset, so a waiting offer can tell that it is out of date.
   */
  readonly #offers = new Generation();
  #pickRates: ArenaAugmentPickRate[] | null = null;
  #shownPickRates: ArenaAugmentsPickRatesEvent | null = null;
  #hasPickedPrismatic = false;

  constructor(bus: BaseEventBus, staticData: StaticData, companion: Companion) {
    this.#bus = bus;
    this.#staticData = staticData;
    this.#companion = companion;
  }

  /** An offer that has to wait for data is dropped when a newer one, a pick or a reset comes meanwhile. */
  async onLiveAugmentsEvent(text: string): Promise<void> {
    // Taken before parsing, so that even a shard offer or an unreadable text overtakes an older
    // offer still waiting.
    const isOnScreen = this.#offers.next();
    const names = parseOffer(text);
    if (!names) return logger.warn('onLiveAugmentsEvent: augments json parse error ', text);
    // Stat shards are offered on the same screen, and have no statistics.
    if (names[0]?.includes('Shard')) return;

    const pickRates = this.#pickRates ?? (await this.#prepareAugmentsPickRates());
    if (!isOnScreen()) return;
    // Stored only after the check above, or an offer from before a reset would carry its table
    // into the next match. A null result stays null, and the next offer tries again.
    this.#pickRates = pickRates;
    const found = names.map((name) => {
      const entry = pickRates?.find((candidate) => isSameName(candidate.name, name));
      if (!entry) logger.error('Unknown augment ', name);
      return entry;
    });
    // One known name is enough. Places are kept: if only the third is known, the event holds
    // augment3 alone.
    if (!found.some(isDef)) return;
    const [augment1, augment2, augment3] = found;
    this.#shownPickRates = omitAbsent({ augment1, augment2, augment3 });
    this.#bus.dispatchEvent(LolEventBusKeys.LOL_ARENA_SHOW_AUGMENTS_PICK_RATES, this.#shownPickRates);
  }

  /** The first prismatic item of a match decides the player's build, so it is announced. */
  async onPickedAugmentEvent(name: string): Promise<void> {
    // Ending and hiding come before any wait, so the overlay does not stay up while the items
    // load.
    this.#endOffer();
    this.#bus.dispatchEvent(LolEventBusKeys.LOL_ARENA_HIDE_AUGMENTS_PICK_RATES);
    if (this.#hasPickedPrismatic) return;

    const isSameMatch = this.#matches.current();
    const items = await this.#staticData.ensureGameItems();
    // The flag is tested again because several picks may have passed the first test and waited
    // together; the first of them to find an item wins.
    if (!isSameMatch() || this.#hasPickedPrismatic) return;
    if (!items) return logger.error('onPickedAugmentsEvent: gameItems not found in static data');
    // A picked augment that is no item leaves the flag unset, so a later item can still be
    // announced.
    if (!items.some((item) => isSameName(item.name, name))) return;
    this.#hasPickedPrismatic = true;
    this.#bus.dispatchEvent(LolEventBusKeys.LOL_ARENA_FIRST_PICKED_PRISMATIC, name);
  }

  reset(): void {
    this.#matches.next();
    this.#endOffer();
    this.#pickRates = null;
    this.#hasPickedPrismatic = false;
  }

  /** For a page that opens during an offer. */
  getShownPickRates(): ArenaAugmentsPickRatesEvent | null {
    return this.#shownPickRates;
  }

  #endOffer(): void {
    this.#offers.next();
    this.#shownPickRates = null;
  }

  /** The items come first, and so win over an augment of the same name. */
  async #prepareAugmentsPickRates(): Promise<ArenaAugmentPickRate[] | null> {
    const builds = this.#companion.viewState().player.buildOptions;
    if (!builds?.length) return lacking('no build options');
    const { gameItemsByRiotId, augments } = await this.#staticData.ensureStaticData();
    if (!gameItemsByRiotId) return lacking('no gameItemsByRiotId');
    if (!augments) return lacking('no augments in static data');
    return [...itemPickRates(builds, gameItemsByRiotId), ...augmentPickRates(builds, augments)];
  }
}

function lacking(reason: string): null {
  logger.error(`prepareAugmentsPickRates: ${reason}`);
  return null;
}

/**
 * Compares without regard to case. Two missing names are not the same, so a missing name finds
 * nothing.
 */
function isSameName(a: Nullable<string>, b: Nullable<string>): boolean {
  return isDef(a) && a.toLowerCase() === b?.toLowerCase();
}
