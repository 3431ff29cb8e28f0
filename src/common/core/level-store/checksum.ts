const POLYNOMIAL = 0x82f63b78;
const REMAINDERS = Uint32Array.from({ length: 256 }, (_, byte) => {
  for (let bit = 0; bit < 8; bit++) byte = (byte >>> 1) ^ (byte & 1 ? POLYNOMIAL : 0);
  return byte;
});

/** CRC-32C, which Node does not have, turned and shifted as LevelDB stores it. */
export function maskedChecksum(bytes: Uint8Array): number {
  let crc = -1;
  // Whole stores go through here. An iterator over the bytes would take three times as long.
  for (let at = 0; at < bytes.length; at++) crc = (crc >>> 8) ^ REMAINDERS[(crc ^ bytes[at]!) & 0xff]!;
  crc = ~crc;
  return (((crc >>> 15) | (crc << 17)) + 0xa282ead8) >>> 0;
}
