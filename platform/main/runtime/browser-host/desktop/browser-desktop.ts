import { readFile } from 'node:fs/promises';
import { freemem } from 'node:os';
import { join } from 'node:path';
import type { Size } from '@corvantile/framework/geometry';
import type { System } from '../../../system/system.types';
import { WindowsTray } from '../../../system/tray/windows-tray';
import type { Desktop, NotificationOptions, Tray } from '../../desktop.types';
import type { Outcome } from '../../outcome';
import { checkAccelerator } from './accelerators';
import { chooseFolder, openExternal, showInFileManager } from './desktop-programs';
import type { UtilityPage } from './utility-page';

/** How long a click on a notification is waited for. */
const NOTIFICATION_LIMIT_MS = 10 * 60_000;

const SHOW_NOTIFICATION = `(title, options) => new Promise((resolve, reject) => {
  const notification = new Notification(title, options);
  notification.onclick = () => { resolve(true); notification.close(); };
  notification.onclose = () => resolve(false);
  notification.onerror = reject;
})`;

const ENCODE_JPEG = `(base64, width, height, quality) => {
  const { buffer } = Uint8Array.fromBase64(base64);
  const pixels = new Uint32Array(buffer);
  pixels.forEach((bgra, i) => (pixels[i] = 0xff000000 | ((bgra & 0xff) << 16) | (bgra & 0xff00) | ((bgra >> 16) & 0xff)));
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  canvas.getContext('2d', { willReadFrequently: true }).putImageData(new ImageData(new Uint8ClampedArray(buffer), width, height), 0, 0);
  return canvas.toDataURL('image/jpeg', quality).split(',')[1];
}`;

export interface DesktopParts {
  appName: string;
  appFolder: string;
  system: System;
  utilityPage: UtilityPage;
  hasScreen: boolean;
}

/** As much of the desktop as a browser and the system's own programs reach: a tray on Windows, no global shortcuts. */
export class BrowserDesktop implements Desktop {
  readonly #parts: DesktopParts;

  constructor(parts: DesktopParts) {
    this.#parts = parts;
  }

  createTray(options: { icon: string; tooltip: string }): Tray | 'unsupported' {
    const { system, appFolder } = this.#parts;
    if (system.platform !== 'win32') return 'unsupported';
    return new WindowsTray(system.programs, join(appFolder, 'tray-script.js'), options);
  }

  showNotification(options: NotificationOptions): Outcome {
    if (!this.#parts.hasScreen) return 'unsupported';
    void this.#notify(options);
    return 'done';
  }

  openExternal(url: string, isAsked?: boolean): Promise<void> {
    return openExternal(this.#parts.system, url, isAsked);
  }

  async showInFileManager(path: string): Promise<Outcome> {
    return this.#parts.hasScreen ? showInFileManager(this.#parts.system, path) : 'unsupported';
  }

  async chooseFolder({ initialPath }: { initialPath?: string }): Promise<string[] | 'unsupported'> {
    const { system, appFolder, hasScreen } = this.#parts;
    return hasScreen ? chooseFolder(system, appFolder, initialPath) : 'unsupported';
  }

  writeClipboard(text: string): Promise<void> {
    return this.#parts.utilityPage.call('(text) => navigator.clipboard.writeText(text)', [text]);
  }

  readClipboard(): Promise<string> {
    return this.#parts.utilityPage.call('() => navigator.clipboard.readText()', []);
  }

  /** Only Windows tells; elsewhere the user counts as present. */
  idleSeconds(): number {
    return Math.floor((this.#parts.system.native.idleMilliseconds() ?? 0) / 1000);
  }

  freeMemoryKB(): number {
    return Math.floor(freemem() / 1024);
  }

  registerShortcut(accelerator: string, _onPress: () => unknown): boolean {
    checkAccelerator(accelerator);
    return false;
  }

  unregisterShortcut(_accelerator: string): void {}

  async encodeJpeg(
    { data, width, height }: Size & { data: Uint8Array },
    quality: number,
  ): Promise<Uint8Array> {
    const pixels = Buffer.from(data.buffer, data.byteOffset, data.byteLength).toString('base64');
    return Buffer.from(
      await this.#parts.utilityPage.call<string>(ENCODE_JPEG, [pixels, width, height, quality / 100]),
      'base64',
    );
  }

  async #notify({ body, icon, silent, onClick }: NotificationOptions): Promise<void> {
    const { appName, utilityPage } = this.#parts;
    const image = icon && (await readFile(icon, 'base64').catch(() => ''));
    const options = { body, silent, icon: image && `data:image/png;base64,${image}` };
    const isClicked = await utilityPage
      .call<boolean>(SHOW_NOTIFICATION, [appName, options], NOTIFICATION_LIMIT_MS)
      .catch(() => false);
    if (isClicked) await onClick?.();
  }
}
