import { MODIFIER_FLAGS, modifierFlagByKeyCode } from '@corvantile/corv-shared/common/utils/hotkeys';
import type { InputOutcome } from '@corvantile/corv-shared/desktop/types/game-script';
import type { HotkeyCallback, HotkeyService, PlatformHotkey } from '../overlay-package.types';

/** The four flags must match exactly, or Ctrl+Q would also be Q. A modifier key sets its own flag. */
function isMatch({ keyCode, modifiers }: PlatformHotkey, key: number, held: number[]): boolean {
  const heldFlags = held.map((code) => modifierFlagByKeyCode[code]);
  return (
    keyCode === key &&
    (!modifiers.custom || held.includes(modifiers.custom)) &&
    MODIFIER_FLAGS.every((flag) => modifiers[flag] === heldFlags.includes(flag))
  );
}

/** The keyboard of a focused game, with the hotkeys that watch it. */
export class ScriptedKeyboard implements HotkeyService {
  readonly #registered = new Map<string, { hotkey: PlatformHotkey; callback: HotkeyCallback }>();
  /** Each held key with what its press led to, which its release repeats. */
  readonly #held = new Map<number, InputOutcome>();

  get registered(): PlatformHotkey[] {
    return [...this.#registered.values()].map(({ hotkey }) => hotkey);
  }

  register(hotkey: PlatformHotkey, callback: HotkeyCallback): void {
    if (!Number.isInteger(hotkey.keyCode)) throw new Error(`hotkey ${hotkey.name} has no key code`);
    this.#registered.set(hotkey.name, { hotkey, callback });
  }

  unregister(name: string): void {
    this.#registered.delete(name);
  }

  press(key: number): InputOutcome {
    const repeated = this.#held.get(key);
    if (repeated) return { reachedGame: repeated.reachedGame, receivers: [] };
    const held = [...this.#held.keys(), key];
    const matches = this.registered.filter((hotkey) => isMatch(hotkey, key, held));
    const outcome = {
      reachedGame: matches.every(({ passthrough }) => passthrough),
      receivers: matches.map(({ name }) => name),
    };
    this.#held.set(key, outcome);
    this.#report(outcome, 'pressed');
    return outcome;
  }

  release(key: number): InputOutcome {
    const outcome = this.#held.get(key) ?? { reachedGame: true, receivers: [] };
    this.#held.delete(key);
    this.#report(outcome, 'released');
    return outcome;
  }

  /** For a game that loses the focus: no release would ever follow. */
  releaseAll(): void {
    for (const key of [...this.#held.keys()].reverse()) this.release(key);
  }

  #report({ receivers }: InputOutcome, state: 'pressed' | 'released'): void {
    for (const name of receivers) {
      const entry = this.#registered.get(name);
      entry?.callback(entry.hotkey, state);
    }
  }
}
