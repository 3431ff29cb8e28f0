import { guid } from './com-objects';
import { declareIn, type Handle, loadKoffi } from './win32';

const DOWNLOADS = guid('374de290-123f-4565-9164-39c4925e467b');
/** Windows would wait for a network drive that is away. */
const KF_FLAG_DONT_VERIFY = 0x4000;

type Output = [string | null];

let opened: ReturnType<typeof openLibraries> | undefined;

export function downloadsFolder(): string | null {
  const output: Output = [null];
  (opened ??= openLibraries()).SHGetKnownFolderPath(DOWNLOADS, KF_FLAG_DONT_VERIFY, 0, output);
  return output[0];
}

function openLibraries() {
  const koffi = loadKoffi();
  const free = declareIn(koffi.load('ole32.dll'))<[unknown], void>('void CoTaskMemFree(void *)');
  koffi.disposable('TASK_TEXT', 'str16', free);
  return {
    SHGetKnownFolderPath: declareIn(koffi.load('Shell32.dll'))<[Buffer, number, Handle, Output], number>(
      'uint32_t SHGetKnownFolderPath(void *, uint32_t, HANDLE, _Out_ TASK_TEXT *)',
    ),
  };
}
