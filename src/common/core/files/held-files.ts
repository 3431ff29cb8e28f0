import { sleep, type Timers } from '@corvantile/framework/time/waits';
import { hasErrorCode } from './files';

/** The first of them is also what a lasting lack of rights looks like, so every wait has its end. */
const HELD_CODES = ['EPERM', 'EACCES', 'EBUSY'];

const FIRST_PAUSE_MS = 20;
const LONGEST_PAUSE_MS = 320;
const PATIENCE_MS = 4000;

/** All that the main process may stand still for a file. */
const SYNC_PATIENCE_MS = 200;
const SYNC_PAUSE_MS = 10;

/** Windows refuses to replace or delete a file that a virus scanner, an indexer or a backup tool has open. */
export function isHeld(error: unknown): boolean {
  return hasErrorCode(error, ...HELD_CODES);
}

/** Repeats a step on files for some seconds while another program is in its way. */
export async function outwaitHolder<T>(clock: Timers, step: () => Promise<T>): Promise<T> {
  let pause = FIRST_PAUSE_MS;
  for (let waited = 0; ; waited += pause, pause = Math.min(pause * 2, LONGEST_PAUSE_MS)) {
    try {
      return await step();
    } catch (error) {
      if (!isHeld(error) || waited >= PATIENCE_MS) throw error;
    }
    await sleep(clock, pause);
  }
}

/** The same for a moment, in which nothing else runs. */
export function outwaitHolderSync<T>(step: () => T): T {
  const deadline = performance.now() + SYNC_PATIENCE_MS;
  for (;;) {
    try {
      return step();
    } catch (error) {
      if (!isHeld(error) || performance.now() + SYNC_PAUSE_MS > deadline) throw error;
    }
    Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, SYNC_PAUSE_MS);
  }
}
