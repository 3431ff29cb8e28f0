import { promisify } from 'node:util';
import { claimForeground, isGameRunning, shareForeground } from './foreground';
import { downloadsFolder } from './known-folders';
import { friendlyNameFromSzDevice, getMonitorInfoEx, listMonitors } from './monitors';
import type { NativeCalls } from './native-calls.types';
import { DEFAULT_WINDOW_POS_FLAGS, MB_OK, MONITOR_DEFAULTTONEAREST, SYNCHRONIZE } from './native-constants';
import { dpapiProtectBuffer, dpapiUnprotectBuffer } from './protected-data';
import { quoteWindowsArgument } from './quote-windows-argument';
import { cursorPosition, idleMilliseconds, keyCharacter, processMemory } from './session-state';
import { setTaskbarIdentity } from './taskbar-identity';
import { win32 } from './win32';
import { sendDataMessage, sendMessageA, startSystemDrag } from './window-messages';
import { findWindowByPid, findWindowByTitleExact, getWindowThreadProcessId } from './window-search';

const [SW_SHOWNORMAL, SW_SHOWNOACTIVATE] = [1, 4];
const SWP_ASYNCWINDOWPOS = 0x4000;
const LAST_SHELL_ERROR = 32;

export const windowsNativeCalls: NativeCalls = {
  findWindowByTitleExact: (title) => findWindowByTitleExact(win32(), title),
  findWindowByPid: (pid) => findWindowByPid(win32(), pid),
  findWindowA: (className, title) => win32().FindWindowA(className, title),
  GetForegroundWindow: () => win32().GetForegroundWindow(),
  GetActiveWindow: () => win32().GetActiveWindow(),
  shareForeground,
  claimForeground,
  isGameRunning,

  // Our windows belong to the browser's process, which a plain call would wait for without limit.
  SetWindowPos: (window, insertAfter, flags = DEFAULT_WINDOW_POS_FLAGS) =>
    win32().SetWindowPos(window, insertAfter, 0, 0, 0, 0, flags | SWP_ASYNCWINDOWPOS),
  showWithoutFocus: (window) => void win32().ShowWindowAsync(window, SW_SHOWNOACTIVATE),
  startSystemDrag,
  setTaskbarIdentity,

  monitorFromHwnd: (window, flags = MONITOR_DEFAULTTONEAREST) => win32().MonitorFromWindow(window, flags),
  getMonitorInfoEx,
  listMonitors,
  friendlyNameFromSzDevice,

  sendMessageA,
  sendDataMessage,
  killWindowProcess,
  openEventExists,
  MessageBoxW: (text, title) => promisify(win32().MessageBoxW.async)(0, text, title, MB_OK),

  keyCharacter,
  cursorPosition,
  idleMilliseconds,
  processMemory,
  downloadsFolder,

  isCurrentProcessElevated: () => win32().IsUserAnAdmin() !== 0,
  runAsAdmin,
  dpapiProtectBuffer,
  dpapiUnprotectBuffer,
};

function killWindowProcess(window: number): void {
  const pid = getWindowThreadProcessId(win32(), window);
  // To `kill`, 0 means ourselves.
  if (pid !== 0) process.kill(pid, 'SIGKILL');
}

function openEventExists(name: string): boolean {
  const event = win32().OpenEventA(SYNCHRONIZE, 0, name);
  if (event === 0) return false;
  win32().CloseHandle(event);
  return true;
}

/** Off the event loop: the prompt may stay open for longer than the watchdog waits for a heartbeat. */
async function runAsAdmin(executable: string, args: readonly string[], cwd = ''): Promise<boolean> {
  const parameters = args.map(quoteWindowsArgument).join(' ');
  const shellExecute = promisify(win32().ShellExecuteW.async);
  // Without this right, or at least an owner in front, the prompt may only flash in the taskbar.
  claimForeground();
  const owner = win32().GetForegroundWindow();
  const instance = await shellExecute(owner, 'runas', executable, parameters, cwd, SW_SHOWNORMAL);
  return instance > LAST_SHELL_ERROR;
}
