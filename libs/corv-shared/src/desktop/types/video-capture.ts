import type { EnumValue } from '../../common/utils/enums';

export const AudioRecordingMode = { None: -1, System: 0, Game: 1 } as const;
export type AudioRecordingMode = EnumValue<typeof AudioRecordingMode>;

export const VideoCaptureErrors = {
  RTSS_CONFLICT: 'RTSS_CONFLICT',
  NOT_INJECTED: 'NOT_INJECTED',
  INJECTION_DISABLED: 'INNJECTION_DISABLED',
} as const;
export type VideoCaptureErrors = EnumValue<typeof VideoCaptureErrors>;

/** How a capture went; the payload of `CAPTURE_RESULT_EVENT`. */
export interface CaptureResult {
  /** Such as "DX11"; "UNKNOWN" when the server never reported. */
  graphicAPI: string;
  audioFrames: number;
  videoFrames: number;
  errors: VideoCaptureErrors[];
}

export interface HighlightClipResult {
  /** With forward slashes. */
  path: string;
  /** What the clip really covers, in milliseconds from the moment of the request. */
  from: number;
  to: number;
  /** Always empty. */
  hash: string;
}
