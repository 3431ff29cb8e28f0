import type { Dirent } from 'node:fs';
import { readdir } from 'node:fs/promises';
import { join } from 'node:path';
import type { Logger } from '@corvantile/framework/log-levels';
import { fileExists, hasErrorCode } from '../../core/files/files';
import { APP_SETTINGS_FILE, GAME_EVENTS_DB_FILE } from '../../core/files/user-data-files';
import type { ArchiveEntry } from './write-zip';

export const SYSTEM_REPORT_FILE = 'sysinfo.xml';
const ALL_PAGES = 2 ** 31 - 1;

export interface ArchiveFolders {
  logs: string;
  userData: string;
  crashDumps: string;
  overlayLogs: string;
  /** For copies, which must stay until the archive is written. */
  scratch: string;
}

/** What support gets, in the archive's order. The zip writer passes over files that are not there. */
export async function listArchiveEntries(folders: ArchiveFolders, logger: Logger): Promise<ArchiveEntry[]> {
  const settings = join(folders.userData, APP_SETTINGS_FILE);
  const database = join(folders.userData, GAME_EVENTS_DB_FILE);
  const isPresent = async (path: string) => {
    const exists = await fileExists(path);
    if (!exists) logger.warn('zipLogs:ocr_artifact_missing', path);
    return exists;
  };
  return [
    ...(await listLogFiles(folders.logs)),
    ...((await isPresent(settings)) ? [{ name: `${APP_SETTINGS_FILE}.json`, source: settings }] : []),
    ...((await isPresent(database)) ? await listDatabase(database, folders.scratch, logger) : []),
    { name: SYSTEM_REPORT_FILE, source: join(folders.logs, SYSTEM_REPORT_FILE) },
    ...(await listTree(folders.crashDumps, 'Crashpad')),
    ...(await listTree(folders.overlayLogs, 'owLogs')),
  ];
}

async function listLogFiles(folder: string): Promise<ArchiveEntry[]> {
  return (await readFolder(folder))
    .filter((file) => file.isFile() && file.name.endsWith('.log') && !file.name.startsWith('.'))
    .map(({ name }) => ({ name, source: join(folder, name) }));
}

/**
 * The database's files, read one after another while a game writes to it, would not fit together, so SQLite
 * makes a copy. A database that it cannot read is just what support wants to see, and goes as it is.
 */
async function listDatabase(path: string, scratch: string, logger: Logger): Promise<ArchiveEntry[]> {
  try {
    const { backup, DatabaseSync } = await import('node:sqlite');
    const copy = join(scratch, GAME_EVENTS_DB_FILE);
    using database = new DatabaseSync(path, { readOnly: true });
    // In one step: a write between two steps would start the copy over.
    await backup(database, copy, { rate: ALL_PAGES });
    return [{ name: GAME_EVENTS_DB_FILE, source: copy }];
  } catch (error) {
    logger.warn('zipLogs:database_copy_failed', error);
    return ['', '-wal', '-shm'].map((ending) => ({
      name: GAME_EVENTS_DB_FILE + ending,
      source: path + ending,
    }));
  }
}

async function listTree(folder: string, nameInArchive: string): Promise<ArchiveEntry[]> {
  const entries: ArchiveEntry[] = [];
  for (const child of await readFolder(folder)) {
    const entry = { name: `${nameInArchive}/${child.name}`, source: join(folder, child.name) };
    if (child.isDirectory()) entries.push(...(await listTree(entry.source, entry.name)));
    else if (child.isFile()) entries.push(entry);
  }
  return entries;
}

function readFolder(folder: string): Promise<Dirent[]> {
  return readdir(folder, { withFileTypes: true }).catch((error: unknown) => {
    if (hasErrorCode(error, 'ENOENT')) return [];
    throw error;
  });
}
