import { chmod, readFile, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { hasErrorCode } from '@corvantile/common/core/files/files';
import {
  PENDING_FILE_NAME,
  type PendingRecord,
} from '@corvantile/common/services/update-service/update-files';
import type { Logger } from '@corvantile/framework/log-levels';
import { parseJson } from '@corvantile/framework/text/json';
import { LOG_PREFIX, type SupervisionContext } from './supervision-context';

/** True when a prepared installer has started, and the app must quit to let it work. Never fails. */
export async function updateIfAvailable({ app, system, log }: SupervisionContext): Promise<boolean> {
  const pendingFile = join(app.paths.userData, PENDING_FILE_NAME);
  const installer = dueInstaller(await readRecord(pendingFile, log), app.version);
  if (!installer) return false;
  log.info(`${LOG_PREFIX} pending update found version:${app.version}`);

  if (system.platform !== 'win32') await chmod(installer, 0o755).catch(log.error);
  log.info(`${LOG_PREFIX} spawn installer ${installer}`);
  if (!(await system.programs.start(installer, ['/S', '--updated'], { detached: true }).started))
    return false;

  await rm(pendingFile).catch((error) => log.info(`${LOG_PREFIX} unable to remove ${pendingFile}`, error));
  return true;
}

/** A record that another version prepared is left alone: that one has been replaced since. */
function dueInstaller(record: PendingRecord, runningVersion: string): string | undefined {
  const isDue = record?.appVersion === runningVersion && record.version !== runningVersion;
  return isDue && typeof record.path === 'string' ? record.path : undefined;
}

async function readRecord(file: string, log: Logger): Promise<PendingRecord> {
  try {
    return parseJson(await readFile(file, 'utf8')) as PendingRecord;
  } catch (error) {
    if (hasErrorCode(error, 'ENOENT')) log.info(`${LOG_PREFIX} there are no pending file`);
    else log.warn(`${LOG_PREFIX} no pending update or parse error`, error);
    return null;
  }
}
