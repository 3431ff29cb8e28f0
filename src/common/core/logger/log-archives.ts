import { readdir, rm } from 'node:fs/promises';
import { join } from 'node:path';

const STAMP_AND_EXTENSION = /^\d{4}-\d{2}-\d{2} \d{2}-\d{2}-\d{2}-\d{3}\.log$/;

/** As in `bootstrap.2025-03-07 04-05-06-007.log`, in UTC. */
export function archiveName(baseName: string, time: number): string {
  const stamp = new Date(time).toISOString().slice(0, -1).replace('T', ' ').replace(/[:.]/g, '-');
  return `${baseName}.${stamp}.log`;
}

/** Keeps the newest archives by the time in their names, which sorts as text. */
export async function pruneLogsByName(folder: string, baseName: string, keep: number): Promise<void> {
  const prefix = `${baseName}.`;
  const archives = (await readdir(folder, { withFileTypes: true }))
    .filter((entry) => entry.isFile() && entry.name.startsWith(prefix))
    .map(({ name }) => name)
    .filter((name) => STAMP_AND_EXTENSION.test(name.slice(prefix.length)));
  const surplus = archives.sort().reverse().slice(keep);
  await Promise.all(surplus.map((name) => rm(join(folder, name), { force: true })));
}
