import { mkdirSync, readdirSync } from 'node:fs';
import { MainEventBus } from '@corvantile/common/core/event-bus/main-event-bus';
import { Registry } from '@corvantile/common/core/registry/registry';
import { registerServices } from '@corvantile/common/register-services';
import { CommonServiceKey as Common, CoreKey } from '@corvantile/common/service-keys';
import { display } from '@corvantile/common/services/windows-manager-service/windows-manager-service.fixture';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import type { ServiceKey } from '@corvantile/framework/keys';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import type { InGameBuildImportRequest } from '@corvantile/game-lol/live-companion/build-import-request';
import { LolWindowKey } from '@corvantile/game-lol/manifest';
import { ManualClock } from '@corvantile/platform/clock/manual-clock';
import { ScriptedOverlayPlatform } from '@corvantile/platform/overlay/scripted/scripted-overlay-platform';
import { ScriptedRuntime } from '@corvantile/platform/runtime/scripted/scripted-runtime';
import { gameFilesIn } from '@corvantile/platform/system/game-files';
import { ScriptedSystem } from '@corvantile/platform/system/scripted/scripted-system';
import { GameFolder } from '@corvantile/stand-ins/lol/game-folder';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { TEST_ENV_TABLE } from '@corvantile/testing/test-env';
import { expect, onTestFinished, vi } from 'vitest';
import { lolModule } from './bootstrap';
import { CHAMPION_ID, EveningClient } from './evening-client.fixture';
import { LolServiceKey as Key } from './service-keys';

const ITEM_SETS = 'Config/Global/Recommended';
const FULL_SCREEN = { x: 0, y: 0, width: 1920, height: 1080 };

/** What is there already stays, in place of the app's own. */
class PreparedRegistry extends Registry {
  override addFactory<Service>(key: ServiceKey<Service>, create: () => NoInfer<Service>): void {
    if (!this.has(key)) super.addFactory(key, create);
  }
}

/** Answers nothing to every call but these. */
const silent = (members: object = {}) =>
  new Proxy(members, { get: (known, name) => Reflect.get(known, name) ?? (() => null) }) as never;

/** The services that reach out of this computer, or into a game. */
function standInServices(
  client: EveningClient,
  polling: { isOn: boolean },
  signal: AbortSignal,
): [ServiceKey<never>, object][] {
  const nothing = async () => null;
  const connection = { signal, request: nothing, rawRequest: nothing, outwaitPause: nothing };
  const services: [ServiceKey<unknown>, object][] = [
    [Common.AuthService, silent({ isAuthorized: async () => true })],
    [Common.GqlApiService, silent({ getConnection: async () => connection })],
    ...[
      Common.MixpanelService,
      Common.FeatureFlagsService,
      Common.UpdateService,
      Common.VideoCaptureService,
      Common.DocumentStoreService,
      Common.AccountService,
      Common.UserDeliveryService,
      Common.BridgeService,
    ].map((key): [ServiceKey<unknown>, object] => [key, silent()]),
    [Key.LcuApiService, client.api],
    [Key.LcuSocketService, client.socket],
    [
      Key.GameDataPoller,
      {
        start: () => (polling.isOn = true),
        stop: () => (polling.isOn = false),
        fetchAllDataWithRetry: nothing,
      },
    ],
  ];
  return services as [ServiceKey<never>, object][];
}

/** The app with the whole LoL module, as it starts, between a scripted platform and a client in memory. */
export async function eveningBed() {
  const clock = new ManualClock();
  const runtime = new ScriptedRuntime(tempFolder());
  runtime.displays.replace([display(1, 0, 1920, 1080), display(2, 1920, 1920, 1080)]);
  const platform = new ScriptedOverlayPlatform(runtime, clock);
  const system = new ScriptedSystem();
  const folder = new GameFolder();
  mkdirSync(folder.locate(ITEM_SETS), { recursive: true });
  system.gameFiles = gameFilesIn(folder.drives);

  const registry = new PreparedRegistry();
  const bus = new MainEventBus(runtime.messages);
  const client = new EveningClient(bus, clock);
  const polling = { isOn: false };
  const computer: [ServiceKey<never>, object][] = [
    [CoreKey.Runtime, runtime],
    [CoreKey.Overlay, platform],
    [CoreKey.System, system],
    [CoreKey.Clock, clock],
    [CoreKey.MainEventBus, bus],
  ] as never;
  const backends = new AbortController();
  for (const [key, service] of [...computer, ...standInServices(client, polling, backends.signal)])
    registry.addInstance(key, service as never);
  const [games, quitting] = [[lolModule], new AbortController().signal];
  const envTable = { ...TEST_ENV_TABLE, GAME_ROOT_CERTIFICATE: '' };
  await registerServices({ registry, envTable, games, quitting, earlyStarts: [] });
  bus.registerEventBus(registry, Key.LolEventBus, lolModule.events);
  platform.makeReady();
  await lolModule.start(registry);
  onTestFinished(async () => {
    await registry.end();
    backends.abort();
    bus[Symbol.dispose]();
    folder[Symbol.dispose]();
    await vi.waitFor(() => expect(clock.pendingTimers).toBe(0));
  });

  const overlays = registry.resolve(Common.OverlayManagerService);
  const windows = registry.resolve(Common.WindowsManagerService);
  const imports = registry.resolve(Key.LolLcImportsService);
  const companion = registry.resolve(Key.LolLiveCompanionService);
  let status: string | undefined;
  bus.addEventListener(LolEventBusKeys.LOL_LC_STATUS_CHANGED, (next) => (status = next));
  let port = 50_000;
  /** Also long enough for the companion's window, which comes up a second after champion select has begun. */
  const settle = () => clock.advance(2000);

  return {
    client,
    settle,

    until: (isDone: () => boolean) =>
      vi.waitFor(() => settle().then(() => expect(isDone()).toBe(true)), { timeout: 20_000, interval: 1 }),

    launch(classId: OwGameId): void {
      const isClient = classId === OwGameId.LCU_Launcher;
      const path = `${folder.path}\\${isClient ? 'LeagueClientUx.exe' : 'Game\\League of Legends.exe'}`;
      const commandLine = `"${path}" "--remoting-auth-token=word" "--app-port=${(port += 1)}"`;
      const game = { classId, name: 'League of Legends', path, commandLine };
      platform.script.launchGame(isClient ? game : { ...game, window: { bounds: FULL_SCREEN } });
    },

    exit: (classId: OwGameId) => platform.script.exitGame(classId),

    importBuild(buildId: number): Promise<unknown> {
      const gameItems = {
        title: 'Build',
        championRiotId: CHAMPION_ID,
        blocks: [{ items: [{ id: '1' }] }],
      };
      const request = { buildId, gameItems, spells: { spellsIds: [4, 7] } };
      return imports.importBuild(request as InGameBuildImportRequest);
    },

    /** What the user has of the app. */
    view: () => ({
      overlay: overlays.getWindowByName(LolWindowKey.OVERLAY_MAIN_ELECTRON) !== undefined,
      polling: polling.isOn,
      companion: windows.isOpened(LolWindowKey.CORV_LC_LOL),
      step: companion.viewState().lcStep,
      champion: companion.viewState().player.championId,
      status,
      build: imports.getCurrentImportedBuild()?.buildId ?? null,
      shownBuild: companion.viewState().player.importedBuild?.buildId ?? null,
      itemSets: readdirSync(folder.locate(ITEM_SETS)).length,
    }),
  };
}
