import { join } from 'node:path';
import type { CapturePlatform } from '@corvantile/platform/capture/capture-platform.types';
import type { OCRGameCapture, OcrModule } from '@corvantile/platform/capture/ocr-module.types';

/** Throws when it cannot be loaded, as where the app comes without native helpers. */
export function loadOcrModule(helpers: CapturePlatform): OcrModule | undefined {
  return helpers.loadAddon(join(helpers.pluginsFolder, 'ocr', 'ocr_native.node')) as OcrModule | undefined;
}

/** Throws when the native module cannot be loaded. */
export function createOcrCapture(
  helpers: CapturePlatform,
  options: { game: string },
): OCRGameCapture | undefined {
  const module = loadOcrModule(helpers);
  return module ? new module.OCRGameCapture(options) : undefined;
}
