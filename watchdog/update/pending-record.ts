import {
  closeSync,
  existsSync,
  fsyncSync,
  mkdirSync,
  openSync,
  readFileSync,
  renameSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { dirname } from 'node:path';
import { messageOf } from '../common/failures';
import { outwaitHolder } from '../common/held-files';
import type { Log } from '../common/line-log';

/** `pending-update.json`, the updater's only word to the app. */
export interface PendingRecord {
  /** The version that was running when the installer was prepared. */
  appVersion: string;
  path: string;
  version: string;
  /** Of the installer that was verified. It is compared once more before a silent start. */
  sha512?: string;
  /** The app's own note of the installer that it has started last, so that it starts none twice. */
  silentInstall?: unknown;
}

export function readPendingMeta(file: string, log: Log): Partial<PendingRecord> | null {
  try {
    return JSON.parse(readFileSync(file, 'utf8')) as Partial<PendingRecord> | null;
  } catch (error) {
    log('unable to read pending file', messageOf(error));
    return null;
  }
}

/** As the running app sees it, which leaves alone what was prepared for another version. */
export function isUpdateReady(file: string, log: Log): boolean {
  const { appVersion, path, version } = readPendingMeta(file, log) ?? {};
  return appVersion === process.env.APP_VERSION && version !== appVersion && existsSync(path ?? '');
}

export function writePendingMetaAtomic(file: string, record: PendingRecord, log: Log): boolean {
  const temporary = `${file}.${process.pid}.${Date.now()}.tmp`;
  try {
    mkdirSync(dirname(file), { recursive: true });
    writeFlushed(temporary, JSON.stringify(record), log);
    outwaitHolder(() => renameSync(temporary, file));
    return true;
  } catch (error) {
    log('cannot write pending file', messageOf(error));
  }
  removePendingMeta(temporary, log);
  return false;
}

export function removePendingMeta(file: string, log: Log): void {
  try {
    outwaitHolder(() => rmSync(file, { force: true }));
  } catch (error) {
    log('cannot remove pending file', messageOf(error));
  }
}

function writeFlushed(file: string, text: string, log: Log): void {
  const descriptor = openSync(file, 'w');
  try {
    writeFileSync(descriptor, text);
    try {
      fsyncSync(descriptor);
    } catch (error) {
      log('cannot flush pending file', messageOf(error));
    }
  } finally {
    closeSync(descriptor);
  }
}
