/*
 * Fills the registry with the platform's parts, then hands it to the common bootstrap together
 * with the games. The parts go in first, so that whatever bootstrap creates can resolve them.
 */
import { bootstrap } from '@corvantile/common/bootstrap';
import type { Registry } from '@corvantile/common/core/registry/registry';
import { CoreKey } from '@corvantile/common/service-keys';
import type { StartContext } from '@corvantile/common/start-context';
import type { Platform } from '@corvantile/platform/platform.types';
import { games } from '../games';
import { serveServiceCommands } from './service-commands';

export async function startServices(
  registry: Registry,
  platform: Platform,
  context: Omit<StartContext, 'registry' | 'games'>,
): Promise<void> {
  registry.addInstance(CoreKey.Registry, registry);
  registry.addInstance(CoreKey.Runtime, platform.runtime);
  registry.addInstance(CoreKey.Overlay, platform.overlay);
  registry.addInstance(CoreKey.System, platform.system);
  registry.addInstance(CoreKey.Capture, platform.capture);
  registry.addInstance(CoreKey.Clock, platform.clock);

  // Without a control channel there are no commands; with one, the handlers are in place before
  // bootstrap begins.
  if (platform.control) serveServiceCommands(platform.control, registry);
  await bootstrap({ ...context, registry, games });
}
