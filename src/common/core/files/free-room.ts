import { rm, statfs, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Timers } from '@corvantile/framework/time/waits';
import { outwaitHolder } from './held-files';

/** A quit in the moment of a trial leaves it in the folder. */
export const PROBE = 'probe.tmp';

/** Whether a folder has room for twice the largest of some files. Fails where nothing can be written. */
export async function hasRoomFor(clock: Timers, folder: string, sizes: readonly number[]): Promise<boolean> {
  const probe = join(folder, PROBE);
  // A full disk takes the file, but nothing in it.
  await writeFile(probe, 'probe').finally(() => outwaitHolder(clock, () => rm(probe, { force: true })));
  const { bavail, bsize } = await statfs(folder);
  return bavail * bsize > 2 * Math.max(0, ...sizes);
}
