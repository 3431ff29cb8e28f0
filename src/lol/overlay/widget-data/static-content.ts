/*
 * Gives the overlay its static content in two ways: as dictionaries that are at hand now, and
 * through loaders that query the static data connection. Both the answer to a request and the
 * change event are built by `#assemble`, which yields nothing until the champions are known. Only
 * the answer carries the loaders; the event carries plain data.
 */
import {
  type GqlApiService,
  GqlConnectionType,
} from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import { published } from '@corvantile/framework/bridge/published';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { OverlayBridgeEventType } from '@corvantile/game-lol/overlay/events';
import type { StaticContentBridge } from '@corvantile/game-lol/overlay/overlay-bridge';
import type {
  StaticContentAnswer,
  StaticMatchData,
  StaticMatchDataWithLoaders,
} from '@corvantile/game-lol/overlay/widget-data';
import type { Connection } from '../../api/request-kinds';
import * as requests from '../../api/static-requests';
import type { CombosRunesSpells } from '../../live-companion/static-data/combos-runes-spells';
import type { LolStaticDataServiceImpl } from '../../live-companion/static-data/static-data-service';

export interface StaticContentSources {
  gql: Pick<GqlApiService, 'getConnection'>;
  staticData: Pick<LolStaticDataServiceImpl, 'getStaticData'>;
  staticCache: Pick<
    CombosRunesSpells,
    'getPerksDictByRiotId' | 'getSummonerSpellsBySlug' | 'getCombosDictByChampionSlug'
  >;
}

/** The champions, abilities, items, runes and spells that the overlay's texts and tooltips name. */
export class OverlayStaticContent implements StaticContentBridge {
  readonly #bus: BaseEventBus;
  readonly #sources: StaticContentSources;

  constructor(bus: BaseEventBus, sources: StaticContentSources) {
    this.#bus = bus;
    this.#sources = sources;
  }

  /**
   * These are arrow functions in fields, not methods, because `getStaticMatchData` takes them off
   * the instance and hands them out. A method would lose its `this` there, and `#fetch` could not
   * be reached.
   */
  readonly fetchGameItems = () => this.#fetch(requests.fetchGameItems);
  readonly fetchPerks = () => this.#fetch(requests.fetchPerks);
  readonly fetchChampionAbilityBySlug = (slug: string) =>
    this.#fetch((connection) => requests.fetchChampionAbilityBySlug(connection, slug));
  readonly fetchSummonerSpellByRiotId = (riotId: string | number) =>
    this.#fetch((connection) => requests.fetchSummonerSpellByRiotId(connection, riotId));

  /**
   * Null until the champions are known. The loaders go inside `richTextStaticData`, beside the
   * dictionaries, and `fetchPerks` is handed out there as `fetchChampionPerks`.
   */
  getStaticMatchData(): StaticMatchDataWithLoaders | null {
    const data = this.#assemble();
    if (!data) return null;
    const { fetchChampionAbilityBySlug, fetchGameItems, fetchPerks, fetchSummonerSpellByRiotId } = this;
    const loaders = {
      fetchChampionAbilityBySlug,
      fetchGameItems,
      fetchChampionPerks: fetchPerks,
      fetchSummonerSpellByRiotId,
    };
    return { ...data, richTextStaticData: { ...data.richTextStaticData, ...loaders } };
  }

  dispatchStaticDataChange(): void {
    // While the champions are missing no event is sent, so listeners hear nothing rather than an
    // empty record.
    const data = this.#assemble();
    if (data) this.#bus.dispatchEvent(OverlayBridgeEventType.STATIC_DATA_CHANGED_ELECTRON, data);
  }

  /** Sent again for each champion's combos, so the large dictionaries are published one by one. */
  #assemble(): StaticMatchData | null {
    const { staticData, staticCache } = this.#sources;
    const {
      connectedChampionsBySlugDict: champions,
      championAbilityBySlug,
      gameItemsByRiotId,
    } = staticData.getStaticData();
    // Only the champions are required. Abilities and items that have not come yet are replaced by
    // empty dictionaries, so a reader can look up a key without a check for the dictionary itself.
    if (!champions) return null;
    return {
      richTextStaticData: {
        championBySlug: published(champions),
        championAbilityBySlug: published(championAbilityBySlug ?? {}),
        gameItemsByRiotId: published(gameItemsByRiotId ?? {}),
        perksByRiotId: staticCache.getPerksDictByRiotId(),
        summonerSpellsBySlug: staticCache.getSummonerSpellsBySlug(),
      },
      championsCombosDict: staticCache.getCombosDictByChampionSlug(),
      championsDictBySlug: champions,
    };
  }

  /**
   * Answers a pair whose second place is null here. A request that finds nothing gives `[null,
   * null]`, while a failed connection or request rejects the promise, so a caller has to handle
   * both.
   */
  async #fetch<Query>(
    request: (connection: Connection) => Promise<Query | null>,
  ): StaticContentAnswer<Query> {
    const connection = await this.#sources.gql.getConnection(
      GqlConnectionType.LOL_GQL_STATIC_DATA_CONNECTION,
    );
    return [await request(connection), null];
  }
}
