import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { parseJson } from '@corvantile/framework/text/json';

/** In the user-data folder; the updater's only word to the app. */
export const PENDING_FILE_NAME = 'pending-update.json';

export interface PendingRecord {
  /** The version that was running when the installer was prepared. */
  appVersion: string;
  path: string;
  version: string;
  /** Of the installer that the updater has verified, in base64. */
  sha512?: string;
  /** The last one that a start of the app has begun. The updater keeps it when it prepares another installer. */
  silentInstall?: { version: string };
}

/** A text that is missing is empty. Fails when the file is missing or broken. */
export async function readPendingRecord(file: string): Promise<PendingRecord> {
  const fields = parseJson(await readFile(file, 'utf8')) as Partial<PendingRecord> | null;
  const text = (name: 'appVersion' | 'path' | 'version') => String(fields?.[name] ?? '');
  return {
    appVersion: text('appVersion'),
    path: text('path'),
    version: text('version'),
    sha512: fields?.sha512,
    silentInstall: fields?.silentInstall,
  };
}

export function plainScriptPath(appFolder: string, script: 'watchdog' | 'updater'): string {
  return join(appFolder, 'watchdog', `${script}.js`);
}
