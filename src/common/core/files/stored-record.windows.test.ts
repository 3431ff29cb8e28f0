/*
 * Runs a record on the system clock while its file is really held open, first during the load and
 * then during the writes, for each of two ways of holding it.
 */
import assert from 'node:assert/strict';
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'node:test';
import { SystemClock } from '@corvantile/platform/clock/system-clock';
import { folderFor, holdFile } from '@corvantile/testing/windows/helpers';
import { StoredRecord } from './stored-record';

for (const way of ['readable', 'alone'] as const) {
  void test(`a file that another program holds (${way}) is read, and replaced once it lets go`, async (t) => {
    const path = join(folderFor(t), 'settings');
    writeFileSync(path, '{"old":1}');
    // The clock's timers keep no process alive.
    const awake = setInterval(() => {}, 1000);
    t.after(() => clearInterval(awake));
    const record = new StoredRecord({ path, clock: new SystemClock(), onWriteFailed: () => {} });

    await holdFile(t, path, way);
    await record.load();
    assert.equal(record.entries.get('old'), 1);

    await holdFile(t, path, way);
    record.set('new', 2);
    record.saveSync();
    // This change is still waiting out its delay when disposal begins, so the file must end up
    // with what both `saveSync` and `save` were given.
    record.set('newer', 3);
    record.save();
    await record[Symbol.asyncDispose]();
    assert.deepEqual(JSON.parse(readFileSync(path, 'utf8')), { old: 1, new: 2, newer: 3 });
  });
}
