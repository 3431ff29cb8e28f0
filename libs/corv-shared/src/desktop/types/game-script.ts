import type { Point, Rect } from '@corvantile/framework/geometry';
import type { GepGameEvent, GepInfoUpdate } from '../events/game-events';

export interface ScriptedGameWindow {
  /** On the screen, in physical pixels. */
  bounds: Rect;
  /** True unless told otherwise. */
  focused?: boolean;
}

export interface ScriptedGame {
  classId: number;
  name: string;
  pid?: number;
  path?: string;
  commandLine?: string;
  isElevated?: boolean;
  /** Only the utility package notices a game that the platform does not support. */
  isUnsupported?: boolean;
  /** What the game events provider offers for it. */
  features?: string[];
  /** What the provider knows of a game that ran before the app: by category, then key. */
  info?: Record<string, Record<string, unknown>>;
  /** Without one the game has no window until `setGameWindow`. */
  window?: ScriptedGameWindow;
}

/** In physical pixels from the game window's top-left corner. */
export interface ScriptedMouse extends Point {
  type: 'move' | 'down' | 'up' | 'wheel';
  /** The left one unless told otherwise. */
  button?: 'left' | 'middle' | 'right';
  /** How far the wheel turns, in pixels; positive scrolls down. */
  deltaY?: number;
}

/** Who got a key or a mouse action. */
export interface InputOutcome {
  reachedGame: boolean;
  /** Names of the hotkeys that fired, or of the overlay windows that saw the mouse: a click only when it was caught. */
  receivers: string[];
}

export interface OverlayWindowState {
  name: string;
  isVisible: boolean;
  /** It is visible, its page answers, and its game has the focus. */
  isOnScreen: boolean;
  passthrough: string;
  /** In physical pixels from the game window's top-left corner. */
  bounds: Rect;
}

export interface OverlayState {
  /** Ids of the running games. */
  games: number[];
  windows: OverlayWindowState[];
  /** Names of the registered hotkeys. */
  hotkeys: string[];
}

/** An overlay as it lies over the game. */
export interface ScreenLayer {
  id: number;
  /** In physical pixels from the game window's top-left corner. */
  bounds: Rect;
  isVisible: boolean;
  /** In base64; absent while the asker has the newest frame. */
  png?: string;
}

export interface ScreenState {
  version: number;
  /** The game that shows the overlays, if any has a window. */
  game?: { classId: number; name: string; bounds: Rect };
  /** The lowest first. */
  layers: ScreenLayer[];
}

/** Plays games and their player for the scripted overlay platform. The stand-ins call it as `overlay.<method>`. */
// @unused
export interface GameScript {
  /** Fails for a game that runs already; the next four fail for one that does not. */
  launchGame(game: ScriptedGame): void;
  setGameWindow(classId: number, window: ScriptedGameWindow): void;
  exitGame(classId: number): void;
  sendInfo(update: GepInfoUpdate): void;
  sendEvent(event: GepGameEvent): void;
  /** Evenly spaced in real time. One command for all, since a command costs the app more than an event does. */
  sendEvents(events: GepGameEvent[], perSecond: number): Promise<void>;
  /** Keys are Windows virtual-key codes. */
  keyDown(keyCode: number): InputOutcome;
  keyUp(keyCode: number): InputOutcome;
  mouse(action: ScriptedMouse): Promise<InputOutcome>;
  inspect(): OverlayState;
  /** Waits until the frames show what the pages have done so far, and gives that version of the screen. */
  catchUp(): Promise<number>;
  /** Answers when the screen has another version than `since`, and after half a second in any case. */
  watchScreen(since: number): Promise<ScreenState>;
}
