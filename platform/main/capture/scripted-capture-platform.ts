import { OcrError } from '@corvantile/corv-shared/desktop/types/ocr';
import { ScriptedSystem } from '../system/scripted/scripted-system';
import type { CapturePlatform } from './capture-platform.types';
import type { OcrCaptureOptions, OCRGameCapture, OcrImage, OcrModule, OcrResult } from './ocr-module.types';

/** The test plays the module through the callbacks of a start. */
export class ScriptedOcrCapture implements OCRGameCapture {
  readonly starts: (OcrCaptureOptions & { pid: number })[] = [];
  isRunning = false;
  startResult: OcrResult = { ok: true };
  image: OcrResult<OcrImage> = { ok: false, problem: OcrError.Unknown };

  constructor(readonly options: object) {}

  startCapture(pid: number, options: OcrCaptureOptions): OcrResult {
    this.starts.push({ ...options, pid });
    this.isRunning = this.startResult.ok;
    return this.startResult;
  }

  stopCapture(): void {
    this.isRunning = false;
  }

  lastOcrFrame(): OcrResult<OcrImage> {
    return this.image;
  }
}

/** For unit tests: nothing really runs. The plugins folder is the test's to fill. */
export class ScriptedCapturePlatform extends ScriptedSystem implements CapturePlatform {
  /** Every `OCRGameCapture` that was made. */
  readonly ocrCaptures: ScriptedOcrCapture[] = [];

  constructor(readonly pluginsFolder: string) {
    super();
  }

  loadAddon(): OcrModule {
    const { ocrCaptures } = this;
    return {
      OCRGameCapture: class extends ScriptedOcrCapture {
        constructor(options: object) {
          super(options);
          ocrCaptures.push(this);
        }
      },
    };
  }
}
