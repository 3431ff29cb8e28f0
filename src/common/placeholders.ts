import type { Registry } from './core/registry/registry';
import { CommonServiceKey as Key } from './service-keys';

/** Empty answers for the services that a bridge script asks for and the app does not have yet. */
export function addPlaceholders(registry: Registry): void {
  const keys = [Key.FeatureFlagsService];
  for (const key of keys) if (!registry.has(key)) registry.addInstance<unknown>(key, {});
}
