import { codeOf } from './failures';

const HELD_CODES = ['EPERM', 'EACCES', 'EBUSY'];
const PATIENCE_MS = 10_000;
const PAUSE_MS = 100;

/** Windows replaces no file that a virus scanner has open, and a fresh installer is what scanners look at first. */
export function outwaitHolder(step: () => void): void {
  for (const deadline = performance.now() + PATIENCE_MS; ;) {
    try {
      return step();
    } catch (error) {
      if (!HELD_CODES.includes(codeOf(error) ?? '') || performance.now() > deadline) throw error;
    }
    Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, PAUSE_MS);
  }
}
