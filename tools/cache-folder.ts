import { existsSync, mkdirSync, mkdtempSync, renameSync, rmSync } from 'node:fs';
import { homedir } from 'node:os';
import { dirname, join } from 'node:path';
import { outwaitHolder } from '../watchdog/common/held-files.ts';

/** A folder for what is slow to make and the same for every checkout. It may be deleted at any time. */
export function cachedFolder(name: string, fill: (folder: string) => void): string {
  const folder = join(process.env.XDG_CACHE_HOME || join(homedir(), '.cache'), 'corvantile-tools', name);
  if (existsSync(folder)) return folder;
  console.log(`Preparing ${folder} …`);
  mkdirSync(dirname(folder), { recursive: true });
  // Filled apart: an interrupted run leaves nothing half done, and of two at a time the first one wins.
  const workshop = mkdtempSync(`${folder}-`);
  try {
    fill(workshop);
    outwaitHolder(() => existsSync(folder) || renameSync(workshop, folder));
  } catch (error) {
    if (!existsSync(folder)) throw error;
  } finally {
    rmSync(workshop, { recursive: true, force: true, maxRetries: 10 });
  }
  return folder;
}
