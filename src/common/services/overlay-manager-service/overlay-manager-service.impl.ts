import { MINUTE } from '@corvantile/corv-shared/common/consts/time';
import { OwGameId, PLAYED_GAME_IDS } from '@corvantile/corv-shared/common/types/ow-games';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { WindowConfig } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import type { GameWindowReport } from '@corvantile/corv-shared/desktop/types/game-window';
import { IPC_IGNORE } from '@corvantile/framework/bridge/markers';
import { dispose } from '@corvantile/framework/disposable';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Point } from '@corvantile/framework/geometry';
import { Repeats } from '@corvantile/framework/time/repeats';
import { type Timers, withTimeLimit } from '@corvantile/framework/time/waits';
import type {
  GameRecord,
  HotkeyService,
  OverlayPackage,
  OverlayWindow,
} from '@corvantile/platform/overlay/overlay-package.types';
import type { OverlayPlatform } from '@corvantile/platform/overlay/overlay-platform.types';
import type { Desktop } from '@corvantile/platform/runtime/desktop.types';
import type { Page } from '@corvantile/platform/runtime/page.types';
import type { Runtime } from '@corvantile/platform/runtime/runtime.types';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { ManifestRegistry } from '../../core/manifests/manifest-registry';
import {
  type AppFacts,
  type ResolvedWindowEntry,
  resolveWindowEntry,
} from '../../core/manifests/window-entry';
import { ensureWindowDPI } from '../../utils/widget-position';
import type { EnvService } from '../env-service/env-service.types';
import { PageGuard } from '../windows-manager-service/page-guard';
import { GameReports } from './game-reports';
import type { OverlayManagerService } from './overlay-manager-service.types';

/**
 * How long a page may take to get its document. On a busy computer the browser's start alone takes long, and a new try
 * would repeat it.
 */
export const OVERLAY_DOCUMENT_LIMIT_MS = 2 * MINUTE;

/** How long the document may then take to load. */
export const OVERLAY_LOAD_LIMIT_MS = 30_000;

/**
 * The pauses after a page could not be had. Nobody tells when the connection is back, and each try starts a browser
 * beside the game.
 */
export const OVERLAY_PACE = { firstMs: 10_000, longestMs: 5 * MINUTE };

/** The pause after a crash. A page that crashes again and again loses its window, but the match may last. */
export const OVERLAY_CRASH_PAUSE_MS = 60_000;

/** For a downloaded entry that names no size; its controller resizes the window before it is shown. */
const FALLBACK_SIZE = { width: 100, height: 100 };

export class OverlayManagerServiceImpl implements OverlayManagerService, Disposable {
  readonly #logger = getLogger(LoggingCategory.OverlayManagerService);
  readonly #windows = IPC_IGNORE(new Map<string, OverlayWindow>());
  readonly #keysInCreation = new Set<string>();
  readonly #loading = new Set<OverlayWindow>();
  /** By window key, for pages that could not be had, or have crashed. */
  readonly #retries: Repeats;
  readonly #owned = new DisposableStack();
  readonly #bus: BaseEventBus;
  readonly #reports: GameReports;
  readonly #app: AppFacts;
  readonly #manifests: ManifestRegistry;
  readonly #clock: Timers;
  readonly #desktop: Desktop;
  #overlay: OverlayPackage | undefined;

