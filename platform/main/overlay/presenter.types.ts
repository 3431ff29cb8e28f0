import type { EventSource } from '@corvantile/framework/emitter';
import type { Point, Rect } from '@corvantile/framework/geometry';
import type { PointerButton } from '../runtime/offscreen.types';
import type { PlatformHotkey } from './overlay-package.types';

/** The place of one overlay window on the screen. */
export interface Surface {
  id: number;
  /** In physical pixels. A frame of another size is drawn from the corner, unscaled. */
  bounds: Rect;
  /** A hidden surface keeps its frame. One without a frame shows nothing. */
  isVisible: boolean;
  /**
   * - `ignored`: all input falls through.
   * - `watched`: the same, but the pointer's moves are reported.
   * - `captured`: buttons and wheel stop here, wherever the frame's alpha is not 0. A surface is captured only while
   *   the pointer rests on something of its page that takes it, so no click ever has to be handed on to the game.
   */
  pointer: 'ignored' | 'watched' | 'captured';
}

export type { PointerButton };

/** On the screen, in physical pixels. Buttons and wheel are reported only when a surface has taken them. */
export type PointerReport = Point &
  (
    | { type: 'move'; /** Whoever has got its press. */ isButtonHeld: boolean }
    /** The release goes to the surface of the press, wherever the pointer is by then. */
    | { type: 'down' | 'up'; surfaceId: number; button: PointerButton }
    /** In pixels, 100 to a notch; positive scrolls down. */
    | { type: 'wheel'; surfaceId: number; deltaY: number }
  );

/** A key whose press must not reach the game while exactly these flags, and the `custom` key, are held. */
export type KeyChord = Pick<PlatformHotkey, 'keyCode' | 'modifiers'>;

export interface PresenterEvents {
  /**
   * Moves come while any visible surface is not `ignored`, also outside it, and once after each arrangement. Where
   * nothing is drawn they may be thinned out, except in a drag.
   */
  pointer: [report: PointerReport];
  /** Every key, swallowed or not, as a Windows virtual-key code (16, 17 and 18 for either side). Repeats may come. */
  key: [keyCode: number, isDown: boolean];
  /** It has ended, or hung and was ended; nothing of it is left on the screen. The next one is told everything anew. */
  died: [reason: string];
}

/**
 * Shows the overlays' frames over the game and reports pointer and keys. It decides nothing, and exists only while an
 * overlay window does. No call waits or throws.
 *
 * A page or browser that hangs is the caller's to notice, which then hides its surface. But when this process hangs
 * or dies, the presenter itself must hide everything and swallow nothing within two seconds, until it hears from it again.
 */
export interface Presenter extends EventSource<PresenterEvents>, Disposable {
  /** All surfaces, the lowest first. One that is left out is gone, with its frame. */
  arrange(surfaces: Surface[]): void;
  /**
   * A whole frame of an arranged surface: a PNG, 8-bit RGB or RGBA. Unlike in other PNGs, its colours are already
   * multiplied by alpha: so the browser's screencast sends them. A busy presenter may skip all but the newest.
   */
  draw(surfaceId: number, png: Uint8Array): void;
  /** Keys are read only while this is on, which is while the game has the focus. It begins off. */
  hearKeys(isOn: boolean): void;
  /** Replaces the list. It is empty while the game has no focus. */
  swallow(chords: KeyChord[]): void;
}
