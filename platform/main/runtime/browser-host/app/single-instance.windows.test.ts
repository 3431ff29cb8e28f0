/*
 * Checks with real pipes and files that one start holds the folder while later ones hand over
 * their arguments. The instances share this process and one folder, so the order of `request` and
 * `release` decides who holds the lock.
 */
import assert from 'node:assert/strict';
import { once } from 'node:events';
import { closeSync, openSync, readFileSync } from 'node:fs';
import { createServer } from 'node:net';
import { join } from 'node:path';
import { test } from 'node:test';
import { folderFor } from '@corvantile/testing/windows/helpers';
import { windowsNativeCalls } from '../../../system/native/windows-native-calls';
import { SingleInstance } from './single-instance';

void test('the holder hears a second start, and keeps the lock file from the watchdog until it lets go', async (t) => {
  const userData = folderFor(t);
  // Opening fails while the holder has the file unshared. On success the file is closed at once,
  // so that the probe itself blocks nobody.
  const probe = () => closeSync(openSync(join(userData, 'lockfile'), 'r+'));
  const heard: string[][] = [];
  const first = new SingleInstance(userData, windowsNativeCalls, (argv) => heard.push(argv));
  const second = new SingleInstance(userData, windowsNativeCalls, () => {});
  try {
    assert.equal(await first.request([]), true);
    // False is the good result here: the arguments were taken. The umlaut shows that text beyond
    // ASCII survives the way through the pipe.
    assert.equal(await second.request(['app.exe', '--größer']), false);
    assert.deepEqual(heard, [['app.exe', '--größer']]);
    assert.throws(probe, { code: 'EBUSY' });
  } finally {
    first.release();
    second.release();
  }
  probe();
});

void test('another user who takes the name of an earlier run keeps nobody from starting, and reads no link', async (t) => {
  const userData = folderFor(t);
  const starts = [1, 2, 3].map(() => new SingleInstance(userData, windowsNativeCalls, () => {}));
  const [earlier, later, link] = starts as [SingleInstance, SingleInstance, SingleInstance];
  let calls = 0;
  const stranger = createServer((socket) => {
    calls++;
    socket.destroy();
  });
  try {
    await earlier.request([]);
    // The file still shows this name after the release, while the pipe itself is free for the
    // stranger to take.
    const shownName = readFileSync(join(userData, 'instance'), 'utf8');
    earlier.release();
    await once(stranger.listen(shownName), 'listening');

    assert.equal(await later.request([]), true);
    // `later` has written the name of its own new pipe to the file, so the link goes there and the
    // stranger counts no call.
    assert.equal(await link.request(['corvantile-ow://auth?code=c']), false);
    assert.equal(calls, 0);
  } finally {
    stranger.close();
    for (const start of starts) start.release();
  }
});
