import { homedir } from 'node:os';
import { join } from 'node:path';

/** The app's folder under the roaming application data; the runtime uses the same name. */
export const APP_NAME = 'Corvantile';

const isWindows = process.platform === 'win32';

/** Must be the folder that the runtime chooses, or the app never sees what the scripts leave for it. */
export function roamingFolder(env: NodeJS.ProcessEnv): string {
  if (isWindows) return env.APPDATA || join(homedir(), 'AppData', 'Roaming');
  return env.XDG_CONFIG_HOME || join(homedir(), '.config');
}

export function localFolder(env: NodeJS.ProcessEnv): string {
  if (isWindows) return env.LOCALAPPDATA || join(homedir(), 'AppData', 'Local');
  return env.XDG_CACHE_HOME || join(homedir(), '.cache');
}
