import { findChecksum, maskedChecksum } from './checksum';
import {
  CHECKSUM_BYTES,
  END_BYTES,
  END_MARK,
  findDamagedBlocks,
  Packing,
  recordsOf,
  TRAILER_BYTES,
} from './table';
import { varint } from './varint';

/** The library passes over a block of these, because none can be packed that way. */
const UNREADABLE = 0xff;

/** Whoever reads all records never looks at the keys of the list. */
const ANY_KEY = Buffer.alloc(9, 0xff);

/** Gives a table from which the library can read every record of the sound blocks, from the first to the last. */
export function mendTable(table: Buffer): Buffer {
  const damaged = findDamagedBlocks(table);
  if (!damaged) return listAnew(table);
  for (const block of damaged) block.fill(UNREADABLE);
  return table;
}

/** Without their list, the blocks up to the first damaged one are found by their checksums. */
function listAnew(table: Buffer): Buffer {
  const places: Buffer[] = [];
  let start = 0;
  for (;;) {
    const checksumAt = findChecksum(table, start, Packing.SNAPPY);
    if (checksumAt === undefined) break;
    const end = checksumAt + CHECKSUM_BYTES;
    if (!recordsOf(table.subarray(start, end))) break;
    places.push(placeOf(start, end));
    start = end;
  }
  const [filters, records] = [listOf([]), listOf(places)];
  const recordsAt = start + filters.length;
  const end = Buffer.alloc(END_BYTES);
  Buffer.concat([placeOf(start, recordsAt), placeOf(recordsAt, recordsAt + records.length)]).copy(end);
  END_MARK.copy(end, END_BYTES - END_MARK.length);
  return Buffer.concat([table.subarray(0, start), filters, records, end]);
}

const placeOf = (start: number, end: number) =>
  Buffer.concat([varint(start), varint(end - start - TRAILER_BYTES)]);

function listOf(places: readonly Buffer[]): Buffer {
  const content = Buffer.concat([
    ...places.flatMap((place) => [...[0, ANY_KEY.length, place.length].map(varint), ...[ANY_KEY, place]]),
    // One entry point, the first record.
    Buffer.from([0, 0, 0, 0, 1, 0, 0, 0, Packing.NONE]),
  ]);
  const checksum = Buffer.alloc(CHECKSUM_BYTES);
  checksum.writeUInt32LE(maskedChecksum(content));
  return Buffer.concat([content, checksum]);
}
