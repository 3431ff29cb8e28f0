import { MODIFIER_FLAGS, modifierFlagByKeyCode } from '@corvantile/corv-shared/common/utils/hotkeys';
import { Emitter } from '@corvantile/framework/emitter';
import type { HotkeyCallback, HotkeyService, PlatformHotkey } from '../overlay-package.types';
import type { KeyChord } from '../presenter.types';

interface RegisteredHotkey {
  hotkey: PlatformHotkey;
  callback: HotkeyCallback;
  gameIds: readonly number[];
}

/** The four flags must match exactly, or Ctrl+Q would also be Q. A modifier key sets its own flag. */
export function isChordPressed({ keyCode, modifiers }: KeyChord, key: number, held: number[]): boolean {
  const heldFlags = held.map((code) => modifierFlagByKeyCode[code]);
  return (
    keyCode === key &&
    (!modifiers.custom || held.includes(modifiers.custom)) &&
    MODIFIER_FLAGS.every((flag) => modifiers[flag] === heldFlags.includes(flag))
  );
}

/** Two games may use the same name. */
function idOf(name: string, gameIds: readonly number[]): string {
  return `${gameIds.join()} ${name}`;
}

/** The hotkeys of all games, and the held keys of the focused one. */
export class Hotkeys extends Emitter<{ changed: []; fired: [] }> implements HotkeyService {
  readonly #registered = new Map<string, RegisteredHotkey>();
  /** Each held key with the hotkeys that its press fired, which its release repeats. */
  readonly #held = new Map<number, string[]>();

  get registered(): PlatformHotkey[] {
    return [...this.#registered.values()].map(({ hotkey }) => hotkey);
  }

  get heldKeys(): number[] {
    return [...this.#held.keys()];
  }

  /** What fires while this game has the focus. */
  of(gameId: number): PlatformHotkey[] {
    const own = [...this.#registered.values()].filter(({ gameIds }) => gameIds.includes(gameId));
    return own.map(({ hotkey }) => hotkey);
  }

  register(hotkey: PlatformHotkey, callback: HotkeyCallback, gameIds: readonly number[]): void {
    if (!Number.isInteger(hotkey.keyCode)) throw new Error(`hotkey ${hotkey.name} has no key code`);
    this.#registered.set(idOf(hotkey.name, gameIds), { hotkey, callback, gameIds });
    this.emit('changed');
  }

  unregister(name: string, gameIds: readonly number[]): void {
    if (this.#registered.delete(idOf(name, gameIds))) this.emit('changed');
  }

  /** Gives the names of the game's hotkeys that fire. A key's repeats fire none. */
  press(key: number, gameId: number): string[] {
    if (this.#held.has(key)) return [];
    const held = [...this.heldKeys, key];
    const ids = [...this.#registered].flatMap(([id, { hotkey, gameIds }]) =>
      gameIds.includes(gameId) && isChordPressed(hotkey, key, held) ? id : [],
    );
    this.#held.set(key, ids);
    return this.#report(ids, 'pressed');
  }

  release(key: number): string[] {
    const ids = this.#held.get(key) ?? [];
    this.#held.delete(key);
    return this.#report(ids, 'released');
  }

  /** For when no release would ever be heard of. */
  releaseAll(): void {
    for (const key of this.heldKeys.reverse()) this.release(key);
  }

  #report(ids: string[], state: 'pressed' | 'released'): string[] {
    if (ids.length > 0) this.emit('fired');
    return ids.flatMap((id) => {
      const entry = this.#registered.get(id);
      entry?.callback(entry.hotkey, state);
      return entry?.hotkey.name ?? [];
    });
  }
}
