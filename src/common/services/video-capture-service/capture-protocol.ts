import { AudioRecordingMode } from '@corvantile/corv-shared/desktop/types/video-capture';

export const SERVER_WINDOW = { className: 'STATIC', title: 'CORV-CAP-SERVER' } as const;

/** The message that ends the server: WM_DESTROY. */
export const STOP_CORV_CAP = 2;

/** One status line of the server. */
export interface CaptureServerState {
  time?: number;
  /** Both equal `time` until the server has received that command. */
  logoAgo?: number;
  StartCaptureAgo?: number;
  clientStats?: {
    API?: string;
    /** Milliseconds since the client last saw the game draw. */
    DrawnAgo?: number;
  };
  AFrame?: number;
  VFrame?: number;
  /** "HLSAVED" on a `ClipSaved`. */
  command?: string;
}

export interface ClipSaved extends CaptureServerState {
  path: string;
  before: number;
  after: number;
}

export interface RecordingSettings {
  width: number;
  height: number;
  fps: number;
  audio: AudioRecordingMode;
  bitrate: number;
}

export interface Logo {
  base64: string;
  x: number;
  y: number;
}

export function isClipSaved(state: CaptureServerState): state is ClipSaved {
  return state.command === 'HLSAVED';
}

export function hasNotReceived(
  state: CaptureServerState | undefined,
  ago: 'logoAgo' | 'StartCaptureAgo',
): boolean {
  return state?.time !== undefined && state[ago] === state.time;
}

/** A name and what belongs to it. */
export type Command = readonly [string, ...(string | number)[]];

/** The server obeys a command only when each part has its end. */
export const commandText = (command: Command): string => command.map((part) => `${part}|`).join('');

/** A text of its own, not a command. */
export const HEARTBEAT = 'HB';

export const STOP_COMMAND: Command = ['STOP'];

export function logoCommand({ base64, x, y }: Logo): Command {
  return ['LOGO', base64.length, base64, x, y];
}

export function startCommand(
  { width, height, fps, audio, bitrate }: RecordingSettings,
  gamePid: number,
): Command {
  const soundSource = audio === AudioRecordingMode.Game && gamePid ? gamePid : audio;
  return ['START', width, height, fps, soundSource, bitrate];
}

export function clipCommand(path: string, t1: number, t2: number): Command {
  return ['HL', t1, t2, path];
}
