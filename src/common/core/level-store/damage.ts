// What a power cut or a dying disk leaves of LevelDB's files: missing ones, short ones, and stretches of zeros or of
// anything else. They must be found before the library reads them.

import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { dirExists, hasErrorCode } from '../files/files';
import { listedTables, readRow } from './catalogue';
import { findDamagedBlocks } from './table';

const CATALOGUE_NAME = /^MANIFEST-\d+(?=\n$)/;
const DATA_FILE = /^(\d+)\.(ldb|sst|log)$/;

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
    const [current] = CATALOGUE_NAME.exec((await read('CURRENT')).toString()) ?? [];
    if (!current) return true;
    const catalogue = readRow(await read(current));
    if (catalogue.parts.length === 0 || catalogue.end !== 'whole') return true;
    const tables = listedTables(catalogue);
    for (const { name, number, isTable } of files) {
      if (isTable && !tables.has(number)) continue;
      const content = await read(name);
      const isSound = isTable ? findDamagedBlocks(content)?.length === 0 : readRow(content).end !== 'damaged';
      if (!isSound) return true;
    }
    return false;
  };
  return isDamaged().catch((error: unknown) => hasErrorCode(error, 'ENOENT', 'EISDIR'));
}
