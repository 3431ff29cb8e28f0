/*
 * Asks the backend for one competitor's recent matches and keeps the answer under a key made of
 * player, set, queue, version and patches. A call checks its inputs, leaves early if the key is
 * known, and otherwise loads and stores. The queue comes from the pre-game service, which must
 * have seen a match begin first. The call returns no data: an event without payload tells
 * listeners to read the map and the loading state again.
 */
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import type { TftOverlayMatchHistoryQueryVariables } from '@corvantile/game-tft/api/dynamic/operations.generated';
import { TftEventBusKeys } from '@corvantile/game-tft/events';
import type { TftMatchHistoryBridge } from '@corvantile/game-tft/match-help/bridges';
import type {
  TftCompetitorMatchHistory,
  TftCompetitorsMatchHistories,
  TftSummonerRef,
} from '@corvantile/game-tft/match-help/records';
import { fetchTftOverlayMatchHistoryData } from '../api/requests';
import { getLogger, TftLoggingCategory } from '../logging';
import type { TftPreGameDataServiceImpl } from './pre-game-data-service';
import { formatPatchesFilter, formatProfileFilter, mapGameTftQueueToBackendQueue } from './profile-filters';
import { askBackend, type MatchHelpSources } from './sources';

const logger = getLogger(TftLoggingCategory.TftCompetitorsMatchHistoryService);

/** The last matches of each competitor that the user looks at. They are kept until the next match begins. */
export class TftCompetitorsMatchHistoryServiceImpl implements TftMatchHistoryBridge {
  readonly #sources: MatchHelpSources;
  readonly #preGame: Pick<TftPreGameDataServiceImpl, 'currentQueue'>;
  readonly #histories = new Map<string, TftCompetitorMatchHistory>();
  /**
   * A count and not a flag, since requests for several competitors may overlap: two of them take
   * it through 1, 2, 1, 0, and loading ends with the last.
   */
  #runningRequests = 0;

  constructor(sources: MatchHelpSources, preGame: Pick<TftPreGameDataServiceImpl, 'currentQueue'>) {
    this.#sources = sources;
    this.#preGame = preGame;
  }

  getMatchHistoryData(): TftCompetitorsMatchHistories {
    return this.#histories;
  }

  getIsLoading(): boolean {
    return this.#runningRequests > 0;
  }

  async fetchData(summoner: TftSummonerRef): Promise<void> {
    const { data, staticData, clock } = this.#sources;
    const [gameSet, gameVersion, queue] = [
      data.getGameSet(),
      data.getGameVersion(),
      this.#preGame.currentQueue,
    ];
    if (!queue) return logger.error("tft overlay match history can't be fetched - queue is not defined");
    const { riotId, region } = summoner;
    const backendQueue = mapGameTftQueueToBackendQueue(queue);
    const filter = gameSet && formatProfileFilter(summoner, gameSet);
    if (!backendQueue || !filter || !riotId)
      return logger.error('tft overlay match history data variables are invalid');

    const patches = staticData.currentGamePatches;
    // The key holds the game's queue, not the backend's, so RANKED_TFT_PAIRS and
    // RANKED_TFT_DOUBLE_UP get separate entries though both ask for DOUBLE_UP. Patches that become
    // known later change the key and so lead to a new request.
    const hash = [
      riotId,
      region,
      gameSet,
      queue,
      gameVersion,
      patches?.current.patch,
      patches?.previous?.patch,
    ]
      .map((part) => part ?? 'none')
      .join('-');
    if (this.#histories.has(hash)) return;

    this.#countRequest(+1);
    try {
      const variables = {
        queue: backendQueue,
        patches: formatPatchesFilter(gameVersion, patches, clock.now()),
        filter: [filter],
      };
      await this.#load(hash, riotId, variables);
    } catch (error) {
      logger.error("can't fetch tft overlay match history data", {
        error: getErrorMessage(error),
        summoner,
        gameSet,
        queue,
        gameVersion,
      });
    }
    // Reached after success and failure alike, because the catch swallows the error. A good answer
    // is stored by now, so listeners of this event find it.
    this.#countRequest(-1);
  }

  reset(): void {
    // The count is left alone: running requests still subtract their own step, and zeroing it here
    // would take it below zero.
    this.#histories.clear();
  }

  async #load(hash: string, riotId: string, variables: TftOverlayMatchHistoryQueryVariables): Promise<void> {
    const answer = await askBackend(this.#sources, fetchTftOverlayMatchHistoryData, variables);
    logger.debug('tft overlay match history data fetched');
    const { profile, error } = answer.tft?.profile?.[0] ?? {};
    // Stored, a passing error would stand for "no matches" until the next match.
    if (error && !profile) throw new Error(error.message);
    // Stored even when there are no matches, with matchHistoryData undefined. The key then exists,
    // so the same question is not sent again.
    this.#histories.set(hash, { riotId, matchHistoryData: profile?.stats?.matches?.items });
  }

  #countRequest(step: number): void {
    this.#runningRequests += step;
    this.#sources.bus.dispatchEvent(TftEventBusKeys.TFT_MATCH_HISTORY_DATA_CHANGED);
  }
}
