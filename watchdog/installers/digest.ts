import { createHash } from 'node:crypto';
import { createReadStream } from 'node:fs';
import { pipeline } from 'node:stream/promises';
import type { PendingRecord } from './pending-record';

/** In base64; null for a file that can't be read. */
export async function sha512OfFile(path: string): Promise<string | null> {
  const digest = createHash('sha512');
  try {
    await pipeline(createReadStream(path), digest);
    return digest.digest('base64');
  } catch {
    return null;
  }
}

/** Whether the installer is still the one that was verified. To be asked before each start. */
export async function isIntact({ path, sha512 }: PendingRecord): Promise<boolean> {
  return !sha512 || (await sha512OfFile(path)) === sha512;
}
