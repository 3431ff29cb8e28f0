/*
 * Gathers the services of the background controller from the registry into one plain object. The
 * controller is handed that object and not the registry, which is why its tests can pass fakes.
 */
import type { Registry } from '../../core/registry/registry';
import { CommonServiceKey as Key, CoreKey } from '../../service-keys';
import type { BackgroundServices } from './background-controller.types';

/**
 * The return type turns a field forgotten here into a type error. Each service is resolved during
 * the call, so the registry must be able to supply them by then.
 */
export function resolveBackgroundServices(registry: Registry): BackgroundServices {
  return {
    runtime: registry.resolve(CoreKey.Runtime),
    system: registry.resolve(CoreKey.System),
    clock: registry.resolve(CoreKey.Clock),
    env: registry.resolve(Key.EnvService),
    windows: registry.resolve(Key.WindowsManagerService),
    games: registry.resolve(Key.GameManagerService),
    bus: registry.resolve(Key.CommonEventBus),
    mail: registry.resolve(Key.WebAppMail),
    logs: registry.resolve(Key.LogsService),
    account: registry.resolve(Key.AccountService),
    auth: registry.resolve(Key.AuthService),
    settings: registry.resolve(Key.AppSettingsService),
    localStore: registry.resolve(Key.LocalStoreService),
    updates: registry.resolve(Key.UpdateService),
    userDelivery: registry.resolve(Key.UserDeliveryService),
    analytics: registry.resolve(Key.MixpanelService),
  };
}
