/** Keys that must be held for a hotkey to fire. An absent flag means "not held". */
interface HotkeyModifiers {
  ctrl?: boolean;
  alt?: boolean;
  shift?: boolean;
  meta?: boolean;
  /** The virtual-key code of one more key to hold, usually the overlay's toggle key. */
  custom?: number;
}

/** A hotkey as manifests, the user's settings and pages hold it. */
export interface OverlayHotkey {
  /** Its name for people. */
  title: string;
  /** The main key, as a Windows virtual-key code. */
  keyCode: number;
  modifiers?: HotkeyModifiers;
  /** Whether the game gets the key press as well. */
  passthrough?: boolean;
  /** A display text of the default combination. Labels are derived from the codes, never from this. */
  binding?: string;
}

/** Hotkeys by name. */
export type OverlayHotkeys = Record<string, OverlayHotkey>;

/** An installed hotkey, as an overlay page labels it. */
export interface OverlayHotkeyInfo {
  name: string;
  binding: string;
  /** The main key alone, which `binding` ends with. */
  keyLabel: string;
  keycode: number;
  /** The code of the key that must be held with it, or 0. */
  modifier: number;
}

/** The user's choices by hotkey name; null brings the default back. */
export type HotkeyOverrides = Record<string, OverlayHotkey | null>;

export type HotkeyState = 'pressed' | 'released';

/** What the overlay page of a manifest-driven game announces once it has loaded. */
export interface HotkeyDefaultsAnnouncement {
  game: string;
  /** The hotkey that must be held for all the others. */
  activationHotkeyName: string | null;
  hotkeys: OverlayHotkeys;
}
