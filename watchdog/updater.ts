// The updater process: one look at the feed, and a verified installer if it names a newer version. With `--install` it
// replaces an app that can't load.
import { mkdirSync, renameSync, rmSync, statSync } from 'node:fs';
import { dirname } from 'node:path';
import { ignoringFailure, messageOf, stackOf } from './common/failures';
import { createLineLog } from './common/line-log';
import { updaterFiles } from './update/files';
import { installPrepared } from './update/install-prepared';
import { readAppVersion } from './update/installed-app';
import { releaseLock } from './update/lock';
import { connectAsBrowser } from './update/network';
import { runUpdate } from './update/run-update';
import { isGameRunning } from './update/running-game';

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
  releaseLock(files.lock, log);
  log('exit');
});
process.on('SIGTERM', () => process.exit(143));
process.on('SIGINT', () => process.exit(130));
process.on('uncaughtException', crashAs('uncaughtException'));
process.on('unhandledRejection', crashAs('unhandledRejection'));

log(`running, exe:${process.execPath}`);
const work = process.argv.includes('--install') ? replaceApp() : update(process.env);
work.then((code) => process.exit(code), crashAs('fatal'));

async function replaceApp(): Promise<number> {
  const install = (broken?: string) => installPrepared(files, log, () => isGameRunning(log), broken);
  if (await install(readAppVersion(files.packageDescription, {}, log))) return 0;
  log('the app is broken, and no other version is prepared');
  // An older version will do: the maker may have taken the broken one back.
  const code = await update({ ...process.env, APP_VERSION: '0.0.0' });
  await install();
  return code;
}

function update(env: NodeJS.ProcessEnv): Promise<number> {
  connectAsBrowser(log);
  return runUpdate({ files, env, log, isGameRunning: () => isGameRunning(log) });
}
