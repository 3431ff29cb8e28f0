/*
 * Builds the capture platform from the running system's own parts, and adds the plugins folder
 * under the resources and a loader for native add-ons.
 */
import { createRequire } from 'node:module';
import { join } from 'node:path';
import type { System } from '../system/system.types';
import type { CapturePlatform } from './capture-platform.types';

/** The helpers that ship in the app's resources. */
export function createCapturePlatform(
  { platform, native, programs }: System,
  resources: string,
): CapturePlatform {
  return {
    platform,
    native,
    programs,
    pluginsFolder: join(resources, 'data', 'plugins'),
    // An ES module has no `require` of its own, and `import` does not load native add-ons by
    // default.
    loadAddon: (file) => createRequire(import.meta.url)(file),
  };
}
