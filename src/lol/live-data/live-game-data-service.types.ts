import type { LiveGameState, LiveGameTimeline } from '@corvantile/game-lol/live-data/live-game-state';

/** The owner of the live game state, as its readers see it. Both outlast the match, until the next one loads. */
export interface LolLiveGameDataService {
  /** A deep copy; null until the game has answered and the static data are there. */
  getState(): LiveGameState | null;
  /** The same at no cost: read it at once, change nothing in it, and copy what you keep. */
  viewState(): Readonly<LiveGameState> | null;
  /** The timeline itself, which the next match empties. Its entries never change: `new Map(timeline)` keeps it. */
  getGameStateTimeLine(): LiveGameTimeline;
  /** Another name for the same. */
  getLiveGameStateTimeline(): LiveGameTimeline;
}
