/*
 * Stands in for the desktop's services in memory. Calls that would reach the user or the system
 * are recorded in public fields, and answers are read from fields that a test sets beforehand. The
 * tray works the other way round too: `choose` plays the user and runs the handler of a menu
 * entry. The encryption is a reversible byte flip with a prefix by which `decrypt` knows its own
 * output.
 */
import { Emitter } from '@corvantile/framework/emitter';
import type { Size } from '@corvantile/framework/geometry';
import type {
  Desktop,
  Encryption,
  NotificationOptions,
  Tray,
  TrayEvents,
  TrayMenuItem,
} from '../desktop.types';
import type { Outcome } from '../outcome';

export class ScriptedTray extends Emitter<TrayEvents> implements Tray {
  menu: TrayMenuItem[] = [];
  disposed = false;

  constructor(readonly options: { icon: string; tooltip: string }) {
    super();
  }

  setMenu(items: TrayMenuItem[]): void {
    this.menu = items;
  }

  /** The user picks an entry. */
  choose(label: string): unknown {
    // Separators are plain strings without a label, so they are dropped before the search. The
    // first entry with the label wins.
    const item = this.menu.filter((entry) => entry !== 'separator').find((entry) => entry.label === label);
    // `enabled` left out counts as enabled; only an explicit false makes the entry unavailable.
    if (!item || item.enabled === false) throw new Error(`the tray offers no "${label}"`);
    return item.onClick?.();
  }

  [Symbol.dispose](): void {
    this.disposed = true;
  }
}

export class ScriptedDesktop implements Desktop {
  readonly notifications: NotificationOptions[] = [];
  readonly openedUrls: string[] = [];
  readonly shownFiles: string[] = [];
  readonly shortcuts = new Map<string, () => unknown>();
  hasTray = true;
  tray: ScriptedTray | undefined;
  chosenFolders: string[] = [];
  clipboard = '';
  idle = 0;

  createTray(options: { icon: string; tooltip: string }): Tray | 'unsupported' {
    // Stores the new tray for the test and returns it in one go. A second call replaces the stored
    // one without disposing it.
    return this.hasTray ? (this.tray = new ScriptedTray(options)) : 'unsupported';
  }

  showNotification(options: NotificationOptions): Outcome {
    this.notifications.push(options);
    return 'done';
  }

  async openExternal(url: string): Promise<void> {
    this.openedUrls.push(url);
  }

  async showInFileManager(path: string): Promise<Outcome> {
    this.shownFiles.push(path);
    return 'done';
  }

  async writeClipboard(text: string): Promise<void> {
    this.clipboard = text;
  }

  /**
   * These arrow functions read their fields when called, so a test can change the answer at any
   * time before the call.
   */
  chooseFolder = async (): Promise<string[] | 'unsupported'> => this.chosenFolders;
  readClipboard = async () => this.clipboard;
  idleSeconds = () => this.idle;
  freeMemoryKB = () => 8 * 1024 * 1024;

  registerShortcut(accelerator: string, onPress: () => unknown): boolean {
    // The first registration keeps the shortcut; a later one gets false and its handler is
    // dropped.
    if (this.shortcuts.has(accelerator)) return false;
    this.shortcuts.set(accelerator, onPress);
    return true;
  }

  unregisterShortcut(accelerator: string): void {
    this.shortcuts.delete(accelerator);
  }

  async encodeJpeg({ width, height }: Size, quality: number): Promise<Uint8Array> {
    return Buffer.from(`jpeg ${width}x${height} at ${quality}`);
  }
}

const SEAL = 'sealed:';
/**
 * XOR with 0xff is its own inverse, so one function serves both directions: 0x73 becomes 0x8c and
 * then 0x73 again.
 */
const flip = (bytes: Uint8Array) => Buffer.from(bytes.map((byte) => byte ^ 0xff));

/** Reversible, never plain text, and it refuses what it did not make. */
export class ScriptedEncryption implements Encryption {
  available = true;

  isAvailable = () => this.available;

  encrypt(text: string): Uint8Array {
    return flip(Buffer.from(SEAL + text));
  }

  decrypt(bytes: Uint8Array): string {
    const text = flip(bytes).toString();
    // Bytes from elsewhere lack the prefix once flipped, so they throw instead of giving garbage.
    if (!text.startsWith(SEAL)) throw new Error('unable to decrypt');
    return text.slice(SEAL.length);
  }
}
