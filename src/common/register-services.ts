/*
 * Builds the common services of the app in four stages and puts them into one registry. First come
 * the event bus, the environment and the manifests, which need no waiting. The local services
 * follow, with the settings and both stores, then the services that depend on what those have
 * read, and last the account services and the bridges. The stages pass nothing to each other but
 * the registry, so a service finds its partners by key, and moving a line can break one further
 * down.
 */
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { EventKey } from '@corvantile/framework/keys';
import type { Page } from '@corvantile/platform/runtime/page.types';
import { MainEventBus } from './core/event-bus/main-event-bus';
import { ManifestRegistry } from './core/manifests/manifest-registry';
import type { Registry } from './core/registry/registry';
import { CommonServiceKey as Key, CoreKey } from './service-keys';
import { AccountServiceImpl } from './services/account-service/account-service.impl';
import { AppSettingsServiceImpl } from './services/app-settings-service/app-settings-service.impl';
import { AuthServiceImpl } from './services/auth-service/auth-service.impl';
import { DesktopBridgeServiceImpl } from './services/desktop-bridge-service/desktop-bridge-service.impl';
import { DisplaysServiceImpl } from './services/displays-service/displays-service.impl';
import { DocumentStoreServiceImpl } from './services/document-store-service/document-store-service.impl';
import { EnvServiceImpl } from './services/env-service/env-service.impl';
import { FeatureFlagsServiceImpl } from './services/feature-flags-service/feature-flags-service.impl';
import { GameEventServiceImpl } from './services/game-event-service/game-event-service.impl';
import { GameManagerServiceImpl } from './services/game-manager-service/game-manager-service.impl';
import { GqlApiServiceImpl } from './services/gql-api-service/gql-api-service.impl';
import { I18nServiceImpl } from './services/i18n-service/i18n-service.impl';
import { IterableServiceImpl } from './services/iterable-service/iterable-service.impl';
import { LogsServiceImpl } from './services/logs-service/logs-service.impl';
import { MixpanelServiceImpl } from './services/mixpanel-service/mixpanel-service.impl';
import { OverlayManagerServiceImpl } from './services/overlay-manager-service/overlay-manager-service.impl';
import { PlatformServiceImpl } from './services/platform-service/platform-service.impl';
import { SecureStoreServiceImpl } from './services/store-service/secure-store-service.impl';
import { StoreServiceImpl } from './services/store-service/store-service.impl';
import { UpdateServiceImpl } from './services/update-service/update-service.impl';
import { UserDeliveryServiceImpl } from './services/user-delivery-service/user-delivery-service.impl';
import { VideoCaptureServiceImpl } from './services/video-capture-service/video-capture-service.impl';
import { WebAppMail } from './services/web-app-mail/web-app-mail';
import { WindowsBridgeServiceImpl } from './services/windows-bridge-service/windows-bridge-service.impl';
import { WindowsManagerServiceImpl } from './services/windows-manager-service/windows-manager-service.impl';
import type { StartContext } from './start-context';
import { AppStateStorageImpl } from './storages/app-state-storage/app-state-storage.impl';

// The keys that most constructors take.
const { Runtime: runtime, Overlay: overlay, System: system, Clock: clock, Manifests: manifests } = CoreKey;
const { HOTKEY_CHANGED_STATE_ELECTRON, OVERLAY_RESOLUTION_CHANGED } = CommonEventBusKeys;
const { CommonEventBus: bus, EnvService: env, AppSettingsService: settings } = Key;

/**
 * The common services in their start order. The order is a contract: a service can be made only after every
 * key that it takes has been added. Quitting ends them in reverse.
 */
export async function registerServices(context: StartContext): Promise<void> {
  const { registry, quitting } = context;
  registerGround(context);
  await startLocalServices(registry);
  // The app may have been told to quit while the stores were being read. Throwing here keeps the
  // next stage from making services that would have to be ended at once. The same check follows
  // the second wait.
  quitting.throwIfAborted();
  await startServicesOnStores(registry);
  quitting.throwIfAborted();
  registerAccountServices(registry);
  openBridges(registry);
}

/**
 * Runs without a wait, so everything added here is in place before the first service is made.
 */
function registerGround({ registry, envTable, games }: StartContext): void {
  const { app, messages } = registry.resolve(runtime);
  registry.addFactory(CoreKey.MainEventBus, () => new MainEventBus(messages));
  // The common bus has to be registered at this point, because nearly every service below takes
  // its key.
  registry.resolve(CoreKey.MainEventBus).registerEventBus(registry, bus, DesktopEventBusKeys);
  registry.addInstance(env, new EnvServiceImpl(envTable, app.version));
  registry.addInstance(manifests, new ManifestRegistry(games.map((game) => game.manifest)));
  registry.addFactory(CoreKey.GameSettings, () => games);
}

