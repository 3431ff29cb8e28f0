import assert from 'node:assert/strict';
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'node:test';
import { SystemClock } from '@corvantile/platform/clock/system-clock';
import { folderFor } from '@corvantile/testing/windows/helpers';
import { ClassicLevel } from 'classic-level';
import { openStore } from './open-store';

void test('a store with a damaged table and no catalogue is rebuilt, though open files cannot be renamed', async (t) => {
  const folder = join(folderFor(t), 'größer', 'store');
  {
    await using store = new ClassicLevel<string, unknown>(folder, { valueEncoding: 'json' });
    for (let number = 0; number < 50; number++)
      await store.put(`key-${number}`, `${number},`.repeat(4000 + number));
    await store.compactRange('', '~');
  }
  for (const name of readdirSync(folder)) {
    const content = readFileSync(join(folder, name));
    if (name === 'CURRENT') writeFileSync(join(folder, name), content.fill(0));
    if (name.endsWith('.ldb')) writeFileSync(join(folder, name), content.fill(0, 9000, 10_000));
  }
  await using store = await openStore(new SystemClock(), folder);
  const { length } = await store.keys().all();
  assert.ok(length > 30 && length < 50, `${length} records`);
});
