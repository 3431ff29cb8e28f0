/*
 * Plays a person at the desktop: what the app shows, opens or registers is kept in memory, and
 * commands on the control line read those records or act on them. A command such as
 * `notifications.click` looks up its target and runs the callback that the app left there. Tray
 * changes, new notifications and opened URLs also go out unasked, by way of `#tell`. Idle seconds
 * and chosen folders travel the other way: a command sets them, and the app gets them when it next
 * asks.
 */
import type { Control } from '../../../control/control.types';
import type { NotificationOptions, Tray, TrayMenuItem } from '../../desktop.types';
import type { Outcome } from '../../outcome';
import { ScriptedTray } from '../../scripted/scripted-desktop';
import { checkAccelerator } from '../desktop/accelerators';
import { BrowserDesktop, type DesktopParts } from '../desktop/browser-desktop';
import { existing, handlePlayed } from './handle-played';
import type { NotificationReport, PlayedNotices, TrayReport } from './played-commands.types';

/** Where the desktop has a real tray, that one shows the same menu and works as well. */
class PlayedTray extends ScriptedTray {
  /**
   * Stays undefined where the desktop has no tray; the scripted menu then works alone.
   */
  readonly #real: Tray | undefined;
  onChange = () => {};

  constructor(options: ScriptedTray['options'], real: Tray | 'unsupported') {
    super(options);
    if (real === 'unsupported') return;
    this.#real = real;
    // Emitted again here, so that the app's listeners hear a real click and a played one alike.
    real.on('click', () => this.emit('click'));
    real.on('session-end', () => this.emit('session-end'));
    real.on('failed', (error) => this.emit('failed', error));
  }

  override setMenu(items: TrayMenuItem[]): void {
    super.setMenu(items);
    this.#real?.setMenu(items);
    // Comes last, because the listener calls `report()`, which reads the menu that was just set.
    this.onChange();
  }

  override [Symbol.dispose](): void {
    super[Symbol.dispose]();
    this.#real?.[Symbol.dispose]();
    this.onChange();
  }

  /**
   * Null means that the tray is gone. An item without `enabled` counts as enabled; just an
   * explicit false turns it off.
   */
  report(): TrayReport | null {
    const menu = this.menu.map((item) =>
      item === 'separator' ? item : { label: item.label, enabled: item.enabled !== false },
    );
    return this.disposed ? null : { tooltip: this.options.tooltip, menu };
  }
}

/** The desktop of a build made for the stand-ins, who see and work it over the control line. */
export class PlayedDesktop extends BrowserDesktop {
  readonly #control: Control;
  readonly #notifications: NotificationOptions[] = [];
  readonly #shortcuts = new Map<string, () => unknown>();
  readonly #openedUrls: string[] = [];
  readonly #shownFiles: string[] = [];
  #tray: PlayedTray | undefined;
  #chosenFolders: string[] = [];
  #idleSeconds = 0;

  constructor(parts: DesktopParts, control: Control) {
    super(parts);
    this.#control = control;
    // The handlers look at the fields when a command arrives, so they find a tray or shortcut that
    // was created long after this.
    handlePlayed(control, {
      'tray.read': () => this.#tray?.report() ?? null,
      'tray.click': () => void existing(this.#tray, 'tray').emit('click'),
      'tray.choose': async (label) => {
        await existing(this.#tray, 'tray').choose(label);
      },
      'notifications.list': () => this.#notifications.map(toReport),
      'notifications.click': async (text) => {
        // The latest match counts: after "Hi", "Bye", "Hi", the text "Hi" clicks the third. One
        // without `onClick` is clicked to no effect.
        await existing(
          this.#notifications.findLast(({ body }) => body === text),
          'such notification',
        ).onClick?.();
      },
      'shortcuts.list': () => [...this.#shortcuts.keys()],
      'shortcuts.press': async (accelerator) => {
        await existing(this.#shortcuts.get(accelerator), 'such shortcut')();
      },
      'desktop.openedUrls': () => this.#openedUrls,
      'desktop.shownFiles': () => this.#shownFiles,
      'desktop.setIdleSeconds': (seconds) => void (this.#idleSeconds = seconds),
      'desktop.setChosenFolders': (folders) => void (this.#chosenFolders = folders),
      'clipboard.read': () => this.readClipboard(),
      'clipboard.write': (text) => this.writeClipboard(text),
    });
  }

  override createTray(options: { icon: string; tooltip: string }): Tray {
    const tray = (this.#tray = new PlayedTray(options, super.createTray(options)));
    tray.onChange = () => this.#tell('tray.changed', tray.report());
    return tray;
  }

  override showNotification(options: NotificationOptions): Outcome {
    // Kept whole, since a later click needs `onClick`, which the report leaves out.
    this.#notifications.push(options);
    this.#tell('desktop.notified', toReport(options));
    return 'done';
  }

  override async openExternal(url: string): Promise<void> {
    // The URL is recorded and announced, but the base method is not called, so nothing opens.
    this.#openedUrls.push(url);
    this.#tell('desktop.opened', url);
  }

  override async showInFileManager(path: string): Promise<Outcome> {
    this.#shownFiles.push(path);
    return 'done';
  }

  override async chooseFolder(): Promise<string[]> {
    return this.#chosenFolders;
  }

  override idleSeconds(): number {
    return this.#idleSeconds;
  }

  override registerShortcut(accelerator: string, onPress: () => unknown): boolean {
    checkAccelerator(accelerator);
    // The first registration stays in force; a second one for the same string gets false and its
    // callback is not kept.
    if (this.#shortcuts.has(accelerator)) return false;
    this.#shortcuts.set(accelerator, onPress);
    return true;
  }

  override unregisterShortcut(accelerator: string): void {
    this.#shortcuts.delete(accelerator);
  }

  #tell<Topic extends keyof PlayedNotices>(topic: Topic, payload: PlayedNotices[Topic]): void {
    this.#control.notify(topic, payload);
  }
}

function toReport({ body, silent = false }: NotificationOptions): NotificationReport {
  return { body, silent };
}
