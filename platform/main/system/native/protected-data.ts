import { type BlobOut, win32 } from './win32';

const CRYPTPROTECT_UI_FORBIDDEN = 0x1;

export function dpapiProtectBuffer(plain: Uint8Array): Buffer {
  return transform('CryptProtectData', plain);
}

export function dpapiUnprotectBuffer(encrypted: Uint8Array): Buffer {
  return transform('CryptUnprotectData', encrypted);
}

function transform(name: 'CryptProtectData' | 'CryptUnprotectData', input: Uint8Array): Buffer {
  if (input.length === 0) return Buffer.alloc(0);
  const blobIn = { cbData: input.length, pbData: input };
  const blobOut: BlobOut = { cbData: 0, pbData: 0 };
  if (!win32()[name](blobIn, null, null, null, null, CRYPTPROTECT_UI_FORBIDDEN, blobOut)) {
    throw new Error(`${name} failed`);
  }
  return takeOver(blobOut);
}

/** Copies what Windows allocated, and releases it. */
function takeOver({ cbData, pbData }: BlobOut): Buffer {
  if (!pbData) return Buffer.alloc(0);
  const copy = Buffer.alloc(cbData);
  if (cbData > 0) win32().RtlMoveMemory(copy, pbData, cbData);
  win32().LocalFree(pbData);
  return copy;
}
