import { MOD, MODIFIER_FLAGS } from '@corvantile/corv-shared/common/utils/hotkeys';
import { highWord } from '../../../system/native/own-windows';
import type { Handle } from '../../../system/native/win32';
import type { KeyChord } from '../../presenter.types';
import { presenterCalls } from './presenter-calls';

const [USAGE_PAGE_GENERIC, USAGE_KEYBOARD] = [1, 6];
const [RIDEV_REMOVE, RIDEV_INPUTSINK] = [0x1, 0x100];
const RID_INPUT = 0x10000003;
const [RAWINPUTDEVICE_SIZE, RAWINPUTHEADER_SIZE, RAWINPUT_SIZE] = [16, 24, 48];
const RI_KEY_BREAK = 1;
/** Stands for the prefix that some keys send ahead of themselves. */
const NO_KEY = 255;
/** Left and right Shift, Ctrl and Alt, from this code on. */
const [FIRST_SIDED_KEY, SIDED_KEYS] = [160, [MOD.SHIFT, MOD.SHIFT, MOD.CTRL, MOD.CTRL, MOD.ALT, MOD.ALT]];
const HOTKEY_FLAGS = { alt: 1, ctrl: 2, shift: 4, meta: 8 };

/**
 * Hears keys by raw input and swallows them as system hotkeys. Neither lies on the keys' way to the game, as a hook
 * would: however long this thread stalls, the game gets every other key on time.
 */
export class Keyboard {
  readonly #calls = presenterCalls();
  readonly #window: Handle;
  readonly #report: (keyCode: number, isDown: boolean) => void;
  readonly #held = new Set<number>();
  /** The ids of the system hotkeys: flags in the upper byte, key in the lower. */
  #swallowed = new Set<number>();
  #chords: KeyChord[] = [];
  #isHearing = false;

  constructor(window: Handle, report: (keyCode: number, isDown: boolean) => void) {
    this.#window = window;
    this.#report = report;
  }

  /** While it does not hear, it swallows nothing, and every key counts as released. */
  hear(isOn: boolean, chords: KeyChord[]): void {
    if (isOn !== this.#isHearing) this.#registerRawInput(isOn);
    this.#isHearing = isOn;
    this.#chords = isOn ? chords : [];
    if (!isOn) for (const keyCode of [...this.#held].reverse()) this.#change(keyCode, false);
    this.#updateSwallowed();
  }

  onRawInput(handle: Handle): void {
    const input = Buffer.alloc(RAWINPUT_SIZE);
    const read = this.#calls.GetRawInputData(handle, RID_INPUT, input, [input.length], RAWINPUTHEADER_SIZE);
    if (read <= 0 || !this.#isHearing) return;
    const flags = input.readUInt16LE(RAWINPUTHEADER_SIZE + 2);
    const key = input.readUInt16LE(RAWINPUTHEADER_SIZE + 6);
    if (key !== NO_KEY) this.#change(SIDED_KEYS[key - FIRST_SIDED_KEY] ?? key, !(flags & RI_KEY_BREAK));
  }

  /** Windows does not promise raw input for a press that it has swallowed. */
  onSwallowed(lParam: number): void {
    const keyCode = highWord(lParam);
    if (this.#isHearing && this.#calls.GetAsyncKeyState(keyCode) < 0) this.#change(keyCode, true);
  }

  #change(keyCode: number, isDown: boolean): void {
    if (isDown === this.#held.has(keyCode)) return;
    if (isDown) this.#held.add(keyCode);
    else this.#held.delete(keyCode);
    this.#updateSwallowed();
    this.#report(keyCode, isDown);
  }

  /** A system hotkey knows only the four flags, so a chord with a held key exists only while that key is down. */
  #updateSwallowed(): void {
    const isArmed = (chord: KeyChord) =>
      !chord.modifiers.custom ||
      this.#held.has(chord.modifiers.custom) ||
      // Until the swallowed key is let go, or its repeats would reach the game.
      (this.#held.has(chord.keyCode) && this.#swallowed.has(hotkeyIdOf(chord)));
    const wanted = new Set(this.#chords.filter(isArmed).map(hotkeyIdOf));
    for (const id of this.#swallowed) if (!wanted.has(id)) this.#calls.UnregisterHotKey(this.#window, id);
    // It fails where another program holds the same hotkey, and then the game does not get the key either.
    for (const id of wanted)
      if (!this.#swallowed.has(id)) this.#calls.RegisterHotKey(this.#window, id, id >> 8, id & 0xff);
    this.#swallowed = wanted;
  }

  #registerRawInput(isOn: boolean): void {
    const device = Buffer.alloc(RAWINPUTDEVICE_SIZE);
    device.writeUInt16LE(USAGE_PAGE_GENERIC, 0);
    device.writeUInt16LE(USAGE_KEYBOARD, 2);
    device.writeUInt32LE(isOn ? RIDEV_INPUTSINK : RIDEV_REMOVE, 4);
    device.writeBigInt64LE(BigInt(isOn ? this.#window : 0), 8);
    this.#calls.RegisterRawInputDevices(device, 1, device.length);
  }
}

function hotkeyIdOf({ keyCode, modifiers }: KeyChord): number {
  const flags = MODIFIER_FLAGS.reduce((sum, flag) => sum + (modifiers[flag] ? HOTKEY_FLAGS[flag] : 0), 0);
  return (flags << 8) | (keyCode & 0xff);
}
