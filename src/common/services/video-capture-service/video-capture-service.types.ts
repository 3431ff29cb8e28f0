import type {
  AudioRecordingMode,
  HighlightClipResult,
} from '@corvantile/corv-shared/desktop/types/video-capture';

/** The helper has read a raw clip, and can't make a video of it. */
export class ClipRefused extends Error {}

/** Records a running game through the capture helper, and writes clips of its last seconds on request. */
export interface VideoCaptureService {
  /** From an accepted `startCapture` until `stopCapture`. */
  readonly isCaptured: boolean;
  /** The helper's server runs. */
  readonly isRunning: boolean;
  /** The helper's files were found. */
  readonly isInstalled: boolean;
  /** The helper's client runs in the game. */
  readonly isInjected: boolean;

  /**
   * Records the first of these games that runs, now or later, and brings the recording back whenever the game or
   * the helper restarts. Getting there takes some ten seconds. False when this PC cannot record; the answer
   * waits for an environment test, unless an earlier one has answered, and is false when `stopCapture` comes first.
   */
  startCapture(
    gameIds: readonly number[],
    width: number,
    height: number,
    fps: number,
    audio: AudioRecordingMode,
    bitrate: number,
  ): Promise<boolean>;
  /** Announces `CAPTURE_RESULT_EVENT`, also when nothing was being captured. */
  stopCapture(): void;
  /**
   * Writes a raw clip from `t1` to `t2`, in milliseconds from now. Fails when the helper has not confirmed it
   * within 30 seconds, and at `stopCapture` with the plain text "Capturing was stopped".
   */
  recordVideo(path: string, t1: number, t2: number): Promise<HighlightClipResult>;
  /** The watermark, as the bytes of an image file. A server that has one keeps it. */
  setLogo(image: Uint8Array, x: number, y: number): void;
  /** Any failure but `ClipRefused` says nothing against the clip: time ran out, say, or the app is quitting. */
  convertRAWSamplesToMP4(src: string, dst: string, imageFilename: string): Promise<void>;
  /** The client has not seen the game draw for more than two seconds. */
  isGameImageHookDisabled(): boolean;
}
