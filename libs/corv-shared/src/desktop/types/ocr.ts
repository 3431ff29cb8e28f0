import type { Size } from '@corvantile/framework/geometry';
import type { EnumValue } from '../../common/utils/enums';

export const OcrError = {
  None: 'NONE',
  WindowNotFound: 'WINDOW_NOT_FOUND',
  /** The game runs with other rights than the app. */
  ElevationMismatch: 'ELEVATION_MISMATCH',
  DisplayAffinityExcluded: 'DISPLAY_AFFINITY_EXCLUDED',
  CaptureAccessDenied: 'CAPTURE_ACCESS_DENIED',
  NoOcrEngine: 'NO_OCR_ENGINE',
  DeviceInitFailed: 'DEVICE_INIT_FAILED',
  /** The engine is there but cannot be used. */
  OcrEngineUnavailable: 'OCR_ENGINE_UNAVAILABLE',
  Unknown: 'UNKNOWN',
} as const;
export type OcrError = EnumValue<typeof OcrError>;

/** A line of text and its box, in the frame's pixels. */
export interface OcrLine {
  text: string;
  x: number;
  y: number;
  w: number;
  h: number;
}

export interface OcrFrame extends Size {
  /** Milliseconds since the epoch. */
  timestamp: number;
  lines: OcrLine[];
}

/** The `payload` of a game-data event of type OCR. */
export interface OcrPayload extends Size {
  lines: OcrLine[];
  /** Only on a frame that the player has marked. */
  flags?: string[];
}
