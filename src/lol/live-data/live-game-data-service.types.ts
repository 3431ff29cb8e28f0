import type { LiveGameState, LiveGameTimeline } from '@corvantile/game-lol/live-data/live-game-state';

/** The owner of the live game state, as its readers see it. Both outlast the match, until the next one loads. */
export interface LolLiveGameDataService {
  /** A deep copy; null until the game has answered and the static data are there. */
  getState(): LiveGameState | null;
  /** The same at no cost: read it at once, change nothing in it, and copy what you keep. */
  viewState(): Readonly<LiveGameState> | null;
  /** The timeline of this match alone, which still grows with it. The next match gets a new one. */
  getGameStateTimeLine(): LiveGameTimeline;
  /** Another name for the same. */
  getLiveGameStateTimeline(): LiveGameTimeline;
}
