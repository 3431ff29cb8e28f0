import type { Rect, Size } from '@corvantile/framework/geometry';

/** A game's window as the overlay platform reports it, in physical pixels. Early reports may lack their sizes. */
export interface GameWindowReport {
  /** Without the window's frame and title bar. */
  size?: Partial<Size>;
  /** On the screen. */
  bounds?: Partial<Rect>;
  screen?: { scaleFactor?: number };
  focused?: boolean;
}

/** A report with usable sizes, and what follows from its display's scale. */
export interface GameWindowInfo extends GameWindowReport {
  size: Size;
  bounds: Rect;
  logicWidth: number;
  logicHeight: number;
  dpiScale: number;
}

/** Whether overlays can take input from the game. The app only passes it on. */
export type GameInputReport = Readonly<Record<string, unknown>>;

/** Either about a window or, with the `gameId` 0, about input. */
export interface GameWindowUpdatedEvent {
  gameId: number;
  pid?: number;
  gameWindowInfo: GameWindowInfo | null;
  gameInputInfo: GameInputReport | null;
}

/** A game window's size in physical pixels, and divided by its display's scale. */
export interface GameResolution extends Size {
  logicalWidth: number;
  logicalHeight: number;
}
