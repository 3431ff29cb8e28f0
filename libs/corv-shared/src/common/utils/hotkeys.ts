import type { OverlayHotkey } from '../types/hotkeys';

/** The virtual-key codes of the modifier keys. */
export const MOD = { CTRL: 17, SHIFT: 16, ALT: 18, META_LEFT: 91, META_RIGHT: 92 } as const;

export const MOD_SET: ReadonlySet<number> = new Set(Object.values(MOD));

/** In the order in which labels name them. */
export const MODIFIER_FLAGS = ['ctrl', 'alt', 'shift', 'meta'] as const;

export type ModifierFlag = (typeof MODIFIER_FLAGS)[number];

export const modifierFlagByKeyCode: Readonly<Record<number, ModifierFlag>> = {
  [MOD.CTRL]: 'ctrl',
  [MOD.SHIFT]: 'shift',
  [MOD.ALT]: 'alt',
  [MOD.META_LEFT]: 'meta',
  [MOD.META_RIGHT]: 'meta',
};

const MODIFIER_LABELS = { ctrl: 'Ctrl', alt: 'Alt', shift: 'Shift', meta: 'Meta' };

/** Labels of keys with consecutive codes; `labels` is separated by blanks. */
function keyRun(firstCode: number, labels: string, prefix = ''): Record<number, string> {
  return Object.fromEntries(labels.split(' ').map((label, index) => [firstCode + index, prefix + label]));
}

export const keyCodeToLabel: Readonly<Record<number, string>> = {
  8: 'Backspace',
  9: 'Tab',
  13: 'Enter',
  27: 'Esc',
  32: 'Space',
  46: 'Delete',
  ...keyRun(16, 'Shift Ctrl Alt'),
  ...keyRun(37, '← ↑ → ↓'),
  ...keyRun(48, '0 1 2 3 4 5 6 7 8 9'),
  ...keyRun(65, 'A B C D E F G H I J K L M N O P Q R S T U V W X Y Z'),
  ...keyRun(96, '0 1 2 3 4 5 6 7 8 9 * +', 'Num '),
  ...keyRun(109, '- . /', 'Num '),
  ...keyRun(112, '1 2 3 4 5 6 7 8 9 10 11 12', 'F'),
  ...keyRun(186, '; = , - . / `'),
  ...keyRun(219, "[ \\ ] '"),
};

/** Their labels differ from country to country. */
const PUNCTUATION_KEYS = new Set([186, 187, 188, 189, 190, 191, 192, 219, 220, 221, 222, 223, 226]);

type ReadKeyLabel = (code: number) => string | null;
let readKeyLabel: ReadKeyLabel = () => null;

/** Makes labels name a punctuation key as the player's keyboard does. */
export function followKeyboard(read: ReadKeyLabel): void {
  readKeyLabel = read;
}

export function getKeyLabelFromCode(code: number): string {
  const ownLabel = PUNCTUATION_KEYS.has(code) ? readKeyLabel(code) : null;
  return ownLabel ?? keyCodeToLabel[code] ?? `[${code}]`;
}

// @unused
export function isModifierCode(code: number): boolean {
  return MOD_SET.has(code);
}

/** Every key of the combination, for example "Ctrl+Tab+G". */
export function hotkeyToBinding({
  keyCode,
  modifiers,
}: Pick<OverlayHotkey, 'keyCode' | 'modifiers'>): string {
  const flags = MODIFIER_FLAGS.filter((flag) => modifiers?.[flag]).map((flag) => MODIFIER_LABELS[flag]);
  const keys = modifiers?.custom ? [modifiers.custom, keyCode] : [keyCode];
  return [...flags, ...keys.map(getKeyLabelFromCode)].join('+');
}
