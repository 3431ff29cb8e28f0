import { closeSync, openSync } from 'node:fs';
import { codeOf } from '../common/failures';
import type { Log } from '../common/line-log';
import { type Patience, pollUntil } from '../common/poll-until';

const LOCK_WAIT_TIMEOUT = 30_000;
const LOCK_POLL_INTERVAL = 500;

/**
 * Windows may close a dead process's handles late, and a start before that is a second instance. Gives false when the
 * lock was held throughout.
 */
export async function waitForSingleInstanceLock(
  file: string,
  log: Log,
  patience: Patience = { intervalMs: LOCK_POLL_INTERVAL, timeoutMs: LOCK_WAIT_TIMEOUT },
): Promise<boolean> {
  const startedAt = performance.now();
  let refusal: string | undefined;
  const isFree = await pollUntil(() => !(refusal = probeSingleInstanceLock(file)), patience);
  const waited = Math.round(performance.now() - startedAt);
  if (isFree) log(`single instance lock is free after ${waited}ms`);
  else log(`single instance lock still held (${refusal}) after ${waited}ms: ${file}`);
  return isFree;
}

/** Nothing when the lock is free, else the code with which the file refuses to open. */
function probeSingleInstanceLock(file: string): string | undefined {
  try {
    closeSync(openSync(file, 'r+'));
    return undefined;
  } catch (error) {
    const code = codeOf(error) ?? 'unknown';
    return code === 'ENOENT' ? undefined : code;
  }
}
