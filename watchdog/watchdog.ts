// The watchdog process: started by the app, whose heartbeat it reads on its standard input.
import { mkdirSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { installArguments, INSTALLER_AT_WORK, UPDATED_ARG } from '@corvantile/installers/install-request';
import { codeOf, ignoringFailure } from './common/failures';
import { createLineLog } from './common/line-log';
import { updaterFiles } from './update/files';
import { readUpdateConfig } from './update/installed-app';
import { watchCrashDumps } from './watch/crash-dumps';
import { mainProcess } from './watch/main-process';
import { readOptions } from './watch/options';
import { HB_CHECK_INTERVAL, Supervisor } from './watch/supervisor';
import { runUpdater, scheduleUpdaterRuns } from './watch/updater-runs';

/** The app's last word among its heartbeats. */
const QUIT = 'q';

const options = readOptions(process.argv, process.env);
const { exe, restartAttempt, singleInstanceLock } = options;
const scriptFolder = import.meta.dirname;
// Read once: Linux gives a process whose parent has ended another one.
const parentPid = process.ppid;

ignoringFailure(() => process.chdir(dirname(exe)));
ignoringFailure(() => mkdirSync(options.logDir, { recursive: true }));
const log = createLineLog(join(options.logDir, 'watchdog.log'), 'watchdog');
log(`running, parent pid:${parentPid}, exe:${exe}, restart attempt:${restartAttempt}`);
process.on('exit', () => log('exit'));

const { updateConfig } = updaterFiles(process.env, process.execPath);
const isUpdating = options.runsUpdater && readUpdateConfig(updateConfig, process.env, log).base !== '';
const updater = { script: join(scriptFolder, 'updater.js'), timeoutMs: options.updaterTimeoutMs };
const commonArgs = options.isByInstaller ? [UPDATED_ARG] : [];

if (isUpdating) scheduleUpdaterRuns({ ...updater, intervalMs: options.updaterIntervalMs }, log);
else
  log(`updating is off: ${options.runsUpdater ? 'it has no address' : 'only the packaged program does it'}`);

const supervisor = new Supervisor({
  app: {
    ...mainProcess({ pid: parentPid, singleInstanceLock, scriptFolder, args: commonArgs }, log),
    async replace(isRepeated) {
      const args = installArguments('failing', isRepeated || options.isByInstaller);
      return isUpdating && (await runUpdater({ ...updater, args }, log)) === INSTALLER_AT_WORK;
    },
  },
  restartAttempt,
  log,
  now: () => Math.round(performance.now()),
  exit: () => process.exit(0),
});
process.stdin
  .on('data', (signs: Buffer) => {
    supervisor.onHeartbeat();
    if (signs.includes(QUIT)) supervisor.onQuit();
  })
  .on('end', () => supervisor.onChannelClosed('end'))
  .on('close', () => supervisor.onChannelClosed('close'))
  .on('error', (error) => supervisor.onChannelClosed(codeOf(error) ?? 'error'));
watchCrashDumps(options.crashDumpDir, (name) => supervisor.onCrashDump(name), log);
setInterval(() => void supervisor.check(), HB_CHECK_INTERVAL);
