/*
 * Passes each frame of one capture first to a waiting screenshot request and then to the event
 * filter, and keeps the timing statistics. The hotkey sets isRequested and onFrame clears it once
 * the screenshot is dealt with. Disposing the session releases the hotkey and the bus
 * subscriptions.
 */
import type { OcrFrame } from '@corvantile/corv-shared/desktop/types/ocr';
import { dispose } from '@corvantile/framework/disposable';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { OCRGameCapture } from '@corvantile/platform/capture/ocr-module.types';
import { OcrFrameEvents } from './ocr-frame-events';
import { type ScreenshotContext, takeScreenshot } from './ocr-screenshots';
import { ScreenshotHotkey } from './screenshot-hotkey';

const FRAMES_PER_REPORT = 100;

/** What one capture does with its frames. The next capture remembers nothing of it. */
export class OcrSession implements Disposable {
  readonly screenshotHotkey: ScreenshotHotkey;
  readonly #context: ScreenshotContext;
  readonly #capture: OCRGameCapture;
  readonly #events: OcrFrameEvents;
  #frameCount = 0;
  #processingMsSum = 0;

  constructor(context: ScreenshotContext, capture: OCRGameCapture, bus: BaseEventBus) {
    const { game, runtime, clock, logger } = context;
    this.#context = context;
    this.#capture = capture;
    this.#events = new OcrFrameEvents(game, bus, clock, logger);
    this.screenshotHotkey = new ScreenshotHotkey(runtime.desktop, logger);
  }

  /** Never throws: its caller is native code. */
  onFrame(frame: OcrFrame | undefined, processingMs: number): void {
    const { logger } = this.#context;
    try {
      // Counted before the shape is checked, so malformed frames are part of the average.
      this.#count(processingMs);
      if (!frame || !Array.isArray(frame.lines)) {
        return logger.warn(
          `unexpected OCR frame shape (frame.lines is not an array) — native module may be out of date: type=${typeof frame} isArray=${Array.isArray(frame)}`,
        );
      }
      // Done before the events, which drop unchanged text: a still screen can be pictured too.
      if (this.screenshotHotkey.isRequested) {
        // On "retry" the request stays set and the next frame is tried; "done" clears it, even if
        // no picture was to be had.
        this.screenshotHotkey.isRequested = takeScreenshot(this.#context, this.#capture, frame) === 'retry';
      }
      this.#events.handleOcrFrame(frame);
    } catch (error) {
      logger.error('OCR frame handler failed:', error);
    }
  }

  [Symbol.dispose](): void {
    dispose(this.screenshotHotkey);
    dispose(this.#events);
  }

  #count(processingMs: number): void {
    this.#processingMsSum += processingMs;
    if (++this.#frameCount % FRAMES_PER_REPORT !== 0) return;
    // The average covers the whole session and not just the last 100 frames: 200 frames that took
    // 900 ms together give 4.5.
    const average = (this.#processingMsSum / this.#frameCount).toFixed(1);
    this.#context.logger.info(`OCR frames: ${this.#frameCount}, average processing time: ${average} ms`);
  }
}
