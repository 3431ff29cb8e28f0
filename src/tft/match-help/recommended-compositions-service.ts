/*
 * Fetches compositions that fit the player's champions and augments, joins them with the set's
 * static content and caches them by the filter's hash. Each fetch reads the live data afresh and
 * makes its filter the current one, then either announces what the cache holds or sends a request.
 * What readers get is always looked up through the current hash, so an answer to an older question
 * may be cached but is not shown. Data and loading state are announced by separate events.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { published } from '@corvantile/framework/bridge/published';
import type { TftCompositionItemBasicFragment } from '@corvantile/game-tft/api/dynamic/operations.generated';
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type { TftLiveDataAccess } from '@corvantile/game-tft/live-data/records';
import type { TftRecommendationsBridge } from '@corvantile/game-tft/match-help/bridges';
import type { TftRecommendedCompositionsData } from '@corvantile/game-tft/match-help/records';
import type { TeamComposition } from '@corvantile/game-tft/rules/compositions/team-composition';
import { compositionEnricher } from '@corvantile/game-tft/set-data/dynamic-data';
import type { TftStaticData } from '@corvantile/game-tft/set-data/static-data';
import type { GameSet } from '@corvantile/game-tft/types/game-set';
import { fetchTftOverlayRecommendedCompositions } from '../api/requests';
import { getLogger, TftLoggingCategory } from '../logging';
import { type RecommendationFilter, recommendationFilterOf } from './recommendation-filter';
import { askBackend, type MatchHelpSources } from './sources';

const logger = getLogger(TftLoggingCategory.TftRecommendedCompositionsService);

const NOT_ENOUGH_DATA = 'Can`t fetch recommended items - not enough data';

type LiveData = Pick<
  TftLiveDataAccess,
  'getUniqueLiveGameChampions' | 'getPickedAugments' | 'getCurrentRound'
>;
type Owned = Pick<TftRecommendedCompositionsData, 'champions' | 'augments'>;

/** Such a composition works only with that one augment, which the player may never be offered. */
function isBuiltAroundAugment({ hextechAugments }: TeamComposition): boolean {
  return Boolean(hextechAugments?.some((tier) => tier.items.some((augment) => augment.isBuildAround)));
}

/**
 * Enriches before it filters, since the augments that decide are read from the enriched
 * composition. A missing list stays undefined.
 */
function enrichAll(
  compositions: Nullable<TftCompositionItemBasicFragment[]>,
  content: TftStaticData,
): TeamComposition[] | undefined {
  return compositions
    ?.map(compositionEnricher(content))
    .filter((composition) => !isBuiltAroundAugment(composition));
}

/** Compositions that suit the champions and augments that the player has. Each answer is kept for the match. */
export class TftRecommendedCompositionsServiceImpl implements TftRecommendationsBridge {
  readonly #sources: MatchHelpSources;
  readonly #live: LiveData;
  readonly #answers = new Map<string, TftRecommendedCompositionsData>();
  /** The filters that are being asked for. A request that is no longer in here has been overtaken by a reset. */
  readonly #running = new Set<RecommendationFilter>();
  /**
   * Marks the question that the player's present pieces pose, even if it has no answer yet or is
   * too small to be sent.
   */
  #currentFilterHash: string | null = null;
  /** The set's content that the answers are joined with. */
  #content: TftStaticData | undefined;

  constructor(sources: MatchHelpSources, live: LiveData) {
    this.#sources = sources;
    this.#live = live;
  }

  getRecommendedCompositions(): Nullable<TftRecommendedCompositionsData> {
    // Null before there is a filter, undefined while the current one has no stored answer.
    return this.#currentFilterHash === null ? null : this.#answers.get(this.#currentFilterHash);
  }

  getIsLoading(): boolean {
    return this.#running.size > 0;
  }

