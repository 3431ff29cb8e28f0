// A LevelDB table holds data blocks, a metaindex block, an index block and a footer. The index lists the data blocks by
// their handles (start and size), the metaindex the filter blocks, and the footer has the handles of these two. Each
// block has a checksum, which the library (classic-level 3.0.0) never compares: it takes what a power cut or a dying
// disk has put there for records, or for sizes, and that can end the whole process.

import { maskedChecksum } from './checksum';
import { unpackSnappy } from './snappy';
import { VarintReader } from './varint';

export const FOOTER_BYTES = 48;
export const MAGIC_NUMBER = Buffer.from('57fb808b247547db', 'hex');
export const CHECKSUM_BYTES = 4;
/** Behind each block stand the kind of its compression and its checksum. */
export const TRAILER_BYTES = 1 + CHECKSUM_BYTES;
export const Compression = { NONE: 0, SNAPPY: 1 } as const;

/** Gives the damaged blocks, as views of the table; undefined when the index is damaged. */
export function findDamagedBlocks(table: Buffer): Buffer[] | undefined {
  const footer = table.subarray(-FOOTER_BYTES);
  if (!footer.subarray(-MAGIC_NUMBER.length).equals(MAGIC_NUMBER)) return undefined;
  const handles = new VarintReader(footer);
  const [metaindex, index] = [nextBlock(table, handles), nextBlock(table, handles)];
  if (!isSound(index)) return undefined;
  const blocks = [metaindex, index].filter(isSound).flatMap((list) => listedBlocks(table, list));
  return [metaindex, ...blocks].filter((block) => !isSound(block));
}

function nextBlock(table: Buffer, handles: VarintReader): Buffer {
  const start = handles.next();
  return table.subarray(start, start + handles.next() + TRAILER_BYTES);
}

function isSound(block: Buffer): boolean {
  if (block.length < TRAILER_BYTES) return false;
  const end = block.length - CHECKSUM_BYTES;
  return maskedChecksum(block.subarray(0, end)) === block.readUInt32LE(end);
}

/** The values of an index or metaindex are handles of other blocks. */
function listedBlocks(table: Buffer, index: Buffer): Buffer[] {
  const records = recordsOf(index) ?? Buffer.alloc(0);
  const reader = new VarintReader(records);
  const blocks: Buffer[] = [];
  while (reader.at < records.length) {
    const [, keyBytes] = [reader.next(), reader.next(), reader.next()];
    reader.at += keyBytes;
    blocks.push(nextBlock(table, reader));
  }
  return blocks;
}

/** Reads the records of a sound block, without the restart points behind them. A filter block has neither. */
export function recordsOf(block: Buffer): Buffer | undefined {
  const packed = block.subarray(0, -TRAILER_BYTES);
  const content = block.at(-TRAILER_BYTES) === Compression.SNAPPY ? unpackSnappy(packed) : packed;
  const restartPoints = content.readUInt32LE(content.length - 4);
  const end = content.length - 4 * (restartPoints + 1);
  return end < 0 ? undefined : content.subarray(0, end);
}
