/*
 * Asks the backend how the compositions fare at the player's rank in the current set, and keeps
 * the formatted answers in a map under a hash of rank and sets. Changes of the set, the static
 * data or the pre-game data, and a call of start, all end in #onDataChanged, which works out the
 * hash and asks when the answer is neither held nor on its way. #ask decides whether a failed
 * #fetch is repeated. A stored list is announced on the bus, and listeners can then read it
 * through getMetricsData.
 */
import { isRefused } from '@corvantile/common/services/gql-api-service/partial-answers';
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { dictByKey } from '@corvantile/corv-shared/common/utils/list';
import { published } from '@corvantile/framework/bridge/published';
import { dispose } from '@corvantile/framework/disposable';
import { SubscriptionScope } from '@corvantile/framework/subscription-scope';
import { TryAgain } from '@corvantile/framework/time/try-again';
import { TftTier } from '@corvantile/game-tft/api/dynamic/enums.generated';
import type { TftCompositionStatsFragment } from '@corvantile/game-tft/api/dynamic/operations.generated';
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type { TftSummonerMetricsBridge } from '@corvantile/game-tft/match-help/bridges';
import type { TftCurrentSummonerSpecificData } from '@corvantile/game-tft/match-help/records';
import {
  formatCompositionStats,
  sortCompositionsStats,
} from '@corvantile/game-tft/rules/compositions/composition-stats';
import { genSetsFilter, type TftSetsFilter } from '@corvantile/game-tft/rules/patches';
import { findersOf, type TftStaticData } from '@corvantile/game-tft/set-data/static-data';
import { REVIVAL_GAME_SET } from '@corvantile/game-tft/types/game-set';
import { fetchTftOverlayCurrentSummonerSpecificData } from '../api/requests';
import { getLogger, TftLoggingCategory } from '../logging';
import type { TftPreGameDataServiceImpl } from './pre-game-data-service';
import { askBackend, type MatchHelpSources } from './sources';

const logger = getLogger(TftLoggingCategory.TftCurrentSummonerSpecificDataService);

const DEFAULT_RANK_FOR_AUGMENTS_METRICS = TftTier.GOLD;
const REPLACEMENT_RANK_FOR_IRON = TftTier.BRONZE;

function handleUserRankForMetrics(tier: Nullable<string>): TftTier {
  // Iron has to be caught first, because as a member of the enum it would pass the validation as
  // itself. A missing or unknown tier fails the validation and counts as gold.
  if (tier === TftTier.IRON) return REPLACEMENT_RANK_FOR_IRON;
  return validateStrEnumValue(TftTier, tier) ?? DEFAULT_RANK_FOR_AUGMENTS_METRICS;
}

function formatMetrics(
  entries: Nullable<TftCompositionStatsFragment[]>,
  content: TftStaticData,
): TftCurrentSummonerSpecificData {
  // The connected champions and synergies stand after the spread, so they win over entries of the
  // same name from findersOf.
  const sources = {
    ...findersOf(content),
    champions: content.connectedChampions,
    synergies: content.connectedSynergies,
  };
  // An entry without details is dropped later as null. One that has details but no data in them is
  // still formatted, with both levels undefined.
  const stats = entries?.map((data) => {
    if (!data.details) return null;
    const { variationLvl8: level8, variationLvl9: level9 } = data.details.data ?? {};
    return formatCompositionStats({ ...sources, data, level8, level9 });
  });
  // The length is taken before the nulls are filtered out: two entries without details reach the
  // sort as an empty array, while a missing or empty list gives null.
  const compositionsStats = stats?.length ? sortCompositionsStats(stats.filter(isDef)) : null;
  return published({ compositionsStats, compositionsStatsDict: dictByKey(compositionsStats, 'slug') });
}

/** How the compositions fare at the player's rank, which counts as gold until their profile has come. */
export class TftCurrentSummonerSpecificDataServiceImpl implements TftSummonerMetricsBridge, Disposable {
  readonly #sources: MatchHelpSources;
  readonly #preGame: Pick<TftPreGameDataServiceImpl, 'currentSummonerData'>;
  readonly #subscriptions: SubscriptionScope;
  /** Null where the backend has refused them. */
  readonly #metrics = new Map<string, TftCurrentSummonerSpecificData | null>();
  readonly #tryAgain: TryAgain;
  /**
   * Key of the rank and sets that count now. The map may have no entry for it yet.
   */
  #currentDataHash: string | null = null;
  /** What is being asked for, or will be again after a pause. */
  #askedHash: string | null = null;

