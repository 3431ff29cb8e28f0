/*
 * Creates the app's windows, visible and offscreen, and keeps them in a map by the id of their
 * page. Both kinds pass through `#add`, which registers a window, arranges its removal and
 * announces it; the lookups read the same map. The windows share one host object, through which a
 * taskbar identity set here reaches them.
 */
import { readFileSync } from 'node:fs';
import type { TaskbarIdentity } from '../../../system/native/native-calls.types';
import type { AppWindow, WindowOptions, Windows } from '../../window.types';
import { HostEmitter } from '../host-emitter';
import { BrowserOffscreenWindow, type OffscreenHost } from '../offscreen/browser-offscreen-window';
import type { BridgeScript } from '../pages/bridge-line';
import type { BrowserPage } from '../pages/browser-page';
import { BrowserWindow, type WindowHost } from './browser-window';

type AnyWindow = BrowserWindow | BrowserOffscreenWindow;

export class BrowserWindows
  extends HostEmitter<{ created: [window: AppWindow]; 'all-closed': [] }>
  implements Windows
{
  readonly #host: WindowHost & OffscreenHost;
  readonly #windows = new Map<number, AnyWindow>();

  constructor(host: WindowHost & OffscreenHost) {
    super();
    this.#host = host;
  }

  /** How the taskbar is to know the windows that open from now on. */
  identifyAs(identity: TaskbarIdentity): void {
    this.#host.taskbarIdentity = identity;
  }

  create(options: WindowOptions): BrowserWindow {
    return this.#add(new BrowserWindow(options, bridgeScriptOf(options), this.#host));
  }

  createOffscreen(options: WindowOptions): BrowserOffscreenWindow {
    return this.#add(new BrowserOffscreenWindow(options, bridgeScriptOf(options), this.#host));
  }

  async makeReady(): Promise<void> {
    await this.#host.supervisor.browser();
  }

  all(): AnyWindow[] {
    return [...this.#windows.values()];
  }

  fromPageId(pageId: number): AnyWindow | undefined {
    return this.#windows.get(pageId);
  }

  pageOfMainFrame(frameId: string): BrowserPage | undefined {
    // A main frame bears the id of its page's target, so the id of a frame further inside finds
    // nothing.
    return this.all().find(({ page }) => page.targetId === frameId)?.page;
  }

  #add<Window extends AnyWindow>(window: Window): Window {
    // Registered before `created` is emitted, so a listener can already look the window up.
    this.#windows.set(window.page.id, window);
    window.page.on('destroyed', () => this.#windows.delete(window.page.id));
    // After every listener of `closed`, one of which may open the next window.
    window.on('closed', () => queueMicrotask(() => this.#windows.size === 0 && this.emit('all-closed')));
    this.emit('created', window);
    return window;
  }
}

function bridgeScriptOf(options: WindowOptions): BridgeScript | undefined {
  const { bridgeScript: path, bridgeScope: scope = [], pageArguments: argv = [] } = options;
  // Read anew for each window and before it is constructed: an unreadable file makes the creating
  // call throw, and no window is registered.
  return path === undefined ? undefined : { path, scope, argv, source: readFileSync(path, 'utf8') };
}
