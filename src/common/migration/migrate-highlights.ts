import { readFile, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { jsonParseSafe } from '@corvantile/corv-shared/common/utils/encoding';
import type { Clock } from '@corvantile/framework/time/clock';
import { writeFileAtomic } from '../core/files/atomic-write';
import { dirExists, fileExists, hasErrorCode, moveFolder } from '../core/files/files';
import { HIGHLIGHTS_DB_FOLDER, HIGHLIGHTS_FOLDER } from '../core/files/user-data-files';
import { openStore } from '../core/level-store/open-store';
import { getLogger } from '../core/logger/logger';
import { LoggingCategory } from '../core/logger/logging-category';

const logger = getLogger(LoggingCategory.Background);

export const clipsFolderOf = (extension: string) => join(extension, 'highlights');

/** `hls.json` is the list of what is left to do: it goes only when records and clips have all arrived. Never fails. */
export async function migrateHighlights(clock: Clock, extension: string, userData: string): Promise<void> {
  const dump = join(extension, 'hls.json');
  const clips = clipsFolderOf(extension);
  try {
    if (!(await fileExists(dump))) return;
    const isAllStored = await migrateRecords(clock, dump, join(userData, HIGHLIGHTS_DB_FOLDER));
    logger.info('move highlights files');
    if (await dirExists(clips)) await moveFolder(clips, join(userData, HIGHLIGHTS_FOLDER));
    if (!isAllStored) return;
    logger.info('rm highlights dump file:', dump);
    await rm(dump);
  } catch (error) {
    logger.error('unable to transfer highlights', error);
  }
}

async function migrateRecords(clock: Clock, dump: string, database: string): Promise<boolean> {
  const text = await readFile(dump, 'utf8');
  if (text === '') return true;
  logger.info('move highlights DB');
  const records = jsonParseSafe(text);
  if (!Array.isArray(records)) {
    logger.error('unable to transfer highlights', `${dump} holds no list of records`);
    return false;
  }
  const missing = await storeRecords(clock, records, database);
  // A later start must not put back what the user has changed or deleted since.
  if (missing.length < records.length) await writeFileAtomic(clock, dump, JSON.stringify(missing));
  return missing.length === 0;
}

/** Gives the records that could not be stored. */
async function storeRecords(clock: Clock, records: unknown[], folder: string): Promise<unknown[]> {
  await using database = await openStore(clock, folder);
  const missing: unknown[] = [];
  for (const record of records) {
    const [key, value] = Array.isArray(record) ? record : [];
    try {
      await database.put(key, value);
    } catch (error) {
      // On a full disk the library would take the next ones, and lose them.
      if (hasErrorCode(error, 'LEVEL_IO_ERROR')) throw error;
      logger.error(`unable to add record ${key} error:`, error);
      missing.push(record);
    }
  }
  // One flush for all of them, before their only other copy goes. When it fails, only the next write tells.
  await database.compactRange('', '\uffff');
  await database.del('-');
  return missing;
}
