/*
 * Reads a whole zip into memory and unpacks it by walking its central directory, so that tests can
 * compare the contents.
 */
import { readFileSync } from 'node:fs';
import { crc32, inflateRawSync } from 'node:zlib';

/**
 * Holds for an archive without a trailing comment, whose end record is its last 22 bytes.
 */
const END_RECORD_LENGTH = 22;

/** The files of a zip archive in their order, each checked against its checksum. */
export function readZip(path: string): Map<string, Buffer> {
  const zip = readFileSync(path);
  const files = new Map<string, Buffer>();
  const end = zip.length - END_RECORD_LENGTH;
  for (let at = zip.readUInt32LE(end + 16); at < end;) {
    const nameEnd = at + 46 + zip.readUInt16LE(at + 28);
    const name = zip.toString('utf8', at + 46, nameEnd);
    const header = zip.readUInt32LE(at + 42);
    // Name and extra field can differ in length between the two headers, so the data is located by
    // the local one. The sizes come from the central directory, as a streamed entry has none in
    // its local header.
    const start = header + 30 + zip.readUInt16LE(header + 26) + zip.readUInt16LE(header + 28);
    const content = inflateRawSync(zip.subarray(start, start + zip.readUInt32LE(at + 20)));
    if (crc32(content) !== zip.readUInt32LE(at + 16)) throw new Error(`${name} is damaged`);
    files.set(name, content);
    at = nameEnd + zip.readUInt16LE(at + 30) + zip.readUInt16LE(at + 32);
  }
  return files;
}
