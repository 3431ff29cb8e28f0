import { homedir } from 'node:os';
import { join } from 'node:path';

/** For what is slow to make and the same for every checkout. It may be deleted at any time. */
export function cacheFolder(name: string): string {
  return join(process.env.XDG_CACHE_HOME || join(homedir(), '.cache'), 'corvantile-tools', name);
}
