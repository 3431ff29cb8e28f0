import { findChecksum, maskedChecksum } from './checksum';
import {
  CHECKSUM_BYTES,
  Compression,
  findDamagedBlocks,
  FOOTER_BYTES,
  MAGIC_NUMBER,
  recordsOf,
  TRAILER_BYTES,
} from './table';
import { varint } from './varint';

/** The library passes over a block of such bytes, since there is no compression of this kind. */
const UNREADABLE = 0xff;

/** Whoever reads all records never looks at the keys of the index. */
const ANY_KEY = Buffer.alloc(9, 0xff);

/** Gives a table from which the library can read every record of the sound blocks, from the first to the last. */
export function mendTable(table: Buffer): Buffer {
  const damaged = findDamagedBlocks(table);
  if (!damaged) return indexAnew(table);
  for (const block of damaged) block.fill(UNREADABLE);
  return table;
}

/** Without an index, the blocks up to the first damaged one are found by their checksums. */
function indexAnew(table: Buffer): Buffer {
  const handles: Buffer[] = [];
  let start = 0;
  for (;;) {
    const checksumAt = findChecksum(table, start, Compression.SNAPPY);
    if (checksumAt === undefined) break;
    const end = checksumAt + CHECKSUM_BYTES;
    if (!recordsOf(table.subarray(start, end))) break;
    handles.push(handleOf(start, end));
    start = end;
  }
  const [metaindex, index] = [indexOf([]), indexOf(handles)];
  const indexAt = start + metaindex.length;
  const footer = Buffer.alloc(FOOTER_BYTES);
  Buffer.concat([handleOf(start, indexAt), handleOf(indexAt, indexAt + index.length)]).copy(footer);
  MAGIC_NUMBER.copy(footer, FOOTER_BYTES - MAGIC_NUMBER.length);
  return Buffer.concat([table.subarray(0, start), metaindex, index, footer]);
}

const handleOf = (start: number, end: number) =>
  Buffer.concat([varint(start), varint(end - start - TRAILER_BYTES)]);

function indexOf(handles: readonly Buffer[]): Buffer {
  const content = Buffer.concat([
    ...handles.flatMap((handle) => [...[0, ANY_KEY.length, handle.length].map(varint), ...[ANY_KEY, handle]]),
    // The first record is the only restart point.
    Buffer.from([0, 0, 0, 0, 1, 0, 0, 0, Compression.NONE]),
  ]);
  const checksum = Buffer.alloc(CHECKSUM_BYTES);
  checksum.writeUInt32LE(maskedChecksum(content));
  return Buffer.concat([content, checksum]);
}
