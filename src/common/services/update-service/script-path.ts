import { join } from 'node:path';

export function plainScriptPath(appFolder: string, script: 'watchdog' | 'updater'): string {
  return join(appFolder, 'watchdog', `${script}.js`);
}
