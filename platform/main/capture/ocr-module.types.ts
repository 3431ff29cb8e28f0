import type { OcrError, OcrFrame } from '@corvantile/corv-shared/desktop/types/ocr';
import type { Size } from '@corvantile/framework/geometry';

export interface OcrCaptureOptions {
  lang: string;
  /** Milliseconds between two frames. */
  period: number;
  /** Without it the module uses the system's own engine. */
  oneOcrDir?: string;
  onFrame(frame: OcrFrame, processingMs: number): void;
  /** The capture has failed while it ran. */
  onError(error: OcrError): void;
}

/** `timestamp` is that of the frame that was recognised from it; `data` is what `encodeJpeg` takes. */
export interface OcrImage extends Size {
  timestamp: number;
  data: Uint8Array;
}

export type OcrResult<Success = unknown> = ({ ok: true } & Success) | { ok: false; problem: OcrError };

/** Recognises the text in the window of a process, once per period. */
export interface OCRGameCapture {
  startCapture(pid: number, options: OcrCaptureOptions): OcrResult;
  stopCapture(): void;
  lastOcrFrame(): OcrResult<OcrImage>;
}

/** The add-on `ocr_native`. */
export interface OcrModule {
  OCRGameCapture: new (options: { game: string }) => OCRGameCapture;
}
