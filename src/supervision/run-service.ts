import { plainScriptPath } from '@corvantile/common/services/update-service/update-files';
import type { Programs } from '@corvantile/platform/system/programs/programs.types';

/** The start with `--updater`: leaves the updater running, and gives the exit code. */
export async function runService(programs: Programs, appFolder: string): Promise<number> {
  const updater = programs.startScript(plainScriptPath(appFolder, 'updater'), [], { detached: true });
  return (await updater.started) ? 0 : 1;
}
