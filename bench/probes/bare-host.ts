/*
 * Starts the platform's runtime with the app's own start options but without its services or
 * windows, and hands it over once the start has settled.
 */
import { createPlatform } from '@corvantile/platform/create-platform';
import type { Platform } from '@corvantile/platform/platform.types';
import { startOptions } from '../../src/start/start-options';

/** The runtime and nothing of the app. */
export async function startBareHost(appFolder: string): Promise<Platform> {
  const platform = createPlatform(
    { name: 'BareHost', version: '1.0.0', isPackaged: false, appFolder },
    undefined,
  );
  await platform.runtime.app.start(startOptions(platform.runtime.app));
  return platform;
}
