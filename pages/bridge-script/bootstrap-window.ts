/*
 * Prepares a page before its own scripts run. It reads the window's identity from the runtime's
 * arguments, sets up logging, and then connects to the main process and exposes the bridge and
 * other globals built on that connection. Last it begins to answer pings.
 */
import { DesktopWindowTypeElectron } from '@corvantile/corv-shared/common/types/desktop/desktop.types';
import { fromGameUrlSegment } from '@corvantile/corv-shared/common/types/game-url';
import { rootPieceOf } from '@corvantile/corv-shared/common/utils/url';
import { BridgedServiceKey, type PageGlobals } from '@corvantile/corv-shared/desktop/bridge/page-globals';
import { Channel } from '@corvantile/framework/bridge/channels';
import { neverThrowing, type PageRuntime } from '@corvantile/platform-page/page-runtime.types';
import { createDesktopBridge, type PageContext } from './desktop-bridge';
import { MainConnection } from './main-connection';
import { createPageEventBus } from './page-event-bus';
import { createPageLogger, logRejection } from './page-logger';
import { readWindowIdentity } from './window-identity';

const announce = (text: string) => console.log(`%c${text}`, 'font-weight: bold; color: green');

/** Runs before every page's own scripts and gives it all that it will have of the app. */
export function bootstrapWindow(runtime: PageRuntime, currentPath: () => string): void {
  const expose = <Name extends keyof PageGlobals>(name: Name, value: PageGlobals[Name]) =>
    runtime.exposeGlobal(name, value);
  const identity = readWindowIdentity(runtime.argv);
  const logger = createPageLogger(runtime, identity.key);
  if (identity.isDevMode) expose('__DEVELOPMENT_MODE__', true);
  // Left undefined when the identity has no CDN address, so page code must allow for that.
  if (identity.addresses.CDN_URL) expose('__DEPLOYMENT__', identity.addresses);
  expose(
    '__SEND_ERROR_REPORT__',
    neverThrowing((event) => runtime.send(Channel.ErrorReport, JSON.stringify(event))),
  );

  announce('window bootstrap started');
  // Only overlays take their zoom from the main process.
  if (identity.type === DesktopWindowTypeElectron.OVERLAY) {
    runtime.on(Channel.OverlayZoom, (factor) => runtime.setZoomFactor(Number(factor)));
  }
  runtime.onPageError((error) => logger.error('renderer-error', error));
  runtime.onUnhandledRejection((reason) => logRejection(logger, reason));

  const main = new MainConnection(runtime, (reason) => logRejection(logger, reason));
  // A function, since the path can change while the page lives: it is read anew at each call. A
  // game fixed in the window's identity goes before the path.
  const getCurrentGame = () => identity.game ?? gameOfPath(currentPath());
  expose(
    '__DESKTOP__BRIDGE__',
    withGameBridges({ main, identity, eventBus: createPageEventBus(runtime), getCurrentGame }),
  );
  expose('__MIXPANEL__', main.resolve(BridgedServiceKey.MixpanelService));
  expose('__WINDOW_TYPE__', identity.type);
  expose('__WINDOW_TOKEN__', identity.token);
  expose('__LOGGER__', logger);
  expose('__WINDOW_KEY__', identity.key);

  // Sent once unasked at the end of the bootstrap, then in answer to each ping. It carries the
  // window's key, which names the sender.
  const beat = () => runtime.send(Channel.Heartbeat, identity.key);
  runtime.on(Channel.Ping, beat);
  beat();
  announce('window bootstrap finished');
}

/**
 * Adds to the desktop bridge a way to get the bridge of one game.
 */
function withGameBridges(context: PageContext): PageGlobals['__DESKTOP__BRIDGE__'] {
  const { main, identity, eventBus, getCurrentGame } = context;
  const desktopBridge = createDesktopBridge(context);
  return {
    ...desktopBridge,
    // Later spreads win, so a game's operation replaces the desktop one of the same name. Without
    // a game, or with an empty name, the page's current game is used, as it is at the time of the
    // call.
    getGameBridge: (game) =>
      ({
        ...desktopBridge,
        ...main.resolveGameBridge(game || getCurrentGame(), identity.type),
        // A game's bridge does not know which page asks.
        getOverlayWindowClientResolution: desktopBridge.getOverlayWindowClientResolution,
        eventBus,
      }) as never,
  };
}

/** A root that is no known game stands for itself: manifests bring games of their own. */
function gameOfPath(path: string): string | null {
  // An unknown root such as "foo" is returned unchanged; an empty one gives null, meaning no game.
  const root = rootPieceOf(path);
  return root ? (fromGameUrlSegment(root) ?? root) : null;
}
