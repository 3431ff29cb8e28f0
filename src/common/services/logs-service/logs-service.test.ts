/*
 * Runs the logs service against real files in a temporary folder, with the platform and the clock
 * scripted. The archives are read back with a small zip reader, so the tests judge the packed
 * bytes and their order, not only the calls. Two tests keep writing to a source while it is being
 * packed, and the failure cases go by the recorded log lines.
 */
import { appendFileSync, mkdirSync, rmdirSync, statSync, truncateSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { setImmediate } from 'node:timers/promises';
import { ScriptedRuntime } from '@corvantile/platform/runtime/scripted/scripted-runtime';
import { ScriptedSystem } from '@corvantile/platform/system/scripted/scripted-system';
import { loggedText, sentReports } from '@corvantile/testing/recorded-output';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { testBed } from '@corvantile/testing/test-bed';
import { expect, test } from 'vitest';
import { getLogger, MiB } from '../../core/logger/logger';
import { LogsServiceImpl } from './logs-service.impl';
import { readZip } from './read-zip.fixture';
import { writeZip } from './write-zip';

/** `files` are named by their path below the user-data folder, which is their content too. */
function setUp(files: string[] = []) {
  const runtime = new ScriptedRuntime(tempFolder());
  const system = new ScriptedSystem();
  const { userData, logs } = runtime.app.paths;
  for (const file of files) {
    mkdirSync(dirname(join(userData, file)), { recursive: true });
    writeFileSync(join(userData, file), file);
  }
  const service = new LogsServiceImpl(
    runtime,
    { logsFolder: join(userData, 'packages') },
    system,
    testBed().clock,
  );
  // The name follows from the test clock, which stands at 04:05:06.007 on that day when the
  // request runs.
  const archive = join(logs, '2025-03-07T04-05-06-007Z-logs.zip');
  return { service, system, userData, logs, archive, shown: runtime.desktop.shownFiles };
}

/** Repeats the step at every turn of the event loop until the work has ended. */
async function meanwhile(work: Promise<void>, step: () => void): Promise<void> {
  // A rejection of the work passes through the race below and out of this helper, so the calling
  // test fails with it.
  const ended = work.then(() => true);
  while (!(await Promise.race([ended, setImmediate(false)]))) step();
}

test('packs what support needs and nothing else, shows the archive and leaves a mark', async () => {
  // Keys are the names expected in the archive, values the paths below the user-data folder that
  // setUp creates and uses as content.
  const packed = {
    'a.log': 'logs/a.log',
    'app_settings.json': 'app_settings',
    // No database that SQLite could copy, so its files go as they are.
    'game-events.db': 'game-events.db',
    'sysinfo.xml': 'logs/sysinfo.xml',
    'Crashpad/reports/1.dmp': 'Crashpad/reports/1.dmp',
    'owLogs/gep/gep.txt': 'packages/gep/gep.txt',
  };
  // In turn: a rotated log, a hidden one, an earlier archive, a log inside a folder that is itself
  // named like a log, and a file that nothing asks for.
  const leftOut = ['logs/b.log.1', 'logs/.hidden.log', 'logs/old-logs.zip', 'logs/folder.log/c.log', 'data'];
  const { service, archive, shown } = setUp([...Object.values(packed), ...leftOut]);

  await service.createLogs();

  // Compared as a list of pairs, so the order of the entries counts as well.
  expect([...readZip(archive)].map(([name, content]) => [name, String(content)])).toEqual(
    Object.entries(packed),
  );
  expect([shown, sentReports()]).toEqual([[archive], [{ message: 'create logs' }]]);
});

test('with nothing to pack it warns of the settings and the database, and still writes an archive', async () => {
  const { service, archive, userData } = setUp();
  await service.createLogs();
  expect(readZip(archive).size).toBe(0);
  // The lookbehind keeps the marker out of the match, which leaves the bare paths.
  expect(loggedText().match(/(?<=zipLogs:ocr_artifact_missing ).*/g)).toEqual([
    join(userData, 'app_settings'),
    join(userData, 'game-events.db'),
  ]);
});

test(
  'a huge log that keeps growing neither fails the archive nor fills the memory',
  { timeout: 120_000 },
  async () => {
    const { service, archive, logs } = setUp(['logs/empty.log', 'logs/huge.log']);
    const huge = join(logs, 'huge.log');
    truncateSync(join(logs, 'empty.log'));
    // Lengthens the file with zero bytes, so the test itself never holds 300 MiB in memory before
    // the measuring starts.
    truncateSync(huge, 300 * MiB);
    const before = process.memoryUsage.rss();
    let peak = before;

    await meanwhile(service.createLogs(), () => {
      appendFileSync(huge, 'one more line\n');
      peak = Math.max(peak, process.memoryUsage.rss());
    });

    // The limit is half the size of the log, so reading the whole file into memory would exceed
    // it.
    expect(peak - before).toBeLessThan(150 * MiB);
    const files = readZip(archive);
    expect(files.get('empty.log')?.length).toBe(0);
    expect(files.get('huge.log')?.length).toBeGreaterThanOrEqual(300 * MiB);
    // The entry ends at the size that the log had when it was opened; the lines appended after
    // that are in the file but not in the archive.
    expect(files.get('huge.log')?.length).toBeLessThan(statSync(huge).size);
  },
);

test('a database that is being written arrives whole, and its writer is never refused', async () => {
  const { service, archive, userData } = setUp(['app_settings']);
  using live = new DatabaseSync(join(userData, 'game-events.db'));
  // In WAL mode fresh rows may sit in a side file, so a plain copy of the main file could lack
  // them. Without synchronous writes the many inserts need not wait for the disk.
  live.exec('PRAGMA journal_mode = WAL; PRAGMA synchronous = OFF; CREATE TABLE events (payload BLOB)');
  const insert = live.prepare('INSERT INTO events VALUES (randomblob(500))');
  for (let row = 0; row < 2000; row++) insert.run();

  // An insert that met a lock would throw here and fail the test, which is how a refused writer
  // would show.
  await meanwhile(service.createLogs(), () => insert.run());

  const files = readZip(archive);
  expect([...files.keys()]).toEqual(['app_settings.json', 'game-events.db']);
  writeFileSync(join(userData, 'unpacked.db'), files.get('game-events.db') ?? '');
  using unpacked = new DatabaseSync(join(userData, 'unpacked.db'));
  expect(unpacked.prepare('PRAGMA integrity_check').get()).toEqual({ integrity_check: 'ok' });
  // The 2000 rows were committed before the request and must be there; how many of the later ones
  // get in depends on timing.
  expect(unpacked.prepare('SELECT count(*) AS n FROM events').get()?.n).toBeGreaterThanOrEqual(2000);
});

test('a failed request shows and reports nothing, and the next ones run', async () => {
  const { service, archive, shown } = setUp(['logs/a.log']);
  // A folder in the place of the archive cannot be removed as a file, so the request fails before
  // it packs anything.
  mkdirSync(archive);
  await expect(service.createLogs()).rejects.toThrow();
  expect([shown, sentReports()]).toEqual([[], []]);

  rmdirSync(archive);
  await Promise.all([service.createLogs(), service.createLogs()]);
  // The first match is the start of the failed request. For the other two, start has to be
  // followed by opened_folder before the next start; overlapping requests would log two starts in
  // a row.
  expect(
    loggedText()
      .match(/createLogs:\w+/g)
      ?.slice(1),
  ).toEqual(['start', 'opened_folder', 'start', 'opened_folder'].map((step) => `createLogs:${step}`));
});

// A missing parent folder breaks the output stream. The null byte makes opening the source fail
// with something other than ENOENT, so it is not passed over like a file that has gone.
test.each([
  {
    failing: 'the archive',
    archive: 'missing/logs.zip',
    source: 'logs/a.log',
    line: 'createWriteStream:error',
  },
  { failing: 'a file', archive: 'logs.zip', source: 'logs/a.log\0', line: 'zipLogs:error' },
])('when $failing cannot be opened, writing fails with one line', async ({ archive, source, line }) => {
  const { userData, logs } = setUp(['logs/a.log']);
  // With 50 MiB to read, the source stream still has work to do when the output fails, yet only
  // the first failure may be logged.
  truncateSync(join(logs, 'a.log'), 50 * MiB);
  const entries = [{ name: 'a.log', source: join(userData, source) }];
  await expect(writeZip(join(userData, archive), entries, getLogger())).rejects.toThrow(/ENOENT|null bytes/);
  expect(loggedText().match(/\w+:\w*error/g)).toEqual([line]);
});

test('the system report comes from dxdiag, on Windows only', async () => {
  const { service, system, logs } = setUp();
  const report = join(logs, 'sysinfo.xml');
  expect(await service.getSystemInfo()).toBe(report);
  system.platform = 'linux';
  expect(await service.getSystemInfo()).toBeNull();
  // The lengths of the lists must match too, so this also proves that the call on Linux started no
  // program.
  expect(system.programs.history).toMatchObject([
    { file: 'dxdiag.exe', args: ['/dontskip', '/whql:off', '/x', report] },
  ]);
});
