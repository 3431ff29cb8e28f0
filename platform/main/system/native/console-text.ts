import { win32 } from './win32';

const CP_OEMCP = 1;

/** Windows' own tools write the console's code page, in which "ü" of a folder name is no UTF-8. */
export function decodeConsoleText(bytes: Buffer): string {
  if (bytes.every((byte) => byte < 0x80)) return bytes.toString('ascii');
  const text = Buffer.alloc(bytes.length * 2);
  const units = win32().MultiByteToWideChar(CP_OEMCP, 0, bytes, bytes.length, text, bytes.length);
  return text.toString('utf16le', 0, units * 2);
}
