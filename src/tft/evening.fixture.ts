/*
 * Assembles a scripted game and the app's own services and controllers on top of it, for tests
 * that play whole matches. `eveningBed` sets up the game, the drives and the platform, but not the
 * app, so a test can play some moments first and call `startApp` in mid-match. The game's reports
 * go through the script to the provider, and from there to the state, the live data and the
 * controllers. `play` moves the match and gives the app a turn after each moment. Requests for
 * profiles leave their names in `scouted`.
 */
import { LocalApiAgent } from '@corvantile/common/core/local-api/local-api-agent';
import { DisplaysServiceImpl } from '@corvantile/common/services/displays-service/displays-service.impl';
import { GameEventServiceImpl } from '@corvantile/common/services/game-event-service/game-event-service.impl';
import type { GraphqlRequestConnector } from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import { OverlayManagerServiceImpl } from '@corvantile/common/services/overlay-manager-service/overlay-manager-service.impl';
import { windowsBed } from '@corvantile/common/services/windows-manager-service/windows-manager-service.fixture';
import { defaultsByStoredKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import type { TftOverlayPregameDataQueryVariables } from '@corvantile/game-tft/api/dynamic/operations.generated';
import type { TftAugment } from '@corvantile/game-tft/rules/augments';
import type { TftConnectedChampion } from '@corvantile/game-tft/rules/champions';
import { NO_STATIC_DATA } from '@corvantile/game-tft/set-data/static-data';
import { TftSettingsDefaultValues, TftSettingsKey } from '@corvantile/game-tft/types/desktop/settings.types';
import { DEFAULT_GAME_SET, type GameSet } from '@corvantile/game-tft/types/game-set';
import { ScriptedOverlayPlatform } from '@corvantile/platform/overlay/scripted/scripted-overlay-platform';
import { gameFilesIn } from '@corvantile/platform/system/game-files';
import { CertificateRoot } from '@corvantile/stand-ins/kit/certificates';
import { AUGMENTS } from '@corvantile/stand-ins/tft/data-set/augments';
import { CHAMPIONS } from '@corvantile/stand-ins/tft/data-set/champions';
import { installTftGame } from '@corvantile/stand-ins/tft/tft-game';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { testEnv } from '@corvantile/testing/test-env';
import { vi } from 'vitest';
import { TftClientStateServiceImpl } from './client/client-state-service.impl';
import { TftLauncherControllerImpl } from './client/launcher-controller';
import { LogAndLauncher } from './client/own-source/log-and-launcher';
import type { SessionSource } from './client/own-source/session-source';
import { TftLiveCompanionControllerImpl } from './live-companion/live-companion-controller';
import { TftLiveDataControllerImpl } from './live-data/live-data-controller';
import { TftLiveGameDataServiceImpl } from './live-data/live-game-data-service.impl';
import { TftPreGameDataServiceImpl } from './match-help/pre-game-data-service';
import { TftAnalyticsServiceImpl } from './overlay/analytics-service';
import { TftDimensionsServiceImpl } from './overlay/dimensions-service';
import { TftOverlayControllerImpl } from './overlay/overlay-controller';
import { TftOverlayServiceImpl } from './overlay/overlay-service';
import { TftSettingsServiceImpl } from './overlay/settings-service';
import { TftWindowsControllerImpl } from './windows/windows-controller';

const byGameName = <Entry>(records: readonly { riotapi: string; slug: string }[]) =>
  Object.fromEntries(records.map((record) => [record.riotapi, record as Entry]));

const SET = {
  championsDictByRiotApi: byGameName<TftConnectedChampion>(CHAMPIONS),
  hextechAugmentsDictByRiotApi: byGameName<TftAugment>(AUGMENTS),
};

/**
 * The scripted match, and the module's own launcher, session, live data, companion, overlay and windows over the real
 * provider. There are two displays, and the set has loaded.
 */
export async function eveningBed() {
  const bed = await windowsBed();
  const { bus, clock, own, runtime, manifests, system, settings: appSettings, manager: windows } = bed;
  appSettings.connectDefaultSettings(defaultsByStoredKey(TftSettingsKey, TftSettingsDefaultValues));
  const platform = new ScriptedOverlayPlatform(runtime, clock);
  const { script } = platform;
  const drives = tempFolder();
  const root = new CertificateRoot('Stand-in game root');
  const tft = installTftGame(
    { owned: own(new AsyncDisposableStack()) },
    {
      // These four calls carry the match's launch, exit, info and events to the script of the
      // platform that the app's provider listens to.
      launchGame: async (game) => script.launchGame(game),
      exitGame: async (classId) => script.exitGame(classId),
      sendInfo: async (update) => script.sendInfo(update),
      sendEvent: async (event) => script.sendEvent(event),
    },
    drives,
  );
  const { match } = tft;
  // The companion and the windows controller share this check, so one `mockResolvedValue(false)`
  // signs the user out for both.
  const auth = { isAuthorized: vi.fn(async () => true) };
  /** The names in each request for profiles. */
  const scouted: string[][] = [];
  // Answers with a profile for each player asked for, made of nothing but the player's own request
  // data.
  const rawRequest = async ({ variables }: { variables: TftOverlayPregameDataQueryVariables }) => {
    // The filter may be missing, a single player or a list, and `flat` makes a list of each:
    // nothing gives `[]`, `a` gives `[a]`, and `[a, b]` stays as it is.
    const players = [variables.filter ?? []].flat();
    scouted.push(players.map(({ gameName }) => gameName));
    return { tft: { profile: players.map((info) => ({ profile: { info } })) } };
  };

  async function startApp(source: SessionSource = logAndLauncher()) {
    const provider = own(new GameEventServiceImpl(bus, platform, system, clock));
    const overlays = own(new OverlayManagerServiceImpl(bus, testEnv(), platform, manifests, runtime, clock));
    // Held here because `running` builds its entries anew on each call, and a flag set on one of
    // them would be lost. All running games share it, whatever id `setInMenus` gets.
    let isInMenus = false;
    const running = () => provider.getActiveGameIds().map((classId) => ({ classId, name: '', isInMenus }));
    const games = {
      getRunningGames: running,
      getGameWindowInfo: () => undefined,
      getGameRunningInfo: (id: number) => running().find(({ classId }) => classId === id),
      setInMenus: vi.fn((_id: number, value: boolean) => (isInMenus = value)),
    };
    const clientState = own(new TftClientStateServiceImpl(games, bus, provider, clock, source));
    const liveData = own(new TftLiveGameDataServiceImpl(bus, SET, provider, clock));
    // A set that is there from the start: `loaded` resolves at once and `getGameSet` has an
    // answer, so the companion need only wait for the players' names.
    const data = {
      getGameSet: (): GameSet => DEFAULT_GAME_SET,
      getGameVersion: () => null,
      init: async () => {},
      clear: () => {},
      loaded: async () => {},
      isActive: () => false,
    };
    // Nobody aborts this signal, so the requests run to their end.
    const { signal } = new AbortController();
    const gql = {
      getConnection: async () =>
        ({ rawRequest, signal, outwaitPause: async () => {} }) as unknown as GraphqlRequestConnector,
    };
    const staticData = { getStaticData: () => NO_STATIC_DATA, currentGamePatches: null };
    const preGame = own(new TftPreGameDataServiceImpl({ bus, clock, gql, data, staticData }));
    const settings = new TftSettingsServiceImpl(bus, new TftAnalyticsServiceImpl(), appSettings);
    const bridge = {
      tftLcAsSeparateWindowEnabled: () => true,
      getTftCurrentDefaultSet: () => null,
      setTftLCInitialParams: () => {},
    };
    const displays = new DisplaysServiceImpl(runtime);
    const controllers = {
      companion: new TftLiveCompanionControllerImpl(bus, {
        ...{ clientState, auth, liveData, data, preGame, bridge, settings: appSettings },
        histories: { reset: vi.fn() },
        metrics: { start: vi.fn(), stop: vi.fn() },
        analytics: { matchStarted: vi.fn() },
      }),
      overlay: new TftOverlayControllerImpl(bus, clock, {
        ...{ client: clientState, data, settings, appSettings, windows, overlays },
        recommendations: { reset: () => {} },
        overlay: new TftOverlayServiceImpl(bus, settings, overlays),
        dimensions: new TftDimensionsServiceImpl(bus, appSettings, settings),
      }),
      windows: new TftWindowsControllerImpl(bus, clock, {
        ...{ clientState, auth, data, windows, displays, store: bed.store, games, overlays, bridge },
        gameSets: { update: async () => {} },
      }),
      'live data': new TftLiveDataControllerImpl(bus, liveData),
    };
    const launcher = own(
      new TftLauncherControllerImpl(
        bus,
        clock,
        provider,
        clientState,
        Object.entries(controllers).map(([name, controller]) => [name, own(controller)]),
      ),
    );
    // The launcher runs before the platform is made ready, so that it is already in place for
    // whatever readiness sets off, such as word of a game that a test launched earlier. The zero
    // advance then lets the waiting work go on before the test looks.
    await launcher.run();
    platform.makeReady();
    await clock.advance(0);
    return { liveData, clientState, games, preGame, windows };
  }

  function logAndLauncher(): SessionSource {
    // The agent gets the certificate of the same `root` that a test hands to `launcher.start`;
    // both sides need the one root.
    return own(new LogAndLauncher(new LocalApiAgent(root.certificate), clock, gameFilesIn(drives)));
  }

  /** Moves the match, and lets the app act on it. */
  async function play(...moments: Parameters<typeof match.advanceTo>[0][]): Promise<void> {
    for (const moment of moments) {
      // "menu" begins a new match and the other moments move the current one on. A list with
      // "menu" in it twice therefore plays in two matches, and "menu" has to come before the
      // moments of its match.
      if (moment === 'menu') await match.begin();
      else await match.advanceTo(moment);
      await clock.advance(0);
    }
  }

  return { ...bed, ...tft, root, auth, script, scouted, startApp, play };
}
