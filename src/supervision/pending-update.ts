import { hash } from 'node:crypto';
import { readFile, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { writeFileAtomic } from '@corvantile/common/core/files/atomic-write';
import { hasErrorCode } from '@corvantile/common/core/files/files';
import { isInstallerAtWork, startInstaller } from '@corvantile/common/services/update-service/installers';
import {
  PENDING_FILE_NAME,
  type PendingRecord,
  readPendingRecord,
} from '@corvantile/common/services/update-service/update-files';
import { LOG_PREFIX, type SupervisionContext } from './supervision-context';

/** An app that has crashed so often in a row does so at every start, and nobody sees an offer. */
const HOPELESS_RESTARTS = 3;

/**
 * True when an installer is at work, and the app must quit to let it. None starts beside a game, and none after a
 * crash, since nobody might start the app again. Each version gets one silent start: its installer may fail, and is
 * then only offered. But an app that is hopeless takes whatever is there. Never fails.
 */
export async function updateIfAvailable(
  context: SupervisionContext,
  restartAttempt: number,
): Promise<boolean> {
  const { app, log } = context;
  const pendingFile = join(app.paths.userData, PENDING_FILE_NAME);
  const record = await readPendingRecord(pendingFile).catch((error) => {
    if (hasErrorCode(error, 'ENOENT')) log.info(`${LOG_PREFIX} there are no pending file`);
    else log.warn(`${LOG_PREFIX} no pending update or parse error`, error);
  });
  if (!record || !isDue(record, app.version)) return false;
  log.info(`${LOG_PREFIX} pending update found version:${record.appVersion}`);
  try {
    const isAtWork = await isInstallerAtWork(context);
    const isHopeless = restartAttempt >= HOPELESS_RESTARTS;
    if (isAtWork) log.info(`${LOG_PREFIX} its installer is still at work`);
    else if (restartAttempt > 0 && !isHopeless) log.info(`${LOG_PREFIX} it waits for a start by the player`);
    else if (context.system.native.isGameRunning()) log.info(`${LOG_PREFIX} it waits for the end of a game`);
    else if (isHopeless || record.silentInstall?.version !== record.version)
      return await install(record, pendingFile, context);
    else log.info(`${LOG_PREFIX} its installer has had its start`);
    return isAtWork;
  } catch (error) {
    log.error(`${LOG_PREFIX} unable to install ${record.path}`, error);
    return false;
  }
}

/** A record that another version prepared is left alone: that version has been replaced since. */
function isDue({ appVersion, path, version }: PendingRecord, runningVersion: string): boolean {
  return appVersion === runningVersion && version !== runningVersion && path !== '';
}

async function install(
  record: PendingRecord,
  pendingFile: string,
  context: SupervisionContext,
): Promise<boolean> {
  const { path, version, sha512 } = record;
  const { clock, log } = context;
  if (sha512 && hash('sha512', await readFile(path), 'base64') !== sha512) {
    log.error(`${LOG_PREFIX} installer ${path} has been damaged, the updater fetches it anew`);
    await rm(pendingFile);
    return false;
  }
  const note = (silentInstall: PendingRecord['silentInstall']) =>
    writeFileAtomic(clock, pendingFile, JSON.stringify({ ...record, silentInstall }));
  // Before the start, since an installer may end this process at any moment.
  await note({ version });
  log.info(`${LOG_PREFIX} spawn installer ${path}`);
  const installer = await startInstaller(path, ['/S', '--updated'], context);
  if (installer.pid !== undefined) return true;
  log.error(`${LOG_PREFIX} unable to start the installer`, (await installer.ended).error);
  await note(undefined);
  return false;
}
