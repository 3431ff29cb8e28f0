import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { chmodSync, existsSync, readFileSync, writeFileSync } from 'node:fs';
import { basename } from 'node:path';
import { ignoringFailure, messageOf } from '../common/failures';
import type { Log } from '../common/line-log';
import { listPrograms } from '../common/program-list';
import { appEnvironment } from '../watch/environments';
import { waitForSingleInstanceLock } from '../watch/single-instance-lock';
import type { UpdaterFiles } from './files';
import { sha512OfFile } from './installer-files';
import { readPendingMeta, removePendingMeta } from './pending-record';

/** An installer that takes longer hangs. The app has the same limit, and reads and writes the same note. */
const WORK_LIMIT_MS = 5 * 60_000;
/** How long the start that has failed may still hold the app's lock. */
const APP_END = { intervalMs: 100, timeoutMs: 5000 };

/**
 * For an app that can't load. It runs at each of its starts, since the last installer may have been cut off. Gives false
 * when none is prepared that is sound, or only that of the broken version.
 */
export async function installPrepared(
  files: UpdaterFiles,
  log: Log,
  isGameRunning: () => boolean,
  brokenVersion?: string,
): Promise<boolean> {
  const { path, version = '', sha512 } = readPendingMeta(files.pending, log) ?? {};
  if (!path || !existsSync(path)) return false;
  if (isInstallerAtWork(files.startedInstaller, log)) log('the installer is still at work');
  // Whatever kept it from loading was over soon, and the player has started it again.
  else if (!(await waitForSingleInstanceLock(files.appLock, log, APP_END))) log('the app runs after all');
  else if (isGameRunning()) log('a game is running, the installer waits for a later start');
  else if (version === brokenVersion) return false;
  else if (sha512 && (await sha512OfFile(path)) !== sha512) {
    log(`installer ${path} has been damaged, and is forgotten`);
    removePendingMeta(files.pending, log);
    return false;
  } else await start(path, files, log);
  return true;
}

async function start(path: string, files: UpdaterFiles, log: Log): Promise<void> {
  log(`the app is broken, spawn installer ${path}`);
  try {
    // Only Windows runs a downloaded file as it is.
    chmodSync(path, 0o755);
    const installer = spawn(path, ['/S', '--updated'], {
      detached: true,
      windowsHide: true,
      stdio: 'ignore',
      env: appEnvironment(),
    });
    await once(installer, 'spawn');
    const note = { path, startedAt: Date.now(), pid: installer.pid };
    writeFileSync(files.startedInstaller, JSON.stringify(note));
  } catch (error) {
    log('unable to start the installer', messageOf(error));
  }
}

function isInstallerAtWork(noteFile: string, log: Log): boolean {
  let isAtWork = false;
  ignoringFailure(() => {
    const { path, startedAt, pid } = JSON.parse(readFileSync(noteFile, 'utf8'));
    const age = Date.now() - startedAt;
    // While this run waited for another's download, that one may also have installed it.
    const isNews = startedAt > performance.timeOrigin;
    isAtWork = age >= 0 && age < WORK_LIMIT_MS && (isNews || isRunning(pid, path, log));
  });
  return isAtWork;
}

/** The id may be another program's by now, or nobody has cleared up after the installer. */
function isRunning(pid: number, path: string, log: Log): boolean {
  if (process.platform === 'win32')
    return listPrograms(log).includes(`"${basename(path).toLowerCase()}","${pid}"`);
  return readFileSync(`/proc/${pid}/cmdline`, 'utf8').includes(path);
}
