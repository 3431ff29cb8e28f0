import { expect, test } from 'vitest';
import { quoteWindowsArgument } from './quote-windows-argument';
import { hwndFromNativeWindowHandle } from './window-handle';
import { findWindowByPid } from './window-search';

test.each([
  [undefined, 0],
  [[], 0],
  [[0x34, 0x12], 0x1234],
  [[0, 0, 0, 0x80, 0xff], 0x80000000],
  [[1, 0, 0, 0x80, 0, 0, 0, 0], 0x80000001],
  [[1, 0, 0, 0, 2, 0, 0, 0, 0xff], 0x200000001],
])('the native handle %j is the window %i', (bytes, handle) => {
  expect(hwndFromNativeWindowHandle(bytes && Uint8Array.from(bytes))).toBe(handle);
});

test.each([
  ['', '""'],
  ['a\\b', '"a\\b"'],
  ['C:\\', '"C:\\\\"'],
  ['a"b\\"', '"a\\"b\\\\\\""'],
])('the argument %s is quoted as %s', (argument, quoted) => {
  expect(quoteWindowsArgument(argument)).toBe(quoted);
});

test.each([
  [200_000, 200_000],
  [200_001, 0],
])('in an endless z-order, the search for window %i gives %i', (wanted, found) => {
  const calls = {
    GetDesktopWindow: () => -1,
    GetTopWindow: () => 1,
    GetWindow: (window: number) => window + 1,
    GetWindowThreadProcessId: (window: number, pid: [number]) => (pid[0] = window),
    IsWindowVisible: () => 1,
    GetWindowTextLengthW: () => 0,
    GetWindowTextW: () => 0,
  };
  expect(findWindowByPid(calls, wanted)).toBe(found);
});
