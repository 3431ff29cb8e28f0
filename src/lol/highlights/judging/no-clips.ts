/*
 * Picks the error code for a match without clips: a fault of the capture comes first, and without
 * one, or without a capture result, a general code goes out with a message that depends on whether
 * a recording was started.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { type CaptureResult, VideoCaptureErrors } from '@corvantile/corv-shared/desktop/types/video-capture';
import { PostGameHighlightsError as Code } from '@corvantile/game-lol/types/post-game';

/** A capture with no more frames than a second's never really ran. */
const FEWEST_VIDEO_FRAMES = 30;

/** Why a match has left no clip. */
export function handleEmptyFinalHighlights(
  capturingResult: Nullable<CaptureResult>,
  highlightRecordsStarted: number,
): { error: Code; errorMessage?: string } {
  const error = capturingResult && captureErrorOf(capturingResult);
  if (error) return { error };
  return {
    error: Code.HIGHLIGHTS_ARR_IS_EMPTY,
    errorMessage:
      highlightRecordsStarted > 0
        ? "couldn't find any temp highlights by match id in database"
        : 'no one a highlight started recording',
  };
}

/**
 * The first check that holds wins, so a failed injection is reported whatever the frame count.
 */
function captureErrorOf({ errors, graphicAPI, videoFrames }: CaptureResult): Code | null {
  if (errors.includes(VideoCaptureErrors.NOT_INJECTED)) return Code.GAME_CAPTURE_INJECTION_ERROR;
  if (errors.includes(VideoCaptureErrors.INJECTION_DISABLED)) return Code.GAME_CAPTURE_INJECTION_DISABLED;
  if (graphicAPI !== 'DX11') return Code.UNSUPPORTED_DX_ERROR;
  // 30 frames are still too few; 31 pass, and then an RTSS conflict goes unreported.
  if (videoFrames > FEWEST_VIDEO_FRAMES) return null;
  return errors.includes(VideoCaptureErrors.RTSS_CONFLICT) ? Code.RTSS_CONFLICT : Code.NO_VIDEO_FRAMES;
}
