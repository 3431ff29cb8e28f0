import type { MonitorHandle, MonitorInfo, NativeCalls, WindowHandle } from '../native/native-calls.types';
import { DEFAULT_WINDOW_POS_FLAGS } from '../native/native-constants';

export interface ScriptedWindow {
  readonly handle: WindowHandle;
  title: string;
  className: string;
  pid: number;
  visible: boolean;
  /** Messages to it run into their time limit. */
  hung: boolean;
  monitor: MonitorInfo | null;
  /** The texts and message numbers that it was sent. */
  readonly received: (string | number)[];
  /** Its answer to a text or a message number; 0 by default. */
  onMessage(message: string | number): number | void | Promise<number>;
}

const PROTECTED_MARK = Buffer.from('protected:');

export class ScriptedNativeCalls implements NativeCalls {
  /** The top-level windows in z-order, the topmost first. */
  windows: ScriptedWindow[] = [];
  /** The named events that exist. */
  readonly events = new Set<string>();
  monitors: MonitorInfo[] = [];
  elevated = false;
  /** What the user answers at the elevation prompt. */
  allowsElevation = true;

  readonly placements: { window: WindowHandle; insertAfter: WindowHandle; flags: number }[] = [];
  readonly drags: WindowHandle[] = [];
  readonly elevatedStarts: { executable: string; args: readonly string[]; cwd?: string }[] = [];
  readonly messageBoxes: { text: string; title: string }[] = [];
  #lastHandle = 0x10000;

  /** Opens a window below the others. */
  addWindow(facts: Partial<ScriptedWindow> = {}): ScriptedWindow {
    const window: ScriptedWindow = {
      handle: ++this.#lastHandle,
      title: '',
      className: '',
      pid: 0,
      visible: true,
      hung: false,
      monitor: null,
      received: [],
      onMessage: () => 0,
      ...facts,
    };
    this.windows.push(window);
    return window;
  }

  removeWindow(window: ScriptedWindow): void {
    this.windows = this.windows.filter((other) => other !== window);
  }

  findWindowByTitleExact(title: string): WindowHandle {
    return this.#find((window) => window.title === title);
  }

  findWindowByPid(pid: number): WindowHandle {
    return this.#find((window) => window.pid === pid && window.visible);
  }

  findWindowA(className: string, title: string): WindowHandle {
    return this.#find((window) => window.className === className && window.title === title);
  }

  GetForegroundWindow(): WindowHandle {
    return this.#find((window) => window.visible);
  }

  GetActiveWindow(): WindowHandle {
    return 0;
  }

  SetWindowPos(window: WindowHandle, insertAfter: WindowHandle, flags = DEFAULT_WINDOW_POS_FLAGS): number {
    this.placements.push({ window, insertAfter, flags });
    return 1;
  }

  showWithoutFocus(_window: WindowHandle): void {}

  startSystemDrag(window: WindowHandle): boolean {
    this.drags.push(window);
    return true;
  }

  async setTaskbarIdentity(): Promise<void> {}

  /** Every window has a monitor of its own, under the window's handle. */
  monitorFromHwnd(window: WindowHandle): MonitorHandle {
    return window;
  }

  getMonitorInfoEx(monitor: MonitorHandle): MonitorInfo | null {
    return this.#window(monitor)?.monitor ?? null;
  }

  listMonitors(): MonitorInfo[] {
    return this.monitors;
  }

  friendlyNameFromSzDevice(): string | null {
    return null;
  }

  async sendMessageA(window: WindowHandle, message: number): Promise<number> {
    return this.#send(window, message);
  }

  async sendDataMessage(window: WindowHandle, text: string): Promise<number> {
    return this.#send(window, text);
  }

  killWindowProcess(window: WindowHandle): void {
    this.windows = this.windows.filter(({ handle }) => handle !== window);
  }

  openEventExists(name: string): boolean {
    return this.events.has(name);
  }

  async MessageBoxW(text: string, title: string): Promise<number> {
    this.messageBoxes.push({ text, title });
    return 1;
  }

  shareForeground = () => true;
  claimForeground = () => true;
  isGameRunning = () => false;

  keyCharacter = () => null;
  cursorPosition = () => null;
  idleMilliseconds = () => null;
  processMemory = () => null;
  downloadsFolder = (): string | null => null;

  isCurrentProcessElevated(): boolean {
    return this.elevated;
  }

  async runAsAdmin(executable: string, args: readonly string[], cwd?: string): Promise<boolean> {
    this.elevatedStarts.push({ executable, args, cwd });
    return this.allowsElevation;
  }

  dpapiProtectBuffer(plain: Uint8Array): Buffer {
    return Buffer.concat([PROTECTED_MARK, scramble(plain)]);
  }

  dpapiUnprotectBuffer(encrypted: Uint8Array): Buffer {
    if (encrypted.length === 0) return Buffer.alloc(0);
    if (!PROTECTED_MARK.equals(encrypted.subarray(0, PROTECTED_MARK.length))) {
      throw new Error('CryptUnprotectData failed');
    }
    return scramble(encrypted.subarray(PROTECTED_MARK.length));
  }

  #find(matches: (window: ScriptedWindow) => boolean): WindowHandle {
    return this.windows.find(matches)?.handle ?? 0;
  }

  #window(handle: WindowHandle): ScriptedWindow | undefined {
    return this.windows.find((window) => window.handle === handle);
  }

  async #send(handle: WindowHandle, message: string | number): Promise<number> {
    const window = this.#window(handle);
    if (!window || window.hung) throw new Error(`window ${handle} did not answer`);
    window.received.push(message);
    return (await window.onMessage(message)) ?? 0;
  }
}

/** Its own inverse. */
function scramble(bytes: Uint8Array): Buffer {
  return Buffer.from(Uint8Array.from(bytes, (byte) => byte ^ 0x5a));
}
