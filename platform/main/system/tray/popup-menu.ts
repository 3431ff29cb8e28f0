import type { Point } from '@corvantile/framework/geometry';
import { win32 } from '../native/win32';
import { trayCalls } from './tray-calls';
import type { MenuEntry } from './tray-protocol';

const [MF_ENABLED, MF_GRAYED, MF_SEPARATOR] = [0, 0x001, 0x800];
const [TPM_RIGHTBUTTON, TPM_BOTTOMALIGN, TPM_RETURNCMD] = [0x002, 0x020, 0x100];
const WM_NULL = 0;

/** Returns when the menu has closed, with the index of the chosen entry if there is one. */
export function showPopupMenu(owner: number, entries: MenuEntry[], { x, y }: Point): number | undefined {
  const { CreatePopupMenu, AppendMenuW, TrackPopupMenuEx, DestroyMenu } = trayCalls();
  const menu = CreatePopupMenu();
  for (const [index, entry] of entries.entries()) {
    if (entry === 'separator') {
      AppendMenuW(menu, MF_SEPARATOR, 0, null);
    } else {
      // A single ampersand would vanish and underline the next letter.
      const label = entry.label.replaceAll('&', '&&');
      AppendMenuW(menu, entry.enabled === false ? MF_GRAYED : MF_ENABLED, index + 1, label);
    }
  }
  const chosen = TrackPopupMenuEx(menu, TPM_RIGHTBUTTON | TPM_BOTTOMALIGN | TPM_RETURNCMD, x, y, owner, null);
  // Without a message after it, the next menu would close as soon as it opens.
  win32().PostMessageW(owner, WM_NULL, 0, 0);
  DestroyMenu(menu);
  return chosen === 0 ? undefined : chosen - 1;
}
