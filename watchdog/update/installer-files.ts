/*
 * Decides where a downloaded installer is kept, stores it and clears away the others. A download
 * is written under a temporary name, read back and compared with its digest, and only then
 * renamed. Storing throws on failure, while cleaning up only logs, so a file that can't be deleted
 * stops nothing.
 */
import { type Dirent, readdirSync, renameSync, rmSync } from 'node:fs';
import { writeFile } from 'node:fs/promises';
import { join, normalize, posix } from 'node:path';
import { sha512OfFile } from '@corvantile/installers/digest';
import { messageOf } from '../common/failures';
import { outwaitHolder } from '../common/held-files';
import type { Log } from '../common/line-log';
import type { Download } from './requests';

/**
 * `deleteOldInstallers` knows the leftovers of killed runs by this ending.
 */
const UNFINISHED = '.part';

export function isFullAddress(feedPath: string): boolean {
  return /^https?:\/\//i.test(feedPath);
}

/** Where the feed's `path` is stored; nothing for one that leads out of the folder on any system. */
export function installerPathIn(folder: string, feedPath: string): string | undefined {
  // Of a full address only the last step of its path counts, so a query doesn't get into the file
  // name.
  const name = isFullAddress(feedPath) ? posix.basename(new URL(feedPath).pathname) : feedPath;
  // Refuses empty steps, `.` and `..`, and a colon, which on Windows can name a drive. An absolute
  // `/x.exe` fails too, as its first step is empty.
  const isFileOrFolderName = (step: string) => !/^[. ]*$/.test(step) && !step.includes(':');
  // Both slashes separate on every system: `sub/Setup.exe` is accepted, `..\Setup.exe` is not.
  return name.split(/[\\/]/).every(isFileOrFolderName) ? join(folder, name) : undefined;
}

/** The installer gets its name last, so that a full disk or a kill never leaves half of one under it. */
export async function storeInstaller(path: string, download: Download, log: Log): Promise<void> {
  const unfinished = path + UNFINISHED;
  try {
    // The flush brings the content to the disk before the rename can give it the final name.
    await writeFile(unfinished, download.pieces, { flush: true });
    const onDisk = await sha512OfFile(unfinished);
    if (onDisk !== download.sha512) {
      throw new Error(
        `Disk write corruption! Expected sha512 ${download.sha512}, but file on disk has ${onDisk}`,
      );
    }
    outwaitHolder(() => renameSync(unfinished, path));
  } catch (error) {
    removeBrokenFile(unfinished, log);
    throw error;
  }
}

/** Also takes away what killed runs left unfinished. */
export function deleteOldInstallers(folder: string, current: string, log: Log): void {
  // The same file may be written with other slashes or in other case, and the current installer
  // must not be deleted for that.
  const comparable = (path: string) => normalize(path).toLowerCase();
  for (const entry of list(folder, log)) {
    const path = join(entry.parentPath, entry.name);
    const isInstaller = /\.exe$/i.test(path) || path.endsWith(UNFINISHED);
    if (!entry.isFile() || !isInstaller || comparable(path) === comparable(current)) continue;
    try {
      rmSync(path);
      log('deleted old installer', path);
    } catch (error) {
      log('cannot delete', path, messageOf(error));
    }
  }
}

function removeBrokenFile(path: string, log: Log): void {
  try {
    // With `force`, a file that was never created is no error.
    rmSync(path, { force: true });
  } catch (error) {
    log('unable to remove broken file', messageOf(error));
  }
}

function list(folder: string, log: Log): Dirent[] {
  try {
    // Looks into subfolders too, since the feed's path may contain some.
    return readdirSync(folder, { withFileTypes: true, recursive: true });
  } catch (error) {
    log('cannot readdirSync', folder, error);
    return [];
  }
}
