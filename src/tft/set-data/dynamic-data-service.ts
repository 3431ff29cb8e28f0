import { LastAnswer } from '@corvantile/common/core/data-loaders/last-answer';
import {
  type GqlApiService,
  GqlConnectionType,
} from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import { MatchConnections } from '@corvantile/common/services/gql-api-service/match-connections';
import { isRefused, isWhole } from '@corvantile/common/services/gql-api-service/partial-answers';
import { isDefAndNotEmpty, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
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
  isWhole: boolean;
  areCompositionsRefused: boolean;
}

/**
 * Holds one set's compositions and item statistics as the backend sends them, for the data service alone.
 * An answer that a `clear` or a later full load has overtaken is dropped.
 */
export class TftDynamicDataServiceImpl {
  readonly #gql: MatchConnections;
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
    this.#gql = new MatchConnections(gql, clock);
    this.#clock = clock;
    this.#answers = new LastAnswer(clock);
    this.#compositionGameSet = getStringByGameSet(settings.getCurrentDefaultSet());
  }

  getDynamicData(): TftRawDynamicData {
    return this.#lists;
  }

  /** Never rejects. A failure gives null and keeps the earlier lists; an answer that is not whole gives null too. */
  async fetchData(gameSet: GameSet): Promise<TftRawDynamicData | null> {
    logger.debug('fetching tft overlay dynamic data');
    const isCurrent = this.#loads.next();
    try {
      const set = (this.#compositionGameSet = getStringByGameSet(gameSet));
      if (set) {
        const isSameAccount = this.#accounts.current();
        const last = await this.#answers.ask(set, async () => {
          const answer = await fetchTftOverlayDynamicData(
            this.#clock,
            await this.#connection(),
            fullLoadOf(set),
          );
          const { myCompositions: items, ...rest } = rawDynamicDataOf(answer);
          // Every set has some, so an empty list is a gap.
          if (!isDefAndNotEmpty(rest.metaCompositions)) rest.metaCompositions = null;
          const own = items && { isSameAccount, items };
          return {
            ...rest,
            own,
            isOfSameAccount: isSameAccount,
            isWhole: isWhole(answer),
            areCompositionsRefused: isRefused(answer, ['tft', 'metaCompositions']),
          };
        });
        if (!isCurrent()) return null;
        const { own, isOfSameAccount, isWhole: isAllThere, areCompositionsRefused, ...others } = last;
        const lists = { ...others, myCompositions: own?.isSameAccount() ? own.items : null };
        if (!isDeepEqual(lists, this.#lists)) this.#lists = lists;
        if (!isAllThere) throw new Error('the answer lacks a part');
        // The other lists can be missing for good: a user who is signed out has none of his own.
        if (!lists.metaCompositions && !areCompositionsRefused)
          throw new Error('the answer lacks the compositions');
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

  /** False when a part of it is missing. Rejects when the list does not come, and keeps the earlier one. */
  fetchCommunityCompositions(): Promise<boolean> {
    return this.#reload('communityCompositions', this.#loads.current(), async (set) => {
      const variables = { ...firstPageOf(set), sort: [TftPublicCompositionsSort.UPDATED_AT_DESC] };
      const answer = await fetchTftOverlayCommunityCompositionsData(
        this.#clock,
        await this.#connection(),
        variables,
      );
      return { items: answer.tft?.publicCompositions?.items, isWhole: isWhole(answer) };
    });
  }

  /** False when a part of it is missing. Rejects when the list does not come, and keeps the earlier one. */
  fetchMyCompositions(): Promise<boolean> {
    const [isSameLoad, isSameAccount] = [this.#loads.current(), this.#accounts.current()];
    const isCurrent = () => isSameLoad() && isSameAccount();
    return this.#reload('myCompositions', isCurrent, async (set) => {
      const variables = { ...firstPageOf(set), sort: [TftMyCompositionsSort.UPDATED_AT_DESC] };
      const answer = await fetchTftOverlayMyCompositionsData(
        this.#clock,
        await this.#connection(),
        variables,
      );
      return { items: answer.tft?.myCompositions?.items, isWhole: isWhole(answer) };
    });
  }

  /** The user has signed out, or another one in. */
  forgetOwnCompositions(): void {
    this.#accounts.next();
    this.#gql.endMatch();
    this.#lists = { ...this.#lists, myCompositions: null };
  }

  clear(): void {
    this.#loads.next();
    this.#gql.endMatch();
    this.#compositionGameSet = null;
    this.#lists = NO_LISTS;
    logger.debug('tft overlay dynamic data service reset');
  }

  async #reload<List extends keyof TftRawDynamicData>(
    list: List,
    isCurrent: () => boolean,
    ask: (set: string) => Promise<{ items: Nullable<TftRawDynamicData[List]>; isWhole: boolean }>,
  ): Promise<boolean> {
    this.#gql.forgetLateAnswers();
    const answer = this.#compositionGameSet ? await ask(this.#compositionGameSet) : null;
    if (!isCurrent()) return true;
    if (!answer?.items) throw new Error('the answer lacks the list');
    this.#lists = { ...this.#lists, [list]: answer.items };
    return answer.isWhole;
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
