// What a power cut leaves of LevelDB's files: missing ones, short ones, and stretches of zeros. The library (its
// build 3.0.0 for Node) takes zeros in a table for a record without a key, which ends the whole process, so they
// must be found before it reads them.

import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { dirExists, hasErrorCode } from '../files/files';
import { endsWithRecord } from './catalogue';

const DATA_FILE = /^(\d+)\.(ldb|sst|log)$/;
const TABLE_END = Buffer.from('57fb808b247547db', 'hex');
/** Packed JSON has no such stretch. */
const HOLE = Buffer.alloc(512);

export interface DataFile {
  name: string;
  number: number;
  isTable: boolean;
}

export async function listDataFiles(folder: string): Promise<DataFile[]> {
  return (await readdir(folder)).flatMap((name) => {
    const [, digits, kind] = DATA_FILE.exec(name) ?? [];
    return digits ? [{ name, number: Number(digits), isTable: kind !== 'log' }] : [];
  });
}

/** Finds what opening the store would not report: it would go on without the rest, and delete that. */
export async function hasHiddenDamage(folder: string): Promise<boolean> {
  if (!(await dirExists(folder))) return false;
  const files = await listDataFiles(folder);
  if (files.length === 0) return false;
  const read = (name: string) => readFile(join(folder, name));
  const isDamaged = async () => {
    const catalogue = await read((await read('CURRENT')).toString().trim());
    if (catalogue.length === 0 || !endsWithRecord(catalogue)) return true;
    for (const { name, isTable } of files) {
      const content = await read(name);
      const isWhole = isTable
        ? content.subarray(-TABLE_END.length).equals(TABLE_END)
        : endsWithRecord(content);
      if (!isWhole || content.includes(HOLE)) return true;
    }
    return false;
  };
  return isDamaged().catch((error: unknown) => hasErrorCode(error, 'ENOENT', 'EISDIR'));
}

/** Fills the holes with what is no beginning of anything, so that only the records within them are lost. */
export function markHoles(table: Buffer): void {
  for (let start = table.indexOf(HOLE); start >= 0; start = table.indexOf(HOLE, start)) {
    let end = start + HOLE.length;
    while (table[end] === 0) end++;
    table.fill(0xff, start, end);
  }
}
