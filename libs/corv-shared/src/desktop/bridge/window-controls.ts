import type { Point } from '@corvantile/framework/geometry';
import type { SettingKey } from '@corvantile/framework/keys';

// What the bridge script calls on a page's behalf, filling in the page's own window key or game.

export interface WindowControls {
  onDragMove(key: string): unknown;
  minimize(key: string): unknown;
  maximize(key: string): unknown;
  reveal(key: string): unknown;
  bringToFront(key: string): unknown;
  hide(key: string): unknown;
  close(key: string): unknown;
  getIsMaximized(key: string): boolean;
}

export interface OverlayControls {
  setWindowPassthrough(key: string, passthrough: boolean): void;
  getWindowCursorPosition(key: string): Point | null;
}

export interface SettingsControls {
  get(key: SettingKey, game: string | null): unknown;
  set(key: SettingKey, value: unknown, game: string | null): void;
  has(key: SettingKey, game: string | null): boolean;
  getAll(game: string | null): Record<string, unknown>;
}
