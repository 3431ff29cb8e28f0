import type { NativeCalls } from './native-calls.types';

function onlyOnWindows(what: string): () => never {
  return () => {
    throw new Error(`${what} only works on Windows`);
  };
}

/** The native calls on every system but Windows. */
export const absentNativeCalls: NativeCalls = {
  findWindowByTitleExact: () => 0,
  findWindowByPid: () => 0,
  findWindowA: () => 0,
  GetForegroundWindow: () => 0,
  GetActiveWindow: () => 0,
  shareForeground: () => false,
  claimForeground: () => false,
  isGameRunning: () => false,
  SetWindowPos: onlyOnWindows('SetWindowPos'),
  showWithoutFocus: onlyOnWindows('showWithoutFocus'),
  startSystemDrag: onlyOnWindows('startSystemDrag'),
  setTaskbarIdentity: async () => onlyOnWindows('setTaskbarIdentity')(),
  monitorFromHwnd: () => 0,
  getMonitorInfoEx: () => null,
  listMonitors: () => [],
  friendlyNameFromSzDevice: () => null,
  sendMessageA: async () => onlyOnWindows('sendMessageA')(),
  sendDataMessage: async () => onlyOnWindows('sendDataMessage')(),
  killWindowProcess: onlyOnWindows('killWindowProcess'),
  openEventExists: () => false,
  MessageBoxW: async () => onlyOnWindows('MessageBoxW')(),
  keyCharacter: () => null,
  cursorPosition: () => null,
  idleMilliseconds: () => null,
  processMemory: () => null,
  downloadsFolder: () => null,
  isCurrentProcessElevated: () => false,
  runAsAdmin: async () => false,
  dpapiProtectBuffer: onlyOnWindows('DPAPI'),
  dpapiUnprotectBuffer: onlyOnWindows('DPAPI'),
};