/** Done when the settings and both stores have been read. */
async function startLocalServices(registry: Registry): Promise<void> {
  // Made first, since the filter below asks it which game a page lies over.
  const overlays = registry.make(
    Key.OverlayManagerService,
    OverlayManagerServiceImpl,
    bus,
    env,
    overlay,
    manifests,
    runtime,
    clock,
  );
  // Their payloads name no game, and the overlays of two games may know hotkeys of the same name.
  const isMeant = (page: Page, _payload: unknown, game: string) => !overlays.isOverAnotherGame(page, game);
  for (const type of [HOTKEY_CHANGED_STATE_ELECTRON, OVERLAY_RESOLUTION_CHANGED])
    registry.resolve(CoreKey.MainEventBus).address<EventKey<[unknown, game: string]>>(type, isMeant);
  registry.make(Key.GameEventService, GameEventServiceImpl, bus, overlay, system, clock);
  registry.make(Key.PlatformService, PlatformServiceImpl, runtime, overlay);
  // The three reads start here and run side by side while the rest of this stage is being made.
  // They are awaited only at the end, so a service made in between must not count on settings or
  // stores that have been read.
  const ready = [
    registry.make(settings, AppSettingsServiceImpl, bus, env, runtime, clock, CoreKey.GameSettings).init(),
    registry.make(Key.LocalStoreService, StoreServiceImpl, runtime, clock).init(),
    registry.make(Key.SecureStoreService, SecureStoreServiceImpl, runtime, clock).init(),
  ];
  registry.make(Key.AppStateStorage, AppStateStorageImpl, bus);
  registry.add(Key.LogsService, LogsServiceImpl, runtime, overlay, system, clock);
  registry.add(Key.DisplaysService, DisplaysServiceImpl, runtime);
  registry.add(Key.IterableService, IterableServiceImpl, env, clock);
  // Has to come before the update service, which takes its key.
  registry.make(Key.GameManagerService, GameManagerServiceImpl, bus, overlay, clock).start();
  registry
    .make(Key.UpdateService, UpdateServiceImpl, Key.GameManagerService, bus, runtime, system, clock)
    .start();
  // A failed read rejects here and ends the whole start, so the next stage never runs on a store
  // that could not be read.
  await Promise.all(ready);
}

/** Done when capture is ready and the feature flags are on their way. */
async function startServicesOnStores(registry: Registry): Promise<void> {
  const { SecureStoreService: secureStore, LocalStoreService: store, MixpanelService: analytics } = Key;
  const { GameManagerService: games, DisplaysService: displays } = Key;

  // Takes the secure store, which is why it waits for the second stage: by now that store has been
  // read.
  registry.make(Key.AuthService, AuthServiceImpl, secureStore, env, bus, runtime, system, clock, games);
  const capture = registry.make(
    Key.VideoCaptureService,
    VideoCaptureServiceImpl,
    settings,
    bus,
    games,
    CoreKey.Capture,
    clock,
  );
  // Only started here and awaited at the end, so that the services below need not wait for the
  // capture.
  const ready: Promise<unknown>[] = [capture.start()];
  // Made before the feature flags, as they take its key.
  registry.make(analytics, MixpanelServiceImpl, env, store, runtime, clock).init();
  ready.push(
    registry.make(Key.FeatureFlagsService, FeatureFlagsServiceImpl, env, analytics, bus, clock).init(),
  );
  registry.add(Key.I18n, I18nServiceImpl, bus, settings, runtime);
  // Joins keys from both stages: the displays, the store and the game manager come from the first,
  // so it cannot be made earlier than they are.
  registry.make(
    Key.WindowsManagerService,
    WindowsManagerServiceImpl,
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
  );
  // Takes the windows service and therefore stays below it.
  registry.add(Key.WebAppMail, WebAppMail, CoreKey.MainEventBus, Key.WindowsManagerService, clock);
  // Waits for the capture and the flags together. If either fails, the start is rejected and
  // neither the account services nor the bridges are opened.
  await Promise.all(ready);
}

/**
 * The order follows the keys. The API service takes the sign-in service of the stage before, the
 * user delivery takes the API and the documents, and the account service takes the API too. None
 * of this is awaited.
 */
function registerAccountServices(registry: Registry): void {
  const { AuthService: auth, GqlApiService: gql, DocumentStoreService: documents } = Key;
  registry.add(gql, GqlApiServiceImpl, auth, env, bus, clock);
  registry.add(documents, DocumentStoreServiceImpl, env, clock);
  registry.make(Key.UserDeliveryService, UserDeliveryServiceImpl, gql, auth, bus, documents, clock, env);
  registry.add(Key.AccountService, AccountServiceImpl, bus, gql, settings, overlay);
}

/**
 * The bridges get the registry itself instead of single keys, so their needs cannot be read from
 * these lines. They come last, when the services of all the stages above have been added, and a
 * new service that a page should reach has to be registered before them.
 */
function openBridges(registry: Registry): void {
  registry.add(Key.DesktopBridgeService, DesktopBridgeServiceImpl, CoreKey.Registry);
  // The second bridge is started as soon as it is made, which makes this the final step of the
  // start.
  registry.make(Key.BridgeService, WindowsBridgeServiceImpl, CoreKey.Registry, runtime, clock, env).init();
}
