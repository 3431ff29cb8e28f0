import { readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { uptime } from 'node:os';
import { codeOf, ignoringFailure, messageOf } from '../common/failures';
import { isPidAlive } from '../common/is-pid-alive';
import type { Log } from '../common/line-log';
import { pollUntil } from '../common/poll-until';

export const LOCK_WAIT_TIMEOUT_MS = 600_000;
const LOCK_RETRY_MS = 300;
/** No run lasts that long, nor longer than the computer: the id of a killed updater is another program's by now. */
const LOCK_LIFETIME_MS = 24 * 60 * 60_000;

export function acquireLockWithWait(file: string, log: Log): Promise<boolean> {
  let attempts = 0;
  const attempt = () => {
    if (tryAcquireLock(file, log)) return true;
    if (++attempts === 1) log('lock busy, waiting for previous updater to finish...');
    return false;
  };
  return pollUntil(attempt, { intervalMs: LOCK_RETRY_MS, timeoutMs: LOCK_WAIT_TIMEOUT_MS });
}

export function tryAcquireLock(file: string, log: Log): boolean {
  try {
    create(file, String(process.pid));
  } catch (error) {
    if (codeOf(error) === 'ENOSPC') throw error;
    if (codeOf(error) === 'EEXIST') ignoringFailure(() => replaceIfStale(file, log));
  }
  // The file has the last word: between its creation and our id in it, it looked stale to others.
  return isOurs(file, log);
}

export function releaseLock(file: string, log: Log): void {
  if (isOurs(file, log)) ignoringFailure(() => rmSync(file));
}

function replaceIfStale(file: string, log: Log): void {
  const seen = readLock(file, log);
  const owner = Number.parseInt(seen, 10);
  const age = Math.abs(Date.now() - statSync(file).mtimeMs);
  if (isPidAlive(owner) && age < Math.min(LOCK_LIFETIME_MS, uptime() * 1000)) return;
  log(`stale lock from pid ${Number.isNaN(owner) ? 'unknown' : owner}, removing`);

  // Another updater may have seen the same dead owner and been quicker. Deleting would destroy its
  // fresh lock unseen; a rename lets us look at what we really took, and hand it back.
  const taken = `${file}.${process.pid}.stale`;
  renameSync(file, taken);
  try {
    const found = readLock(taken, log);
    create(file, found === seen ? String(process.pid) : found);
  } finally {
    rmSync(taken, { force: true });
  }
}

function create(file: string, owner: string): void {
  try {
    writeFileSync(file, owner, { flag: 'wx' });
  } catch (error) {
    // On a full disk it is there, but empty, and everybody would wait for an owner.
    if (codeOf(error) === 'ENOSPC') rmSync(file, { force: true });
    throw error;
  }
}

function isOurs(file: string, log: Log): boolean {
  return readLock(file, log) === String(process.pid);
}

function readLock(file: string, log: Log): string {
  try {
    return readFileSync(file, 'utf8');
  } catch (error) {
    if (codeOf(error) !== 'ENOENT') log('unable to parse pid in lock file', messageOf(error));
    return '';
  }
}
