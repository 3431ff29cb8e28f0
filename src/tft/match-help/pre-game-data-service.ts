/*
 * Follows the client's state to learn the match's queue, and fetches the profiles of the given
 * players for the overlay. A fetch takes a new generation, waits for the set data, sends one
 * request for all players and spreads the answer over the competitors and the player's own
 * profile. Each step after a wait checks that its generation is still the current one, so late
 * answers change nothing. Failed or partial answers go to the retry timer, which repeats the
 * request within the same generation. Results reach listeners through events on the bus.
 */
import { MatchConnections } from '@corvantile/common/services/gql-api-service/match-connections';
import { isRefused, isWhole } from '@corvantile/common/services/gql-api-service/partial-answers';
import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import { ERROR } from '@corvantile/corv-shared/common/types/error';
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { formatUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { Generation } from '@corvantile/framework/async/generation';
import { dispose } from '@corvantile/framework/disposable';
import { TryAgain } from '@corvantile/framework/time/try-again';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import { TftQueue } from '@corvantile/game-tft/api/dynamic/enums.generated';
import type {
  TftOverlayPregameDataQuery,
  TftOverlayPregameDataQueryVariables,
  TftPreGameProfileFragment,
} from '@corvantile/game-tft/api/dynamic/operations.generated';
import { TftClientEventKeys } from '@corvantile/game-tft/client/events';
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type { TftPreGameDataBridge } from '@corvantile/game-tft/match-help/bridges';
import type { TftPreGameData, TftSummonerRef } from '@corvantile/game-tft/match-help/records';
import { fetchTftOverlayPreGameData } from '../api/requests';
import { hasMatchBegun } from '../client/session-views';
import { getLogger, TftLoggingCategory } from '../logging';
import { formatPatchesFilter, formatProfileFilter, mapGameTftQueueToBackendQueue } from './profile-filters';
import { askBackend, type MatchHelpSources } from './sources';

const logger = getLogger(TftLoggingCategory.TftPreGameDataService);

/** The match's queue, and for a signed-in user the profiles of its eight players. */
export class TftPreGameDataServiceImpl implements TftPreGameDataBridge, Disposable {
  readonly #sources: MatchHelpSources & { gql: MatchConnections };
  readonly #session: Disposable;
  readonly #generation = new Generation();
  readonly #tryAgain: TryAgain;
  #competitorsData: TftPreGameProfileFragment[] | null = null;
  #currentSummoner: TftSummonerRef | null = null;
  /** The player's own profile. */
  currentSummonerData: TftPreGameProfileFragment | null = null;
  /** Stays until the next match, so that match histories can still be asked for after this one. */
  currentQueue: GameQueueType | null = null;
  isLoading = false;

  constructor(sources: MatchHelpSources) {
    // A copy of the sources in which gql is replaced by this service's own connections, so that
    // reset can end them for the match. Since askBackend takes its connection from the sources it
    // is given, requests here go through the replacement, while the caller's object keeps its own
    // gql.
    this.#sources = { ...sources, gql: new MatchConnections(sources.gql, sources.clock) };
    this.#session = sources.bus.addEventListener(TftClientEventKeys.TFT_CLIENT_STATE_CHANGED, (state) =>
      this.#followQueue(state),
    );
    this.#tryAgain = new TryAgain(sources.clock);
  }

  getPreGameData(): TftPreGameData {
    return {
      competitors: this.#competitorsData,
      currentSummoner: this.#currentSummoner,
      currentQueue: this.currentQueue,
    };
  }

  setCurrentSummoner(summoner: TftSummonerRef | null): void {
    // Only the reference is stored. The own profile is picked out when an answer is taken, so the
    // summoner has to be set before the answer arrives.
    this.#currentSummoner = summoner;
    this.#sources.bus.dispatchEvent(Event.TFT_PRE_GAME_DATA_CHANGED, this.#competitorsData);
  }

  /**
   * Never rejects, and asks again after a failure while the overlay is open, but only three times for what a mere part
   * of the players lacks. An answer that a reset or a later call has overtaken is dropped.
   */
  async fetchData(summoners: readonly TftSummonerRef[]): Promise<void> {
    logger.info('fetching tft overlay pre game data', { summoners });
    // Taken before the first await, so that a second call or a reset during the loading below
    // already makes this one outdated.
    const isCurrent = this.#generation.next();
    this.#tryAgain.reset();
    this.isLoading = true;
    // It settles this match's set, and the version and patches by which players are judged.
    await this.#sources.data.loaded();
    if (isCurrent()) await this.#request(summoners, isCurrent);
  }

  reset(): void {
    // Makes the isCurrent of every running request false, including one that still waits for the
    // set data. The queue is left out of the clearing below on purpose, as its field comment
    // explains.
    this.#generation.next();
    this.#sources.gql.endMatch();
    this.#tryAgain.reset();
    this.#competitorsData = this.currentSummonerData = this.#currentSummoner = null;
    this.isLoading = false;
  }

  [Symbol.dispose](): void {
    dispose(this.#session);
    dispose(this.#tryAgain);
  }

  /** Whether or not anybody is signed in, since the overlay is for all. */
  #followQueue({ flowPhase, queueType }: LcuState): void {
    // Client states before the match leave the previous queue standing, and repeated states with
    // the same queue announce nothing.
    if (!hasMatchBegun(flowPhase) || queueType === this.currentQueue) return;
    this.currentQueue = queueType;
    this.#sources.bus.dispatchEvent(Event.TFT_PRE_GAME_DATA_CHANGED, this.#competitorsData);
  }

  async #request(summoners: readonly TftSummonerRef[], isCurrent: () => boolean): Promise<void> {
    const { bus, data } = this.#sources;
    let isAnswered = false;
    try {
      // Null variables are logged but not thrown: the answer becomes null, counts as answered and
      // is taken as "no competitors". Asking again with the same gaps is thus avoided.
      const variables = this.#variablesFor(summoners);
      if (!variables) logger.error('tft overlay pre game data variables are invalid');
      const answer = variables && (await askBackend(this.#sources, fetchTftOverlayPreGameData, variables));
      // Has to come before the check below, whose throw skips the next assignment. A refused
      // answer without a list therefore stays marked as answered and is not asked for again, while
      // a connection error leaves the flag false and leads to a retry.
      isAnswered = isRefused(answer);
      if (answer && !answer.tft?.profile) throw new Error('the answer has no list of profiles');
      // A partial answer is still taken, so the players it does hold are shown while the rest is
      // asked for again.
      isAnswered = !answer || isWhole(answer);
      if (isCurrent()) this.#take(answer);
    } catch (error) {
      logger.error("can't fetch tft overlay pre game data", { error: getErrorMessage(error), summoners });
      // Announced for the first failure only; the retries that follow fail silently apart from the
      // log.
      if (isCurrent() && !this.#tryAgain.hasFailed)
        bus.dispatchEvent(Event.TFT_PRE_GAME_DATA_ERROR, ERROR.API_ERROR);
    }
    // An overtaken request must stop here, since isLoading and the retry timer now belong to a
    // later call or have been reset.
    if (!isCurrent()) return;
    this.isLoading = false;
    // Calls #request and not fetchData, which would start a new generation and reset the retry
    // state. Passing the same isCurrent lets a reset cancel the effect of a retry too.
    if (!isAnswered && data.isActive()) this.#tryAgain.later(() => this.#request(summoners, isCurrent));
  }

  #variablesFor(summoners: readonly TftSummonerRef[]): TftOverlayPregameDataQueryVariables | null {
    const { data, staticData, clock } = this.#sources;
    const [queue, gameSet] = [mapGameTftQueueToBackendQueue(this.currentQueue), data.getGameSet()];
    if (!queue || !gameSet) return null;
    // Players without a valid region or a whole Riot ID are left out, so the filter can be shorter
    // than the list of summoners.
    return {
      queue,
      patches: formatPatchesFilter(data.getGameVersion(), staticData.currentGamePatches, clock.now()),
      skipBadges: queue === TftQueue.DOUBLE_UP,
      filter: summoners.map((summoner) => formatProfileFilter(summoner, gameSet)).filter(isDef),
    };
  }

  #take(answer: TftOverlayPregameDataQuery | null): void {
    logger.debug('tft overlay pre game data fetched');
    const entries = answer?.tft?.profile;
    // Entries without a profile are dropped, so positions do not match those of the request: eight
    // entries with two empty ones give six competitors. A missing list gives null, not an empty
    // array.
    const competitors = entries?.map((entry) => entry?.profile).filter(isDef) ?? null;
    const ownRiotId = this.#currentSummoner?.riotId;
    logger.info('competitorsData', competitors?.map(riotIdOf));
    logger.info('currentSummoner name', this.#currentSummoner);
    this.#competitorsData = competitors;
    // The check of ownRiotId matters because riotIdOf gives null for a profile without a full
    // name, and a null ID of the player's own would otherwise match it.
    this.currentSummonerData =
      competitors?.find((profile) => ownRiotId && riotIdOf(profile) === ownRiotId) ?? null;

    const { bus } = this.#sources;
    // The first message stands for all. Such an error concerns single players, so the competitors
    // are announced after it all the same.
    const error = entries?.map((entry) => entry?.error?.message).find(isDef);
    if (isDef(error) && !this.#tryAgain.hasFailed) bus.dispatchEvent(Event.TFT_PRE_GAME_DATA_ERROR, error);
    bus.dispatchEvent(Event.TFT_PRE_GAME_DATA_CHANGED, competitors);
  }
}

function riotIdOf({ info }: TftPreGameProfileFragment): string | null {
  return info?.gameName && info.tagLine ? formatUserRiotId(info.gameName, info.tagLine) : null;
}
