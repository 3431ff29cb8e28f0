import { MODIFIER_FLAGS, modifierFlagByKeyCode } from '@corvantile/corv-shared/common/utils/hotkeys';
import { Emitter } from '@corvantile/framework/emitter';
import type { HotkeyCallback, HotkeyService, PlatformHotkey } from '../overlay-package.types';
import type { KeyChord } from '../presenter.types';

/** The four flags must match exactly, or Ctrl+Q would also be Q. A modifier key sets its own flag. */
export function isChordPressed({ keyCode, modifiers }: KeyChord, key: number, held: number[]): boolean {
  const heldFlags = held.map((code) => modifierFlagByKeyCode[code]);
  return (
    keyCode === key &&
    (!modifiers.custom || held.includes(modifiers.custom)) &&
    MODIFIER_FLAGS.every((flag) => modifiers[flag] === heldFlags.includes(flag))
  );
}

/** The hotkeys, and the held keys of the focused game that they watch. */
export class Hotkeys extends Emitter<{ changed: []; fired: [] }> implements HotkeyService {
  readonly #registered = new Map<string, { hotkey: PlatformHotkey; callback: HotkeyCallback }>();
  /** Each held key with the names of the hotkeys that its press fired, which its release repeats. */
  readonly #held = new Map<number, string[]>();

  get registered(): PlatformHotkey[] {
    return [...this.#registered.values()].map(({ hotkey }) => hotkey);
  }

  get heldKeys(): number[] {
    return [...this.#held.keys()];
  }

  register(hotkey: PlatformHotkey, callback: HotkeyCallback): void {
    if (!Number.isInteger(hotkey.keyCode)) throw new Error(`hotkey ${hotkey.name} has no key code`);
    this.#registered.set(hotkey.name, { hotkey, callback });
    this.emit('changed');
  }

  unregister(name: string): void {
    if (this.#registered.delete(name)) this.emit('changed');
  }

  /** Gives the names of the hotkeys that fire. A key's repeats fire none. */
  press(key: number): string[] {
    if (this.#held.has(key)) return [];
    const held = [...this.heldKeys, key];
    const names = this.registered
      .filter((hotkey) => isChordPressed(hotkey, key, held))
      .map(({ name }) => name);
    this.#held.set(key, names);
    this.#report(names, 'pressed');
    return names;
  }

  release(key: number): string[] {
    const names = this.#held.get(key) ?? [];
    this.#held.delete(key);
    this.#report(names, 'released');
    return names;
  }

  /** For when no release would ever be heard of. */
  releaseAll(): void {
    for (const key of this.heldKeys.reverse()) this.release(key);
  }

  #report(names: string[], state: 'pressed' | 'released'): void {
    if (names.length > 0) this.emit('fired');
    for (const name of names) {
      const entry = this.#registered.get(name);
      entry?.callback(entry.hotkey, state);
    }
  }
}
