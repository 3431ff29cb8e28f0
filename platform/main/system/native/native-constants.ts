export const SWP_NOSIZE = 0x0001;
export const SWP_NOMOVE = 0x0002;
export const SWP_NOACTIVATE = 0x0010;
export const SWP_SHOWWINDOW = 0x0040;
// @unused
export const HWND_NOTOPMOST = -2;
// @unused
export const SW_MAXIMIZE = 3;
// @unused
export const SW_RESTORE = 9;
export const MB_OK = 0;
export const SYNCHRONIZE = 0x100000;
export const MONITOR_DEFAULTTONEAREST = 2;

export const DEFAULT_WINDOW_POS_FLAGS = SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE | SWP_SHOWWINDOW;

/** Short enough that several messages in a row to a hung window don't look like a hung app. */
export const MESSAGE_TIMEOUT_MS = 3000;
