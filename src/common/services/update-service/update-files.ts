import { chmod, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Logger } from '@corvantile/framework/log-levels';
import { parseJson } from '@corvantile/framework/text/json';

/** In the user-data folder; the updater's only word to the app. */
export const PENDING_FILE_NAME = 'pending-update.json';

export interface PendingRecord {
  /** The version that was running when the installer was prepared. */
  appVersion: string;
  path: string;
  version: string;
  /** The last one that a start of the app has begun. The updater keeps it when it prepares another installer. */
  silentInstall?: SilentInstall;
}

export interface SilentInstall {
  version: string;
  startedAt: number;
  /** The installer's process; 0 until it is known. */
  pid: number;
}

/** A text that is missing is empty. Fails when the file is missing or broken. */
export async function readPendingRecord(file: string): Promise<PendingRecord> {
  const fields = parseJson(await readFile(file, 'utf8')) as Partial<PendingRecord> | null;
  const text = (name: 'appVersion' | 'path' | 'version') => String(fields?.[name] ?? '');
  return {
    appVersion: text('appVersion'),
    path: text('path'),
    version: text('version'),
    silentInstall: fields?.silentInstall,
  };
}

/** Only Windows runs a downloaded file as it is. */
export async function makeRunnable(installer: string, platform: NodeJS.Platform, log: Logger): Promise<void> {
  if (platform !== 'win32') await chmod(installer, 0o755).catch(log.error);
}

export function plainScriptPath(appFolder: string, script: 'watchdog' | 'updater'): string {
  return join(appFolder, 'watchdog', `${script}.js`);
}