  constructor(
    bus: BaseEventBus,
    env: EnvService,
    platform: OverlayPlatform,
    manifests: ManifestRegistry,
    { app, desktop }: Runtime,
    clock: Timers,
  ) {
    const { appFolder, isPackaged } = app;
    this.#app = { appFolder, isPackaged, appOrigin: env.getConfig().appOrigin, version: env.getVersion() };
    this.#bus = bus;
    this.#manifests = manifests;
    this.#clock = clock;
    this.#desktop = desktop;
    this.#retries = new Repeats(clock, OVERLAY_PACE);
    this.#reports = this.#owned.use(new GameReports(bus, this.#logger));
    this.#owned.use(
      bus.addEventListener(CommonEventBusKeys.OPEN_DEVTOOLS_ELECTRON, () => this.#openDevTools()),
    );
    this.#owned.use(
      platform.packages.on('ready', (name, version) => {
        if (name === 'overlay') this.#onPackageReady(platform.overlay, version);
      }),
    );
  }

  get windowMap(): ReadonlyMap<string, OverlayWindow> {
    return this.#windows;
  }

  getActiveGameInfo(): GameRecord | null {
    return this.#reports.activeGame;
  }

  getActiveGameWindowInfo(): GameWindowReport | null {
    return this.#reports.activeWindow;
  }

  getWindowOfGame(gameIds: readonly number[]): GameWindowReport | null {
    return this.#reports.windowOf(gameIds);
  }

  getGameWindowFor(windowKey: string | null): GameWindowReport | null {
    const isOverlay = windowKey !== null && this.#windows.has(windowKey);
    const gameIds = isOverlay && this.#manifests.getGameIdsOfWindow(windowKey);
    return gameIds ? this.getWindowOfGame(gameIds) : this.#reports.activeWindow;
  }

  getAllOverlayWindows(): OverlayWindow[] | undefined {
    return this.#overlay?.getAllWindows();
  }

  getWindowByName(name: string): OverlayWindow | undefined {
    return this.getAllOverlayWindows()?.find((overlay) => overlay.name === name);
  }

  isOverAnotherGame(page: Page, game: string): boolean {
    const overlay = this.#windows.values().find(({ window }) => window.page === page);
    const gameBelow = overlay && this.#manifests.getGameOfWindow(overlay.name);
    return gameBelow !== undefined && gameBelow !== game;
  }

  getHotkeys(): HotkeyService | undefined {
    return this.#overlay?.hotkeys;
  }

  async openWindow(windowKey: string): Promise<OverlayWindow | undefined> {
    if (this.#reuseWindow(windowKey)) return undefined;
    const config = this.#manifests.getWindowConfigByKey(windowKey);
    if (!config) {
      this.#logger.error(`window config not found for ${windowKey}`);
      return undefined;
    }
    const entry = this.#resolveEntry(windowKey, config);
    if (!entry || !this.#overlay) return undefined;

    this.#keysInCreation.add(windowKey);
    let overlay: OverlayWindow;
    try {
      overlay = await this.#overlay.createWindow({
        name: windowKey,
        gameIds: this.#manifests.getGameIdsOfWindow(windowKey) ?? PLAYED_GAME_IDS,
        level: config.level,
        size: config.size ?? FALLBACK_SIZE,
        minSize: config.min_size,
        transparent: true,
        resizable: false,
        backgroundThrottling: config.backgroundThrottling ?? true,
        bridgeScript: entry.bridgeScript,
        bridgeScope: entry.bridgeScope,
        pageArguments: entry.pageArguments,
      });
    } finally {
      this.#keysInCreation.delete(windowKey);
    }
    this.#adopt(overlay);
    if (!(await this.#load(overlay, entry))) return undefined;
    this.setWindowPassthrough(windowKey, config.passthrough === undefined || Boolean(config.passthrough));
    return overlay;
  }

  setWindowPassthrough(windowKey: string, passthrough: boolean): void {
    const window = this.#windows.get(windowKey)?.window;
    if (!window) return this.#logger.warn(`Window ${windowKey} not found for passthrough toggle`);
    const overlay = this.#overlay?.fromWindow(window);
    if (!overlay) return this.#logger.warn(`Failed to get overlay window for ${windowKey}`);
    overlay.overlayOptions.passthrough = passthrough ? 'passThroughAndNotify' : 'noPassThrough';
    this.#logger.debug(`Set passthrough for ${windowKey}: ${passthrough}`);
  }

  getWindowCursorPosition(windowKey: string): Point | null {
    const { bounds, screen } = this.getGameWindowFor(windowKey) ?? {};
    if (!bounds || !this.#overlay || !this.#windows.has(windowKey)) return null;
    const { x: left = 0, y: top = 0 } = bounds;
    const scale = screen?.scaleFactor ?? 1;
    const cursor = this.#overlay.cursorPoint();
    return { x: (cursor.x - left) / scale, y: (cursor.y - top) / scale };
  }

  forgetFailures(windowKey: string): void {
    this.#retries.forget(windowKey);
  }

  [Symbol.dispose](): void {
    dispose(this.#retries);
    this.#owned.dispose();
  }

  #onPackageReady(overlay: OverlayPackage | undefined, version: string): void {
    this.#logger.info(`overlay package is ready: ${version}`);
    if (!overlay) throw new Error('Attempting to access overlay before available');
    this.#overlay = overlay;
    this.#reports.registerOverlayEvents(overlay);
    void this.#registerToGames(overlay, PLAYED_GAME_IDS);
  }

  async #registerToGames(overlay: OverlayPackage, gamesIds: number[]): Promise<void> {
    const { success } = await overlay.registerGames({ gamesIds });
    if (success)
      this.#logger.info(`overlay plugin is registered for ${gamesIds.map((id) => OwGameId[id]).join()}`);
    else this.#logger.error('overlay plugin not registered');
  }

  /** Whether the key has a window, or is about to. One that is still opening is left to its opener to show. */
  #reuseWindow(windowKey: string): boolean {
    if (this.#windows.get(windowKey)?.window.isDestroyed()) this.#windows.delete(windowKey);
    const overlay = this.#windows.get(windowKey);
    if (!overlay && !this.#keysInCreation.has(windowKey)) return false;
    this.#logger.info(`window ${windowKey} opened already`);
    if (overlay && !this.#loading.has(overlay) && !overlay.window.isVisible()) {
      ensureWindowDPI(overlay);
      overlay.window.showInactive();
    }
    return true;
  }

  #resolveEntry(windowKey: string, config: WindowConfig): ResolvedWindowEntry | undefined {
    try {
      return resolveWindowEntry(windowKey, config, this.#app, this.#manifests.getGameOfWindow(windowKey));
    } catch (error) {
      this.#logger.error(`refusing to open window ${windowKey}`, error);
      return undefined;
    }
  }

  #adopt(overlay: OverlayWindow): void {
    this.#windows.set(overlay.name, overlay);
    overlay.window.page.on('dom-ready', () => ensureWindowDPI(overlay));
    overlay.window.page.on('process-gone', () => this.#retryLater(overlay.name, OVERLAY_CRASH_PAUSE_MS));
    overlay.window.once('closed', () => {
      if (this.#windows.get(overlay.name) === overlay) this.#windows.delete(overlay.name);
    });
  }

  async #load(overlay: OverlayWindow, { pageUrl, bridgeScope }: ResolvedWindowEntry): Promise<boolean> {
    const { page } = overlay.window;
    const guard = new PageGuard(page, {
      pageUrl,
      bridgeScope,
      desktop: this.#desktop,
      isOverlay: true,
      // Neither the offline page nor the browser's opaque error page belongs over a game.
      onLoadFailed: ({ desc }) => this.#giveUp(overlay, desc),
    });
    if (!pageUrl) return true;

    this.#loading.add(overlay);
    const hasDocument = new Promise<void>((resolve) => page.once('dom-ready', () => resolve()));
    try {
      const loaded = guard.load(pageUrl);
      await withTimeLimit(this.#clock, OVERLAY_DOCUMENT_LIMIT_MS, Promise.race([hasDocument, loaded]));
      // A picture that is slow to come is no reason to play without the overlay.
      await withTimeLimit(this.#clock, OVERLAY_LOAD_LIMIT_MS, loaded).then(
        () => this.#retries.forget(overlay.name),
        () => {},
      );
      this.#logger.info('show overlay window', overlay.name);
    } catch (error) {
      this.#giveUp(overlay, error);
    }
    this.#loading.delete(overlay);
    return !overlay.window.isDestroyed();
  }

  #giveUp(overlay: OverlayWindow, failure: unknown): void {
    if (overlay.window.isDestroyed()) return;
    this.#logger.error(`unable to load content for ${overlay.name}`, failure);
    overlay.window.destroy();
    this.#retryLater(overlay.name);
  }

  /** Tries again after a pause, and leaves it to the game's controller whether the window is still wanted. */
  #retryLater(windowKey: string, leastMs?: number): void {
    const retry = () => {
      if (!this.#windows.has(windowKey))
        this.#bus.dispatchEvent(DesktopEventBusKeys.OVERLAY_WINDOW_STUCK, { windowKey });
    };
    this.#retries.later(windowKey, retry, leastMs);
  }

  #openDevTools(): void {
    for (const { window } of this.#windows.values()) {
      if (!window.isDestroyed() && !window.page.isDevToolsOpen()) window.page.openDevTools();
    }
  }
}
