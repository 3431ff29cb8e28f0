/*
 * Tries the scripts on a real Windows, with real processes and locked files instead of made-up
 * ones. The first tests go through `mainProcess`, by which a watchdog ends its app and tells a
 * crash from other ends; then comes the wait for the lock of a single instance. The last two run
 * the updater in temporary folders, once with an installer that is ready and once with a feed to
 * download from. A held file plays a running app or another program that has the file open.
 */
import assert from 'node:assert/strict';
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { closeSync, constants, mkdirSync, openSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'node:test';
import { INSTALLER_AT_WORK } from '@corvantile/installers/install-request';
import { Site } from '@corvantile/stand-ins/kit/site';
import { startUpdateFeed } from '@corvantile/stand-ins/update-feed/update-feed';
import { folderFor, holdFile, UV_FS_O_EXLOCK } from '@corvantile/testing/windows/helpers';
import { isPidAlive } from './common/is-pid-alive';
import { updaterFiles } from './update/files';
import { installUpdate } from './update/install';
import { runUpdate } from './update/run-update';
import { thisComputer } from './update/this-computer';
import { mainProcess } from './watch/main-process';
import { waitForSingleInstanceLock } from './watch/single-instance-lock';

/** Starts a detached child as the app starts its watchdog, prints the child's id, and hangs. */
const HUNG_APP = `
  const child = require('child_process').spawn(process.execPath, ['-e', 'setInterval(() => {}, 1000)'], { detached: true, stdio: 'ignore' });
  require('fs').writeSync(1, String(child.pid));
  Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0);`;

void test('taskkill ends a hung app and spares its watchdog', async (t) => {
  const hung = spawn(process.execPath, ['-e', HUNG_APP], { stdio: ['ignore', 'pipe', 'ignore'] });
  // The child's id comes before the hang begins, so from here on both processes are there.
  const watchdogPid = Number(String(await once(hung.stdout, 'data')));
  t.after(() => [hung.kill(), process.kill(watchdogPid)]);
  const app = mainProcess({ pid: hung.pid!, singleInstanceLock: '', scriptFolder: '' }, () => {});

  assert.equal(app.isAlive(), true);
  await app.kill();
  assert.equal(app.isAlive(), false);
  // The watchdog is a child of the hung app and would end too if the whole process tree were
  // killed.
  assert.equal(isPidAlive(watchdogPid), true);
});

/** Calls a Windows function with an address that is none. */
const ACCESS_VIOLATION = `
  const call = require('koffi').load('kernel32.dll').func('void RtlMoveMemory(intptr_t, intptr_t, size_t)');
  call(8, 16, 8);`;

void test('a crash without a dump is told from a kill and an exit', async () => {
  const ends: [string, boolean][] = [
    ['process.abort()', true],
    [ACCESS_VIOLATION, true],
    ['process.exit(1)', false],
    ["require('child_process').execFileSync('taskkill', ['/PID', String(process.pid), '/F'])", false],
  ];
  for (const [end, isCrash] of ends) {
    // Waits for input, so that `mainProcess` gets to know the process while it is still alive.
    const script = `process.stdin.once('data', () => { ${end} })`;
    const ended = spawn(process.execPath, ['-e', script], { stdio: ['pipe', 'ignore', 'ignore'] });
    const app = mainProcess({ pid: ended.pid!, singleInstanceLock: '', scriptFolder: '' }, () => {});
    ended.stdin.write('.');
    await once(ended, 'exit');
    assert.equal(await app.hasCrashed(), isCrash, end);
  }
});

void test('a restart waits for the lock file, but not for ever', async (t) => {
  const file = join(folderFor(t), 'lockfile');
  // Opened without sharing: until `closeSync`, other attempts to open the file fail with EBUSY.
  const held = openSync(file, constants.O_CREAT | constants.O_RDWR | UV_FS_O_EXLOCK);
  const lines: unknown[] = [];
  const log = (line: unknown) => lines.push(line);

  // Gives up after 50 ms and resolves all the same, which leaves the first of the two lines.
  await waitForSingleInstanceLock(file, log, { intervalMs: 10, timeoutMs: 50 });
  const waiting = waitForSingleInstanceLock(file, log);
  closeSync(held);
  await waiting;
  // Three digits mean that the second wait lasted at least 100 ms: it asked again after a pause
  // instead of finding the file free at once.
  assert.match(lines.join('\n'), /still held \(EBUSY\) after \d+ms: .*lockfile\n.* is free after \d{3,}ms$/);
});

void test('an app that has come up after all gets no installer', async (t) => {
  const folder = folderFor(t);
  const files = updaterFiles({ APPDATA: folder, LOCALAPPDATA: folder }, process.execPath);
  mkdirSync(files.userData, { recursive: true });
  // Node itself plays the installer. Without a `sha512`, `isIntact` has nothing to compare and
  // lets it pass.
  writeFileSync(files.pending, JSON.stringify({ path: process.execPath, version: '1.1.0' }));
  const held = openSync(files.appLock, constants.O_CREAT | constants.O_RDWR | UV_FS_O_EXLOCK);
  const run = { files, env: {}, log: () => {}, computer: thisComputer(files, () => {}) };
  const request = { occasion: 'broken', isUnasked: false } as const;

  assert.equal(await installUpdate(run, request), 0);
  closeSync(held);
  // The same request now starts the installer, which shows that the held lock alone was what kept
  // it back.
  assert.equal(await installUpdate(run, request), INSTALLER_AT_WORK);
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
  // An old record is in place and held, so the updater has to get its own written in spite of
  // that.
  writeFileSync(files.pending, '{}');
  await holdFile(t, files.pending, 'readable');

  const run = { files, env, log: () => {}, computer: thisComputer(files, () => {}) };
  assert.equal(await runUpdate(run), 0);
  // Spelled out instead of taken from `files`, so that a changed folder is noticed here.
  const { path } = JSON.parse(
    readFileSync(join(folder, 'Roaming', 'Corvantile', 'pending-update.json'), 'utf8'),
  );
  assert.equal(path, `${folder}\\Local\\corvantile-desktop-updater\\pending\\Corvantile-Setup-1.1.0.exe`);
  assert.deepEqual(readFileSync(path), installer);
});
