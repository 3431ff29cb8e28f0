import type { ScriptedGame } from '@corvantile/corv-shared/desktop/types/game-script';
import { describeDisplay } from '../../runtime/display-list';
import { ScriptedRuntime } from '../../runtime/scripted/scripted-runtime';
import type { PlatformHotkey } from '../overlay-package.types';
import { ScriptedOverlayPlatform } from './scripted-overlay-platform';

export const GAME_ID = 24482;
export const ON_FIRST_DISPLAY = { x: 100, y: 50, width: 1280, height: 720 };
export const ON_SCALED_DISPLAY = { x: 2220, y: 150, width: 1500, height: 900 };
export const GAME = {
  classId: GAME_ID,
  name: 'Deadlock',
  pid: 7,
  path: 'C:\\game.exe',
  commandLine: 'game.exe --password=hunter2',
  window: { bounds: ON_FIRST_DISPLAY },
} satisfies ScriptedGame;

export const KEY = { TAB: 9, CTRL: 17, ALT: 18, G: 71, H: 72, U: 85 };

/** A computer with a display at 100 % and, right of it, one at 150 %. No package is ready yet. */
export function overlayStage(root?: string) {
  const runtime = new ScriptedRuntime(root);
  const scaled = { id: 2, bounds: { x: 1920, y: 0, width: 1280, height: 720 }, scaleFactor: 1.5 };
  runtime.displays.replace([runtime.displays.primary(), describeDisplay(scaled)]);
  const platform = new ScriptedOverlayPlatform(runtime);
  const { script } = platform;
  /** Holds the keys down in order and lets go in reverse; tells what became of the last one. */
  const press = (...keys: number[]) => {
    const outcome = keys.map((key) => script.keyDown(key)).at(-1);
    for (const key of keys.toReversed()) script.keyUp(key);
    return outcome;
  };
  return { runtime, platform, script, press };
}

export function platformHotkey(
  name: string,
  keyCode: number,
  held: Partial<PlatformHotkey['modifiers']> = {},
) {
  const modifiers = { ctrl: false, alt: false, shift: false, meta: false, ...held };
  return { name, keyCode, modifiers, passthrough: false };
}
