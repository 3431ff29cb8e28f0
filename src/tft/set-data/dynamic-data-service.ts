import { LastAnswer } from '@corvantile/common/core/data-loaders/last-answer';
import {
  type GqlApiService,
  GqlConnectionType,
} from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import { isDefAndNotEmpty } from '@corvantile/corv-shared/common/types/lang';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { Generation } from '@corvantile/framework/async/generation';
import {
  TftMetaCompositionsSort,
  TftMyCompositionsSort,
  TftPublicCompositionsSort,
  TftRegion,
  TftTier,
} from '@corvantile/game-tft/api/dynamic/enums.generated';
import type { TftOverlayDynamicDataQueryVariables } from '@corvantile/game-tft/api/dynamic/operations.generated';
import { getStringByGameSet } from '@corvantile/game-tft/rules/game-sets';
import { rawDynamicDataOf, type TftRawDynamicData } from '@corvantile/game-tft/set-data/dynamic-data';
import type { GameSet } from '@corvantile/game-tft/types/game-set';
import {
  fetchTftOverlayCommunityCompositionsData,
  fetchTftOverlayDynamicData,
  fetchTftOverlayMyCompositionsData,
  type RequestClock,
} from '../api/requests';
import { getLogger, TftLoggingCategory } from '../logging';
import type { SetDataSettings } from './data-service.types';

const logger = getLogger(TftLoggingCategory.TftDynamicDataService);

const GAME_OVERLAY_META_TEAM_COMPS_NUMBER = 200;
const GAME_OVERLAY_TEAM_COMPS_NUMBER = 30;
const NO_LISTS = rawDynamicDataOf({});

/** The rest of an answer is the same for every account, and outlasts a sign-out. */
interface OwnList {
  isSameAccount: () => boolean;
  items: TftRawDynamicData['myCompositions'];
}

interface Answer extends Omit<TftRawDynamicData, 'myCompositions'> {
  /** Taken from the answer before where this one has none. */
  own: OwnList | null;
  isOfSameAccount: () => boolean;
}

/**
 * Holds one set's compositions and item statistics as the backend sends them, for the data service alone.
 * An answer that a `clear` or a later full load has overtaken is dropped.
 */
export class TftDynamicDataServiceImpl {
  readonly #gql: GqlApiService;
  readonly #clock: RequestClock;
  readonly #loads = new Generation();
  readonly #accounts = new Generation();
  readonly #answers: LastAnswer<Answer>;
  #compositionGameSet: string | null;
  #lists = NO_LISTS;

  constructor(
    gql: GqlApiService,
    settings: Pick<SetDataSettings, 'getCurrentDefaultSet'>,
    clock: RequestClock,
  ) {
    this.#gql = gql;
    this.#clock = clock;
    this.#answers = new LastAnswer(clock);
    this.#compositionGameSet = getStringByGameSet(settings.getCurrentDefaultSet());
  }

  getDynamicData(): TftRawDynamicData {
    return this.#lists;
  }

