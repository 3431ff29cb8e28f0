/*
 * Answers requests for combos, perks and summoner spells from a cache, and falls back on a
 * remembered promise, so that callers during a load share it. A fetch looks in the cache, then for
 * such a promise, and only then starts a load, which writes its result into the cache and queues
 * an event for the bus. The getters read the cache alone and give something empty before a load
 * has landed. resetData drops both the cache and the promises, and has to drop both for the next
 * fetch to send a request.
 */
import {
  type GqlApiService,
  GqlConnectionType,
} from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import { dictByKey } from '@corvantile/corv-shared/common/utils/list';
import { createDict } from '@corvantile/corv-shared/common/utils/object';
import { published } from '@corvantile/framework/bridge/published';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { EventKey } from '@corvantile/framework/keys';
import { fieldEquals } from '@corvantile/game-lol/api/content-filter';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import type { LcPerk, LcSummonerSpell } from '@corvantile/game-lol/live-companion/static-data';
import { isConnectedCommonPerk } from '@corvantile/game-lol/rules/builds/runes';
import { isSummonerSpell } from '@corvantile/game-lol/rules/builds/summoner-spells';
import {
  connectChampionCombos,
  type ConnectedChampionCombo,
} from '@corvantile/game-lol/rules/champions/combos';
import { type Dict, recordsOf } from '@corvantile/game-lol/rules/content';
import type { Connection, RequestClock } from '../../api/request-kinds';
import {
  fetchLiveCompanionChampionCombosWithRetry,
  fetchPerks,
  fetchSummonerSpells,
} from '../../api/static-requests';
import { getLogger, LolLoggingCategory } from '../../logging';

/**
 * Perks and summoner spells log under this category too.
 */
const logger = getLogger(LolLoggingCategory.LolLcChampionCombosService);

type Combos = readonly ConnectedChampionCombo[];

/**
 * An absent field means not loaded yet or failed. The getters turn that into an empty dictionary
 * or list.
 */
interface Cached {
  combosByChampionSlug?: Dict<Combos>;
  perksByRiotId?: Dict<LcPerk>;
  summonerSpellsBySlug?: Dict<LcSummonerSpell>;
  summonerSpells?: readonly LcSummonerSpell[];
}

/**
 * Combos, runes and summoner spells, each loaded at the first `fetch…` and frozen. A failed load answers null
 * until `resetData`, since callers ask with every change of the client's state. The getters never load.
 */
export class LolLcStaticDataServiceV2Impl implements Disposable {
  readonly #bus: BaseEventBus;
  readonly #gql: GqlApiService;
  readonly #clock: RequestClock;
  readonly #announcements = new Set<Disposable>();
  /**
   * The promises stay after they settle. One that gave null is what keeps a failed load from being
   * repeated at the next fetch.
   */
  readonly #combosRequests = new Map<string, Promise<Combos | null>>();
  #perksRequest: Promise<Dict<LcPerk> | null> | undefined;
  #spellsRequest: Promise<Dict<LcSummonerSpell> | null> | undefined;
  #cached: Cached = {};

  constructor(bus: BaseEventBus, gql: GqlApiService, clock: RequestClock) {
    this.#bus = bus;
    this.#gql = gql;
    this.#clock = clock;
  }

  async fetchChampionCombos(slug: string): Promise<Combos | null> {
    // Both places use the slug as given. After a reset, content from a load that was still under
    // way is found in the cache, although its promise is gone from the map.
    const known = this.#cached.combosByChampionSlug?.[slug] ?? this.#combosRequests.get(slug);
    // Either the combos or a promise of them; the async method flattens the two. An empty array is
    // truthy, so a champion without combos counts as known.
    if (known) return known;
    // The handler is attached before the promise is stored, so what later callers get from the map
    // never rejects: it gives the combos or null.
    const request = this.#loadCombos(slug).catch(failed('unable to load champion combos', { slug }));
    // Nothing is awaited between the lookup and this line, so two calls in the same turn can't
    // both start a load.
    this.#combosRequests.set(slug, request);
    return request;
  }

