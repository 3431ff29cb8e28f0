/*
 * Drives a real Node process into a full heap and checks that its report lands in a folder whose
 * path has letters beyond ASCII.
 */
import assert from 'node:assert/strict';
import { spawnSync } from 'node:child_process';
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'node:test';
import { folderFor } from '@corvantile/testing/windows/helpers';

void test('a full heap leaves its dump below any user name', (t) => {
  const folder = join(folderFor(t), 'Jörg Łuka 大', 'Crashpad');
  const app = join(import.meta.dirname, 'full-heap.windows.fixture.mjs');
  const { status } = spawnSync(process.execPath, ['--max-old-space-size=40', app, folder], {
    stdio: 'ignore',
  });
  assert.notEqual(status, 0);
  // The joined names match only when the folder holds exactly one file.
  assert.match(readdirSync(folder).join(), /^main-\d+-\d+\.dmp$/);
});
