import { requestWithRetryWrapper, type RetryConfig } from '@corvantile/common/utils/request';
import { isRecord } from '@corvantile/corv-shared/common/types/lang';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import type { PostGameClientData } from '@corvantile/game-lol/post-game/data-source';
import type { EndOfGameStatsBlock } from '@corvantile/game-lol/post-game/end-of-game-stats';
import type { MatchDetailsData } from '@corvantile/game-lol/post-game/match-details';
import type { MatchTimelineData } from '@corvantile/game-lol/post-game/match-timeline';
import * as config from '../api/lc-api-requests-config';
import type { RequestClock } from '../api/request-kinds';
import type { LcuApiService } from '../client/rest/lcu-api-service.types';
import { getLogger, LolLoggingCategory } from '../logging';

const logger = getLogger(LolLoggingCategory.LolLcPostGameService);

export type MatchHistoryApi = Pick<
  LcuApiService,
  'getMatchDetails' | 'getMatchTimeline' | 'getEndOfGameStats'
>;

/** Asks the client for a finished match until it has the record. Nothing here fails: no record gives null. */
export class ClientMatchReader {
  readonly #api: MatchHistoryApi;
  readonly #clock: RequestClock;
  readonly #isWanted: () => boolean;

  /** It asks no more once `isWanted` says no. */
  constructor(api: MatchHistoryApi, clock: RequestClock, isWanted: () => boolean) {
    this.#api = api;
    this.#clock = clock;
    this.#isWanted = isWanted;
  }

  async getPostGameDataSource(matchId: number): Promise<PostGameClientData> {
    logger.info('start: post game data source fetching');
    const [match, timeline] = await Promise.all([
      this.#getMatchDetails(matchId),
      this.#getMatchTimeLine(matchId),
    ]);
    let endOfGame = null;
    if (!(match && timeline) && this.#isWanted()) {
      logger.info('ask end of game data');
      endOfGame = await this.getEndOfGameStats(matchId);
    }
    logger.info('end: post game data source fetching', {
      isMatchDetails: !!match,
      isTimeLine: !!timeline,
      isEndOfGame: !!endOfGame,
    });
    return { match, timeline, endOfGame };
  }

  /** The client's path for it names no match, so the block of another than `matchId` counts as none yet. */
  getEndOfGameStats(matchId?: number): Promise<EndOfGameStatsBlock | null> {
    logger.debug('Post-game data: end of game stats request');
    const request = async () => {
      const block = await this.#api.getEndOfGameStats();
      return matchId && isRecord(block) && block.gameId && block.gameId !== matchId ? null : block;
    };
    return this.#fetch(
      request,
      config.EndOfGameStatsQueryRetryConfig,
      config.EndOfGameStatsQueryTimeout,
      'Post-game data: Unable get end of game stats data',
    );
  }

  #getMatchDetails(matchId: number): Promise<MatchDetailsData | null> {
    logger.debug('Post-game data: match details request');
    return this.#fetch(
      () => this.#api.getMatchDetails(matchId),
      config.MatchDetailQueryRetryConfig,
      config.MatchDetailQueryTimeout,
      'Post-game data: Unable get match details data',
    );
  }

  #getMatchTimeLine(matchId: number): Promise<MatchTimelineData | null> {
    logger.debug('Post-game data: match time line request');
    return this.#fetch(
      () => this.#api.getMatchTimeline(matchId),
      config.MatchTimeLineQueryRetryConfig,
      config.MatchTimeLineQueryTimeout,
      'Post-game data: Unable get match timeline data',
    );
  }

  async #fetch<Found>(
    request: () => Promise<unknown>,
    retries: RetryConfig,
    tryTimeoutMs: number,
    failure: string,
  ): Promise<Found | null> {
    const attempt = async () => (this.#isWanted() ? request() : null);
    const until = (answer: unknown) => isRecord(answer) || !this.#isWanted();
    try {
      const answer = await requestWithRetryWrapper(this.#clock, attempt, { ...retries, until }, tryTimeoutMs);
      return this.#isWanted() ? (answer as Found) : null;
    } catch (error) {
      logger.error(failure, { msg: getErrorMessage(error) });
      return null;
    }
  }
}
