import { expect, test } from 'vitest';
import { quoteWindowsArgument } from './quote-windows-argument';
import { hwndFromNativeWindowHandle } from './window-handle';
import { findWindowByPid, findWindowByTitleExact } from './window-search';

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

/** Each window's number is also that of its process. */
const ENDLESS = {
  GetDesktopWindow: () => -1,
  GetTopWindow: () => 1,
  GetWindow: (window: number) => window + 1,
  GetWindowThreadProcessId: (window: number, pid: [number]) => (pid[0] = window),
  IsWindowVisible: () => 1,
  GetWindowTextLengthW: () => 0,
  GetWindowTextW: () => 0,
};

test.each([
  [200_000, 200_000],
  [200_001, 0],
])('in an endless z-order, the search for window %i gives %i', (wanted, found) => {
  expect(findWindowByPid(ENDLESS, wanted)).toBe(found);
});

test('the marks of direction that a browser puts around a title are no part of it', () => {
  const titled = '\u202bThe title\u202c';
  const calls = {
    ...ENDLESS,
    GetWindowTextLengthW: () => titled.length,
    GetWindowTextW: (window: number, text: Buffer) => (window === 3 ? text.write(titled, 'utf16le') / 2 : 0),
  };
  expect(findWindowByTitleExact(calls, 'The title')).toBe(3);
});
