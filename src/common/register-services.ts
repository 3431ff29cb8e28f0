import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import { MainEventBus } from './core/event-bus/main-event-bus';
import { ManifestRegistry } from './core/manifests/manifest-registry';
import type { Registry } from './core/registry/registry';
import { CommonServiceKey as Key, CoreKey } from './service-keys';
import { AppSettingsServiceImpl } from './services/app-settings-service/app-settings-service.impl';
import { DesktopBridgeServiceImpl } from './services/desktop-bridge-service/desktop-bridge-service.impl';
import { AccountServiceImpl } from './services/account-service/account-service.impl';
import { AuthServiceImpl } from './services/auth-service/auth-service.impl';
import { DocumentStoreServiceImpl } from './services/document-store-service/document-store-service.impl';
import { FeatureFlagsServiceImpl } from './services/feature-flags-service/feature-flags-service.impl';
import { GqlApiServiceImpl } from './services/gql-api-service/gql-api-service.impl';
import { IterableServiceImpl } from './services/iterable-service/iterable-service.impl';
import { ElectronMixpanel } from './services/mixpanel-service/mixpanel-service.impl';
import { UserDeliveryServiceImpl } from './services/user-delivery-service/user-delivery-service.impl';
import { DisplaysServiceImpl } from './services/displays-service/displays-service.impl';
import { EnvServiceImpl } from './services/env-service/env-service.impl';
import { OverlayManagerServiceImpl } from './services/overlay-manager-service/overlay-manager-service.impl';
import { I18nServiceImpl } from './services/i18n-service/i18n-service.impl';
import { PlatformServiceImpl } from './services/platform-service/platform-service.impl';
import { SecureStoreServiceImpl } from './services/store-service/secure-store-service.impl';
import { StoreServiceImpl } from './services/store-service/store-service.impl';
import { WindowsManagerServiceImpl } from './services/windows-manager-service/windows-manager-service.impl';
import { AppStateStorageImpl } from './storages/app-state-storage/app-state-storage.impl';
import { GameEventServiceImpl } from './services/game-event-service/game-event-service.impl';
import { GameManagerServiceImpl } from './services/game-manager-service/game-manager-service.impl';
import { LogsServiceImpl } from './services/logs-service/logs-service.impl';
import { WindowsBridgeServiceImpl } from './services/windows-bridge-service/windows-bridge-service.impl';
import { UpdateServiceImpl } from './services/update-service/update-service.impl';
import { VideoCaptureServiceImpl } from './services/video-capture-service/video-capture-service.impl';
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

  registry.make(
    Key.GameEventService,
    GameEventServiceImpl,
    Key.CommonEventBus,
    CoreKey.Overlay,
    CoreKey.System,
    CoreKey.Clock,
  );

  registry.make(Key.PlatformService, PlatformServiceImpl, CoreKey.Runtime, CoreKey.Overlay);

  registry
    .make(
      Key.UpdateService,
      UpdateServiceImpl,
      Key.CommonEventBus,
      CoreKey.Runtime,
      CoreKey.System,
      CoreKey.Clock,
    )
    .start();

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

  registry.add(Key.IterableService, IterableServiceImpl, Key.EnvService, CoreKey.Clock);

  registry
    .make(Key.GameManagerService, GameManagerServiceImpl, Key.CommonEventBus, CoreKey.Overlay, CoreKey.Clock)
    .start();

  await Promise.all(ready);
}

/** Done when sign-in and capture are ready and the feature flags are on their way. */
async function startOnlineServices(registry: Registry): Promise<void> {
  const ready: Promise<unknown>[] = [];

  const auth = registry.make(
    Key.AuthService,
    AuthServiceImpl,
    Key.SecureStoreService,
    Key.EnvService,
    Key.CommonEventBus,
    CoreKey.Runtime,
    CoreKey.System,
    CoreKey.Clock,
  );
  ready.push(auth.startOAuthServer());

  const capture = registry.make(
    Key.VideoCaptureService,
    VideoCaptureServiceImpl,
    Key.AppSettingsService,
    Key.CommonEventBus,
    Key.GameManagerService,
    CoreKey.Capture,
    CoreKey.Clock,
  );
  ready.push(capture.start());

  registry
    .make(
      Key.MixpanelService,
      ElectronMixpanel,
      Key.EnvService,
      Key.LocalStoreService,
      CoreKey.Runtime,
      CoreKey.Clock,
    )
    .init();
  const flags = registry.make(
    Key.FeatureFlagsService,
    FeatureFlagsServiceImpl,
    Key.EnvService,
    Key.MixpanelService,
    Key.CommonEventBus,
    CoreKey.Clock,
  );
  ready.push(flags.init());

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
  registry.add(
    Key.GqlApiService,
    GqlApiServiceImpl,
    Key.AuthService,
    Key.EnvService,
    Key.CommonEventBus,
    CoreKey.Clock,
  );
  registry.add(Key.DocumentStoreService, DocumentStoreServiceImpl, Key.EnvService, CoreKey.Clock);
  registry.make(
    Key.UserDeliveryService,
    UserDeliveryServiceImpl,
    Key.GqlApiService,
    Key.AuthService,
    Key.CommonEventBus,
    Key.DocumentStoreService,
  );
  registry.add(
    Key.AccountService,
    AccountServiceImpl,
    Key.CommonEventBus,
    Key.GqlApiService,
    Key.AppSettingsService,
    CoreKey.Overlay,
  );

  registry.add(Key.DesktopBridgeService, DesktopBridgeServiceImpl, CoreKey.Registry);

  registry
    .make(
      Key.BridgeService,
      WindowsBridgeServiceImpl,
      CoreKey.Registry,
      CoreKey.Runtime,
      CoreKey.Clock,
      Key.EnvService,
    )
    .init();
}
