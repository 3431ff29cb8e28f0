/*
 * Takes the app from a fresh process to running services, or ends it early. mainApp hooks up
 * quitting first, then takes the single-instance lock, hands over to a waiting update if the app
 * is packaged, and starts the watchdog without waiting for it. runReadySteps then starts the
 * runtime and loads the services' code side by side. One abort signal, fired at before-quit, goes
 * through these steps, so that a quit in the middle ends the start without being reported as a
 * failure.
 */
import { captureSentry } from '@corvantile/common/core/error-reports/error-reports';
import { hideAuthQuery } from '@corvantile/common/core/logger/hide-auth-query';
import { missingBrowserText } from '@corvantile/common/core/missing-browser';
import { Registry } from '@corvantile/common/core/registry/registry';
import { CommonServiceKey } from '@corvantile/common/service-keys';
import type { StartContext } from '@corvantile/common/start-context';
import type { EnvTable } from '@corvantile/common/utils/env';
import { dispose } from '@corvantile/framework/disposable';
import type { Logger } from '@corvantile/framework/log-levels';
import type { Platform } from '@corvantile/platform/platform.types';
import { updateIfAvailable } from '../supervision/pending-update';
import { startWatchdog, type Watchdog } from '../supervision/start-watchdog';
import { LOG_PREFIX } from '../supervision/supervision-context';
import { watchPageCrashes } from './page-crashes';
import { type Ending, finishBeforeExit } from './quit';
import { requestHooks } from './request-hooks';
import { openCategoryLogs } from './start-logs';
import { readRestartAttempt, startOptions } from './start-options';
import { tellOfFailure } from './tell-of-failure';

/**
 * Ending without the two members that mainApp supplies itself, since the registry and the watchdog
 * exist only once it runs.
 */
export interface MainStart extends Omit<Ending, 'registry' | 'endWatchdog'> {
  envTable: EnvTable;
  /** Most of the app's code. It loads while the runtime starts, and not at all in a second instance. */
  loadServices(): Promise<{
    startServices(
      registry: Registry,
      platform: Platform,
      context: Omit<StartContext, 'registry' | 'games'>,
    ): Promise<void>;
  }>;
}

/** The spine of the program: the lock, a waiting update, the watchdog, the runtime, the services. */
export async function mainApp(start: MainStart): Promise<void> {
  const { platform, log } = start;
  const { app, windows } = platform.runtime;
  const registry = new Registry();
  const quitting = new AbortController();
  // Stays undefined until the watchdog's promise resolves. The closures below therefore read the
  // variable when they run.
  let watchdog: Watchdog | undefined;
  app.on('before-quit', (exitCode) => {
    quitting.abort();
    // An app that has broken down is to come back.
    if (exitCode === 0) watchdog?.tellOfQuit();
  });
  // Hooked up ahead of the first app.quit() below, so that a start that ends early also flushes
  // its reports and closes its logs.
  finishBeforeExit({ ...start, registry, endWatchdog: () => dispose(watchdog) });
  log.info('=====APP STARTED=====\n', {
    pid: process.pid,
    isPackaged: app.isPackaged,
    appVersion: app.version,
    args: app.argv.map(hideAuthQuery),
  });
  app.on('second-instance', (argv) =>
    log.info(`${LOG_PREFIX} second instance ${argv.map(hideAuthQuery).join(',')}`),
  );
  const earlyStarts: string[][] = [];
  // Dropped when mainApp returns. Until then launches are pushed into the very array that the
  // services receive, so those that arrive while the services start are not lost.
  using _gathering = app.on('second-instance', (argv) => earlyStarts.push(argv));
  app.on('child-process-gone', (details) => log.warn('child gone', details));
  watchPageCrashes(windows, platform.clock, log, (window) =>
    registry.resolve(CommonServiceKey.WindowsManagerService).giveWayToGame(window),
  );

  const supervision = { ...platform, app, log };
  const restartAttempt = readRestartAttempt(app.argv);
  try {
    // The lock comes first, so that a second instance quits before it reaches the update or starts
    // a watchdog.
    if (!(await app.requestSingleInstanceLock())) return quitBecause('unable to get lock - exit', start);
    if (app.isPackaged && (await updateIfAvailable(supervision, restartAttempt)))
      return quitBecause('updater started', start);
  } catch (error) {
    log.error(`${LOG_PREFIX} critical bootstrap error ${error}`);
    captureSentry('critical bootstrap error', error);
    await tellOfFailure(app, platform.system, error);
    return app.quit();
  }

  const updateSetUp = startWatchdog(supervision, restartAttempt);
  void updateSetUp.then((started) => (watchdog = started));
  try {
    await runReadySteps(start, registry, quitting.signal, earlyStarts);
  } catch (error) {
    // throwIfAborted throws the signal's own reason, so comparing identity finds a start that the
    // quit cut short. Any other error is fatal, even during a quit.
    if (quitting.signal.aborted && error === quitting.signal.reason)
      return log.info(`${LOG_PREFIX} quit during the start`);
    log.error(`${LOG_PREFIX} fatal ${error}`);
    captureSentry('fatal bootstrap error', error);
    // The `then` above was attached earlier, so `watchdog` is set when this wait ends, and the
    // quit handlers find it.
    await updateSetUp;
    app.quit();
  }
}

function quitBecause(reason: string, { platform, log }: MainStart): void {
  log.info(`${LOG_PREFIX} ${reason}`);
  platform.runtime.app.quit();
}

async function startRuntime({ runtime: { app }, system }: Platform, quitting: AbortSignal): Promise<void> {
  try {
    await app.start(startOptions(app));
  } catch (error) {
    // A quit can make the start fail too, and the player needs no message about that.
    quitting.throwIfAborted();
    await tellOfFailure(app, system, error, missingBrowserText(app));
    throw error;
  }
}

async function runReadySteps(
  { platform, envTable, logs, log, loadServices }: MainStart,
  registry: Registry,
  quitting: AbortSignal,
  earlyStarts: readonly string[][],
): Promise<void> {
  const { web } = platform.runtime;
  openCategoryLogs(logs, envTable);
  // Returns never, so that the `catch` calls below keep the type of the promise they are attached
  // to.
  const markAsBroken = (error: unknown): never => {
    quitting.throwIfAborted();
    performance.mark('bootstrap:failed');
    throw error;
  };
  const [, { startServices }] = await Promise.all([
    startRuntime(platform, quitting),
    loadServices().catch(markAsBroken),
  ]);
  // Both may have succeeded although a quit came meanwhile; no service may start then.
  quitting.throwIfAborted();
  performance.mark('bootstrap:app_ready');
  platform.control?.connect();
  web.setRequestHooks(requestHooks(process.env.APP_ORIGIN || envTable.APP_ORIGIN || '', log));
  await startServices(registry, platform, { envTable, quitting, earlyStarts }).catch(markAsBroken);
  performance.mark('bootstrap:done');
  logTimings(log);
}

function logTimings(log: Logger): void {
  const marks = performance.getEntriesByType('mark');
  // Times count from this mark, not from the one before: marks at 120 and 870.4 ms are logged as 0
  // and 750. Without it they count from the time origin of the process.
  const startedAt = marks.find(({ name }) => name === 'bootstrap:app_started')?.startTime ?? 0;
  log.info(marks.map(({ name, startTime }) => ({ name, duration: Math.round(startTime - startedAt) })));
}
