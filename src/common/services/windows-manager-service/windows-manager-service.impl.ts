/*
 * Opens, shows, places and closes the app's windows by key; the main windows of the games share
 * one window, held under the root key. A restore resolves the key's manifest entry into a request,
 * then either reuses the open window or creates one, loads its page and shows it. Requests that
 * the player did not make may wait in the list of unasked windows, which calls back into restore
 * when their turn comes. Failures in opening and showing are logged instead of thrown, so a caller
 * that needs the window must look it up afterwards.
 */
import { toGameUrlSegment } from '@corvantile/corv-shared/common/types/game-url';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { WindowKey } from '@corvantile/corv-shared/desktop/manifest/common-manifest';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { joinUrl } from '@corvantile/framework/text/origins';
import type { Clock } from '@corvantile/framework/time/clock';
import type { Runtime } from '@corvantile/platform/runtime/runtime.types';
import type { AppWindow } from '@corvantile/platform/runtime/window.types';
import { SWP_NOACTIVATE, SWP_NOMOVE, SWP_NOSIZE } from '@corvantile/platform/system/native/native-constants';
import { hwndFromNativeWindowHandle } from '@corvantile/platform/system/native/window-handle';
import type { System } from '@corvantile/platform/system/system.types';
import type { ManifestRegistry } from '../../core/manifests/manifest-registry';
import { resolveWindowEntry } from '../../core/manifests/window-entry';
import { DEFAULT_WINDOW_BACKGROUND } from '../../utils/theme';
import type { AppSettingsService } from '../app-settings-service/app-settings-service.types';
import type { DisplaysService } from '../displays-service/displays-service.types';
import type { EnvService } from '../env-service/env-service.types';
import type { StoreService } from '../store-service/store-service.types';
import { ActiveWindow } from './active-window';
import { createWindow, type WindowRequest } from './create-window';
import { DisplacedWindows } from './displaced-windows';
import { OpenWindows } from './open-windows';
import { watchThemeCookie } from './theme-cookie';
import { type Games, UnaskedWindows } from './unasked-windows';
import { WindowPlacementImpl } from './window-placement.impl';
import type { WindowsContext } from './windows-context';
import { attempt, logger } from './windows-log';
import type { WindowsManagerService } from './windows-manager-service.types';

export class WindowsManagerServiceImpl extends WindowPlacementImpl implements WindowsManagerService {
  readonly #context: WindowsContext;
  readonly #windows: OpenWindows;
  /**
   * Holds the current main window, companion window and game. It works on the settings, so a
   * manager started later finds the last ones again.
   */
  readonly #active: ActiveWindow;
  /**
   * Requests that wait to be shown. Showing or closing a window settles its key, and so does the
   * window's closed notice.
   */
  readonly #unasked: UnaskedWindows;
  readonly #owned = new DisposableStack();
  #windowBackground = DEFAULT_WINDOW_BACKGROUND;

