import { readFileSync } from 'node:fs';

/** In the user-data folder: the installer that the updater has prepared. Only the updater writes it. */
export const PENDING_FILE_NAME = 'pending-update.json';

export interface PendingRecord {
  /** The version that was running when the installer was prepared. */
  appVersion: string;
  path: string;
  version: string;
  /** Of the installer that was verified, in base64. It is compared once more before a silent start. */
  sha512?: string;
  /** The installer that was last started silently. It stays when another is prepared. */
  silentInstall?: { version: string; sha512?: string };
  /** Windows has refused to start it silently. */
  wasRefused?: boolean;
}

/** A text that is missing is empty. Fails when the file is missing or broken. */
export function readPendingRecord(file: string): PendingRecord {
  const fields = JSON.parse(readFileSync(file, 'utf8')) as Partial<PendingRecord> | null;
  const text = (name: 'appVersion' | 'path' | 'version') => String(fields?.[name] ?? '');
  return {
    appVersion: text('appVersion'),
    path: text('path'),
    version: text('version'),
    sha512: fields?.sha512,
    silentInstall: fields?.silentInstall,
    wasRefused: fields?.wasRefused,
  };
}

/** A record that another version prepared is left alone: that version has been replaced since. */
export function isDue({ appVersion, path, version }: PendingRecord, runningVersion: string): boolean {
  return appVersion === runningVersion && version !== runningVersion && path !== '';
}

/** Its maker may replace an installer under the same version, and that is another one. */
export function hasHadItsStart({ version, sha512, silentInstall }: PendingRecord): boolean {
  return silentInstall?.version === version && (silentInstall.sha512 ?? sha512) === sha512;
}
