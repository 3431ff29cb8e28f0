import { readFileSync } from 'node:fs';
import type { AppWindow, WindowOptions, Windows } from '../../window.types';
import { HostEmitter } from '../host-emitter';
import type { BrowserPage } from '../pages/browser-page';
import { BrowserWindow, type WindowHost } from './browser-window';

export class BrowserWindows
  extends HostEmitter<{ created: [window: AppWindow]; 'all-closed': [] }>
  implements Windows
{
  readonly #host: WindowHost;
  readonly #windows = new Map<number, BrowserWindow>();

  constructor(host: WindowHost) {
    super();
    this.#host = host;
  }

  create(options: WindowOptions): BrowserWindow {
    const { bridgeScript: path, bridgeScope: scope = [], pageArguments: argv = [] } = options;
    const bridgeScript =
      path === undefined ? undefined : { path, scope, argv, source: readFileSync(path, 'utf8') };
    const window = new BrowserWindow(options, bridgeScript, this.#host);
    this.#windows.set(window.page.id, window);
    window.page.on('destroyed', () => this.#windows.delete(window.page.id));
    // After every listener of `closed`, one of which may open the next window.
    window.on('closed', () => queueMicrotask(() => this.#windows.size === 0 && this.emit('all-closed')));
    this.emit('created', window);
    return window;
  }

  all(): BrowserWindow[] {
    return [...this.#windows.values()];
  }

  fromPageId(pageId: number): BrowserWindow | undefined {
    return this.#windows.get(pageId);
  }

  pageOfMainFrame(frameId: string): BrowserPage | undefined {
    return this.all().find(({ page }) => page.targetId === frameId)?.page;
  }
}