  /**
   * Listening begins here, so a change can lead to a request before start is called.
   */
  constructor(sources: MatchHelpSources, preGame: Pick<TftPreGameDataServiceImpl, 'currentSummonerData'>) {
    this.#sources = sources;
    this.#preGame = preGame;
    this.#tryAgain = new TryAgain(sources.clock);
    this.#subscriptions = new SubscriptionScope(sources.bus);
    this.#subscriptions.listen(Event.TFT_PRE_GAME_DATA_CHANGED, () => this.#onDataChanged());
    this.#subscriptions.listen(Event.TFT_GAME_SET_CHANGED, () => this.#onDataChanged());
    this.#subscriptions.listen(Event.TFT_STATIC_DATA_CHANGED, () => {
      // A new set is announced before its champions have come, so what is held may be made of the last set's.
      this.#metrics.clear();
      // The map must be empty by now. With the old entry still in it, #onDataChanged would take
      // the question as answered and return.
      this.#onDataChanged();
    });
  }

  start(): void {
    this.#onDataChanged();
  }

  /** Forgets all metrics, but goes on following the set and the player. */
  stop(): void {
    // With no asked hash left, a request under way that fails finds no match in #ask and plans no
    // repeat.
    this.#currentDataHash = this.#askedHash = null;
    this.#tryAgain.reset();
    this.#metrics.clear();
  }

  /**
   * Null means that no hash is known or that the backend refused; undefined means that the answer
   * for the current hash has not been stored yet.
   */
  getMetricsData(): Nullable<TftCurrentSummonerSpecificData> {
    return this.#currentDataHash === null ? null : this.#metrics.get(this.#currentDataHash);
  }

  getFiltersHash(): string | null {
    return this.#currentDataHash;
  }

  [Symbol.dispose](): void {
    this.#subscriptions.clear();
    dispose(this.#tryAgain);
  }

  #onDataChanged(): void {
    const { data, staticData, clock } = this.#sources;
    const [patches, gameSet] = [staticData.currentGamePatches, data.getGameSet()];
    logger.info('onDataChanged currentGamePatches', patches);
    const setsFilter = gameSet && genSetsFilter(patches, gameSet, clock.now());
    // Without a game set or a filter the earlier hash and its metrics stay as they are.
    if (!setsFilter) return;
    if (gameSet === REVIVAL_GAME_SET) return this.stop();
    logger.info('onDataChanged setsFilter', setsFilter);
    const tier = handleUserRankForMetrics(this.#preGame.currentSummonerData?.rank?.tier);
    // A tier 'GOLD' with sets '16' and '15' would give 'GOLD-16-15'.
    const hash = `${tier}-${setsFilter.current}-${setsFilter.previous}`;
    // Set before the early return, so that going back to a rank held earlier shows its entry at
    // once. A refusal stored as null also counts as held and is not asked again until the map is
    // cleared.
    this.#currentDataHash = hash;
    if (this.#metrics.has(hash) || this.#askedHash === hash) return;
    this.#askedHash = hash;
    this.#tryAgain.reset();
    // The promise can go unawaited because #fetch turns its errors into false.
    void this.#ask(hash, () => this.#fetch(hash, tier, setsFilter));
  }

  /** Repeats it while the overlay is open, until another question takes its place. */
  async #ask(hash: string, fetch: () => Promise<boolean>): Promise<void> {
    const isAnswered = await fetch();
    // During the wait another question may have taken over, and #askedHash and the pause then
    // belong to that one.
    if (this.#askedHash !== hash) return;
    if (isAnswered || !this.#sources.data.isActive()) this.#askedHash = null;
    else this.#tryAgain.later(() => this.#ask(hash, fetch));
  }

  /** False when it fails. */
  async #fetch(hash: string, tier: TftTier, setsFilter: TftSetsFilter): Promise<boolean> {
    try {
      const variables = { compositionsRanks: [tier], currentSet: setsFilter.current };
      const answer = await askBackend(this.#sources, fetchTftOverlayCurrentSummonerSpecificData, variables);
      const list = answer.tft?.metrics?.compositions?.list;
      logger.debug('tft overlay current summoner specific data fetched', {
        compositions: list?.data?.length,
      });
      // A refusal counts as an answer, so it ends the repeats. Any other answer without a list is
      // thrown below and becomes a failure to repeat.
      if (!list && isRefused(answer)) {
        this.#metrics.set(hash, null);
        return true;
      }
      if (!list) throw new Error('the answer has no list of compositions');
      // Read after the wait, so the list is formatted with the content of this moment. When that
      // is still incomplete, true ends the repeats with nothing stored, which leaves the next
      // static data event free to ask.
      const content = this.#sources.staticData.getStaticData();
      // From the second match on, the answer usually comes before the set's content, whose arrival asks again.
      if (!content.connectedChampions?.length || !content.connectedSynergies?.length) return true;
      // Stored under the hash that was asked for, even if the current one has moved on, and before
      // the event, because listeners read the map.
      this.#metrics.set(hash, formatMetrics(list.data, content));
      this.#sources.bus.dispatchEvent(Event.TFT_CURRENT_SUMMONER_SPECIFIC_DATA_CHANGED);
      return true;
    } catch (error) {
      logger.error("can't fetch current summoner specific data, error - ", {
        e: getErrorMessage(error),
        variables: { tier, setsFilter },
      });
      return false;
    }
  }
}
