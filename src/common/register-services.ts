// oxlint-disable no-unused-vars -- SLOT
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import { MainEventBus } from './core/event-bus/main-event-bus';
import type { Registry } from './core/registry/registry';
import { addPlaceholders } from './placeholders';
import { CommonServiceKey as Key, CoreKey } from './service-keys';
import { EnvServiceImpl } from './services/env-service/env-service.impl';
import { GameManagerServiceImpl } from './services/game-manager-service/game-manager-service.impl';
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
async function startLocalServices({ registry }: StartContext): Promise<void> {
  const ready: Promise<unknown>[] = [];

  // SLOT manifest registry

  // SLOT OverlayManagerService

  // SLOT GameEventService

  // SLOT PlatformService

  // SLOT UpdateService

  // SLOT AppSettingsService, LocalStoreService, SecureStoreService (ready), AppStateStorage

  // SLOT LogsService

  // SLOT DisplaysService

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

  // SLOT I18n, WindowsManagerService

  await Promise.all(ready);
}

function registerPageServices(registry: Registry): void {
  // SLOT GqlApiService, UserDeliveryService, AccountService

  // SLOT DesktopBridgeService

  addPlaceholders(registry);

  // SLOT BridgeService
}
