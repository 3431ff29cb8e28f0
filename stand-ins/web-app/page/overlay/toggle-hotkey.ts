/*
 * Defines the overlay's toggle hotkey once, for the code that registers, shows or presses it.
 */
import type { OverlayHotkey } from '@corvantile/corv-shared/common/types/hotkeys';

export const TOGGLE_HOTKEY_NAME = 'toggle-overlay';

export const TOGGLE_HOTKEY: OverlayHotkey = { title: 'Show or hide the overlay', keyCode: 119 };
