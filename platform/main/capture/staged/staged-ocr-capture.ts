/*
 * Runs a frame source as a separate program and hands the frames it prints, one JSON report per
 * line, to the caller's callbacks. `startCapture` replaces any running source, and the latest
 * frame is kept so that `lastOcrFrame` can paint a picture of it on request. Stopping clears the
 * source and the frame together.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import {
  FRAME_SOURCE,
  type FrameSourceReport,
  StageEntry,
  type StageScreen,
} from '@corvantile/corv-shared/desktop/types/helper-stage';
import { OcrError, type OcrFrame } from '@corvantile/corv-shared/desktop/types/ocr';
import type { RunningProgram } from '../../system/programs/programs.types';
import type { CapturePlatform } from '../capture-platform.types';
import type { OcrCaptureOptions, OCRGameCapture, OcrImage, OcrResult } from '../ocr-module.types';

const BACKGROUND = 0xff1b2440;
const TEXT_BOX = 0xffe8e4f4;

/** The native module's class, fed by the stand-ins' frame source. */
export class StagedOcrCapture implements OCRGameCapture {
  readonly #stage: string;
  readonly #programs: CapturePlatform['programs'];
  #source: RunningProgram | undefined;
  #lastFrame: OcrFrame | undefined;

  constructor(stage: string, programs: CapturePlatform['programs']) {
    this.#stage = stage;
    this.#programs = programs;
  }

  startCapture(_pid: number, { period, onFrame, onError }: OcrCaptureOptions): OcrResult {
    this.stopCapture();
    // The screen is read afresh at each start. A staged problem is returned before any program
    // starts, but the previous capture has already ended by then.
    const { problem } = JSON.parse(readFileSync(join(this.#stage, StageEntry.Screen), 'utf8')) as StageScreen;
    if (problem) return { ok: false, problem };

    const take = (report: FrameSourceReport) => {
      // A killed source can still deliver a line or its end. `#source` is then undefined or a
      // newer program, so the stale report is dropped.
      if (this.#source !== source) return;
      if ('frame' in report) return onFrame((this.#lastFrame = report.frame), report.processingMs);
      this.stopCapture();
      onError(report.problem);
    };
    // The source ends when its input closes, as the module ends with the app.
    const source = (this.#source = this.#programs.start(FRAME_SOURCE, [String(period)], {
      input: true,
      onLine: (line) => take(JSON.parse(line) as FrameSourceReport),
    }));
    // An exit nobody asked for is reported as an unknown error. After a stop or a reported
    // problem, the check in `take` swallows it.
    void source.ended.then(() => take({ problem: OcrError.Unknown }));
    return { ok: true };
  }

  stopCapture(): void {
    this.#source?.kill();
    this.#source = this.#lastFrame = undefined;
  }

  lastOcrFrame(): OcrResult<OcrImage> {
    if (!this.#lastFrame) return { ok: false, problem: OcrError.WindowNotFound };
    const { timestamp, width, height } = this.#lastFrame;
    return { ok: true, timestamp, width, height, data: paint(this.#lastFrame) };
  }
}

/** A light box for each line of text. */
function paint({ width, height, lines }: OcrFrame): Uint8Array {
  const pixels = new Uint32Array(width * height).fill(BACKGROUND);
  for (const { x, y, w, h } of lines) {
    // With a width of 100, a box at x 10, y 2 and w 30 fills the indices 210 to 239 in its first
    // row.
    for (let row = y; row < y + h; row++) pixels.fill(TEXT_BOX, row * width + x, row * width + x + w);
  }
  return new Uint8Array(pixels.buffer);
}
