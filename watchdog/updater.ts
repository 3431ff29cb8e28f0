// The updater process: one look at the feed, and a verified installer if it names a newer version. With `--install` it
// starts that installer.
import { mkdirSync, renameSync, rmSync, statSync } from 'node:fs';
import { dirname } from 'node:path';
import { ignoringFailure, messageOf, stackOf } from './common/failures';
import { createLineLog } from './common/line-log';
import { updaterFiles } from './update/files';
import { releaseLock } from './update/lock';
import { connectAsBrowser } from './update/network';
import { serveRequest } from './update/serve-request';
import { thisComputer } from './update/this-computer';

const LOG_MAX_SIZE = 5 * 1024 * 1024;

const files = updaterFiles(process.env, process.execPath);
const log = createLineLog(files.log, 'updater');

function archiveLargeLog(): void {
  if (statSync(files.log).size <= LOG_MAX_SIZE) return;
  rmSync(`${files.log}.old`, { force: true });
  renameSync(files.log, `${files.log}.old`);
}

function crashAs(kind: string): (error: unknown) => void {
  return (error) => {
    log(kind, messageOf(error), stackOf(error));
    process.exit(1);
  };
}

ignoringFailure(() => mkdirSync(dirname(files.log), { recursive: true }));
ignoringFailure(() => process.chdir(files.userData));
ignoringFailure(archiveLargeLog);

process.on('exit', () => {
  for (const lock of [files.lock, files.installLock]) releaseLock(lock, log);
  log('exit');
});
process.on('SIGTERM', () => process.exit(143));
process.on('SIGINT', () => process.exit(130));
process.on('uncaughtException', crashAs('uncaughtException'));
process.on('unhandledRejection', crashAs('unhandledRejection'));

log(`running, exe:${process.execPath}`);
connectAsBrowser(log);
serveRequest(process.argv, { files, env: process.env, log, computer: thisComputer(files, log) }).then(
  (code) => process.exit(code),
  crashAs('fatal'),
);
