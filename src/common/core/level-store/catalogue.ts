// LevelDB lists its files in the manifest, which CURRENT names. This writes a new one. The library's own repair does
// too, but it renames files that it has open, which Windows refuses: there it drops a damaged table with all of its
// sound records (LevelDB 1.20).

import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { maskedChecksum } from './checksum';
import { varint, VarintReader } from './varint';

export interface TableFile {
  number: number;
  size: number;
}

const Field = {
  COMPARATOR: 1,
  LOG_NUMBER: 2,
  NEXT_FILE: 3,
  LAST_SEQUENCE: 4,
  COMPACTED_UNTIL: 5,
  GONE_FILE: 6,
  NEW_FILE: 7,
} as const;
const NEWEST_LEVEL = 0;
/** A sequence number above that of any record, and still a safe integer. */
const LAST_SEQUENCE = 2 ** 50;
/** A key is followed by eight bytes of sequence number and type. */
const [LOWEST_KEY, HIGHEST_KEY] = [Buffer.alloc(8), Buffer.alloc(9, 0xff)];
const WHOLE_RECORD = 1;

const BLOCK_BYTES = 32 * 1024;
const HEADER_BYTES = 7;

/** The records of a log file or a manifest. A kill or a full disk leaves the last one unfinished. */
interface Row {
  end: 'whole' | 'unfinished' | 'damaged';
  /** The records before that end. One that goes over several blocks comes in as many parts. */
  parts: Buffer[];
}

export function readRow(log: Buffer): Row {
  const parts: Buffer[] = [];
  let at = 0;
  while (at < log.length) {
    const blockLeft = BLOCK_BYTES - (at % BLOCK_BYTES);
    if (blockLeft < HEADER_BYTES) {
      at += blockLeft;
      continue;
    }
    if (at + HEADER_BYTES > log.length) return { end: 'unfinished', parts };
    const end = at + HEADER_BYTES + log.readUInt16LE(at + 4);
    if (end > at + blockLeft) return { end: 'damaged', parts };
    if (end > log.length) return { end: 'unfinished', parts };
    if (maskedChecksum(log.subarray(at + 6, end)) !== log.readUInt32LE(at)) return { end: 'damaged', parts };
    parts.push(log.subarray(at + HEADER_BYTES, end));
    at = end;
  }
  return { end: 'whole', parts };
}

/** The numbers of the tables that a manifest lists. Any other was left by a write that never came to its end. */
export function listedTables({ parts }: Row): Set<number> {
  const tables = new Set<number>();
  const fields = Buffer.concat(parts);
  const reader = new VarintReader(fields);
  const passText = () => {
    const length = reader.next();
    reader.at += length;
  };
  while (reader.at < fields.length) {
    const field = reader.next();
    if (field === Field.COMPARATOR) {
      passText();
      continue;
    }
    // In a field about a file, this is its level.
    reader.next();
    if (field === Field.COMPACTED_UNTIL) passText();
    else if (field === Field.GONE_FILE) tables.delete(reader.next());
    else if (field === Field.NEW_FILE) {
      tables.add(reader.next());
      reader.next();
      passText();
      passText();
    }
  }
  return tables;
}

/**
 * Writes a manifest by which all tables count, each as if it could hold any key, and every log is read again. Its one
 * record has room for a thousand tables, which are 2 GB.
 */
export async function writeCatalogue(
  folder: string,
  tables: readonly TableFile[],
  nextFile: number,
): Promise<void> {
  const name = `MANIFEST-${String(nextFile).padStart(6, '0')}`;
  const edit = Buffer.concat([
    ...[varint(Field.COMPARATOR), text(Buffer.from('leveldb.BytewiseComparator'))],
    ...[varint(Field.LOG_NUMBER), varint(0)],
    ...[varint(Field.NEXT_FILE), varint(nextFile + 1)],
    ...[varint(Field.LAST_SEQUENCE), varint(LAST_SEQUENCE)],
    ...tables.flatMap(({ number, size }) => [
      ...[Field.NEW_FILE, NEWEST_LEVEL, number, size].map(varint),
      ...[text(LOWEST_KEY), text(HIGHEST_KEY)],
    ]),
  ]);
  await writeFile(join(folder, name), logRecord(edit));
  await writeFile(join(folder, 'CURRENT'), `${name}\n`);
}

function text(bytes: Buffer): Buffer {
  return Buffer.concat([varint(bytes.length), bytes]);
}

function logRecord(content: Buffer): Buffer {
  const header = Buffer.alloc(HEADER_BYTES);
  header.writeUInt32LE(maskedChecksum(Buffer.concat([Buffer.from([WHOLE_RECORD]), content])), 0);
  header.writeUInt16LE(content.length, 4);
  header.writeUInt8(WHOLE_RECORD, 6);
  return Buffer.concat([header, content]);
}
