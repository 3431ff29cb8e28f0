/*
 * Keeps the JSON record of a prepared installer. Failures are logged rather than thrown: reading
 * then gives undefined and writing false. A new record goes to a temporary file first and is
 * renamed over the old one, so a write that breaks off half-way leaves the old record readable.
 */
import { closeSync, fsyncSync, mkdirSync, openSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { type PendingRecord, readPendingRecord } from '@corvantile/installers/pending-record';
import { messageOf } from '../common/failures';
import { outwaitHolder } from '../common/held-files';
import type { Log } from '../common/line-log';

export function readPendingMeta(file: string, log: Log): PendingRecord | undefined {
  try {
    return readPendingRecord(file);
  } catch (error) {
    log('unable to read pending file', messageOf(error));
    return undefined;
  }
}

export function writePendingMetaAtomic(file: string, record: PendingRecord, log: Log): boolean {
  // It lies in the record's own folder because a rename can't cross file systems; the process id
  // keeps two updaters apart.
  const temporary = `${file}.${process.pid}.${Date.now()}.tmp`;
  try {
    mkdirSync(dirname(file), { recursive: true });
    writeFlushed(temporary, JSON.stringify(record), log);
    outwaitHolder(() => renameSync(temporary, file));
    return true;
  } catch (error) {
    log('cannot write pending file', messageOf(error));
  }
  // Reached only after a failure. The temporary file may not exist, which force accepts.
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
    // A failed flush alone doesn't give up the record: it is logged, and the rename still follows.
    try {
      fsyncSync(descriptor);
    } catch (error) {
      log('cannot flush pending file', messageOf(error));
    }
  } finally {
    closeSync(descriptor);
  }
}
