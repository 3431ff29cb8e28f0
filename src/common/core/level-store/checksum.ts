// CRC-32C, which Node does not have.

const POLYNOMIAL = 0x82f63b78;
const REMAINDERS = Uint32Array.from({ length: 256 }, (_, byte) => {
  for (let bit = 0; bit < 8; bit++) byte = (byte >>> 1) ^ (byte & 1 ? POLYNOMIAL : 0);
  return byte;
});

const NONE = -1;
const add = (crc: number, byte: number) => (crc >>> 8) ^ REMAINDERS[(crc ^ byte) & 0xff]!;

/** LevelDB stores a checksum turned by 15 bits and raised by a constant. */
const masked = (crc: number) => (((~crc >>> 15) | (~crc << 17)) + 0xa282ead8) >>> 0;

export function maskedChecksum(bytes: Uint8Array): number {
  let crc = NONE;
  // Whole stores go through here. An iterator over the bytes would take three times as long.
  for (let at = 0; at < bytes.length; at++) crc = add(crc, bytes[at]!);
  return masked(crc);
}

/**
 * Finds the first place where the bytes from `start` on are followed by their own checksum. The last of these bytes
 * must be at most `highestLast`.
 */
export function findChecksum(bytes: Buffer, start: number, highestLast: number): number | undefined {
  let crc = NONE;
  for (let at = start; at + 4 < bytes.length; at++) {
    crc = add(crc, bytes[at]!);
    if (bytes[at]! <= highestLast && masked(crc) === bytes.readUInt32LE(at + 1)) return at + 1;
  }
  return undefined;
}
