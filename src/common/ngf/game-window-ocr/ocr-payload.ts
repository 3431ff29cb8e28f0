import type { OcrFrame, OcrPayload } from '@corvantile/corv-shared/desktop/types/ocr';

/** Leaves out whatever else the engine tells of a line. */
export function toOcrPayload({ width, height, lines }: OcrFrame, flag?: string): OcrPayload {
  const payload = { width, height, lines: lines.map(({ text, x, y, w, h }) => ({ text, x, y, w, h })) };
  return flag ? { ...payload, flags: [flag] } : payload;
}

/** Text that has only moved is the same text. */
export function frameTextSignature({ lines }: OcrFrame): string {
  return lines.map(({ text }) => text).join('\n');
}
