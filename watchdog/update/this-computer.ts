import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { chmodSync, readFileSync } from 'node:fs';
import { basename, dirname } from 'node:path';
import { ignoringFailure } from '../common/failures';
import type { Log } from '../common/line-log';
import { listPrograms } from '../common/program-list';
import { appEnvironment } from '../watch/environments';
import { waitForSingleInstanceLock } from '../watch/single-instance-lock';
import type { UpdaterFiles } from './files';
import { isGameRunning } from './running-game';
import type { Computer } from './update-run';

/** How long the start that has failed may still hold the app's lock. */
const APP_END = { intervalMs: 100, timeoutMs: 5000 };

export function thisComputer(files: UpdaterFiles, log: Log): Computer {
  return {
    isGameRunning: () => isGameRunning(log),
    isAppRunning: async () => !(await waitForSingleInstanceLock(files.appLock, log, APP_END)),
    isRunning: (pid, path) => isRunning(pid, path, log),
    startInstaller,
  };
}

/** The id may be another program's by now, or nobody has cleared up after the installer. */
function isRunning(pid: number, path: string, log: Log): boolean {
  if (process.platform === 'win32')
    return listPrograms(log).includes(`"${basename(path).toLowerCase()}","${pid}"`);
  return readFileSync(`/proc/${pid}/cmdline`, 'utf8').includes(path);
}

async function startInstaller(path: string): Promise<number> {
  // Only Windows runs a downloaded file as it is.
  ignoringFailure(() => chmodSync(path, 0o755));
  const installer = spawn(path, ['/S', '--updated'], {
    // Windows lets nobody replace the folder in which a program works.
    cwd: dirname(path),
    detached: true,
    windowsHide: true,
    stdio: 'ignore',
    env: appEnvironment(),
  });
  await once(installer, 'spawn');
  return installer.pid!;
}
