import type { WindowHandle } from './native-calls.types';
import type { Win32 } from './win32';

const GW_HWNDNEXT = 2;

/** The z-order changes during a walk, which could otherwise go round for ever. */
const MAX_WINDOWS_EXAMINED = 200_000;

/** On a Windows in Arabic, Hebrew or Persian, the browser puts them around its windows' titles. */
const DIRECTION_MARKS = /[\u200e\u200f\u202a-\u202e\u2066-\u2069]/g;

type Plain<Name extends keyof Win32> = {
  [Key in Name]: (...args: Parameters<Win32[Key]>) => ReturnType<Win32[Key]>;
};

export type WindowWalkCalls = Plain<
  | 'GetDesktopWindow'
  | 'GetTopWindow'
  | 'GetWindow'
  | 'GetWindowTextLengthW'
  | 'GetWindowTextW'
  | 'GetWindowThreadProcessId'
  | 'IsWindowVisible'
>;

export function findWindowByTitleExact(calls: WindowWalkCalls, title: string): WindowHandle {
  const plain = (text: string) => text.replace(DIRECTION_MARKS, '');
  return firstWindow(calls, (window) => plain(getWindowTextW(calls, window)) === plain(title));
}

export function findWindowByPid(calls: WindowWalkCalls, pid: number): WindowHandle {
  return firstWindow(calls, (window) => isVisibleWindowOf(calls, window, pid));
}

export function isVisibleWindowOf(calls: WindowWalkCalls, window: WindowHandle, pid: number): boolean {
  return getWindowThreadProcessId(calls, window) === pid && calls.IsWindowVisible(window) !== 0;
}

/** From front to back. */
export function* topLevelWindows(calls: WindowWalkCalls): Generator<WindowHandle> {
  let window = calls.GetTopWindow(calls.GetDesktopWindow());
  for (let examined = 0; window !== 0 && examined < MAX_WINDOWS_EXAMINED; examined++) {
    yield window;
    window = calls.GetWindow(window, GW_HWNDNEXT);
  }
}

function firstWindow(calls: WindowWalkCalls, matches: (window: WindowHandle) => boolean): WindowHandle {
  for (const window of topLevelWindows(calls)) if (matches(window)) return window;
  return 0;
}

function getWindowTextW(calls: WindowWalkCalls, window: WindowHandle): string {
  const length = calls.GetWindowTextLengthW(window);
  if (length <= 0) return '';
  const text = Buffer.alloc((length + 1) * 2);
  const copied = calls.GetWindowTextW(window, text, length + 1);
  return text.toString('utf16le', 0, copied * 2);
}

export function getWindowThreadProcessId(calls: WindowWalkCalls, window: WindowHandle): number {
  const pid: [number] = [0];
  calls.GetWindowThreadProcessId(window, pid);
  return pid[0];
}
