import { existsSync } from 'node:fs';
import inspector from 'node:inspector';
import { join } from 'node:path';
import { captureSentry } from '@corvantile/common/core/error-reports/error-reports';
import { plainScriptPath } from '@corvantile/common/services/update-service/script-path';
import { dispose, toDisposable } from '@corvantile/framework/disposable';
import { UPDATED_ARG } from '@corvantile/installers/install-request';
import type { RunningProgram } from '@corvantile/platform/system/programs/programs.types';
import { LOG_PREFIX, type SupervisionContext } from './supervision-context';
import { ensureUpdaterTask } from './updater-task';

const HB_INTERVAL = 5000;
/** What the watchdog's script knows as a heartbeat and as the last word. */
const [BEAT, QUIT] = ['.', 'q'];

export interface Watchdog extends Disposable {
  /** The app is about to end and stays closed, even if it hangs or crashes on its way. */
  tellOfQuit(): void;
}

/** What the supervision needs of the main process itself. */
export interface MainProcess {
  once(event: 'exit', handler: (exitCode: number) => void): unknown;
}

/**
 * Puts the app under its watchdog until the answer is disposed, at the latest until the process exits normally.
 * Never fails: the app can run without one.
 */
export async function startWatchdog(
  context: SupervisionContext,
  restartAttempt: number,
  main: MainProcess = process,
): Promise<Watchdog | undefined> {
  const { app, log } = context;
  try {
    const hasFeed = existsSync(join(app.paths.resources, 'app-update.yml'));
    if (app.isPackaged && hasFeed) await ensureUpdaterTask(context, { exePath: app.paths.executable });
    if (hasDebugger()) {
      log.info(`${LOG_PREFIX} no watchdog beside a debugger`);
      return undefined;
    }
    const watchdog = spawnWatchdog(context, restartAttempt);
    const { pid } = watchdog;
    if (pid === undefined) throw (await watchdog.ended).error;

    const heartbeat = startHeartbeat(context, watchdog, () => dispose(supervision));
    let isRunning = true;
    void watchdog.ended.then(() => (isRunning = false));
    const supervision = toDisposable(() => {
      dispose(heartbeat);
      // The id of a watchdog that has ended may be another program's by now.
      if (isRunning) killWatchdog(context, pid);
    });
    main.once('exit', (exitCode) => exitCode === 0 && dispose(supervision));
    log.info(`${LOG_PREFIX} watchdog started pid:${pid} restartAttempt:${restartAttempt}`);
    return { tellOfQuit: () => watchdog.write(QUIT), [Symbol.dispose]: () => dispose(supervision) };
  } catch (error) {
    log.error(`${LOG_PREFIX} watchdog failed`, error);
    captureSentry('watchdog failed', error);
    return undefined;
  }
}

function spawnWatchdog({ app, system }: SupervisionContext, restartAttempt: number): RunningProgram {
  return system.programs.startScript(
    plainScriptPath(app.appFolder, 'watchdog'),
    [
      `--restart-attempt=${restartAttempt}`,
      `--user-data=${app.paths.userData}`,
      ...app.argv.filter((argument) => argument === UPDATED_ARG),
    ],
    { detached: true, input: true, env: { APP_VERSION: app.version, PACKAGED: String(app.isPackaged) } },
  );
}

/** At a breakpoint the app looks hung. */
function hasDebugger(): boolean {
  return inspector.url() !== undefined;
}

function startHeartbeat(
  { clock, log }: SupervisionContext,
  watchdog: RunningProgram,
  endWatchdog: () => void,
): Disposable {
  log.info(`${LOG_PREFIX} heartbeat started interval:${HB_INTERVAL}ms`);
  return clock.every(HB_INTERVAL, () => {
    if (hasDebugger()) return endWatchdog();
    try {
      watchdog.write(BEAT);
    } catch (error) {
      log.error('pipe closed ', error);
    }
  });
}

function killWatchdog({ system, log }: SupervisionContext, pid: number): void {
  log.info(`${LOG_PREFIX} main app exit, kill watchdog (${pid})`);
  try {
    system.programs.killTree(pid);
  } catch (error) {
    log.error(`${LOG_PREFIX} unable kill watchdog`, error);
    captureSentry('unable kill watchdog', error);
  }
}