  /** Never rejects. A failure gives null and keeps the earlier lists; an answer without compositions gives null too. */
  async fetchData(gameSet: GameSet): Promise<TftRawDynamicData | null> {
    logger.debug('fetching tft overlay dynamic data');
    const isCurrent = this.#loads.next();
    try {
      const set = (this.#compositionGameSet = getStringByGameSet(gameSet));
      if (set) {
        const isSameAccount = this.#accounts.current();
        const { own, isOfSameAccount, ...lists } = await this.#answers.ask(set, async () => {
          const { myCompositions: items, ...rest } = rawDynamicDataOf(
            await fetchTftOverlayDynamicData(this.#clock, await this.#connection(), fullLoadOf(set)),
          );
          // Every set has some, so an empty list is a gap.
          if (!isDefAndNotEmpty(rest.metaCompositions)) rest.metaCompositions = null;
          return { ...rest, own: items && { isSameAccount, items }, isOfSameAccount: isSameAccount };
        });
        if (!isCurrent()) return null;
        this.#lists = { ...lists, myCompositions: own?.isSameAccount() ? own.items : null };
        // The other lists can be missing for good: a user who is signed out has none of his own.
        if (!lists.metaCompositions) throw new Error('the answer lacks the compositions');
        // The last match's, in place of one that is late, knows nothing of who has signed in since.
        if (isSameAccount() && !isOfSameAccount()) throw new Error('the answer is from before the sign-in');
      }
      logger.info('tft overlay dynamic data fetched', {
        isMetaCompsExist: isDefAndNotEmpty(this.#lists.metaCompositions),
        isCommunityCompsExist: isDefAndNotEmpty(this.#lists.communityCompositions),
        isMyCompsExist: isDefAndNotEmpty(this.#lists.myCompositions),
        isRecommendedChampionsPerItemExist: isDefAndNotEmpty(this.#lists.recommendedChampionsPerItem),
      });
      return this.#lists;
    } catch (error) {
      logger.error("can't fetch tft overlay dynamic data", { error: getErrorMessage(error), gameSet });
      return null;
    }
  }

  /** Rejects when the list does not come, and keeps the earlier one. */
  fetchCommunityCompositions(): Promise<void> {
    return this.#reload('communityCompositions', this.#loads.current(), async (set) => {
      const variables = { ...firstPageOf(set), sort: [TftPublicCompositionsSort.UPDATED_AT_DESC] };
      const { tft } = await fetchTftOverlayCommunityCompositionsData(
        this.#clock,
        await this.#connection(),
        variables,
      );
      return tft?.publicCompositions?.items ?? null;
    });
  }

  /** Rejects when the list does not come, and keeps the earlier one. */
  fetchMyCompositions(): Promise<void> {
    const [isSameLoad, isSameAccount] = [this.#loads.current(), this.#accounts.current()];
    const isCurrent = () => isSameLoad() && isSameAccount();
    return this.#reload('myCompositions', isCurrent, async (set) => {
      const variables = { ...firstPageOf(set), sort: [TftMyCompositionsSort.UPDATED_AT_DESC] };
      const { tft } = await fetchTftOverlayMyCompositionsData(
        this.#clock,
        await this.#connection(),
        variables,
      );
      return tft?.myCompositions?.items ?? null;
    });
  }

  /** The user has signed out, or another one in. */
  forgetOwnCompositions(): void {
    this.#accounts.next();
    this.#lists = { ...this.#lists, myCompositions: null };
  }

  clear(): void {
    this.#loads.next();
    this.#compositionGameSet = null;
    this.#lists = NO_LISTS;
    logger.debug('tft overlay dynamic data service reset');
  }

  async #reload<List extends keyof TftRawDynamicData>(
    list: List,
    isCurrent: () => boolean,
    ask: (set: string) => Promise<TftRawDynamicData[List]>,
  ): Promise<void> {
    const items = this.#compositionGameSet ? await ask(this.#compositionGameSet) : null;
    if (!isCurrent()) return;
    if (!items) throw new Error('the answer lacks the list');
    this.#lists = { ...this.#lists, [list]: items };
  }

  #connection() {
    return this.#gql.getConnection(GqlConnectionType.TFT_GQL_DYNAMIC_DATA_CONNECTION);
  }
}

/** Asks for the compositions that their authors have exported to the overlay. */
function firstPageOf(set: string) {
  return { filter: { set: [set], isExported: true }, size: GAME_OVERLAY_TEAM_COMPS_NUMBER, cursor: null };
}

function fullLoadOf(set: string): TftOverlayDynamicDataQueryVariables {
  const { filter, size, cursor } = firstPageOf(set);
  return {
    metaCompsFilter: { set: [set] },
    metaCompsSort: [TftMetaCompositionsSort.TIER_DESC, TftMetaCompositionsSort.UPDATED_AT_DESC],
    metaCompsSize: GAME_OVERLAY_META_TEAM_COMPS_NUMBER,
    metaCompsCursor: cursor,
    communityCompsFilter: filter,
    communityCompsSort: [TftPublicCompositionsSort.UPDATED_AT_DESC],
    communityCompsSize: size,
    communityCompsCursor: cursor,
    myCompsFilter: filter,
    myCompsSort: [TftMyCompositionsSort.UPDATED_AT_DESC],
    myCompsSize: size,
    myCompsCursor: cursor,
    topChampionsPerItemFilter: { set },
    metricsItemsFilter: {
      set,
      tiers: [TftTier.DIAMOND, TftTier.MASTER, TftTier.GRANDMASTER, TftTier.CHALLENGER],
      region: TftRegion.ALL,
    },
  };
}
