const MODIFIER = /^(Command|Cmd|Control|Ctrl|CommandOrControl|CmdOrCtrl|Alt|Option|AltGr|Shift|Super|Meta)$/i;
const KEY =
  /^([!-~]|F([1-9]|1\d|2[0-4])|Plus|Space|Tab|Capslock|Numlock|Scrolllock|Backspace|Delete|Insert|Return|Enter|Up|Down|Left|Right|Home|End|PageUp|PageDown|Escape|Esc|PrintScreen|num(\d|dec|add|sub|mult|div))$/i;

/** Any modifiers and then one key, joined by plus signs: `Ctrl+Shift+F9`. */
export function checkAccelerator(accelerator: string): void {
  const modifiers = accelerator.split('+');
  const key = modifiers.pop() ?? '';
  if (!KEY.test(key) || !modifiers.every((modifier) => MODIFIER.test(modifier))) {
    throw new TypeError(`malformed accelerator '${accelerator}'`);
  }
}
