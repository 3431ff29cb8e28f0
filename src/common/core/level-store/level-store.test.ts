import { createHash } from 'node:crypto';
import {
  cpSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  truncateSync,
  writeFileSync,
} from 'node:fs';
import fs from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { spyOnNode } from '@corvantile/testing/spy-on-node';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { testBed } from '@corvantile/testing/test-bed';
import { ClassicLevel } from 'classic-level';
import { afterAll, expect, test } from 'vitest';
import { openStore } from './open-store';

const ALL = 60;
const IN_LOG = 30;

const keyOf = (number: number) => `record-${100 + number}`;
/** Packs about as well as a clip's record. */
const recordOf = (number: number) => {
  return {
    number,
    states: Array.from({ length: 3000 }, (_, index) => (index * (number + 1) * 7919) % 10_007),
  };
};

/** The older half of the records in one table, the newer half in the log. */
const sound = join(tempFolder(afterAll), 'store');
{
  await using store = new ClassicLevel<string, unknown>(sound, { valueEncoding: 'json' });
  await store.put(keyOf(ALL - 1), 'outdated');
  for (let number = 0; number < ALL; number++) {
    if (number === ALL - IN_LOG) await store.compactRange('', '~');
    await store.put(keyOf(number), recordOf(number));
  }
}

function copyOfStore() {
  const { clock } = testBed();
  const folder = join(tempFolder(), 'store');
  cpSync(sound, folder, { recursive: true });
  const fileOf = (kind: string) =>
    join(
      folder,
      readdirSync(folder).find((name) => name.includes(kind))!,
    );
  const countRecords = async () => {
    await using store = await openStore(clock, folder);
    const records = (await store.iterator().all()).filter(([, value]) => value !== 'outdated');
    expect(records).toEqual(records.map(([key]) => [key, recordOf(Number(key.slice(-3)) - 100)]));
    return records.length;
  };
  return { clock, folder, fileOf, countRecords, neighbours: () => readdirSync(dirname(folder)).sort() };
}

const GARBAGE = createHash('sha512').digest();
/** Handles for a table's footer that lead to no block, one of them with a size larger than any memory. */
const NOWHERE = Buffer.from('0000' + '00ffffffffffff7f', 'hex');

const from = ({ length }: Buffer, share: number) => Math.floor(length * share);
const CUTS = {
  missing: () => null,
  empty: (file: Buffer) => file.subarray(0, 0),
  short: (file: Buffer) => file.subarray(0, from(file, 0.5)),
  zeroed: (file: Buffer) => file.fill(0),
  'zeroed at the end': (file: Buffer) => file.fill(0, from(file, 0.5)),
  'zeroed in the middle': (file: Buffer) => file.fill(0, from(file, 0.3), from(file, 0.4)),
  garbled: (file: Buffer) => file.fill(GARBAGE),
  'garbled in the middle': (file: Buffer) => file.fill(GARBAGE, from(file, 0.3), from(file, 0.4)),
  'garbled within its line': (file: Buffer) => file.fill('\0/', 3, 9),
  'changed by a bit': (file: Buffer) =>
    file.fill(file[from(file, 0.3)]! ^ 1, from(file, 0.3), from(file, 0.3) + 1),
  'pointing nowhere': (file: Buffer) =>
    file.fill(NOWHERE, file.length - 48, file.length - 48 + NOWHERE.length),
};

test.for<[kind: string, cut: keyof typeof CUTS, count: number]>([
  ['CURRENT', 'missing', ALL],
  ['CURRENT', 'empty', ALL],
  ['CURRENT', 'zeroed', ALL],
  ['CURRENT', 'short', ALL],
  ['CURRENT', 'garbled', ALL],
  ['CURRENT', 'garbled within its line', ALL],
  ['MANIFEST', 'missing', ALL],
  ['MANIFEST', 'empty', ALL],
  ['MANIFEST', 'short', ALL],
  ['MANIFEST', 'zeroed', ALL],
  ['MANIFEST', 'zeroed at the end', ALL],
  ['MANIFEST', 'garbled', ALL],
  ['.ldb', 'missing', IN_LOG],
  ['.ldb', 'empty', IN_LOG],
  ['.ldb', 'short', 45],
  ['.ldb', 'zeroed', IN_LOG],
  ['.ldb', 'zeroed at the end', 45],
  ['.ldb', 'zeroed in the middle', 56],
  ['.ldb', 'garbled', IN_LOG],
  ['.ldb', 'garbled in the middle', 56],
  ['.ldb', 'changed by a bit', 59],
  ['.ldb', 'pointing nowhere', ALL],
  ['.log', 'missing', 30],
  ['.log', 'empty', 30],
  ['.log', 'short', 44],
  ['.log', 'zeroed', 30],
  ['.log', 'zeroed at the end', 44],
  ['.log', 'zeroed in the middle', 55],
  ['.log', 'garbled', 30],
  ['.log', 'garbled in the middle', 55],
])('with its %s %s, a store keeps %i of 60 records', async ([kind, cut, count]) => {
  const { fileOf, countRecords } = copyOfStore();
  const file = fileOf(kind);
  const content = CUTS[cut](readFileSync(file));
  if (content) writeFileSync(file, content);
  else rmSync(file);
  expect([await countRecords(), await countRecords()]).toEqual([count, count]);
});

test('what a write left when it was cut short is no damage', async () => {
  const { fileOf, folder, countRecords, neighbours } = copyOfStore();
  truncateSync(fileOf('.log'), statSync(fileOf('.log')).size - 5);
  writeFileSync(join(folder, '000099.ldb'), '');
  expect([await countRecords(), neighbours()]).toEqual([ALL - 1, ['store']]);
});

test('a full disk or a lock changes nothing, and a kill within the repair loses nothing', async () => {
  const { folder, fileOf, countRecords, neighbours } = copyOfStore();
  {
    await using holder = new ClassicLevel(folder);
    // While it opens, its files look damaged.
    await holder.open();
    await expect(countRecords()).rejects.toMatchObject({ cause: { code: 'LEVEL_LOCKED' } });
  }
  writeFileSync(fileOf('CURRENT'), '');
  const files = readdirSync(folder);
  const fullDisk = Object.assign(new Error('full'), { code: 'ENOSPC' });
  spyOnNode(fs, 'writeFile').mockRejectedValueOnce(fullDisk);
  await expect(countRecords()).rejects.toBe(fullDisk);
  expect([neighbours(), readdirSync(folder)]).toEqual([['store'], files]);

  expect(await countRecords()).toBe(ALL);
  expect(neighbours()).toEqual(['store', expect.stringMatching(/^store\.unreadable-\d+$/)]);
  renameSync(folder, `${folder}.rebuilt`);
  expect(await countRecords()).toBe(ALL);
});
