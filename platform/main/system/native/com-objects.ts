import { win32 } from './win32';

export function guid(text: string): Buffer {
  const bytes = Buffer.from(text.replaceAll('-', ''), 'hex');
  bytes.subarray(0, 4).swap32();
  bytes.subarray(4, 8).swap16();
  return bytes;
}

export function succeed(result: number): void {
  if (result >= 0x80000000) throw new Error(`Windows refused: 0x${result.toString(16)}`);
}

/** The address of a function by its place in the object's table. */
export function methodOf(object: bigint, place: number): bigint {
  return pointerAt(pointerAt(object) + BigInt(place * 8));
}

function pointerAt(address: bigint): bigint {
  const pointer = Buffer.alloc(8);
  win32().RtlMoveMemory(pointer, address, pointer.length);
  return pointer.readBigUInt64LE();
}
