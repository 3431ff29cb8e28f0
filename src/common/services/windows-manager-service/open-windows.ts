import { WindowKey } from '@corvantile/corv-shared/desktop/manifest/common-manifest';
import { dispose } from '@corvantile/framework/disposable';
import type { AppWindow } from '@corvantile/platform/runtime/window.types';
import type { ManifestRegistry } from '../../core/manifests/manifest-registry';
import type { WindowPage } from './window-page';
import { attempt, logger } from './windows-log';

/** The open desktop windows by key. The main windows of all games are one window, kept under the root key. */
export class OpenWindows implements Disposable {
  readonly #byKey = new Map<string, AppWindow>();
  readonly #pages = new Map<AppWindow, WindowPage>();
  readonly #manifests: ManifestRegistry;

  constructor(manifests: ManifestRegistry) {
    this.#manifests = manifests;
  }

  /** Without those that are destroyed but have not said so yet. */
  all(): Map<string, AppWindow> {
    return new Map(this.#byKey.entries().filter(([, window]) => !window.isDestroyed()));
  }

  get(key: string): AppWindow | undefined {
    const window = this.#byKey.get(this.entryOf(key));
    return window?.isDestroyed() ? undefined : window;
  }

  /** The key under which this key's window is kept. */
  entryOf(key: string): string {
    return this.#manifests.isMainWindow(key) ? WindowKey.CORV_WEB_ROOT : key;
  }

  pageOf(window: AppWindow): WindowPage {
    return this.#pages.get(window)!;
  }

  /** Keeps the window until it closes. */
  add(key: string, window: AppWindow, page: WindowPage): void {
    // Fixed now: by then a newer manifest may name another main window, or the key may have a new window.
    const entry = this.entryOf(key);
    this.#byKey.set(entry, window);
    this.#pages.set(window, page);
    window.once('closed', () => {
      if (this.#byKey.get(entry) === window) this.#byKey.delete(entry);
      this.#pages.delete(window);
    });
  }

  /** Ends all that waits for a page. The windows stay. */
  [Symbol.dispose](): void {
    this.#pages.values().forEach(dispose);
  }

  /** For a window that may well be closed. Gives nothing without one, or after a failure, which is logged. */
  ifOpen<Result>(
    key: string,
    failureText: string,
    action: (window: AppWindow) => Result,
  ): Result | undefined {
    const window = this.get(key);
    if (!window) logger.info(`window ${key} doesn't exist`);
    return window && attempt(failureText, () => action(window));
  }

  /** For a window that its caller believes open. */
  expected(key: string): AppWindow | undefined {
    const window = this.get(key);
    if (!window) logger.error('there are no window', key);
    return window;
  }
}
