/** What the tray's script tells the app, each as a line of JSON. */
export type TrayNotice =
  | { kind: 'ready'; window: number }
  | { kind: 'click' }
  /** The app answers with a line of `MenuEntry[]`. */
  | { kind: 'menu-wanted' }
  /** The index counts in the last answer. */
  | { kind: 'chosen'; index: number }
  /** The user logs off or shuts the PC down; there are a few seconds left. */
  | { kind: 'session-end' }
  | { kind: 'failed'; reason: string };

export type MenuEntry = { label: string; enabled?: boolean } | 'separator';

/** Posted to the script's window, it removes the icon and ends the script. */
export const WM_CLOSE = 0x0010;
