import { join } from 'node:path';
import { writeFileAtomic } from '@corvantile/common/core/files/atomic-write';
import { hasErrorCode } from '@corvantile/common/core/files/files';
import {
  makeRunnable,
  PENDING_FILE_NAME,
  type PendingRecord,
  readPendingRecord,
  type SilentInstall,
} from '@corvantile/common/services/update-service/update-files';
import { LOG_PREFIX, type SupervisionContext } from './supervision-context';

/** An installer that takes longer hangs, and must not keep the player from the app for ever. */
const INSTALL_LIMIT_MS = 5 * 60_000;

/**
 * True when a prepared installer is at work, and the app must quit to let it. Each version gets one such start: its
 * installer may fail, and is then only offered. Never fails.
 */
export async function updateIfAvailable(context: SupervisionContext): Promise<boolean> {
  const { app, log } = context;
  const pendingFile = join(app.paths.userData, PENDING_FILE_NAME);
  const record = await readPendingRecord(pendingFile).catch((error) => {
    if (hasErrorCode(error, 'ENOENT')) log.info(`${LOG_PREFIX} there are no pending file`);
    else log.warn(`${LOG_PREFIX} no pending update or parse error`, error);
  });
  if (!record || !isDue(record, app.version)) return false;
  log.info(`${LOG_PREFIX} pending update found version:${record.appVersion}`);
  try {
    const { version, silentInstall } = record;
    if (silentInstall?.version === version) return isAtWork(silentInstall, context);
    return await install(record, pendingFile, context);
  } catch (error) {
    log.error(`${LOG_PREFIX} unable to install ${record.path}`, error);
    return false;
  }
}

/** A record that another version prepared is left alone: that version has been replaced since. */
function isDue({ appVersion, path, version }: PendingRecord, runningVersion: string): boolean {
  return appVersion === runningVersion && version !== runningVersion && path !== '';
}

function isAtWork({ startedAt, pid }: SilentInstall, { system, clock, log }: SupervisionContext): boolean {
  const isInTime = clock.now() - startedAt < INSTALL_LIMIT_MS;
  const result = isInTime && system.programs.isRunning(pid);
  log.info(`${LOG_PREFIX} its installer ${result ? 'is still at work' : 'has had its start'}`);
  return result;
}

async function install(
  record: PendingRecord,
  pendingFile: string,
  { system, clock, log }: SupervisionContext,
): Promise<boolean> {
  const { path, version } = record;
  const note = (silentInstall?: SilentInstall) =>
    writeFileAtomic(clock, pendingFile, JSON.stringify({ ...record, silentInstall }));
  const startedAt = clock.now();
  // Before the start, since an installer may end this process at any moment.
  await note({ version, startedAt, pid: 0 });
  await makeRunnable(path, system.platform, log);
  log.info(`${LOG_PREFIX} spawn installer ${path}`);
  const installer = system.programs.start(path, ['/S', '--updated'], { detached: true });
  const { pid } = installer;
  if (pid === undefined) {
    log.error(`${LOG_PREFIX} unable to start the installer`, (await installer.ended).error);
    await note();
    return false;
  }
  await note({ version, startedAt, pid }).catch((error) =>
    log.error(`${LOG_PREFIX} unable to note ${pid}`, error),
  );
  return true;
}
