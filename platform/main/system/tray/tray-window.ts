import type { Point } from '@corvantile/framework/geometry';
import { shareForeground } from '../native/foreground';
import { SYNCHRONIZE } from '../native/native-constants';
import { createOwnWindow, lowWord, MSG_SIZE, pointOf, WS_EX_TOOLWINDOW } from '../native/own-windows';
import { win32 } from '../native/win32';
import { type IconOptions, NotifyIcon } from './notify-icon';
import { showPopupMenu } from './popup-menu';
import { trayCalls } from './tray-calls';
import { type MenuEntry, type TrayNotice, WM_CLOSE } from './tray-protocol';

const [WM_ENDSESSION, WM_CONTEXTMENU, WM_TIMER] = [0x0016, 0x007b, 0x0113];
const [NIN_SELECT, NIN_KEYSELECT] = [0x0400, 0x0401];
const ICON_MESSAGE = 0x8001;
const MSGFLT_ALLOW = 1;
const INFINITE = 0xffffffff;
const [WAIT_OBJECT_0, QS_ALLINPUT, MWMO_INPUTAVAILABLE, PM_REMOVE] = [0, 0x04ff, 0x0004, 1];

/** The end of a session reaches the highest first, and all others, the browser among them, have a lower one. */
const FIRST_TO_END = 0x2ff;
/** Windows waits for five seconds, and then shows who holds it up. */
const SESSION_END_LIMIT_MS = 4500;
/** At log-in the taskbar can be too busy to take an icon, and it gives no sign when that is over. */
const RETRY_TIMER = { id: 1, ms: 2000 };
/** An open menu runs Windows' own loop, which does not wait for the app's end. */
const APP_CHECK_TIMER = { id: 2, ms: 250 };

export interface OwningApp {
  pid: number;
  tell(notice: TrayNotice): void;
  askForMenu(): MenuEntry[];
}

/** The hidden window behind the icon. Not a message-only one: those miss the news of a new taskbar. */
export class TrayWindow {
  readonly #calls = trayCalls();
  readonly #taskbarCreated = this.#calls.RegisterWindowMessageW('TaskbarCreated');
  readonly #app: OwningApp;
  readonly #appProcess: number;
  readonly #window: number;
  readonly #icon: NotifyIcon;
  #isMenuOpen = false;
  #isClosed = false;

  constructor(app: OwningApp, options: IconOptions) {
    const calls = this.#calls;
    this.#app = app;
    this.#appProcess = win32().OpenProcess(SYNCHRONIZE, 0, app.pid);
    if (this.#appProcess === 0) throw new Error('OpenProcess failed');

    calls.SetProcessShutdownParameters(FIRST_TO_END, 0);
    this.#window = createOwnWindow(WS_EX_TOOLWINDOW, calls.toCallback(this.#onMessage));
    this.#icon = new NotifyIcon(this.#window, ICON_MESSAGE, options);
    // An app that runs as administrator would not hear the taskbar, which does not.
    for (const message of [this.#taskbarCreated, ICON_MESSAGE]) {
      calls.ChangeWindowMessageFilterEx(this.#window, message, MSGFLT_ALLOW, null);
    }
  }

  /** Shows the icon, and returns when the window is closed or the app has ended. */
  run(): void {
    const { PeekMessageW, DispatchMessageW, DestroyWindow } = this.#calls;
    const message = Buffer.alloc(MSG_SIZE);
    try {
      this.#app.tell({ kind: 'ready', window: this.#window });
      this.#showIcon();
      while (!this.#isClosed && this.#waitForMessage()) {
        if (PeekMessageW(message, 0, 0, 0, PM_REMOVE)) DispatchMessageW(message);
      }
    } finally {
      this.#icon.remove();
      DestroyWindow(this.#window);
    }
  }

  /** False when the app ends first. */
  #waitForMessage(): boolean {
    const wait = this.#calls.MsgWaitForMultipleObjectsEx;
    return wait(1, [this.#appProcess], INFINITE, QS_ALLINPUT, MWMO_INPUTAVAILABLE) === WAIT_OBJECT_0 + 1;
  }

  readonly #onMessage = (window: number, message: number, wParam: number, lParam: number): number => {
    if (message === ICON_MESSAGE) this.#onIconEvent(lowWord(lParam), pointOf(wParam));
    else if (message === this.#taskbarCreated) this.#showIcon();
    else if (message === WM_TIMER && wParam === RETRY_TIMER.id) this.#showIcon();
    else if (message === WM_TIMER && wParam === APP_CHECK_TIMER.id) this.#closeIfAppHasEnded();
    else if (message === WM_CLOSE) this.#close();
    else if (message === WM_ENDSESSION && wParam !== 0) this.#endWithSession();
    else return this.#calls.DefWindowProcW(window, message, wParam, lParam);
    return 0;
  };

  #showIcon(): void {
    if (this.#icon.show()) this.#calls.KillTimer(this.#window, RETRY_TIMER.id);
    else this.#calls.SetTimer(this.#window, RETRY_TIMER.id, RETRY_TIMER.ms, null);
  }

  #onIconEvent(event: number, anchor: Point): void {
    if (event === NIN_SELECT || event === NIN_KEYSELECT) this.#handOver({ kind: 'click' });
    else if (event === WM_CONTEXTMENU && !this.#isMenuOpen) this.#openMenu(anchor);
  }

  #openMenu(anchor: Point): void {
    const { SetForegroundWindow, SetTimer, KillTimer } = this.#calls;
    // Only the menu of the foreground window closes at a click elsewhere.
    SetForegroundWindow(this.#window);
    const entries = this.#app.askForMenu();
    if (entries.length === 0) return;

    this.#isMenuOpen = true;
    SetTimer(this.#window, APP_CHECK_TIMER.id, APP_CHECK_TIMER.ms, null);
    const index = showPopupMenu(this.#window, entries, anchor);
    KillTimer(this.#window, APP_CHECK_TIMER.id);
    this.#isMenuOpen = false;
    if (index !== undefined) this.#handOver({ kind: 'chosen', index });
  }

  /** The click gave this process the right to come to the front, but the app's windows are the browser's. */
  #handOver(notice: TrayNotice): void {
    shareForeground();
    this.#app.tell(notice);
  }

  /** As long as this takes, Windows ends nobody else: the app can close its browser before Windows does. */
  #endWithSession(): void {
    this.#app.tell({ kind: 'session-end' });
    this.#calls.WaitForSingleObject(this.#appProcess, SESSION_END_LIMIT_MS);
  }

  #closeIfAppHasEnded(): void {
    if (this.#calls.WaitForSingleObject(this.#appProcess, 0) === WAIT_OBJECT_0) this.#close();
  }

  #close(): void {
    this.#isClosed = true;
    this.#calls.EndMenu();
  }
}
