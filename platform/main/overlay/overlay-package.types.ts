import type { HotkeyState } from '@corvantile/corv-shared/common/types/hotkeys';
import type { GameInputReport, GameWindowReport } from '@corvantile/corv-shared/desktop/types/game-window';
import type { EventSource } from '@corvantile/framework/emitter';
import type { Point, Rect } from '@corvantile/framework/geometry';
import type { Display } from '../runtime/displays.types';
import type { AppWindow, WindowOptions } from '../runtime/window.types';

export interface GameRecord {
  classId: number;
  name: string;
  processInfo?: { pid: number; fullPath: string; commandLine: string };
}

export interface OverlayPackageEvents {
  error: [...details: unknown[]];
  /** Only a game that was injected into reports its window and can show overlays. */
  'game-launched': [launch: { inject(): void }, game: GameRecord];
  'game-exit': [game: GameRecord, wasInjected: boolean];
  'game-injected': [game: GameRecord];
  'game-injection-error': [game: GameRecord, error: unknown, ...details: unknown[]];
  'game-focus-changed': [window: GameWindowReport, game: GameRecord, focused: boolean];
  'game-window-changed': [window: GameWindowReport, game: GameRecord];
  'game-input-interception-changed': [input: GameInputReport];
  'game-input-exclusive-mode-changed': [input: GameInputReport];
}

/** Who gets the pointer over what an overlay has drawn: the game alone, the game while the page sees it move, or the page. */
export type PassthroughMode = 'passThrough' | 'passThroughAndNotify' | 'noPassThrough';

/** Sizes are in physical pixels. */
export interface OverlayWindowOptions extends Omit<WindowOptions, 'position' | 'maxSize'> {
  name: string;
  /** It lies over these games alone. */
  gameIds: readonly number[];
  /** It lies over those with a lower level, which is 0 when absent, and over older ones of its own. */
  level?: number;
}

/** A window drawn over the game. It starts hidden and moves with the game's window. */
export interface OverlayWindow {
  readonly name: string;
  /** Shows, closes and holds the page. It is placed through `setBounds` below, never directly. */
  readonly window: AppWindow;
  readonly overlayOptions: { passthrough: PassthroughMode };

  /** In physical pixels from the game window's top-left corner. */
  getBounds(): Rect;
  /** Members left out stay as they are; fractions are rounded. */
  setBounds(bounds: Partial<Rect>): void;
  /** The display that it lies on, which its bounds cannot tell. */
  getDisplay(): Display;
  /** A one-way message to its page. */
  send(channel: string, ...args: unknown[]): void;
}

export interface PlatformHotkey {
  name: string;
  /** A Windows virtual-key code, as is `custom`. */
  keyCode: number;
  modifiers: { ctrl: boolean; alt: boolean; shift: boolean; meta: boolean; custom?: number };
  /** Whether the game gets the key as well. */
  passthrough: boolean;
}

export type HotkeyCallback = (hotkey: PlatformHotkey, state: HotkeyState) => unknown;

/** A hotkey fires only while one of its games has the focus. Either call may throw. */
export interface HotkeyService {
  /** A name that the same games use already loses its old hotkey and callback. */
  register(hotkey: PlatformHotkey, callback: HotkeyCallback, gameIds: readonly number[]): void;
  unregister(name: string, gameIds: readonly number[]): void;
}

/** The package "overlay": windows over a game, and the input that goes to it. */
export interface OverlayPackage extends EventSource<OverlayPackageEvents> {
  readonly hotkeys: HotkeyService;

  /** Only these games are reported; those that run already are reported now. */
  registerGames(filter: { gamesIds: number[] }): Promise<{ success: boolean }>;
  createWindow(options: OverlayWindowOptions): Promise<OverlayWindow>;
  /** Those that have not closed, lowest first. */
  getAllWindows(): OverlayWindow[];
  fromWindow(window: AppWindow): OverlayWindow | undefined;
  /** The mouse cursor on the screen, in physical pixels. */
  cursorPoint(): Point;
  removeAllListeners(): void;
}
