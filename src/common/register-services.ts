// oxlint-disable no-unused-vars -- SLOT
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import { MainEventBus } from './core/event-bus/main-event-bus';
import { ManifestRegistry } from './core/manifests/manifest-registry';
import type { Registry } from './core/registry/registry';
import { addPlaceholders } from './placeholders';
import { CommonServiceKey as Key, CoreKey } from './service-keys';
import { AppSettingsServiceImpl } from './services/app-settings-service/app-settings-service.impl';
import { DesktopBridgeServiceImpl } from './services/desktop-bridge-service/desktop-bridge-service.impl';
import { DisplaysServiceImpl } from './services/displays-service/displays-service.impl';
import { EnvServiceImpl } from './services/env-service/env-service.impl';
import { OverlayManagerServiceImpl } from './services/overlay-manager-service/overlay-manager-service.impl';
import { I18nServiceImpl } from './services/i18n-service/i18n-service.impl';
import { PlatformServiceImpl } from './services/platform-service/platform-service.impl';
import { SecureStoreServiceImpl } from './services/store-service/secure-store-service.impl';
import { StoreServiceImpl } from './services/store-service/store-service.impl';
import { WindowsManagerServiceImpl } from './services/windows-manager-service/windows-manager-service.impl';
import { AppStateStorageImpl } from './storages/app-state-storage/app-state-storage.impl';
import { GameManagerServiceImpl } from './services/game-manager-service/game-manager-service.impl';
import { LogsServiceImpl } from './services/logs-service/logs-service.impl';
import type { StartContext } from './start-context';

/**
 * The common services in their start order. The order is a contract: a service can be made only after every
 * key that it takes has been added. Quitting ends them in reverse.
 */
export async function registerServices(context: StartContext): Promise<void> {
  const { registry } = context;
  registerGround(context);
  await startLocalServices(context);
  await startOnlineServices(registry);
  registerPageServices(registry);
}

function registerGround({ registry, envTable }: StartContext): void {
  const { app, messages } = registry.resolve(CoreKey.Runtime);
  registry.addFactory(CoreKey.MainEventBus, () => new MainEventBus(messages));
  registry.resolve(CoreKey.MainEventBus).registerEventBus(registry, Key.CommonEventBus, DesktopEventBusKeys);
  registry.addInstance(Key.EnvService, new EnvServiceImpl(envTable, app.version));
}

/** Done when the settings and both stores have been read. */
async function startLocalServices({ registry, games }: StartContext): Promise<void> {
  const ready: Promise<unknown>[] = [];

  registry.addInstance(
    CoreKey.GameSettings,
    games.map(({ settings }) => settings),
  );
  registry.addInstance(CoreKey.Manifests, new ManifestRegistry(games.map(({ manifest }) => manifest)));

  registry.make(
    Key.OverlayManagerService,
    OverlayManagerServiceImpl,
    Key.CommonEventBus,
    Key.EnvService,
    CoreKey.Overlay,
    CoreKey.Manifests,
    CoreKey.Runtime,
    CoreKey.Clock,
  );

  // SLOT GameEventService

  registry.make(Key.PlatformService, PlatformServiceImpl, CoreKey.Runtime, CoreKey.Overlay);

  // SLOT UpdateService

  ready.push(
    registry
      .make(
        Key.AppSettingsService,
        AppSettingsServiceImpl,
        Key.CommonEventBus,
        Key.EnvService,
        CoreKey.Runtime,
        CoreKey.Clock,
        CoreKey.GameSettings,
      )
      .init(),
  );
  ready.push(registry.make(Key.LocalStoreService, StoreServiceImpl, CoreKey.Runtime, CoreKey.Clock).init());
  ready.push(
    registry.make(Key.SecureStoreService, SecureStoreServiceImpl, CoreKey.Runtime, CoreKey.Clock).init(),
  );
  registry.make(Key.AppStateStorage, AppStateStorageImpl, Key.CommonEventBus);

  registry.add(
    Key.LogsService,
    LogsServiceImpl,
    CoreKey.Runtime,
    CoreKey.Overlay,
    CoreKey.System,
    CoreKey.Clock,
  );

  registry.add(Key.DisplaysService, DisplaysServiceImpl, CoreKey.Runtime);

  // SLOT IterableService

  registry
    .make(Key.GameManagerService, GameManagerServiceImpl, Key.CommonEventBus, CoreKey.Overlay, CoreKey.Clock)
    .start();

  await Promise.all(ready);
}

/** Done when sign-in and capture are ready and the feature flags are on their way. */
async function startOnlineServices(registry: Registry): Promise<void> {
  const ready: Promise<unknown>[] = [];

  // SLOT AuthService (ready)

  // SLOT VideoCaptureService (ready)

  // SLOT MixpanelService, FeatureFlagsService (init)

  registry.add(Key.I18n, I18nServiceImpl, Key.CommonEventBus, Key.AppSettingsService, CoreKey.Runtime);
  registry.make(
    Key.WindowsManagerService,
    WindowsManagerServiceImpl,
    Key.CommonEventBus,
    Key.AppSettingsService,
    Key.EnvService,
    Key.DisplaysService,
    Key.LocalStoreService,
    CoreKey.Manifests,
    CoreKey.Runtime,
    CoreKey.System,
    CoreKey.Clock,
  );

  await Promise.all(ready);
}

function registerPageServices(registry: Registry): void {
  // SLOT GqlApiService, UserDeliveryService, AccountService

  registry.add(Key.DesktopBridgeService, DesktopBridgeServiceImpl, CoreKey.Registry);

  addPlaceholders(registry);

  // SLOT BridgeService
}
