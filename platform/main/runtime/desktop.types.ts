import type { EventSource } from '@corvantile/framework/emitter';
import type { Size } from '@corvantile/framework/geometry';
import type { Outcome } from './outcome';

export type TrayMenuItem = { label: string; enabled?: boolean; onClick?: () => unknown } | 'separator';

export interface TrayEvents {
  click: [];
  /** The user logs off or shuts the PC down, and whatever still runs in a few seconds is killed. */
  'session-end': [];
  /** The icon could not be shown, or has gone for good. */
  failed: [error: Error];
}

export interface Tray extends Disposable, EventSource<TrayEvents> {
  /** Replaces the whole menu. */
  setMenu(items: TrayMenuItem[]): void;
}

export interface NotificationOptions {
  body: string;
  icon?: string;
  silent?: boolean;
  onClick?: () => unknown;
}

/** The user's desktop around the app's windows. */
export interface Desktop {
  createTray(options: { icon: string; tooltip: string }): Tray | 'unsupported';
  showNotification(options: NotificationOptions): Outcome;
  /**
   * Settles when the system has taken the address; rejects when it could not. What the user has not just asked for may
   * stay behind his windows.
   */
  openExternal(url: string, isAsked?: boolean): Promise<void>;
  showInFileManager(path: string): Promise<Outcome>;
  /** No paths when the user cancelled. */
  chooseFolder(options: { initialPath?: string }): Promise<string[] | 'unsupported'>;
  writeClipboard(text: string): Promise<void>;
  readClipboard(): Promise<string>;
  /** Since the user's last input. */
  idleSeconds(): number;
  freeMemoryKB(): number;
  /** False when it is taken or the host has no global shortcuts; throws on a malformed accelerator. */
  registerShortcut(accelerator: string, onPress: () => unknown): boolean;
  unregisterShortcut(accelerator: string): void;
  /** Four bytes a pixel: blue, green, red, alpha. The quality runs from 0 to 100. */
  encodeJpeg(bitmap: Size & { data: Uint8Array }, quality: number): Promise<Uint8Array>;
}

/** Only the same user on the same machine can decrypt. */
export interface Encryption {
  isAvailable(): boolean;
  encrypt(text: string): Uint8Array;
  decrypt(bytes: Uint8Array): string;
}
