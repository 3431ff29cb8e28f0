import type { KeyChord, PointerReport, Surface } from '../../presenter.types';

/** The app pings; whichever side misses the other for `SILENCE_MS` gives the game its input back. */
export const PING_MS = 300;
export const SILENCE_MS = 1200;

/** What the app tells the presenter's process. */
export type PresenterOrder =
  | { kind: 'ping' }
  | { kind: 'arrange'; surfaces: Surface[] }
  | { kind: 'hear-keys'; isOn: boolean }
  | { kind: 'swallow'; chords: KeyChord[] }
  | { kind: 'draw'; surfaceId: number; png: Uint8Array };

/** What the thread that owns the windows is told. */
export type WindowOrder =
  | Exclude<PresenterOrder, { kind: 'draw' }>
  /** A picture that shows something lies on the window by then. */
  | { kind: 'blank'; window: number; isBlank: boolean };

/** What the presenter's process tells the app, each as a line of JSON. */
export type PresenterNotice =
  /** It has been through both threads. */
  | { kind: 'pong' }
  /** Answers every `draw`, also one for a surface that has gone. */
  | { kind: 'drawn'; surfaceId: number }
  | { kind: 'pointer'; report: PointerReport }
  | { kind: 'key'; keyCode: number; isDown: boolean }
  | { kind: 'failed'; reason: string };

/** What the thread that owns the windows tells the one that draws. */
export type WindowNotice =
  | PresenterNotice
  | { kind: 'started'; inbox: number }
  | { kind: 'opened'; surfaceId: number; window: number };

/** Posted to the thread's inbox window after each order, since it sleeps where Node cannot wake it. */
export const WM_ORDER = 0x8001;
