import { mkdir, rm, statfs, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { hasErrorCode } from '@corvantile/common/core/files/files';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import type { App } from '@corvantile/platform/runtime/app.types';
import type { System } from '@corvantile/platform/system/system.types';
import { readRestartAttempt } from './start-options';

/** With 400 kB left a browser still made its first profile, with 40 kB it did not. */
const LEAST_ROOM_BYTES = 400_000;

/**
 * Tells the player of a start that fails before there is a window: `text` names the cause, unless that is the app's
 * folder.
 */
export async function tellOfFailure(
  app: App,
  { native, platform }: System,
  error: unknown,
  text = `${app.name} can't start: ${getErrorMessage(error)}`,
): Promise<void> {
  // After a crash, the app may be coming back in the middle of a match.
  if (readRestartAttempt(app.argv) > 0) return;
  const { name, paths } = app;
  const isDiskFull = hasErrorCode(error, 'ENOSPC') || !(await hasRoom(paths.userData));
  const fullDisk = `${name} can't start, because the disk with its folder is full:
${paths.userData}

Make some room there, then start ${name} again.`;
  const lockedFolder = `${name} can't start, because it is not allowed to write to its folder:
${paths.userData}

Allow it to, then start ${name} again.`;
  const cause = isDiskFull ? fullDisk : (await canWrite(paths.userData)) ? text : lockedFolder;
  try {
    await native.MessageBoxW(cause, name);
  } catch {
    // Elsewhere than on Windows, the log has to do. There the library for such calls is gone, and only an installer
    // brings it back.
    if (platform === 'win32') performance.mark('bootstrap:failed');
  }
}

async function canWrite(folder: string): Promise<boolean> {
  const file = join(folder, `write-test-${process.pid}`);
  try {
    await mkdir(folder, { recursive: true });
    await writeFile(file, '');
    await rm(file);
    return true;
  } catch {
    return false;
  }
}

async function hasRoom(folder: string): Promise<boolean> {
  try {
    const { bavail, bsize } = await statfs(folder);
    return bavail * bsize >= LEAST_ROOM_BYTES;
  } catch {
    return true;
  }
}
