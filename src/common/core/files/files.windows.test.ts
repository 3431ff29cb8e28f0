/*
 * Checks `isSameFolder` on a real folder, where Windows itself resolves letter case and slashes.
 */
import assert from 'node:assert/strict';
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'node:test';
import { folderFor } from '@corvantile/testing/windows/helpers';
import { isSameFolder } from './files';

void test('a folder is known again in every spelling that Windows takes', async (t) => {
  const parent = folderFor(t);
  const folder = join(parent, 'Highlights');
  mkdirSync(folder);
  for (const path of [`${parent}/highlights`, `${folder.toUpperCase()}\\`, `\\\\?\\${folder}`])
    assert.equal(await isSameFolder(path, folder), true, path);
  // Neither the parent nor a name that merely begins alike may pass. The second doesn't exist, so
  // its spelling alone is compared.
  for (const path of [parent, `${folder}2`]) assert.equal(await isSameFolder(path, folder), false, path);
  // As on a drive that is away.
  assert.equal(await isSameFolder('Q:\\Clips/lol', 'q:\\clips\\LoL\\'), true);
});
