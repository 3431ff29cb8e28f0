import type { EventSource } from '@corvantile/framework/emitter';
import type { Point } from '@corvantile/framework/geometry';
import type { AppWindow } from './window.types';

export type PointerButton = 'left' | 'middle' | 'right';

/** In the pixels of the window's picture. */
export type PointerInput = Point &
  ({ type: 'down' | 'up' | 'drag'; button: PointerButton } | { type: 'wheel'; deltaY: number });

export interface OffscreenEvents {
  /** A PNG that differs from the one before. Things that keep moving give only a few in a second. */
  frame: [png: Uint8Array];
  /** The window was shown or hidden, or `isAnswering` or `isLive` has changed. */
  changed: [];
}

/** The picture and the pointer of a window that no screen shows. */
export interface OffscreenView extends EventSource<OffscreenEvents> {
  /** False without a document, and from about a second into a hang of the page or its browser. */
  readonly isAnswering: boolean;
  /** Whether the last frame is what the page shows now: it is watched, answers, and has drawn since. */
  readonly isLive: boolean;

  /** Frames are made, and a hang is noticed, only while somebody watches. */
  setWatched(isWatched: boolean): void;
  /** The user has done something and waits for what follows: the next frames come without delay. */
  hurry(): void;
  /** Settles when a frame shows all that the page has done so far. It waits as long as the page hangs. */
  catchUp(): Promise<void>;
  /** Moves the pointer there, or off the page, and tells whether it rests on something drawn that takes it. */
  hover(point: Point | undefined): Promise<boolean>;
  /** Settles when the page has dealt with it or has gone. */
  input(input: PointerInput): Promise<void>;
}

/** Its bounds are physical pixels, of which only the size has an effect; at zoom 1 a pixel of its page is one of them. */
export interface OffscreenWindow extends AppWindow {
  readonly view: OffscreenView;
}
