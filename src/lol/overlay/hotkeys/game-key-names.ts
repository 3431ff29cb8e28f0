import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { ModifierFlag } from '@corvantile/corv-shared/common/utils/hotkeys';
import type { GameHotkey } from '@corvantile/game-lol/client/game-settings';
import type { PlatformHotkey } from '@corvantile/platform/overlay/overlay-package.types';

const MODIFIER_OF_NAME = new Map<string, ModifierFlag>([
  ['ctrl', 'ctrl'],
  ['control', 'ctrl'],
  ['controlkey', 'ctrl'],
  ['alt', 'alt'],
  ['shift', 'shift'],
  ['meta', 'meta'],
  ['win', 'meta'],
  ['lwin', 'meta'],
  ['rwin', 'meta'],
]);

const F1 = 112;

/** Windows virtual-key codes. That of a letter or digit is its upper-case character's. */
const riotKeyNameToKeyCode = new Map<string, number>([
  ...Array.from({ length: 12 }, (_, index) => [`f${index + 1}`, F1 + index] as const),
  ...Object.entries({ space: 32, enter: 13, escape: 27, tab: 9, backspace: 8, delete: 46, insert: 45 }),
  ...Object.entries({ home: 36, end: 35, pageup: 33, pagedown: 34, capslock: 20 }),
  ...Object.entries({ up: 38, down: 40, left: 37, right: 39 }),
]);

/** A hotkey that only watches one of the game's bindings. Null without a main key, as for a mouse button. */
export function parseRiotKeysToOverlayHotkey(
  name: string,
  keys: Nullable<GameHotkey>,
): PlatformHotkey | null {
  const modifiers = { ctrl: false, alt: false, shift: false, meta: false };
  let keyCode: number | undefined;
  for (const key of keys ?? []) {
    const modifier = MODIFIER_OF_NAME.get(key.toLowerCase());
    if (modifier) modifiers[modifier] = true;
    else if (key.length === 1) keyCode = key.toUpperCase().charCodeAt(0);
    else keyCode = riotKeyNameToKeyCode.get(key.toLowerCase()) ?? keyCode;
  }
  return keyCode === undefined ? null : { name, keyCode, modifiers, passthrough: true };
}
