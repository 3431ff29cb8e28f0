import { readFile, rename, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { jsonParseSafe } from '@corvantile/corv-shared/common/utils/encoding';
import type { Clock } from '@corvantile/framework/time/clock';
import { dirExists, makeDir } from '../files/files';
import { outwaitHolder } from '../files/held-files';
import { getLogger } from '../logger/logger';
import { LoggingCategory } from '../logger/logging-category';
import { type TableFile, writeCatalogue } from './catalogue';
import { listDataFiles } from './damage';
import { mendTable } from './mend-table';

const logger = getLogger(LoggingCategory.Background);

const PORTION_BYTES = 1024 * 1024;

const rebuiltFolderOf = (folder: string) => `${folder}.rebuilt`;

/**
 * Puts a new store in the place of a damaged one, with every record that can still be read. The old one stays
 * beside it as `<name>.unreadable-<time>`. Nothing has changed when this fails, on a full disk say.
 */
export async function rebuildStore(clock: Clock, folder: string): Promise<void> {
  const [copy, rebuilt] = [`${folder}.copy`, rebuiltFolderOf(folder)];
  const discard = async (...folders: string[]) => {
    for (const path of folders) await outwaitHolder(clock, () => rm(path, { recursive: true, force: true }));
  };
  await discard(copy, rebuilt);
  try {
    await copyData(folder, copy);
    const count = await copyRecords(copy, rebuilt);
    await outwaitHolder(clock, () => rename(folder, `${folder}.unreadable-${clock.now()}`));
    await finishRebuild(clock, folder);
    logger.warn('a damaged store was rebuilt', { folder, count });
  } catch (error) {
    if (await dirExists(folder)) await discard(rebuilt);
    throw error;
  } finally {
    await discard(copy);
  }
}

/** The last step of a rebuild, also of one that a kill has cut short there. */
export async function finishRebuild(clock: Clock, folder: string): Promise<void> {
  const rebuilt = rebuiltFolderOf(folder);
  if (!(await dirExists(folder)) && (await dirExists(rebuilt)))
    await outwaitHolder(clock, () => rename(rebuilt, folder));
}

/** A store changes when it is opened, and the damaged one must not. */
async function copyData(folder: string, copy: string): Promise<void> {
  await makeDir(copy);
  const files = await listDataFiles(folder);
  const tables: TableFile[] = [];
  for (const { name, number, isTable } of files) {
    const content = await readFile(join(folder, name));
    const mended = isTable ? mendTable(content) : content;
    if (isTable) tables.push({ number, size: mended.length });
    await writeFile(join(copy, name), mended);
  }
  await writeCatalogue(copy, tables, Math.max(0, ...files.map(({ number }) => number)) + 1);
}

/** Gives their number. */
async function copyRecords(from: string, to: string): Promise<number> {
  const { ClassicLevel } = await import('classic-level');
  await using source = new ClassicLevel(from);
  await using target = new ClassicLevel(to);
  await source.open();
  await target.open();
  let [count, bytes] = [0, 0];
  let portion: { type: 'put'; key: string; value: string }[] = [];
  const store = async () => {
    await target.batch(portion, { sync: true });
    [portion, bytes] = [[], 0];
  };
  await using records = source.iterator();
  for (;;) {
    // One at a time: what is damaged is skipped, and reported only at the end, in place of the last portion.
    const [record] = await records.nextv(1).catch(() => []);
    if (!record) break;
    const [key, value] = record;
    if (jsonParseSafe(value) === null) continue;
    portion.push({ type: 'put', key, value });
    count++;
    if ((bytes += value.length) > PORTION_BYTES) await store();
  }
  await store();
  return count;
}
