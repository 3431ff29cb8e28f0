import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { hasErrorCode } from '@corvantile/common/core/files/files';
import {
  makeRunnable,
  PENDING_FILE_NAME,
  type PendingRecord,
  readPendingRecord,
} from '@corvantile/common/services/update-service/update-files';
import { LOG_PREFIX, type SupervisionContext } from './supervision-context';

/** True when a prepared installer has started, and the app must quit to let it work. Never fails. */
export async function updateIfAvailable({ app, system, log }: SupervisionContext): Promise<boolean> {
  const pendingFile = join(app.paths.userData, PENDING_FILE_NAME);
  const record = await readPendingRecord(pendingFile).catch((error) => {
    if (hasErrorCode(error, 'ENOENT')) log.info(`${LOG_PREFIX} there are no pending file`);
    else log.warn(`${LOG_PREFIX} no pending update or parse error`, error);
  });
  if (!record || !isDue(record, app.version)) return false;
  log.info(`${LOG_PREFIX} pending update found version:${record.appVersion}`);

  await makeRunnable(record.path, system.platform, log);
  log.info(`${LOG_PREFIX} spawn installer ${record.path}`);
  const installer = system.programs.start(record.path, ['/S', '--updated'], { detached: true });
  if (!(await installer.started)) {
    log.error(`${LOG_PREFIX} unable to start the installer`, (await installer.ended).error);
    return false;
  }

  await rm(pendingFile).catch((error) => log.info(`${LOG_PREFIX} unable to remove ${pendingFile}`, error));
  return true;
}

/** A record that another version prepared is left alone: that version has been replaced since. */
function isDue({ appVersion, path, version }: PendingRecord, runningVersion: string): boolean {
  return appVersion === runningVersion && version !== runningVersion && path !== '';
}
