import { copyFileSync, mkdirSync } from 'node:fs';
import { dirname } from 'node:path';
import type { Rect } from '@corvantile/framework/geometry';

type Colour = readonly [red: number, green: number, blue: number];

/** What the Win32 stand-in game shows: upright stripes, from the left edge of its client area. */
export const SCENE = {
  stripeWidth: 100,
  stripes: [
    [20, 120, 40],
    [200, 180, 90],
    [30, 40, 160],
  ] as readonly Colour[],
};

export const sceneAt = (x: number): Colour =>
  SCENE.stripes[Math.floor(x / SCENE.stripeWidth) % SCENE.stripes.length]!;

/** Makes it topmost and puts it above all other such windows, as games do when their video settings change. */
export const RAISE_KEY = { name: 'F1', code: 112 };
/** Has it tell its place in Windows' own order of windows, which the X screen need not show. */
export const LOOK_UP_KEY = { name: 'F2', code: 113 };

/** Its one argument, as JSON. */
export interface GameOptions {
  title: string;
  /** With the frame, if it has one. */
  bounds: Rect;
  isFramed?: boolean;
  /** The class of its window, as the real game names it. */
  className?: string;
  /** It leaves the focus alone, which tests that share a desktop must. */
  isBehind?: boolean;
}

/** Clicks count from the corner of the client area. */
export type GameInput =
  | { kind: 'focus' | 'blur' | 'wheel' | 'on-top' | 'covered' }
  | { kind: 'key-down' | 'key-up'; keyCode: number }
  | { kind: 'click'; x: number; y: number };

/** A game is known by its executable's name, so Node runs the stand-in under that name. */
export function installGame(node: string, executable: string): string {
  mkdirSync(dirname(executable), { recursive: true });
  copyFileSync(node, executable);
  return executable;
}
