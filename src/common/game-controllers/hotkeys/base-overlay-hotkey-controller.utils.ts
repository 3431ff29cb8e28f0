import type {
  HotkeyOverrides,
  OverlayHotkey,
  OverlayHotkeyInfo,
  OverlayHotkeys,
} from '@corvantile/corv-shared/common/types/hotkeys';
import {
  getKeyLabelFromCode,
  hotkeyToBinding,
  type ModifierFlag,
  modifierFlagByKeyCode,
} from '@corvantile/corv-shared/common/utils/hotkeys';
import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import type { PlatformHotkey } from '@corvantile/platform/overlay/overlay-package.types';

/** The platform knows a modifier key that is down only by its flag, also where it is the hotkey's own or held key. */
export function toOverlayHotkey(
  { keyCode, modifiers, passthrough }: OverlayHotkey,
  name: string,
): PlatformHotkey {
  const { custom, ...flags } = modifiers ?? {};
  const [ownFlag, heldFlag] = [keyCode, custom ?? 0].map((code) => modifierFlagByKeyCode[code]);
  const isDown = (flag: ModifierFlag) => Boolean(flags[flag]) || flag === ownFlag || flag === heldFlag;
  const down = { ctrl: isDown('ctrl'), alt: isDown('alt'), shift: isDown('shift'), meta: isDown('meta') };
  return {
    name,
    keyCode,
    modifiers: custom === undefined || heldFlag ? down : { ...down, custom },
    passthrough: Boolean(passthrough),
  };
}

/** A page may store a hotkey that the user has cleared with the code 0, or with none. */
export function hasKey({ keyCode }: OverlayHotkey): boolean {
  return keyCode > 0;
}

/**
 * Makes a hotkey fire only while the toggle hotkey is held. Null when that one has no key: the other keys alone belong
 * to the game.
 */
export function mergeHotkeyWithOverlayToggleHotkey(
  hotkey: OverlayHotkey,
  toggle: OverlayHotkey | null | undefined,
): OverlayHotkey | null {
  if (!toggle) return hotkey;
  if (!hasKey(toggle)) return null;
  const { title, keyCode, passthrough } = hotkey;
  const either = (flag: ModifierFlag) => Boolean(hotkey.modifiers?.[flag] || toggle.modifiers?.[flag]);
  const flags = { ctrl: either('ctrl'), alt: either('alt'), shift: either('shift'), meta: either('meta') };
  return { title, keyCode, modifiers: { ...flags, custom: toggle.keyCode }, passthrough };
}

/** The label without the `custom` key, which pages show apart. */
export function getHotkeyBinding({ keyCode, modifiers }: OverlayHotkey): string {
  return hotkeyToBinding({ keyCode, modifiers: { ...modifiers, custom: undefined } });
}

export function getModifierKeyCode(hotkey: OverlayHotkey): number {
  return hotkey.modifiers?.custom ?? 0;
}

/** Hotkeys that are already merged with the toggle hotkey, as a page labels them. */
export function describeHotkeys(hotkeys: OverlayHotkeys): Record<string, OverlayHotkeyInfo> {
  return Object.fromEntries(
    Object.entries(hotkeys).map(([name, hotkey]) => [
      name,
      {
        name,
        binding: getHotkeyBinding(hotkey),
        keyLabel: getKeyLabelFromCode(hotkey.keyCode),
        keycode: hotkey.keyCode,
        modifier: getModifierKeyCode(hotkey),
      },
    ]),
  );
}

/** A game's hotkeys as they are or would be installed. */
export function computeHotkeys(
  { hotkeys, overlayToggleHotkey: toggleName }: Pick<GameManifest, 'hotkeys' | 'overlayToggleHotkey'>,
  overrides: HotkeyOverrides,
): Record<string, OverlayHotkeyInfo> {
  const toggle = toggleName ? (overrides[toggleName] ?? hotkeys[toggleName]) : null;
  const merged = Object.entries(hotkeys).map(([name, byDefault]) => {
    const hotkey = overrides[name] ?? byDefault;
    const held = name === toggleName ? null : toggle;
    return [name, mergeHotkeyWithOverlayToggleHotkey(hotkey, held) ?? hotkey] as const;
  });
  return describeHotkeys(Object.fromEntries(merged));
}
