import { SECOND } from '@corvantile/corv-shared/common/consts/time';
import { isRecord } from '@corvantile/corv-shared/common/types/lang';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { type Timers, withTimeLimit } from '@corvantile/framework/time/waits';
import type { PostGameClientData } from '@corvantile/game-lol/post-game/data-source';
import type { EndOfGameStatsBlock } from '@corvantile/game-lol/post-game/end-of-game-stats';
import type { MatchDetailsData } from '@corvantile/game-lol/post-game/match-details';
import type { MatchTimelineData } from '@corvantile/game-lol/post-game/match-timeline';
import type { LcuApiService } from '../client/rest/lcu-api-service.types';
import { getLogger, LolLoggingCategory } from '../logging';

const logger = getLogger(LolLoggingCategory.LolLcPostGameService);

const QUESTION_LIMIT_MS = 4 * SECOND;

export type MatchHistoryApi = Pick<
  LcuApiService,
  'getMatchDetails' | 'getMatchTimeline' | 'getEndOfGameStats'
>;

/** Asks the client for a finished match, once at each call. Nothing here fails: no record gives null. */
export class ClientMatchReader {
  readonly #api: MatchHistoryApi;
  readonly #clock: Timers;

  constructor(api: MatchHistoryApi, clock: Timers) {
    this.#api = api;
    this.#clock = clock;
  }

  /** Both records of the match history or, if that may do, what the end screen shows. */
  async getPostGameDataSource(matchId: number, mayBeEndScreen: boolean): Promise<PostGameClientData | null> {
    const [match, timeline] = await Promise.all([
      this.#ask<MatchDetailsData>('match details', () => this.#api.getMatchDetails(matchId)),
      this.#ask<MatchTimelineData>('match timeline', () => this.#api.getMatchTimeline(matchId)),
    ]);
    if (match && timeline) return { match, timeline, endOfGame: null };
    const endOfGame = mayBeEndScreen ? await this.getEndOfGameStats() : null;
    // The client's path for it names no match.
    return endOfGame?.gameId === matchId ? { match, timeline, endOfGame } : null;
  }

  getEndOfGameStats(): Promise<EndOfGameStatsBlock | null> {
    return this.#ask('end of game stats', () => this.#api.getEndOfGameStats());
  }

  async #ask<Found>(what: string, request: () => Promise<unknown>): Promise<Found | null> {
    try {
      const answer = await withTimeLimit(this.#clock, QUESTION_LIMIT_MS, request());
      return isRecord(answer) ? (answer as Found) : null;
    } catch (error) {
      logger.warn(`Post-game data: Unable get ${what}`, { msg: getErrorMessage(error) });
      return null;
    }
  }
}
