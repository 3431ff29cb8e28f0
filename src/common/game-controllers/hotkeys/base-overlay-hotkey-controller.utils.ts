import type { OverlayHotkey } from '@corvantile/corv-shared/common/types/hotkeys';
import { hotkeyToBinding, type ModifierFlag } from '@corvantile/corv-shared/common/utils/hotkeys';
import type { PlatformHotkey } from '@corvantile/platform/overlay/overlay-package.types';

export function toOverlayHotkey(
  { keyCode, modifiers, passthrough }: OverlayHotkey,
  name: string,
): PlatformHotkey {
  const { ctrl, alt, shift, meta, custom } = modifiers ?? {};
  const flags = { ctrl: Boolean(ctrl), alt: Boolean(alt), shift: Boolean(shift), meta: Boolean(meta) };
  return {
    name,
    keyCode,
    modifiers: custom === undefined ? flags : { ...flags, custom },
    passthrough: Boolean(passthrough),
  };
}

/** Makes a hotkey fire only while the toggle hotkey is held. */
export function mergeHotkeyWithOverlayToggleHotkey(
  hotkey: OverlayHotkey,
  toggle: OverlayHotkey | null | undefined,
): OverlayHotkey {
  if (!toggle) return hotkey;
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
