import type { CaptureResult } from '@corvantile/corv-shared/desktop/types/video-capture';
import type { LcuState } from '../client/lcu-state';
import type { LcState } from '../live-companion/lc-state';
import type { LiveGameState, LiveGameTimeline } from '../live-data/live-game-state';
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

/** All that one match's processing starts from. None of it changes when the next match begins. */
export interface LcPostGameDataSourceSet {
  /** None when nothing was captured, or the capture has not reported yet. */
  capturingResult?: CaptureResult | null;
  lcState: LcState;
  lcuState: LcuState;
  postGameDataSource: PostGameClientData;
  liveGameState: LiveGameState;
  liveGameStateTimeLine: LiveGameTimeline;
}
