import type { Size } from '@corvantile/framework/geometry';
import type { OcrError, OcrFrame, OcrLine } from './ocr';

/**
 * The stage is a folder that the stand-ins lay out in place of the native helpers. The platform's double and the
 * stand-in helpers, which are processes of their own, meet in these entries of it.
 */
export const StageEntry = {
  /** Laid out as `data/plugins` of the resources. */
  Plugins: 'plugins',
  /** The script that plays the helper named by its first argument. */
  Runner: 'run-helper.mjs',
  /** A file per window, named by its process id, that holds `stageWindowName`. */
  Windows: 'windows',
  /** A `StageMessage` as `<pid>.<id>.message`, to which the window's process adds `<pid>.<id>.answer`. */
  Messages: 'messages',
  /** A file per named event. */
  Events: 'events',
  /** A `StageScreen`. */
  Screen: 'screen.json',
} as const;

/** The runner's name for the frame source, which takes the period as its argument. */
export const FRAME_SOURCE = 'frame-source';

export const stageWindowName = (className: string, title: string) => `${className}\n${title}`;

/** The text of a WM_COPYDATA, or the number of any other message. */
export type StageMessage = string | number;

/** What the game's window shows. */
export interface StageScreen extends Size {
  /** Without any, the game has drawn nothing yet and there are no frames. */
  lines?: OcrLine[];
  /** Refuses a start, and ends a capture that runs. */
  problem?: OcrError;
}

/** One line of the frame source's output. */
export type FrameSourceReport = { frame: OcrFrame; processingMs: number } | { problem: OcrError };
