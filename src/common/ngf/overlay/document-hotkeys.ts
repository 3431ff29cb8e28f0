import type { OverlayHotkeys } from '@corvantile/corv-shared/common/types/hotkeys';
import type { PlatformHotkey } from '@corvantile/platform/overlay/overlay-package.types';
import {
  hasKey,
  mergeHotkeyWithOverlayToggleHotkey,
  toOverlayHotkey,
} from '../../game-controllers/hotkeys/base-overlay-hotkey-controller.utils';

const ALT_VARIANT_SUFFIX = ':alt';

/** These must also fire while Alt is held, and the platform matches modifiers exactly. */
const ALT_VARIANT_HOTKEY_NAMES: ReadonlySet<string> = new Set(['upgrade-check']);

export function toBaseHotkeyName(name: string): string {
  return name.endsWith(ALT_VARIANT_SUFFIX) ? name.slice(0, -ALT_VARIANT_SUFFIX.length) : name;
}

/** What to register for an overlay document: every hotkey but the activation hotkey needs that one held. */
export function toRegistrations(hotkeys: OverlayHotkeys, activationName: string | null): PlatformHotkey[] {
  const activation = activationName ? hotkeys[activationName] : null;
  return Object.entries(hotkeys).flatMap(([name, hotkey]) => {
    const merged = mergeHotkeyWithOverlayToggleHotkey(hotkey, name === activationName ? null : activation);
    if (!merged || !hasKey(merged)) return [];
    const record = toOverlayHotkey(merged, name);
    if (!ALT_VARIANT_HOTKEY_NAMES.has(name) || record.modifiers.alt) return [record];
    return [
      record,
      { ...record, name: name + ALT_VARIANT_SUFFIX, modifiers: { ...record.modifiers, alt: true } },
    ];
  });
}