  async fetchPerks(): Promise<Dict<LcPerk> | null> {
    // A failed load leaves the cache empty but its promise in place, so the second operand gives
    // that null again without a new request.
    return (
      this.#cached.perksByRiotId ??
      (this.#perksRequest ??= this.#loadPerks().catch(failed('unable to load perks')))
    );
  }

  async fetchSummonerSpells(): Promise<Dict<LcSummonerSpell> | null> {
    return (
      this.#cached.summonerSpellsBySlug ??
      (this.#spellsRequest ??= this.#loadSpells().catch(failed('unable to load summoner spells')))
    );
  }

  /** By the slug as it was asked for. */
  getCombosDictByChampionSlug(): Dict<Combos> {
    return this.#cached.combosByChampionSlug ?? createDict();
  }

  getPerksDictByRiotId(): Dict<LcPerk> {
    return this.#cached.perksByRiotId ?? createDict();
  }

  getSummonerSpellsBySlug(): Dict<LcSummonerSpell> {
    return this.#cached.summonerSpellsBySlug ?? createDict();
  }

  getSummonerSpells(): readonly LcSummonerSpell[] {
    return this.#cached.summonerSpells ?? [];
  }

  /** A load that is under way still lands: the content is the same in every match. */
  resetData(): void {
    // Replaced and not emptied, so a dictionary that a caller already holds keeps its entries.
    this.#cached = {};
    this.#combosRequests.clear();
    this.#perksRequest = undefined;
    this.#spellsRequest = undefined;
  }

  [Symbol.dispose](): void {
    for (const timer of this.#announcements) timer[Symbol.dispose]();
  }

  async #loadCombos(slug: string): Promise<Combos | null> {
    // Lower-cased for the filter alone: 'Ysolde' asks for 'ysolde', yet is cached and announced as
    // 'Ysolde'.
    const answer = await fetchLiveCompanionChampionCombosWithRetry(this.#clock, await this.#connection(), {
      comboFilter: fieldEquals('championSlug', slug.toLowerCase()),
    });
    if (!answer) return null;
    const combos = answer.combos && published(connectChampionCombos(recordsOf(answer.combos)));
    // The cache is read here, after the request, and not before it. Of two champions that load at
    // once, the second to land therefore adds to the first one's entry instead of overwriting it.
    if (combos)
      this.#cached.combosByChampionSlug = createDict(this.#cached.combosByChampionSlug, { [slug]: combos });
    this.#announce(LolEventBusKeys.LOL_CHAMPION_COMBOS_LOADED, { slug, combos });
    return combos;
  }

  async #loadPerks(): Promise<Dict<LcPerk> | null> {
    const answer = await fetchPerks(await this.#connection());
    // Nothing is cached or announced then: the getter goes on giving an empty dictionary, and
    // fetches give null until resetData.
    if (!answer) return empty('empty perks data');
    const perksByRiotId = published(
      dictByKey(recordsOf(answer.perks).filter(isConnectedCommonPerk), 'riotId'),
    );
    this.#cached.perksByRiotId = perksByRiotId;
    this.#announce(LolEventBusKeys.LOL_PERKS_LOADED, { perksByRiotId });
    return perksByRiotId;
  }

  async #loadSpells(): Promise<Dict<LcSummonerSpell> | null> {
    const answer = await fetchSummonerSpells(await this.#connection());
    if (!answer) return empty('empty summoner spells data');
    const summonerSpells = published(recordsOf(answer.summonerSpells).filter(isSummonerSpell));
    const summonerSpellsBySlug = published(dictByKey(summonerSpells, 'slug'));
    // The list and its dictionary go in together, so no reader sees one without the other. The
    // spread keeps combos and perks that have landed meanwhile.
    this.#cached = { ...this.#cached, summonerSpells, summonerSpellsBySlug };
    this.#announce(LolEventBusKeys.LOL_SUMMONER_SPELLS_LOADED, { summonerSpellsBySlug });
    return summonerSpellsBySlug;
  }

  #connection(): Promise<Connection> {
    return this.#gql.getConnection(GqlConnectionType.LOL_GQL_STATIC_DATA_CONNECTION);
  }

  /** On a later turn, so that whoever waits for the load has its result before the listeners run. */
  #announce<Payload>(type: EventKey<[Payload]>, payload: Payload): void {
    const timer = this.#clock.after(0, () => {
      // Removed once it fires, so that dispose only meets timers that are still pending.
      this.#announcements.delete(timer);
      this.#bus.dispatchEvent(type, payload);
    });
    this.#announcements.add(timer);
  }
}

/**
 * Returns null so that a load can log and give up in one statement.
 */
function empty(message: string): null {
  logger.error(message);
  return null;
}

/**
 * Makes a handler for catch: the message and details are fixed at the call, and nothing is logged
 * unless the promise rejects. The combos pass their slug this way, which a shared message couldn't
 * tell.
 */
function failed(message: string, ...details: object[]) {
  return (error: unknown): null => {
    logger.error(message, error, ...details);
    return null;
  };
}
