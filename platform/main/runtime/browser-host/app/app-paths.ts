/*
 * Derives the app's folders from the build facts and the environment; it creates none of them, and
 * the working folder is the one at the time of the call.
 */
import { homedir } from 'node:os';
import { join } from 'node:path';
import type { AppPaths, BuildFacts } from '../../app.types';

export function appPathsOf({ name, isPackaged, appFolder }: BuildFacts, env: NodeJS.ProcessEnv): AppPaths {
  // With `||` and not `??`, a variable that is set but empty also falls back to the home folder.
  const appData =
    process.platform === 'win32'
      ? env['APPDATA'] || join(homedir(), 'AppData', 'Roaming')
      : env['XDG_CONFIG_HOME'] || join(homedir(), '.config');
  const userData = join(appData, name);
  return {
    appData,
    userData,
    logs: join(userData, 'logs'),
    crashDumps: join(userData, 'Crashpad'),
    // `resources/app/build` once installed; in a checkout `resources` lies beside `build`.
    resources: join(appFolder, isPackaged ? '../..' : '../resources'),
    executable: process.execPath,
    workingFolder: process.cwd(),
  };
}
