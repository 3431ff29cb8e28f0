/*
 * Builds the bridge object that a page uses to reach the main process. Remote services are
 * resolved through the connection, and wrappers fill in what the page would otherwise have to
 * name: its window key or its current game. A window without a key gets harmless defaults instead
 * of calls.
 */
import {
  BridgedServiceKey,
  type DesktopBridge,
  type PageEventBus,
  type SettingsAccessor,
  type WindowOperations,
} from '@corvantile/corv-shared/desktop/bridge/page-globals';
import type {
  OverlayControls,
  SettingsControls,
  WindowControls,
} from '@corvantile/corv-shared/desktop/bridge/window-controls';
import type { Remote } from '@corvantile/framework/bridge/remote';
import type { MainConnection } from './main-connection';
import type { WindowIdentity } from './window-identity';

export interface PageContext {
  main: MainConnection;
  identity: WindowIdentity;
  eventBus: PageEventBus;
  /**
   * Null when the page belongs to no game.
   */
  getCurrentGame(): string | null;
}

/** The desktop bridge service's operations, with those that depend on the page's window or game laid over them. */
export function createDesktopBridge({
  main,
  identity,
  eventBus,
  getCurrentGame,
}: PageContext): DesktopBridge {
  // Made once, so that each settingsV2 call returns the same accessor.
  const settings = settingsAccessor(main.resolve(BridgedServiceKey.AppSettingsService), getCurrentGame);
  const windows = main.resolve<Remote<WindowControls>>(BridgedServiceKey.WindowsManagerService);
  const overlays = main.resolve<Remote<OverlayControls>>(BridgedServiceKey.OverlayManagerService);
  const service = main.resolve<DesktopBridge>(BridgedServiceKey.DesktopBridgeService);
  return {
    ...service,
    ...windowOperations(identity.key, windows, overlays),
    getOverlayWindowClientResolution: () => service.getOverlayWindowClientResolution(identity.key),
    // Only null or undefined falls back to the current game. An empty name does not: it gives null
    // without a call, as does a page without a game.
    async getNgfManifest(game) {
      const wanted = game ?? getCurrentGame();
      return wanted ? service.getNgfManifest(wanted) : null;
    },
    version: identity.version,
    platform: 'win32',
    displaysService: main.resolve(BridgedServiceKey.DisplaysService),
    logsService: main.resolve(BridgedServiceKey.LogsService),
    featureFlagsService: main.resolve(BridgedServiceKey.FeatureFlagsService),
    settingsV2: () => settings,
    eventBus,
  };
}

function settingsAccessor(
  settings: Remote<SettingsControls>,
  getCurrentGame: () => string | null,
): SettingsAccessor {
  return {
    // Here an empty game name falls back too, unlike in getNgfManifest. The current game is looked
    // up at each call, not when the accessor is made, and may be null.
    get: (key, game) => settings.get(key, game || getCurrentGame()) as Promise<never>,
    set: (key, value, game) => settings.set(key, value, game || getCurrentGame()),
    has: (key, game) => settings.has(key, game || getCurrentGame()),
    // Takes no game from the caller: it is always the current one.
    getAll: () => settings.getAll(getCurrentGame()),
  };
}

function windowOperations(
  key: string | null,
  windows: Remote<WindowControls>,
  overlays: Remote<OverlayControls>,
): WindowOperations {
  // Binds an operation to this page's window. The operation's own result is dropped, which is why
  // getIsMaximized is excluded and has its own wrapper below.
  const ownWindow = (operation: Exclude<keyof WindowControls, 'getIsMaximized'>) => async () => {
    if (key) await windows[operation](key);
  };
  return {
    onDragMove: ownWindow('onDragMove'),
    minimizeWindow: ownWindow('minimize'),
    maximizeWindow: ownWindow('maximize'),
    restoreWindow: ownWindow('reveal'),
    bringToFront: ownWindow('bringToFront'),
    hideWindow: ownWindow('hide'),
    closeWindow: ownWindow('close'),
    // Without a key there is no window to ask about, so the answer is false, and null for the
    // cursor.
    getIsWindowMaximized: async () => (key ? windows.getIsMaximized(key) : false),
    getCursorPosition: async () => (key ? overlays.getWindowCursorPosition(key) : null),
    async setPassthrough(passthrough) {
      // Not awaited: the returned promise resolves before the main process has answered.
      if (key) void overlays.setWindowPassthrough(key, passthrough);
    },
  };
}
