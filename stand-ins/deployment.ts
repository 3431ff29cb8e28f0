/*
 * Brings up the servers of a deployment one after another and returns their handles in one object.
 * They share a context: each start can open sites, add variables to `env` and leave what must be
 * closed in `owned`. The order follows the dependencies, as later parts take the CDN, the games or
 * the accounts as arguments. Disposing the result closes all that `owned` holds.
 */
import { join } from 'node:path';
import { startAccountStandIns } from './account-stand-ins';
import { stageCaptureHelpers } from './capture-helpers/capture-helpers';
import { Cdn } from './cdn/cdn';
import { Desk } from './desk/desk';
import { startErrorCollector } from './error-collector/error-collector';
import { EventFeed } from './game-data/event-feed';
import { startSampleEndpoint } from './game-data/sample-endpoint';
import { startUploadEndpoint } from './game-data/upload-endpoint';
import { GameWindow } from './game-window/game-window';
import { Site } from './kit/site';
import type { StandInContext } from './kit/stand-in-context';
import { serveLolBackends } from './lol/backends/lol-backends';
import { installLolGame } from './lol/lol-game';
import { describeLolLooks } from './lol/looks';
import { lolPanelCommands } from './lol/panel-commands';
import { startManifestHost } from './manifest-host/manifest-host';
import { ScriptedGames } from './scripted-games/scripted-games';
import { serveTftBackends } from './tft/backends/tft-backends';
import { describeTftLooks } from './tft/looks';
import { tftPanelCommands } from './tft/panel-commands';
import { installTftGame } from './tft/tft-game';
import { startUpdateFeed } from './update-feed/update-feed';
import { startWebApp } from './web-app/web-app';

export type StandIns = Awaited<ReturnType<typeof startStandIns>>;

/** Starts a whole deployment on loopback ports. `env` is the environment table that points an app at it. */
export async function startStandIns(built: string) {
  // Disposes in reverse order, so whatever was added later goes before the things it was built on.
  const owned = new AsyncDisposableStack();
  const sites: Site[] = [];
  // Only sites opened here enter `sites`. The desk and the game window start theirs directly, so
  // the control line stays up when the network is taken away.
  const openSite = async () => {
    const site = owned.use(await Site.start());
    sites.push(site);
    return site;
  };
  // The site is handed to `owned` before the desk, so on disposal the desk drops its sockets
  // before the site closes.
  const desk = owned.use(new Desk(await Site.start().then((site) => owned.use(site))));
  const env: Record<string, string> = {
    APP_LOGGING_LEVEL: 'info',
    PLATFORM_CONTROL_URL: desk.url,
    SENTRY_ENVIRONMENT: 'stand-ins',
    SENTRY_TRACES_SAMPLE_RATE: '0',
  };
  // Holds the same `env` object and no copy, so variables written by the starts below show up in
  // the result.
  const context: StandInContext = { env, desk, openSite, owned };
  // Comes before the looks, which are described to it, and before the game window and the TFT
  // backends, which need it.
  const cdn = await Cdn.start(context);
  describeLolLooks(cdn);
  describeTftLooks(cdn);
  const games = owned.use(new ScriptedGames(desk));
  const account = await startAccountStandIns(context);
  const lol = installLolGame(context, games);
  // The port is known only once the server listens.
  env.GAME_LIVE_DATA_PORT = String(await lol.liveApi.listen());
  const webApp = await startWebApp(context, join(built, 'pages'));
  const tft = installTftGame(context, games, lol.folder.drives);
  const manifestHost = await startManifestHost(context);
  // Offered only now, since the commands need both games, the account backends and the manifest
  // host.
  webApp.offer({
    ...lolPanelCommands(lol, account.backends),
    ...tftPanelCommands(tft),
    'manifests.gameIds': manifestHost.gameIds,
  });

  // Entries are evaluated from top to bottom, and each `await` finishes before the next entry
  // begins.
  return {
    env,
    desk,
    /** Every outside server, to take the whole network away at once. */
    sites,
    cdn,
    webApp,
    errorCollector: await startErrorCollector(context),
    ...account,

    updateFeed: await startUpdateFeed(context),

    games,
    gameWindow: new GameWindow(owned.use(await Site.start()), join(built, 'game-window'), games, cdn, {
      lol,
      tft: tft.match,
    }),
    lol,
    tft,
    eventFeed: new EventFeed(games),
    manifestHost,
    uploadEndpoint: await startUploadEndpoint(context),

    captureHelpers: stageCaptureHelpers(context, join(built, 'run-helper.js')),
    sampleEndpoint: await startSampleEndpoint(context),

    lolBackends: serveLolBackends(account.backends, account.documentStore),
    tftBackends: serveTftBackends(account.backends, cdn.site.origin),

    [Symbol.asyncDispose]: () => owned.disposeAsync(),
  };
}
