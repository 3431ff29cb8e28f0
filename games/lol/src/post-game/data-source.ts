import type { EndOfGameStatsBlock } from './end-of-game-stats';
import type { MatchDetailsData } from './match-details';
import type { MatchTimelineData } from './match-timeline';

/** What the game client gave for a finished match. */
export interface PostGameClientData {
  match: MatchDetailsData | null;
  timeline: MatchTimelineData | null;
  /** Asked for only when one of the others is missing. */
  endOfGame: EndOfGameStatsBlock | null;
}
