/*
 * Keeps the combos of the champions asked for, the perks and the summoner spells, each behind a
 * LastingLoad that the fetch methods wait for and the getters merely read. A load takes the
 * connection, sends its request, filters and indexes the records, queues an event for the bus and
 * returns the result to its LastingLoad. An answer without usable content goes through noneOf
 * instead and raises no event. resetData resets all the loads together, but drops none of them.
 */
import { LastingLoad } from '@corvantile/common/core/data-loaders/lasting-load';
import {
  type GqlApiService,
  GqlConnectionType,
} from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import { noneOf } from '@corvantile/common/services/gql-api-service/partial-answers';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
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
 * Both views come from one load, so the list and the dictionary are of the same answer.
 */
interface Spells {
  list: readonly LcSummonerSpell[];
  bySlug: Dict<LcSummonerSpell>;
}

/** Combos, runes and summoner spells, each loaded at the first `fetch…` of a match, and frozen. The getters never load. */
export class CombosRunesSpells implements Disposable {
  readonly #bus: BaseEventBus;
  readonly #gql: GqlApiService;
  readonly #clock: RequestClock;
  readonly #announcements = new Set<Disposable>();
  /**
   * Keyed by the slug exactly as given: 'Ysolde' and 'ysolde' would be two loads, though both send
   * 'ysolde' in their filter.
   */
  readonly #combos = new Map<string, LastingLoad<Combos>>();
  readonly #perks: LastingLoad<Dict<LcPerk>>;
  readonly #spells: LastingLoad<Spells>;

  constructor(bus: BaseEventBus, gql: GqlApiService, clock: RequestClock) {
    this.#bus = bus;
    this.#gql = gql;
    this.#clock = clock;
    // Must follow the assignment of the clock, which #lasting reads at once. As field initialisers
    // these two would run before the constructor body and pass undefined.
    this.#perks = this.#lasting('perks', () => this.#loadPerks());
    this.#spells = this.#lasting('summoner spells', () => this.#loadSpells());
  }

  async fetchChampionCombos(slug: string): Promise<Combos | null> {
    const load =
      this.#combos.get(slug) ?? this.#lasting(`the combos of ${slug}`, () => this.#loadCombos(slug));
    // Stored before anything is awaited, so a second caller with the same slug finds this load.
    // For a known slug it puts the same object back.
    this.#combos.set(slug, load);
    return load.ensure();
  }

  fetchPerks(): Promise<Dict<LcPerk> | null> {
    return this.#perks.ensure();
  }

  async fetchSummonerSpells(): Promise<Dict<LcSummonerSpell> | null> {
    return (await this.#spells.ensure())?.bySlug ?? null;
  }

  /** By the slug as it was asked for. */
  getCombosDictByChampionSlug(): Dict<Combos> {
    // A champion whose load holds no data gives no pair, so its slug is absent from the
    // dictionary, not present with null.
    const loaded = [...this.#combos].flatMap(([slug, { data }]) => (data ? [[slug, data] as const] : []));
    return createDict(Object.fromEntries(loaded));
  }

  getPerksDictByRiotId(): Dict<LcPerk> {
    return this.#perks.data ?? createDict();
  }

  getSummonerSpellsBySlug(): Dict<LcSummonerSpell> {
    return this.#spells.data?.bySlug ?? createDict();
  }

  getSummonerSpells(): readonly LcSummonerSpell[] {
    return this.#spells.data?.list ?? [];
  }

  /** The next match asks for the content of its day, and has this one until then. */
  resetData(): void {
    // The combos stay in the map, since getCombosDictByChampionSlug reads them from there.
    for (const load of [this.#perks, this.#spells, ...this.#combos.values()]) load.reset();
  }

  [Symbol.dispose](): void {
    this.resetData();
    for (const timer of this.#announcements) timer[Symbol.dispose]();
  }

  #lasting<Data>(subject: string, load: () => Promise<Nullable<Data>>): LastingLoad<Data> {
    return new LastingLoad(this.#clock, async () => {
      // A rejection ends here: it becomes undefined, so the LastingLoad sees a missing result and
      // not an error. It then leaves two log entries, the error itself and the "no …" below.
      const data = await load().catch((error: unknown) => {
        logger.error(`unable to load ${subject}`, error);
        return undefined;
      });
      if (!data) logger.error(`no ${subject}`);
      return data;
    });
  }

  async #loadCombos(slug: string): Promise<Nullable<Combos>> {
    const answer = await fetchLiveCompanionChampionCombosWithRetry(this.#clock, await this.#connection(), {
      comboFilter: fieldEquals('championSlug', slug.toLowerCase()),
    });
    // Only a missing list counts as no answer. An empty one goes on, so a champion without combos
    // is loaded and announced with an empty list.
    if (!answer?.combos) return noneOf(answer);
    const combos = published(connectChampionCombos(recordsOf(answer.combos)));
    this.#announce(LolEventBusKeys.LOL_CHAMPION_COMBOS_LOADED, { slug, combos });
    return combos;
  }

  async #loadPerks(): Promise<Nullable<Dict<LcPerk>>> {
    const answer = await fetchPerks(await this.#connection());
    // Unlike with combos, an empty list is no content here, since there is no match without perks
    // to speak of.
    if (!answer?.perks?.length) return noneOf(answer);
    const perksByRiotId = published(
      dictByKey(recordsOf(answer.perks).filter(isConnectedCommonPerk), 'riotId'),
    );
    this.#announce(LolEventBusKeys.LOL_PERKS_LOADED, { perksByRiotId });
    return perksByRiotId;
  }

  async #loadSpells(): Promise<Nullable<Spells>> {
    const answer = await fetchSummonerSpells(await this.#connection());
    if (!answer?.summonerSpells?.length) return noneOf(answer);
    const list = published(recordsOf(answer.summonerSpells).filter(isSummonerSpell));
    // Built from the list above, so both views hold the same records and can be compared by
    // identity.
    const bySlug = published(dictByKey(list, 'slug'));
    this.#announce(LolEventBusKeys.LOL_SUMMONER_SPELLS_LOADED, { summonerSpellsBySlug: bySlug });
    return { list, bySlug };
  }

  #connection(): Promise<Connection> {
    return this.#gql.getConnection(GqlConnectionType.LOL_GQL_STATIC_DATA_CONNECTION);
  }

  /** On a later turn, so that whoever waits for the load has its result before the listeners run. */
  #announce<Payload>(type: EventKey<[Payload]>, payload: Payload): void {
    const timer = this.#clock.after(0, () => {
      // Removed before the dispatch, so a listener that throws can't leave a spent timer in the
      // set. The set thus holds just what dispose still has to cancel.
      this.#announcements.delete(timer);
      this.#bus.dispatchEvent(type, payload);
    });
    this.#announcements.add(timer);
  }
}
