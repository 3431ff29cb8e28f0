import type { WindowHandle } from './native-calls.types';

/** Reads the little-endian byte string in which the runtime gives a window's native handle. */
export function hwndFromNativeWindowHandle(bytes: Uint8Array | null | undefined): WindowHandle {
  if (!bytes?.length) return 0;
  const buffer = Buffer.from(bytes);
  if (buffer.length >= 8) return buffer.readUInt32LE(0) + buffer.readUInt32LE(4) * 2 ** 32;
  return buffer.readUIntLE(0, Math.min(buffer.length, 4));
}