  async fetchData(gameSet: Nullable<GameSet>): Promise<void> {
    const owned = {
      champions: this.#live.getUniqueLiveGameChampions(),
      augments: this.#live.getPickedAugments(),
    };
    const filter = this.#filterFor(owned, gameSet);
    // The former hash stays current, so the last recommendations remain readable when the player's
    // pieces or the version give no filter.
    if (!filter) return;
    this.#currentFilterHash = filter.hash;
    // Must run before the cache is consulted, or an answer joined with a former set's content
    // could pass for a valid one.
    this.#followContent();
    if (filter.hasEnoughData && !this.#answers.has(filter.hash)) return this.#request(filter, owned);
    const reason = filter.hasEnoughData
      ? 'Recommended compositions have been fetched already with that filter'
      : NOT_ENOUGH_DATA;
    logger.debug(reason, { filter: filter.hash });
    // Needed without a request too, because the current hash may just have changed. With a single
    // champion the event carries undefined, which replaces the former list.
    this.#announceData();
  }

  reset(): void {
    this.#answers.clear();
    // Running requests cannot be stopped, but each looks for its filter in this set after its
    // answer and gives up when it is gone.
    this.#running.clear();
    this.#currentFilterHash = null;
  }

  #filterFor(owned: Owned, gameSet: Nullable<GameSet>): RecommendationFilter | null {
    const { champions, augments } = owned;
    const [round, gameVersion] = [this.#live.getCurrentRound(), this.#sources.data.getGameVersion()];
    const [liveGameChampions, livePickedAugments] = [champions, augments].map((list) =>
      list?.map(({ slug }) => slug),
    );
    logger.debug('liveGameChampions', liveGameChampions);
    logger.debug('livePickedAugments', livePickedAugments);
    logger.debug('currentRound', round);
    const patches = this.#sources.staticData.currentGamePatches;
    const filter = recommendationFilterOf({ champions, augments, round, gameSet, gameVersion, patches });
    if (!filter)
      logger.info(NOT_ENOUGH_DATA, { liveGameChampions, livePickedAugments, gameSet, gameVersion });
    return filter;
  }

  async #request(filter: RecommendationFilter, owned: Owned): Promise<void> {
    // The set compares filters by identity, so two requests with the same hash are tracked
    // separately and one cannot end the loading state of the other.
    this.#running.add(filter);
    this.#announceLoading();
    try {
      const { tft } = await askBackend(
        this.#sources,
        fetchTftOverlayRecommendedCompositions,
        filter.variables,
      );
      const byChampions = tft?.recommendedCompositionsByChampions?.items;
      const byAugments = tft?.recommendedCompositionsByAugments?.items;
      if (!this.#running.has(filter)) return;
      // Checked again because the content may have changed during the request. Older answers are
      // cleared before the new one is stored with the content it was joined with.
      const content = this.#followContent();
      // Joined with nothing, they would be compositions without champions.
      if (!content.connectedChampions?.length) return;
      // Looks at the lists as they came. If both are empty nothing is stored, and the next fetch
      // with this filter asks again; if only the enriching empties them, the empty result is kept.
      if (byChampions?.length || byAugments?.length) {
        const lists = {
          compositionsByChampions: enrichAll(byChampions, content),
          compositionsByAugments: enrichAll(byAugments, content),
        };
        // The pieces are those read when the question was asked, so they match the compositions
        // even if the player has since got more.
        this.#answers.set(filter.hash, published({ ...lists, ...owned }));
      }
      // Also where there are none: those on the screen suit what the player had before.
      if (filter.hash === this.#currentFilterHash) this.#announceData();
    } finally {
      // Runs for the early returns and for errors as well. There is no catch, so a failed request
      // rejects the fetchData call after the loading state has been put right.
      this.#running.delete(filter);
      this.#announceLoading();
    }
  }

  /** A new set is announced before its champions have come, so an answer lasts only as long as its content. */
  #followContent(): TftStaticData {
    // Compared by identity: another content object empties the cache, whatever it holds.
    const content = this.#sources.staticData.getStaticData();
    if (content !== this.#content) this.#answers.clear();
    return (this.#content = content);
  }

  #announceData(): void {
    this.#sources.bus.dispatchEvent(
      Event.TFT_RECOMMENDED_COMPOSITIONS_DATA_CHANGED,
      this.getRecommendedCompositions(),
    );
  }

  #announceLoading(): void {
    this.#sources.bus.dispatchEvent(Event.TFT_RECOMMENDED_COMPOSITIONS_LOADING_CHANGED, this.getIsLoading());
  }
}
