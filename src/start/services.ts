import { bootstrap } from '@corvantile/common/bootstrap';
import type { Registry } from '@corvantile/common/core/registry/registry';
import { CoreKey } from '@corvantile/common/service-keys';
import type { EnvTable } from '@corvantile/common/utils/env';
import { service } from '@corvantile/framework/keys';
import type { Platform } from '@corvantile/platform/platform.types';

export async function startServices(
  registry: Registry,
  platform: Platform,
  envTable: EnvTable,
): Promise<void> {
  registry.addInstance(CoreKey.Registry, registry);
  registry.addInstance(CoreKey.Runtime, platform.runtime);
  registry.addInstance(CoreKey.Overlay, platform.overlay);
  registry.addInstance(CoreKey.System, platform.system);
  registry.addInstance(CoreKey.Clock, platform.clock);

  // Lets a story stand in for a game module that calls a service.
  platform.control?.handle('services.call', (key: string, method: string, ...args: unknown[]) =>
    registry.resolve(service<Record<string, (...args: unknown[]) => unknown>>(key))[method]!(...args),
  );
  await bootstrap({ registry, envTable, games: [] }); // SLOT games: the list of src/games.ts
}
