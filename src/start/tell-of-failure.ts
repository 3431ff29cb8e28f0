import { statfs } from 'node:fs/promises';
import { hasErrorCode } from '@corvantile/common/core/files/files';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import type { App } from '@corvantile/platform/runtime/app.types';
import type { System } from '@corvantile/platform/system/system.types';
import { readRestartAttempt } from './start-options';

/** With 400 kB left a browser still made its first profile, with 40 kB it did not. */
const LEAST_ROOM_BYTES = 400_000;

/** For a start that fails before there is a window: `tell` names the cause, unless that is a full disk. */
export async function tellOfFailure(
  app: App,
  { native }: System,
  error: unknown,
  tell: () => Promise<unknown> = () =>
    native.MessageBoxW(`${app.name} can't start: ${getErrorMessage(error)}`, app.name),
): Promise<void> {
  // After a crash, the app may be coming back in the middle of a match.
  if (readRestartAttempt(app.argv) > 0) return;
  const { name, paths } = app;
  const isDiskFull = hasErrorCode(error, 'ENOSPC') || !(await hasRoom(paths.userData));
  const fullDisk = `${name} can't start, because the disk with its folder is full:
${paths.userData}

Make some room there, then start ${name} again.`;
  // Elsewhere than on Windows, the log has to do.
  await (isDiskFull ? native.MessageBoxW(fullDisk, name) : tell()).catch(() => {});
}

async function hasRoom(folder: string): Promise<boolean> {
  try {
    const { bavail, bsize } = await statfs(folder);
    return bavail * bsize >= LEAST_ROOM_BYTES;
  } catch {
    return true;
  }
}
