import assert from 'node:assert/strict';
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { closeSync, constants, mkdirSync, openSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'node:test';
import { Site } from '@corvantile/stand-ins/kit/site';
import { startUpdateFeed } from '@corvantile/stand-ins/update-feed/update-feed';
import { folderFor, holdFile, UV_FS_O_EXLOCK } from '@corvantile/testing/windows/helpers';
import { isPidAlive } from './common/is-pid-alive';
import { updaterFiles } from './update/files';
import { runUpdate } from './update/run-update';
import { mainProcess } from './watch/main-process';
import { waitForSingleInstanceLock } from './watch/single-instance-lock';

/** Starts a detached child as the app starts its watchdog, prints the child's id, and hangs. */
const HUNG_APP = `
  const child = require('child_process').spawn(process.execPath, ['-e', 'setInterval(() => {}, 1000)'], { detached: true, stdio: 'ignore' });
  require('fs').writeSync(1, String(child.pid));
  Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0);`;

void test('taskkill ends a hung app and spares its watchdog', async (t) => {
  const hung = spawn(process.execPath, ['-e', HUNG_APP], { stdio: ['ignore', 'pipe', 'ignore'] });
  const watchdogPid = Number(String(await once(hung.stdout, 'data')));
  t.after(() => [hung.kill(), process.kill(watchdogPid)]);
  const app = mainProcess({ pid: hung.pid!, singleInstanceLock: '', scriptFolder: '' }, () => {});

  assert.equal(app.isAlive(), true);
  await app.kill();
  assert.equal(app.isAlive(), false);
  assert.equal(isPidAlive(watchdogPid), true);
});

void test('a restart waits for the lock file, but not for ever', async (t) => {
  const file = join(folderFor(t), 'lockfile');
  const held = openSync(file, constants.O_CREAT | constants.O_RDWR | UV_FS_O_EXLOCK);
  const lines: unknown[] = [];
  const log = (line: unknown) => lines.push(line);

  await waitForSingleInstanceLock(file, log, { intervalMs: 10, timeoutMs: 50 });
  const waiting = waitForSingleInstanceLock(file, log);
  closeSync(held);
  await waiting;
  assert.match(lines.join('\n'), /still held \(EBUSY\) after \d+ms: .*lockfile\n.* is free after \d{3,}ms$/);
});

void test('the updater prepares an installer in the folders of Windows', async (t) => {
  const folder = folderFor(t);
  const env: Record<string, string> = {
    APP_VERSION: '1.0.0',
    APPDATA: join(folder, 'Roaming'),
    LOCALAPPDATA: join(folder, 'Local'),
  };
  const feed = await startUpdateFeed({ env, openSite: () => Site.start() });
  t.after(() => feed.site[Symbol.asyncDispose]());
  const { installer } = feed.publish('1.1.0');
  const files = updaterFiles(env, process.execPath);
  mkdirSync(files.userData, { recursive: true });
  writeFileSync(files.pending, '{}');
  await holdFile(t, files.pending, 'readable');

  assert.equal(await runUpdate({ files, env, log: () => {}, isGameRunning: () => false }), 0);
  const { path } = JSON.parse(
    readFileSync(join(folder, 'Roaming', 'Corvantile', 'pending-update.json'), 'utf8'),
  );
  assert.equal(path, `${folder}\\Local\\corvantile-desktop-updater\\pending\\Corvantile-Setup-1.1.0.exe`);
  assert.deepEqual(readFileSync(path), installer);
});
