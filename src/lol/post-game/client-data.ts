import { MINUTE, SECOND } from '@corvantile/corv-shared/common/consts/time';
import { isRecord } from '@corvantile/corv-shared/common/types/lang';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { InFlight } from '@corvantile/framework/async/in-flight';
import type { Clock } from '@corvantile/framework/time/clock';
import { type Timers, withTimeLimit } from '@corvantile/framework/time/waits';
import type { PostGameClientData } from '@corvantile/game-lol/post-game/data-source';
import type { EndOfGameStatsBlock } from '@corvantile/game-lol/post-game/end-of-game-stats';
import type { MatchDetailsData } from '@corvantile/game-lol/post-game/match-details';
import type { MatchTimelineData } from '@corvantile/game-lol/post-game/match-timeline';
import type { LcuApiService } from '../client/rest/lcu-api-service.types';
import { getLogger, LolLoggingCategory } from '../logging';

const logger = getLogger(LolLoggingCategory.LolLcPostGameService);

const QUESTION_LIMIT_MS = 4 * SECOND;
/** How long the match history may take while the player looks at the end screen, and after that. */
const PATIENCE_AT_END_SCREEN_MS = 35 * SECOND;
const PATIENCE_MS = 10 * MINUTE;

export type MatchHistoryApi = Pick<
  LcuApiService,
  'getMatchDetails' | 'getMatchTimeline' | 'getEndOfGameStats'
>;

/** Asks the client for finished matches, once at each call. Nothing here fails: no record gives null. */
export class ClientMatchReader {
  readonly #api: MatchHistoryApi;
  readonly #clock: Timers & Pick<Clock, 'monotonic'>;
  /** By match. The client forgets it with the screen. It holds a password, and is written nowhere. */
  readonly #endScreens = new Map<number, { block: EndOfGameStatsBlock; askedAt: number }>();
  /** Matches whose end screen can't be read. */
  readonly #unreadable = new Set<number>();
  readonly #endScreenRequest = new InFlight<EndOfGameStatsBlock | null>();
  /** The match whose end screen was open when the client last told. */
  #openScreen: number | undefined;

  constructor(api: MatchHistoryApi, clock: Timers & Pick<Clock, 'monotonic'>) {
    this.#api = api;
    this.#clock = clock;
  }

  /** Both records of the match history or, when these are late, what the end screen shows or has shown. */
  async getPostGameDataSource(matchId: number): Promise<PostGameClientData | null> {
    const [match, timeline] = await Promise.all([
      this.#ask<MatchDetailsData>('match details', () => this.#api.getMatchDetails(matchId)),
      this.#ask<MatchTimelineData>('match timeline', () => this.#api.getMatchTimeline(matchId)),
    ]);
    if (match && timeline) {
      this.#endScreens.delete(matchId);
      return { match, timeline, endOfGame: null };
    }
    await this.getEndOfGameStats();
    const endScreen = this.#endScreens.get(matchId);
    if (!endScreen) return null;
    const patience = this.#openScreen === matchId ? PATIENCE_AT_END_SCREEN_MS : PATIENCE_MS;
    const isLate = this.#clock.monotonic() - endScreen.askedAt >= patience;
    return isLate ? { match, timeline, endOfGame: endScreen.block } : null;
  }

  hasSeenEndScreen(matchId: number): boolean {
    return this.#endScreens.has(matchId);
  }

  /**
   * What the end screen has shown of a match that no client here can tell of. Null until its own client has had the
   * time to.
   */
  recallEndScreen(matchId: number): PostGameClientData | null {
    const endScreen = this.#endScreens.get(matchId);
    const isLate = endScreen && this.#clock.monotonic() - endScreen.askedAt >= PATIENCE_AT_END_SCREEN_MS;
    return isLate ? { match: null, timeline: null, endOfGame: endScreen.block } : null;
  }

  /** Call it for an end screen that can't be read: from now on only the match history counts. */
  ignoreEndScreen(matchId: number): void {
    this.#endScreens.delete(matchId);
    this.#unreadable.add(matchId);
  }

  /** Tells of the match whose end screen is open. What a slow client answers later counts the next time. */
  getEndOfGameStats(): Promise<EndOfGameStatsBlock | null> {
    return this.#ask('end of game stats', () =>
      this.#endScreenRequest.share(undefined, () => this.#readEndScreen()),
    );
  }

  async #readEndScreen(): Promise<EndOfGameStatsBlock | null> {
    const askedAt = this.#clock.monotonic();
    const answer = await this.#api.getEndOfGameStats();
    const block = isRecord(answer) ? (answer as unknown as EndOfGameStatsBlock) : null;
    this.#openScreen = block?.gameId;
    if (block?.gameId && !this.#endScreens.has(block.gameId) && !this.#unreadable.has(block.gameId))
      this.#endScreens.set(block.gameId, { block, askedAt });
    return block;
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
