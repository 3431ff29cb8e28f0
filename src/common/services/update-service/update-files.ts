import { join } from 'node:path';

/** In the user-data folder; the updater's only word to the app. */
export const PENDING_FILE_NAME = 'pending-update.json';

/** As read from the file, so nothing in it is certain. */
export type PendingRecord = Partial<Record<'appVersion' | 'path' | 'version', unknown>> | null;

export function plainScriptPath(appFolder: string, script: 'watchdog' | 'updater'): string {
  return join(appFolder, 'watchdog', `${script}.js`);
}
