// A LevelDB table is a row of blocks with records, then one that lists them, and at the end the place of that list.
// Each block has a checksum, which the library (its build 3.0.0 for Node) never compares: it takes what a power cut
// or a dying disk has put there for records, or for sizes, and that can end the whole process.

import { maskedChecksum } from './checksum';
import { unpackSnappy } from './snappy';
import { VarintReader } from './varint';

export const END_BYTES = 48;
export const END_MARK = Buffer.from('57fb808b247547db', 'hex');
export const CHECKSUM_BYTES = 4;
/** How the block is packed, and the checksum. */
export const TRAILER_BYTES = 1 + CHECKSUM_BYTES;
export const Packing = { NONE: 0, SNAPPY: 1 } as const;

/** Gives the table's own bytes. Undefined when the list of its blocks is damaged. */
export function findDamagedBlocks(table: Buffer): Buffer[] | undefined {
  const end = table.subarray(-END_BYTES);
  if (!end.subarray(-END_MARK.length).equals(END_MARK)) return undefined;
  const reader = new VarintReader(end);
  const [filters, records] = [nextBlock(table, reader), nextBlock(table, reader)];
  if (!isSound(records)) return undefined;
  const blocks = [filters, records].filter(isSound).flatMap((list) => listedBlocks(table, list));
  return [filters, ...blocks].filter((block) => !isSound(block));
}

function nextBlock(table: Buffer, reader: VarintReader): Buffer {
  const start = reader.next();
  return table.subarray(start, start + reader.next() + TRAILER_BYTES);
}

function isSound(block: Buffer): boolean {
  if (block.length < TRAILER_BYTES) return false;
  const end = block.length - CHECKSUM_BYTES;
  return maskedChecksum(block.subarray(0, end)) === block.readUInt32LE(end);
}

/** A list is a block whose records hold the places of others. */
function listedBlocks(table: Buffer, list: Buffer): Buffer[] {
  const records = recordsOf(list) ?? Buffer.alloc(0);
  const reader = new VarintReader(records);
  const blocks: Buffer[] = [];
  while (reader.at < records.length) {
    const [, keyBytes] = [reader.next(), reader.next(), reader.next()];
    reader.at += keyBytes;
    blocks.push(nextBlock(table, reader));
  }
  return blocks;
}

/** Of a sound block. After the records come numbers of no use here, and their count. Filters have none such. */
export function recordsOf(block: Buffer): Buffer | undefined {
  const packed = block.subarray(0, -TRAILER_BYTES);
  const content = block.at(-TRAILER_BYTES) === Packing.SNAPPY ? unpackSnappy(packed) : packed;
  const end = content.length - 4 * (1 + content.readUInt32LE(content.length - 4));
  return end < 0 ? undefined : content.subarray(0, end);
}