  constructor(
    bus: BaseEventBus,
    settings: AppSettingsService,
    env: EnvService,
    displays: DisplaysService,
    store: StoreService,
    manifests: ManifestRegistry,
    runtime: Runtime,
    { native }: System,
    clock: Clock,
    games: Games,
  ) {
    const { appOrigin } = env.getConfig();
    const { appFolder, isPackaged } = runtime.app;
    const app = { appFolder, appOrigin, isPackaged, version: env.getVersion() };
    const windows = new OpenWindows(manifests);
    const displaced = new DisplacedWindows(runtime.displays);
    const context = {
      windows,
      displaced,
      app,
      bus,
      displays,
      store,
      manifests,
      runtime,
      native,
      clock,
    };
    super(context);
    this.#context = context;
    this.#windows = windows;
    this.#active = new ActiveWindow(settings, manifests);
    // A window that was out of view when it gave way comes back minimised, the others without
    // focus, as the player did not ask for them now.
    this.#unasked = this.#owned.use(
      new UnaskedWindows(context, games, ({ key, isMinimized }) =>
        isMinimized ? this.#openMinimized(key) : this.restore(key, false),
      ),
    );
    this.#owned.use(windows);
    displays.updateData();
    this.#owned.use(
      bus.addEventListener(CommonEventBusKeys.OPEN_DEVTOOLS_ELECTRON, () => this.#openDevTools()),
    );
    this.#owned.use(
      watchThemeCookie(runtime.web.cookies, appOrigin, (color) => this.setWindowBackground(color)),
    );
  }

  get windowMap(): ReadonlyMap<string, AppWindow> {
    return this.#windows.all();
  }

  getWindow(key: string): AppWindow | undefined {
    return this.#windows.get(key);
  }

  getWindowPath(key: string): string | null {
    return this.getWindow(key)?.page.getUrl() ?? null;
  }

  isOpened(key: string): boolean {
    return this.getWindow(key) !== undefined;
  }

  /**
   * A minimised window does not count as hidden, and neither does a key without a window, for
   * which the miss is logged.
   */
  isHidden(key: string): boolean {
    const isHidden = (window: AppWindow) => !window.isVisible() && !window.isMinimized();
    return this.#windows.ifOpen(key, `unable to check isHidden for window ${key}:`, isHidden) ?? false;
  }

  getIsMaximized(key: string): boolean {
    return this.getWindow(key)?.isMaximized() ?? false;
  }

  findVisibleWEBWindow(): string | null {
    return this.#ifVisible(this.#active.mainKey);
  }

  findVisibleLCWindow(): string | null {
    return this.#ifVisible(this.#active.companionKey);
  }

  getActiveWindow(): string {
    return this.#active.mainKey;
  }

  getActiveGame(): string | null {
    return this.#active.game;
  }

  changeActiveWindowByGame(game: string | null): void {
    this.#active.changeGame(game);
  }

  updateMainWindow(key: string): void {
    this.#active.noteUse(key);
  }

  /**
   * Restoring notes the key as used, which is what changes the active window. For the key that is
   * active already nothing happens, even if its window is closed.
   */
  changeActiveWindow(key: string): void {
    if (key !== this.getActiveWindow()) this.restore(key, false);
  }

  restore(key: string, focus = true): void {
    logger.info(`restore ${key}`);
    attempt(`unable to restore ${key}:`, () => {
      // Resolved before anything is touched: an entry that cannot be resolved throws here, and no
      // window is created or reloaded.
      const request = this.#requestFor(key);
      const window = this.getWindow(key);
      if (window) this.#reuse(window, request, focus);
      else {
        if (!focus) this.#unasked.noteOpening();
        this.#show(key, this.#open(request), focus);
      }
      this.ensureMinSize(key);
    });
  }

  restoreUnasked(key: string, onShown?: () => void): void {
    // A window out of view has to wait, and its onShown runs when it is shown at last. One in view
    // is not shown anew by restore, hence the direct call of onShown below.
    if (!this.getWindow(key)?.isVisible()) return this.#unasked.add(onShown ? { key, onShown } : { key });
    this.restore(key, false);
    onShown?.();
  }

  /**
   * Takes the focus only if the player is not at the game and the window is in view or no game
   * runs. A hidden window beside a running game therefore waits, and a visible one is restored
   * without focus.
   */
  bringToFrontUnasked(key: string): void {
    const isAtHand = this.getWindow(key)?.isVisible() || !this.#unasked.isGameRunning();
    if (isAtHand && !this.#unasked.isPlayerAtGame()) this.bringToFront(key, true);
    else this.restoreUnasked(key);
  }

  giveWayToGame(window: AppWindow): boolean {
    const [entry] = [...this.windowMap].find(([, open]) => open === window) ?? [];
    if (!entry || !this.#unasked.isGameRunning()) return false;
    // The map knows the main window only by the root key, so the active key is kept instead, to
    // bring back the window of the right game.
    const key = entry === WindowKey.CORV_WEB_ROOT ? this.getActiveWindow() : entry;
    const { address } = this.#windows.pageOf(window);
    const isMinimized = !window.isVisible();
    // Comes before the new entry is added, because the closed handler set in #open settles the key
    // and could take that entry away. Address and visibility are read earlier, while the window
    // still exists.
    window.destroy();
    this.#unasked.add({ key, isMinimized, ...(address ? { address } : {}) });
    return true;
  }

  /**
   * Unlike restore, this keeps the page where it has navigated to and lets the active window
   * follow it. Without a window or a page address it falls back to restore.
   */
  reveal(key: string, focus = true): void {
    const window = this.getWindow(key);
    const address = window && this.#windows.pageOf(window).address;
    if (!address) return this.restore(key, focus);
    logger.info(`reveal ${key}`);
    attempt(`unable to reveal ${key}:`, () => {
      this.#active.followPage(key, address);
      if (!window.isVisible()) this.#show(key, window, focus);
      this.ensureMinSize(key);
    });
  }

  bringToFront(key: string, grabFocus = true): void {
    logger.info(`bringToFront for ${key}, focus:${grabFocus}`);
    attempt(`unable to bringToFront window ${key}:`, () => {
      if (!this.isOpened(key)) this.restore(key, grabFocus);
      const window = this.getWindow(key);
      // The restore above logs its failure instead of throwing, so there may still be no window.
      if (!window) return;
      // Windows lets a background process raise a window only by way of "always on top".
      window.setAlwaysOnTop(true, 'screen-saver');
      try {
        this.#show(key, window, grabFocus);
      } finally {
        // Runs even when showing throws, or the window would stay above everything else.
        window.setAlwaysOnTop(false, 'screen-saver');
      }
      this.ensureMinSize(key);
    });
  }

  forceShow(key: string): void {
    this.bringToFront(key);
  }

  showWindowBehind(key: string, _processName?: string, windowTitle?: string): void {
    if (windowTitle) {
      const hwnd = this.#context.native.findWindowByTitleExact(windowTitle);
      logger.info('showWindowBehind for', windowTitle, hwnd);
      this.#placeBelow(key, hwnd);
    }
    this.restore(key);
  }

  showWindowBehindHWND(key: string, hwnd: number): void {
    logger.info('showWindowBehind for', hwnd);
    // Comes first, since a window that is not open yet has no handle to place. It takes no focus,
    // which would raise the window over the one it belongs behind.
    this.restore(key, false);
    this.#placeBelow(key, hwnd);
  }

  hide(key: string): void {
    this.#windows.ifOpen(key, `unable to hide window ${key}:`, (window) => window.hide());
  }

  minimize(key: string): void {
    this.#windows.ifOpen(key, `unable to minimize window ${key}:`, (window) => window.minimize());
  }

  close(key: string): void {
    // Also drops a request that is still waiting, for which there may be no open window to close.
    this.#unasked.settle(key);
    this.#windows.ifOpen(key, `unable to close window ${key}:`, (window) => window.close());
  }

  /**
   * Toggles, so a second call undoes the first.
   */
  maximize(key: string): void {
    this.toggleMaximize(key);
  }

  toggleMaximize(key: string): void {
    this.#windows.ifOpen(key, `unable to toggle maximize for window ${key}:`, (window) =>
      window.isMaximized() ? window.unmaximize() : window.maximize(),
    );
  }

  toggleMinimize(key: string): void {
    this.#windows.ifOpen(key, `unable to toggle minimize for window ${key}:`, (window) =>
      window.isMinimized() ? window.restore() : window.minimize(),
    );
  }

  setWindowBackground(color: string): void {
    this.#windowBackground = color;
    for (const window of this.windowMap.values()) window.setBackgroundColor(color);
  }

  /**
   * The stack disposes in reverse order: the cookie watch and the developer tools listener end
   * before the open windows and the waiting list go.
   */
  override [Symbol.dispose](): void {
    this.#owned.dispose();
    super[Symbol.dispose]();
  }

  /**
   * A key unknown to the manifests gets an empty entry. The resolved values are spread last, so
   * they win over those above them.
   */
  #requestFor(key: string): WindowRequest {
    const { manifests, app } = this.#context;
    const entry = manifests.getWindowConfigByKey(key) ?? {};
    return {
      key,
      entry,
      backgroundColor: this.#windowBackground,
      ...resolveWindowEntry(key, entry, app, manifests.getGameOfWindow(key)),
    };
  }

  /**
   * A page that already serves the key is not loaded again, only told to try at once in case it is
   * waiting for its server. The check runs before this use is noted. A window in view is left as
   * it is, so focus has no effect on it.
   */
  #reuse(window: AppWindow, { key, pageUrl }: WindowRequest, focus: boolean): void {
    const page = this.#windows.pageOf(window);
    if (page.address && this.#active.isServedBy(key, page.address, pageUrl)) page.tryNow();
    else page.load(pageUrl);
    this.#active.followPage(key, page.address ?? '');
    if (!window.isVisible()) this.#show(key, window, focus);
    this.#active.noteUse(key);
  }

  #openMinimized(key: string): void {
    logger.info(`open ${key} minimised`);
    attempt(`unable to open ${key}:`, () => this.#open(this.#requestFor(key)).minimize());
  }

  #open(request: WindowRequest): AppWindow {
    const window = createWindow(this.#context, request);
    this.#active.noteUse(request.key);
    this.#windows.pageOf(window).load(this.#firstPageOf(request));
    window.once('closed', () => this.#unasked.settle(request.key));
    return window;
  }

  /** The root window starts with the active game, which may be one whose manifest has not arrived yet. */
  #firstPageOf({ key, pageUrl }: WindowRequest): string | undefined {
    // A window that gave way to a game returns to the address it had. This must be read before
    // #show settles the entry; restore keeps that order by opening first.
    const waiting = this.#unasked.get(key);
    if (waiting?.key === key && waiting.address) return waiting.address;
    const { game } = this.#active;
    if (key !== WindowKey.CORV_WEB_ROOT || !game) return pageUrl;
    return joinUrl(this.#context.app.appOrigin, toGameUrlSegment(game));
  }

  #show(key: string, window: AppWindow, focus: boolean): void {
    if (focus) window.show();
    else window.showInactive();
    // Settling hands back the waiting entry, so its onShown runs once, at the first showing.
    this.#unasked.settle(key)?.onShown?.();
  }

  #placeBelow(key: string, hwnd: number): void {
    const own = hwndFromNativeWindowHandle(this.getWindow(key)?.getNativeHandle());
    // Skipped if either handle is missing or 0, since SetWindowPos takes 0 as "insert after" for
    // the top of the stack and would raise the window. The flags add up to 0x2 + 0x1 + 0x10 =
    // 0x13: position, size and activation stay as they are.
    if (own && hwnd) this.#context.native.SetWindowPos(own, hwnd, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
  }

  #ifVisible(key: string | undefined): string | null {
    return key && this.getWindow(key)?.isVisible() ? key : null;
  }

  #openDevTools(): void {
    for (const { page } of this.windowMap.values()) if (!page.isDevToolsOpen()) page.openDevTools();
  }
}
