import { proxyForUpdater } from '@corvantile/common/core/system-proxy';
import { plainScriptPath } from '@corvantile/common/services/update-service/script-path';
import type { System } from '@corvantile/platform/system/system.types';

/** The start with `--updater`: leaves the updater running, and gives the exit code. */
export async function runService({ programs, registry }: System, appFolder: string): Promise<number> {
  const updater = programs.startScript(plainScriptPath(appFolder, 'updater'), [], {
    detached: true,
    env: proxyForUpdater(registry),
  });
  return (await updater.started) ? 0 : 1;
}
