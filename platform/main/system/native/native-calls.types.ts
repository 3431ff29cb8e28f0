import type { Point } from '@corvantile/framework/geometry';

/** The handle of a window of any process; 0 means none. */
export type WindowHandle = number;

/** The handle of a monitor; 0 means none. */
export type MonitorHandle = number;

/** In physical pixels. */
export interface NativeRect {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

export interface ProcessMemory {
  workingSetKB: number;
  privateKB: number;
}

export interface MonitorInfo {
  rcMonitor: NativeRect;
  rcWork: NativeRect;
  dwFlags: number;
  szDevice: string;
}

/** What the taskbar makes of a window. */
export interface TaskbarIdentity {
  /** Windows with the same one share a button. */
  appId: string;
  name: string;
  /** The command line that a pinned button runs. */
  command: string;
  /** The path of an .ico file. */
  icon?: string;
}

/**
 * The functions of Windows that the app calls. None of them logs; callers do.
 *
 * On other systems there is nothing to find: searches answer 0, null or false, and whatever would
 * act on a window fails.
 */
export interface NativeCalls {
  /** The first top-level window, in z-order, with exactly this title. */
  findWindowByTitleExact(title: string): WindowHandle;
  /** The first visible top-level window of a process. */
  findWindowByPid(pid: number): WindowHandle;
  /** Class name and title must be ASCII. */
  findWindowA(className: string, title: string): WindowHandle;
  GetForegroundWindow(): WindowHandle;
  GetActiveWindow(): WindowHandle;
  /**
   * Lets every program come to the front until the user's next input; false when Windows refused. It heeds only a
   * process that may do so itself, such as one that the user has just started, and our windows are the browser's.
   */
  shareForeground(): boolean;
  /**
   * Does the same as `shareForeground` from the background, for what the user has just asked for. It takes an input of
   * our own making, to which an anti-cheat may object, so beside a game it does nothing. Never call it regularly: the
   * user counts as present then.
   */
  claimForeground(): boolean;
  /** Asks Windows itself, so that it also answers before anybody watches the games. A client is none. */
  isGameRunning(): boolean;

  /**
   * Puts a window directly below another one; non-zero on success. The flags (`native-constants`)
   * default to: unmoved, unsized, shown, not activated. It never waits for the window's process.
   */
  SetWindowPos(window: WindowHandle, insertAfter: WindowHandle, flags?: number): number;
  /** Brings a minimised window back and leaves the focus where it is. It never waits for the window's process. */
  showWithoutFocus(window: WindowHandle): void;
  /** Hands a window to the system's move loop and returns at once; false when Windows refused. */
  startSystemDrag(window: WindowHandle): boolean;
  /** Lasts as long as the window. Fails when Windows refuses; the app runs on meanwhile. */
  setTaskbarIdentity(window: WindowHandle, identity: TaskbarIdentity): Promise<void>;

  /** By default the monitor nearest to the window. */
  monitorFromHwnd(window: WindowHandle, flags?: number): MonitorHandle;
  getMonitorInfoEx(monitor: MonitorHandle): MonitorInfo | null;
  listMonitors(): MonitorInfo[];
  friendlyNameFromSzDevice(szDevice: string): string | null;

  /**
   * Gives the window's answer; the app runs on meanwhile. Fails when the window is gone or has not answered within
   * `MESSAGE_TIMEOUT_MS`, so an answer of 0 is always the window's own.
   */
  sendMessageA(window: WindowHandle, message: number, wParam?: number, lParam?: number): Promise<number>;
  /** Sends a text as WM_COPYDATA; answers and fails like `sendMessageA`. */
  sendDataMessage(window: WindowHandle, text: string, timeoutMs?: number): Promise<number>;
  /** Ends the process that owns a window, if the window is still there. */
  killWindowProcess(window: WindowHandle): void;
  /** Whether some process holds a named event of this name. */
  openEventExists(name: string): boolean;
  /** Settles with the button pressed; the app runs on while the box is open. */
  MessageBoxW(text: string, title: string): Promise<number>;

  /** The character that a virtual key types alone, on the keyboard of the window in front. */
  keyCharacter(keyCode: number): string | null;
  /** In physical pixels. */
  cursorPosition(): Point | null;
  /** Since the user's last input. */
  idleMilliseconds(): number | null;
  processMemory(pid: number): ProcessMemory | null;
  /** Where the user keeps his downloads, which he may have moved. */
  downloadsFolder(): string | null;

  isCurrentProcessElevated(): boolean;
  /** True when the program was started, false when the user refused; the app runs on meanwhile. */
  runAsAdmin(executable: string, args: readonly string[], cwd?: string): Promise<boolean>;

  /** Encrypts for the current Windows user. Elsewhere it throws "DPAPI only works on Windows". */
  dpapiProtectBuffer(plain: Uint8Array): Buffer;
  /** Throws "CryptUnprotectData failed" for damaged data and for another user's. */
  dpapiUnprotectBuffer(encrypted: Uint8Array): Buffer;
}
