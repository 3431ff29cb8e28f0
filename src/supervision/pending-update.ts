import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { hasErrorCode } from '@corvantile/common/core/files/files';
import { proxyForUpdater } from '@corvantile/common/core/system-proxy';
import { plainScriptPath } from '@corvantile/common/services/update-service/script-path';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import { installArguments, INSTALLER_AT_WORK, UPDATED_ARG } from '@corvantile/installers/install-request';
import {
  hasHadItsStart,
  isDue,
  PENDING_FILE_NAME,
  type PendingRecord,
  readPendingRecord,
} from '@corvantile/installers/pending-record';
import { isInstallerAtWork, STARTED_INSTALLER_FILE_NAME } from '@corvantile/installers/started-installer';
import { LOG_PREFIX, type SupervisionContext } from './supervision-context';

/** It asks the feed for three seconds. On a slow PC, its other steps may take longer. */
const UPDATER_LIMIT_MS = 30_000;

/**
 * True when an installer is at work, and the app must quit to let it. The updater starts it, if all is well with it.
 * None is started beside a game, and none after a crash, since nobody might start the app again. Never fails.
 */
export async function updateIfAvailable(
  context: SupervisionContext,
  restartAttempt: number,
): Promise<boolean> {
  const { app, system, clock, log } = context;
  const { userData } = app.paths;
  const { programs, native } = system;
  try {
    const note = join(userData, STARTED_INSTALLER_FILE_NAME);
    // It starts the app when it is done, and may take a moment to end.
    const isDone = restartAttempt === 0 && app.argv.includes(UPDATED_ARG);
    if (!isDone && isInstallerAtWork(note, clock.now(), (pid, path) => programs.isRunning(pid, path))) {
      log.info(`${LOG_PREFIX} an installer is still at work`);
      return true;
    }
    const record = readRecord(join(userData, PENDING_FILE_NAME), context);
    if (!record || !isDue(record, app.version)) return false;
    log.info(`${LOG_PREFIX} pending update found version:${record.appVersion}`);
    if (restartAttempt > 0) log.info(`${LOG_PREFIX} it waits for a start by the player`);
    else if (hasHadItsStart(record)) log.info(`${LOG_PREFIX} its installer has had its start`);
    // As a virus scanner takes it. The updater would find that out too, but takes a moment to start.
    else if (!existsSync(record.path)) log.info(`${LOG_PREFIX} its installer is gone`);
    else if (native.isGameRunning()) log.info(`${LOG_PREFIX} it waits for the end of a game`);
    else return await install(context);
  } catch (error) {
    log.error(`${LOG_PREFIX} unable to install an update`, error);
  }
  return false;
}

function readRecord(file: string, { log }: SupervisionContext): PendingRecord | undefined {
  try {
    return readPendingRecord(file);
  } catch (error) {
    if (hasErrorCode(error, 'ENOENT')) log.info(`${LOG_PREFIX} there are no pending file`);
    else log.warn(`${LOG_PREFIX} no pending update or parse error`, error);
    return undefined;
  }
}

async function install({ app, system, clock, log }: SupervisionContext): Promise<boolean> {
  const script = plainScriptPath(app.appFolder, 'updater');
  const env = proxyForUpdater(system.registry);
  const updater = system.programs.startScript(script, installArguments('starting'), { env });
  try {
    const { exitCode, error } = await withTimeLimit(clock, UPDATER_LIMIT_MS, updater.ended);
    log.info(`${LOG_PREFIX} the updater ended with ${exitCode}`, error);
    return exitCode === INSTALLER_AT_WORK;
  } finally {
    updater.kill();
  }
}
