import { sleep, type Timers } from '@corvantile/framework/time/waits';
import { hasErrorCode } from './files';

/** The first of them is also what a lasting lack of rights looks like, so every wait has its end. */
const HELD_CODES = ['EPERM', 'EACCES', 'EBUSY'];

const FIRST_PAUSE_MS = 20;
const LONGEST_PAUSE_MS = 320;
const PATIENCE_MS = 4000;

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
