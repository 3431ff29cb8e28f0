/*
 * Builds the bed on which launchers and features are tested. One scripted runtime, one clock and
 * one bus go into all services that need them, so what a test does to the machine or the time
 * reaches them together. The services are then put in a registry, from which the code under test
 * resolves them. `ngfBed` must be awaited, and `featureContext` then prepares the manifest and the
 * default settings that a single feature expects.
 */
import {
  NGFSettingsDefaultValues,
  NGFSettingsKey,
  defaultsByStoredKey,
} from '@corvantile/corv-shared/common/types/desktop/settings.types';
import type { GameBridgeKey } from '@corvantile/corv-shared/desktop/bridge/game-bridge';
import type { GameManifest, NGFFeatureConfig } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import { service } from '@corvantile/framework/keys';
import { ScriptedOverlayPlatform } from '@corvantile/platform/overlay/scripted/scripted-overlay-platform';
import { ScriptedRuntime } from '@corvantile/platform/runtime/scripted/scripted-runtime';
import { ScriptedSystem } from '@corvantile/platform/system/scripted/scripted-system';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { testBed } from '@corvantile/testing/test-bed';
import { testEnv } from '@corvantile/testing/test-env';
import { ManifestRegistry } from '../core/manifests/manifest-registry';
import { Registry } from '../core/registry/registry';
import { CommonServiceKey as Key, CoreKey } from '../service-keys';
import { AppSettingsServiceImpl } from '../services/app-settings-service/app-settings-service.impl';
import { DisplaysServiceImpl } from '../services/displays-service/displays-service.impl';
import { GameManagerServiceImpl } from '../services/game-manager-service/game-manager-service.impl';
import { OverlayManagerServiceImpl } from '../services/overlay-manager-service/overlay-manager-service.impl';
import { PlatformServiceImpl } from '../services/platform-service/platform-service.impl';
import { StoreServiceImpl } from '../services/store-service/store-service.impl';
import { WindowsManagerServiceImpl } from '../services/windows-manager-service/windows-manager-service.impl';
import type { EnvTable } from '../utils/env';
import type { NGFFeatureContext } from './ngf-feature.types';
import { NGFStateStorage } from './ngf-state-storage';

export const GAME_ID = 24482;

/** A game that has a manifest and a bridge before any list is read. */
export const BUILT_IN_GAME = 'lol';

/**
 * The fields replace whole entries and are not merged deeply: passing `windows: {}` leaves no
 * window at all, not even `MAIN_WINDOW`.
 */
export function manifestOf(fields: Partial<GameManifest> = {}): GameManifest {
  return {
    game: 'deadlock',
    gameIds: [GAME_ID],
    version: '1.0.0',
    minDesktopVersion: '1.0.0',
    mainWindow: 'MAIN_WINDOW',
    windows: { MAIN_WINDOW: { type: 'MAIN', URL: '/deadlock' } },
    hotkeys: {},
    ...fields,
  };
}

/** The services that launchers and features use, real but for the sign-in and the bridge, on a scripted machine. */
export async function ngfBed(envTable?: EnvTable) {
  const runtime = new ScriptedRuntime(tempFolder());
  const { clock, bus, own } = testBed();
  const system = new ScriptedSystem();
  const overlay = new ScriptedOverlayPlatform(runtime);
  const env = testEnv(envTable);
  const manifests = new ManifestRegistry([manifestOf({ game: BUILT_IN_GAME, windows: {} })]);
  const settings = own(new AppSettingsServiceImpl(bus, env, runtime, clock, []));
  const store = own(new StoreServiceImpl(runtime, clock));
  // Settings and store finish their `init` before the windows manager below is handed both.
  await Promise.all([settings.init(), store.init()]);
  const displays = new DisplaysServiceImpl(runtime);
  const games = own(new GameManagerServiceImpl(bus, overlay, clock));
  games.start();
  const windows = own(
    new WindowsManagerServiceImpl(
      bus,
      settings,
      env,
      displays,
      store,
      manifests,
      runtime,
      system,
      clock,
      games,
    ),
  );
  // The registry gets this same object, so a test that replaces `isAuthorized` on the returned
  // `auth` plays a player who has not signed in.
  const auth = { isAuthorized: async () => true, getCurrentAuthCredentials: async () => 'token' };
  /** By `<game> <window type>`. */
  const bridges = new Map<string, object | undefined>();
  // Records the call instead of building a bridge. A call without a bridge still sets the key,
  // with undefined as its value, so `bridges.has` tells it from a window type that was never
  // named.
  const bootstrapWindowBridge = ({ game, windowTypes }: GameBridgeKey, bridge?: object) =>
    windowTypes.forEach((type) => bridges.set(`${game} ${type}`, bridge));

  const registry = new Registry();
  const services = {
    [CoreKey.Runtime]: runtime,
    [CoreKey.System]: system,
    [CoreKey.Clock]: clock,
    [CoreKey.Manifests]: manifests,
    [Key.CommonEventBus]: bus,
    [Key.EnvService]: env,
    [Key.AppSettingsService]: settings,
    [Key.DisplaysService]: displays,
    [Key.WindowsManagerService]: windows,
    [Key.GameManagerService]: games,
    [Key.OverlayManagerService]: own(
      new OverlayManagerServiceImpl(bus, env, overlay, manifests, runtime, clock),
    ),
    [Key.PlatformService]: own(new PlatformServiceImpl(runtime, overlay)),
    [Key.AuthService]: auth,
    [Key.BridgeService]: { bootstrapWindowBridge },
  };
  // `Object.entries` hands the keys back as plain strings, so each passes through `service` again
  // before it goes to the registry.
  for (const [key, instance] of Object.entries(services)) registry.addInstance(service(key), instance);

  /** As the game controller and a launcher would have prepared it. */
  function featureContext(feature: NGFFeatureConfig = {}): NGFFeatureContext {
    // The manifest is set up and the game's defaults are connected before the context exists,
    // because a controller may look up both as soon as it is made. The storage is new on each
    // call, while the registry and its services are shared by all contexts of the bed.
    const manifest = manifestOf();
    manifests.setupManifest(manifest);
    settings.connectDefaultSettings(
      defaultsByStoredKey(NGFSettingsKey, NGFSettingsDefaultValues),
      manifest.game,
    );
    return { manifest, feature, storage: new NGFStateStorage(), registry };
  }
  return {
    clock,
    bus,
    own,
    registry,
    runtime,
    system,
    overlay,
    settings,
    windows,
    auth,
    bridges,
    featureContext,
  };
}
