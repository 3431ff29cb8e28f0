import type { Rect } from '@corvantile/framework/geometry';

export interface FoundGame {
  classId: number;
  name: string;
  pid: number;
  path: string;
  /** Empty where the system does not tell it. */
  commandLine: string;
  isElevated: boolean;
}

export interface GameWindow {
  /** The client area on the screen, in physical pixels. While minimised, where it lay before. */
  bounds: Rect;
  /** False while the game is minimised or another program is in front. */
  focused: boolean;
  /** Without one, that of the display under the window's middle. */
  scaleFactor?: number;
}

/** Where a source writes down what it sees. One process at a time stands for a game id. */
export interface GameRegister {
  launch(game: FoundGame): void;
  /** When the window first appears, and at each change. */
  setWindow(classId: number, window: GameWindow): void;
  exit(classId: number): void;
}

/** Finds and follows the games on this computer, those that run already included, until it is disposed. */
export type GameSource = (register: GameRegister) => Disposable;
