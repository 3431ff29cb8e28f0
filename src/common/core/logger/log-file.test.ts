/*
 * Runs `LogFile` on real temporary folders with a limit of 100 bytes, so that a few short lines
 * already force a rotation. Most tests queue lines, then await `close`, which drains the queue,
 * and only then read the folder. Only disk failures are staged: a rename that is refused once, and
 * a folder path that leads through a file.
 */
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import fs from 'node:fs/promises';
import { join } from 'node:path';
import { spyOnNode } from '@corvantile/testing/spy-on-node';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { expect, test, vi } from 'vitest';
import { LogFile } from './log-file';

const open = (folder: string, maxTotalFiles = 10) =>
  new LogFile(folder, { baseName: 'LOL', maxSizeBytes: 100, maxTotalFiles });

// The limit itself already rotates: 90 + 9 = 99 stays in the file, 90 + 10 = 100 goes to a new
// one. The last row counts 90 + 11 = 101 bytes, where counting characters would give 96 and no
// rotation.
test.each([
  ['9 bytes', '12345678\n', 1],
  ['10 bytes', '123456789\n', 2],
  ['6 characters of 11 bytes', 'äöüäö\n', 2],
])('after 90 bytes of an earlier run, a line of %s leaves %d files', async (_name, line, files) => {
  const folder = tempFolder();
  writeFileSync(join(folder, 'LOL.log'), 'x'.repeat(90));
  const log = open(folder);
  log.write(line);
  await log.close();
  expect(readdirSync(folder)).toHaveLength(files);
  expect(readFileSync(log.filePath, 'utf8').endsWith(line)).toBe(true);
});

test('a burst over many rotations loses no line and keeps their order', async () => {
  const folder = tempFolder();
  // Keeps more archives than 900 lines can make, so pruning cannot take a line away.
  const log = open(folder, 1000);
  const lines = Array.from({ length: 900 }, (_, index) => `line ${index}\n`);
  for (const line of lines) log.write(line);
  await log.close();
  log.write('too late\n');
  await log.flush();
  // Digits sort before letters, so the dated archives come in order of time and the live `LOL.log`
  // comes last.
  const files = readdirSync(folder)
    .sort()
    .map((name) => readFileSync(join(folder, name), 'utf8'));
  expect(files.join('')).toBe(lines.join(''));
  expect(Math.max(...files.map(({ length }) => length))).toBeLessThan(100);
});

test('a file that another program keeps from being archived grows by another size before the next try', async () => {
  const folder = tempFolder();
  using _complaint = vi.spyOn(console, 'error').mockImplementation(() => {});
  spyOnNode(fs, 'rename').mockRejectedValueOnce(Object.assign(new Error('held'), { code: 'EBUSY' }));
  const log = open(folder);
  // Nine lines fill 90 bytes, and the tenth asks for a rotation. The refused rename lifts the
  // limit to 100 + 90 = 190, so the file grows to 180 before the next try succeeds. The last three
  // lines make the new file of 30.
  for (let line = 0; line < 21; line++) log.write('ten bytes\n');
  await log.close();
  const sizes = readdirSync(folder).map((name) => readFileSync(join(folder, name)).length);
  expect(sizes.toSorted((a, b) => a - b)).toEqual([30, 180]);
});

test("prunes its own oldest archives and nobody else's files", async () => {
  const folder = tempFolder();
  // The first is recent enough to keep, the second has no time in its name, and the third has
  // another base name.
  const kept = ['LOL.2021-01-01 00-00-00-000.log', 'LOL.notes.log', 'LOL2.2019-01-01 00-00-00-000.log'];
  for (const name of [...kept, 'LOL.2020-01-01 00-00-00-000.log', 'LOL.log'])
    writeFileSync(join(folder, name), 'x'.repeat(99));
  const log = open(folder, 2);
  // 99 + 5 bytes pass the limit. The fresh archive and the one of 2021 fill the two places, so the
  // one of 2020 goes.
  log.write('next\n');
  await log.close();
  expect(readdirSync(folder)).toEqual(expect.arrayContaining(kept));
  expect(readdirSync(folder)).toHaveLength(kept.length + 2);
});

test('writes a short line by itself, and a folder that cannot be made blocks nobody', async () => {
  const folder = tempFolder();
  const log = open(folder);
  log.write('soon\n');
  // Nothing calls `flush` here: the line is far below the length that writes at once, so the timer
  // has to bring it.
  await expect.poll(() => readFileSync(log.filePath, 'utf8')).toBe('soon\n');
  await log.close();

  using complaint = vi.spyOn(console, 'error').mockImplementation(() => {});
  const broken = open(join(log.filePath, 'below-a-file'));
  broken.write('lost\n');
  await broken.close();
  expect(complaint).toHaveBeenCalled();
});
