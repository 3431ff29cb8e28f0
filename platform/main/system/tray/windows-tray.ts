import { setTimeout } from 'node:timers/promises';
import { Emitter } from '@corvantile/framework/emitter';
import type { Tray, TrayEvents, TrayMenuItem } from '../../runtime/desktop.types';
import { win32 } from '../native/win32';
import type { Programs, RunningProgram } from '../programs/programs.types';
import { type TrayNotice, WM_CLOSE } from './tray-protocol';

const RESTART_PAUSE_MS = 2000;

/**
 * The app's half of the icon in the notification area. The icon belongs to a process of its own
 * (`tray-script.ts`), because an open menu holds its thread for as long as the user likes.
 */
export class WindowsTray extends Emitter<TrayEvents> implements Tray {
  #script: RunningProgram | undefined;
  #menu: TrayMenuItem[] = [];
  /** What the user chooses from, even when the menu is replaced while it is open. */
  #shownMenu: TrayMenuItem[] = [];
  #window: number | undefined;
  #failure: string | undefined;
  #isDisposed = false;

  constructor(programs: Programs, script: string, { icon, tooltip }: { icon: string; tooltip: string }) {
    super();
    void this.#keepRunning(() =>
      programs.startScript(script, [String(process.pid), icon, tooltip], {
        // Otherwise Windows would kill it with the app, before it has taken its icon away.
        detached: true,
        input: true,
        onLine: (line) => this.#hear(JSON.parse(line) as TrayNotice),
      }),
    );
  }

  setMenu(items: TrayMenuItem[]): void {
    this.#menu = items;
  }

  [Symbol.dispose](): void {
    this.#isDisposed = true;
    this.#menu = this.#shownMenu = [];
    this.removeAllListeners();
    this.#close();
  }

  /** One that has shown its icon is started again: without it the app would not hear the session's end either. */
  async #keepRunning(start: () => RunningProgram): Promise<void> {
    for (let wasShown = true; wasShown && !this.#isDisposed;) {
      this.#script = start();
      const { exitCode, error } = await this.#script.ended;
      wasShown = this.#window !== undefined;
      this.#window = undefined;
      if (this.#isDisposed) return;
      this.emit('failed', error ?? new Error(this.#failure ?? `the tray ended with code ${exitCode}`));
      await setTimeout(RESTART_PAUSE_MS, undefined, { ref: false });
    }
  }

  #hear(notice: TrayNotice): void {
    switch (notice.kind) {
      case 'ready':
        this.#window = notice.window;
        if (this.#isDisposed) this.#close();
        break;
      case 'click':
      case 'session-end':
        this.emit(notice.kind);
        break;
      case 'menu-wanted':
        this.#shownMenu = this.#menu;
        this.#script?.write(`${JSON.stringify(this.#shownMenu)}\n`);
        break;
      case 'chosen': {
        const item = this.#shownMenu[notice.index];
        if (item !== 'separator') item?.onClick?.();
        break;
      }
      case 'failed':
        this.#failure = notice.reason;
    }
  }

  #close(): void {
    if (this.#window !== undefined) win32().PostMessageW(this.#window, WM_CLOSE, 0, 0);
  }
}
