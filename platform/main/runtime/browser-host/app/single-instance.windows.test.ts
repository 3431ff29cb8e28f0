import assert from 'node:assert/strict';
import { closeSync, openSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'node:test';
import { folderFor } from '@corvantile/testing/windows/helpers';
import { SingleInstance } from './single-instance';

void test('the holder hears a second start, and keeps the lock file from the watchdog until it lets go', async (t) => {
  const userData = folderFor(t);
  const probe = () => closeSync(openSync(join(userData, 'lockfile'), 'r+'));
  const heard: string[][] = [];
  const first = new SingleInstance(userData, (argv) => heard.push(argv));
  const second = new SingleInstance(userData, () => {});
  try {
    assert.equal(await first.request([]), true);
    assert.equal(await second.request(['app.exe', '--größer']), false);
    assert.deepEqual(heard, [['app.exe', '--größer']]);
    assert.throws(probe, { code: 'EBUSY' });
  } finally {
    first.release();
    second.release();
  }
  probe();
});
