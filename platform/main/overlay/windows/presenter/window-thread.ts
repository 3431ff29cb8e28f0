/*
 * Runs a blocking Win32 message loop on a thread of its own and turns what arrives there into
 * notices on the port that it was given. Orders wait on that port until a posted message wakes the
 * loop, which then takes them all. Those that describe a lasting state go into one record, and a
 * single step derives the windows, the keyboard and the pointer timer from that record and from
 * whether the app is silent. Each ping restarts a countdown. When it runs out everything is
 * withdrawn, and the next ping restores it from the same record.
 */
import { type MessagePort, receiveMessageOnPort } from 'node:worker_threads';
import { createOwnWindow, MSG_SIZE, WS_EX_TOOLWINDOW } from '../../../system/native/own-windows';
import type { Handle } from '../../../system/native/win32';
import type { KeyChord, Surface } from '../../presenter.types';
import { Keyboard } from './keyboard';
import { LayeredWindows } from './layered-windows';
import { Pointer } from './pointer';
import { presenterCalls } from './presenter-calls';
import { SILENCE_MS, type WindowNotice, type WindowOrder, WM_ORDER } from './presenter-protocol';

const [WM_CLOSE, WM_MOUSEACTIVATE, WM_INPUT, WM_TIMER, WM_HOTKEY] = [0x10, 0x21, 0xff, 0x113, 0x312];
const MA_NOACTIVATE = 3;
const SILENCE_TIMER = 1;
const POINTER_TIMER = { id: 2, ms: 30 };

/** Owns the presenter's windows and hears their messages. It withdraws them all while the app is silent. */
export class WindowThread {
  readonly #calls = presenterCalls();
  readonly #port: MessagePort;
  readonly #inbox: Handle;
  readonly #windows: LayeredWindows;
  readonly #keyboard: Keyboard;
  readonly #pointer: Pointer;
  readonly #wanted = { surfaces: [] as Surface[], chords: [] as KeyChord[], hearsKeys: false };
  #isAppSilent = false;
  #isPollingPointer = false;

  constructor(port: MessagePort) {
    this.#port = port;
    const procedure = this.#calls.toCallback(this.#onMessage);
    this.#inbox = createOwnWindow(WS_EX_TOOLWINDOW, procedure);
    this.#windows = new LayeredWindows(procedure, (surfaceId, window) =>
      this.#tell({ kind: 'opened', surfaceId, window }),
    );
    this.#keyboard = new Keyboard(this.#inbox, (keyCode, isDown) =>
      this.#tell({ kind: 'key', keyCode, isDown }),
    );
    this.#pointer = new Pointer((report) => this.#tell({ kind: 'pointer', report }));
  }

  /** Never returns. */
  run(): void {
    const message = Buffer.alloc(MSG_SIZE);
    // The other thread needs this handle before it can wake the loop. An order posted before the
    // loop first asks for a message simply waits in the queue.
    this.#tell({ kind: 'started', inbox: this.#inbox });
    while (this.#calls.GetMessageW(message, 0, 0, 0) > 0) this.#calls.DispatchMessageW(message);
  }

  readonly #onMessage = (window: Handle, message: number, wParam: number, lParam: number): number => {
    if (message === WM_MOUSEACTIVATE) return MA_NOACTIVATE;
    // The default handling would destroy the window.
    if (message === WM_CLOSE) return 0;
    if (message === WM_ORDER) this.#obeyAll();
    else if (message === WM_INPUT) this.#keyboard.onRawInput(lParam);
    else if (message === WM_HOTKEY) this.#keyboard.onSwallowed(lParam);
    else if (message === WM_TIMER && wParam === POINTER_TIMER.id) this.#pointer.poll();
    else if (message === WM_TIMER && wParam === SILENCE_TIMER) this.#onSilence();
    else if (Pointer.hears(message)) {
      const target = this.#windows.find(window);
      if (target) this.#pointer.onMessage(target, message, wParam, lParam);
      return 0;
    }
    // Raw input comes through here as well after the keyboard has read it, since Windows frees its
    // data in the default handling.
    return this.#calls.DefWindowProcW(window, message, wParam, lParam);
  };

  #obeyAll(): void {
    // The loop keeps this thread's event loop from running, so a `message` listener would never
    // fire. One wake may take several orders, and the wakes that follow then find the port empty.
    for (let next; (next = receiveMessageOnPort(this.#port));) this.#obey(next.message as WindowOrder);
  }

  #obey(order: WindowOrder): void {
    if (order.kind === 'ping') return this.#onPing();
    if (order.kind === 'blank') return this.#windows.setBlank(order.window, order.isBlank);
    if (order.kind === 'arrange') this.#wanted.surfaces = order.surfaces;
    else if (order.kind === 'swallow') this.#wanted.chords = order.chords;
    else this.#wanted.hearsKeys = order.isOn;
    this.#apply();
  }

  #onPing(): void {
    // Setting a timer with the same id replaces it, so the 1200 ms count anew from each ping. With
    // a ping every 300 ms, about four in a row must be missing before it fires.
    this.#calls.SetTimer(this.#inbox, SILENCE_TIMER, SILENCE_MS, null);
    this.#tell({ kind: 'pong' });
    this.#windows.stayAboveGame();
    if (!this.#isAppSilent) return;
    this.#isAppSilent = false;
    this.#apply();
  }

  #onSilence(): void {
    // A Windows timer repeats until it is killed, and one withdrawal is enough.
    this.#calls.KillTimer(this.#inbox, SILENCE_TIMER);
    this.#isAppSilent = true;
    this.#apply();
  }

  #apply(): void {
    const { surfaces, chords, hearsKeys } = this.#wanted;
    const isHeard = !this.#isAppSilent;
    // The surfaces are hidden in copies, so the record keeps what the app asked for.
    const arranged = isHeard ? surfaces : surfaces.map((surface) => ({ ...surface, isVisible: false }));
    const shown = arranged.filter(({ isVisible }) => isVisible);
    this.#pointer.letGoUnlessOn(shown);
    this.#windows.arrange(arranged);
    this.#keyboard.hear(isHeard && hearsKeys, chords);
    this.#pollPointer(shown.some(({ pointer }) => pointer !== 'ignored'));
  }

  #pollPointer(isWanted: boolean): void {
    // A surface may have begun to capture over a button that the game got, and must not take its release.
    this.#pointer.forgetPlace();
    if (isWanted === this.#isPollingPointer) return;
    this.#isPollingPointer = isWanted;
    if (isWanted) this.#calls.SetTimer(this.#inbox, POINTER_TIMER.id, POINTER_TIMER.ms, null);
    else this.#calls.KillTimer(this.#inbox, POINTER_TIMER.id);
  }

  #tell(notice: WindowNotice): void {
    this.#port.postMessage(notice);
  }
}
