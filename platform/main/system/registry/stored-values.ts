import { declareIn, type Handle, loadKoffi } from '../native/win32';
import type { RegistryHive } from './registry.types';

/** Sign-extended, as Windows defines them. */
const HIVES: Record<RegistryHive, Handle> = { HKCU: 0x80000001 | 0 };
const [RRF_RT_REG_SZ, RRF_RT_REG_BINARY, RRF_RT_REG_DWORD] = [0x2, 0x8, 0x10];
const [ERROR_FILE_NOT_FOUND, ERROR_UNSUPPORTED_TYPE] = [2, 1630];
const LARGEST_VALUE = 64 * 1024;

/** Null when the value is missing or empty, or no text. */
export function readText(hive: RegistryHive, key: string, name: string): string | null {
  const text = read(hive, key, name, RRF_RT_REG_SZ)?.toString('utf16le');
  return text?.replace(/\0+$/, '') || null;
}

/** Null when the value is missing, or neither plain bytes nor a number. */
export function readBytes(hive: RegistryHive, key: string, name: string): Buffer | null {
  // Asked for both at once, Windows refuses bytes that are not as long as a number.
  return read(hive, key, name, RRF_RT_REG_BINARY) ?? read(hive, key, name, RRF_RT_REG_DWORD);
}

function read(hive: RegistryHive, key: string, name: string, type: number): Buffer | null {
  const data = Buffer.alloc(LARGEST_VALUE);
  const size: [number] = [data.length];
  const code = registryCalls().RegGetValueW(
    HIVES[hive],
    key.replace(/^\\/, ''),
    name,
    type,
    null,
    data,
    size,
  );
  if (code === 0) return data.subarray(0, size[0]);
  if (code === ERROR_FILE_NOT_FOUND || code === ERROR_UNSUPPORTED_TYPE) return null;
  throw new Error(`${hive}${key} is not readable: error ${code}`);
}

let opened: ReturnType<typeof openLibrary> | undefined;
const registryCalls = () => (opened ??= openLibrary());

function openLibrary() {
  const advapi32 = declareIn(loadKoffi().load('Advapi32.dll'));
  return {
    RegGetValueW: advapi32<[Handle, string, string, number, null, Buffer, [number]], number>(
      'int RegGetValueW(HANDLE, str16, str16, uint32_t, void *, void *, _Inout_ uint32_t *)',
    ),
  };
}
