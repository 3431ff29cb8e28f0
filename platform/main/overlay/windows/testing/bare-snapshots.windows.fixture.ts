// What the watch for games is measured against: Windows' usual walk through its processes, as often, and no more.
import { declareIn, loadKoffi, win32 } from '../../../system/native/win32';
import { PROCESS_POLL_MS } from '../games/game-watch';

const TH32CS_SNAPPROCESS = 2;
const PROCESSENTRY32W_SIZE = 568;

const kernel32 = declareIn(loadKoffi().load('Kernel32.dll'));
const CreateToolhelp32Snapshot = kernel32<[number, number], number>(
  'HANDLE CreateToolhelp32Snapshot(uint32_t, uint32_t)',
);
const Process32FirstW = kernel32('int Process32FirstW(HANDLE, void *)');
const Process32NextW = kernel32('int Process32NextW(HANDLE, void *)');

const entry = Buffer.alloc(PROCESSENTRY32W_SIZE);
entry.writeUInt32LE(PROCESSENTRY32W_SIZE);
setInterval(() => {
  const snapshot = CreateToolhelp32Snapshot(TH32CS_SNAPPROCESS, 0);
  for (let more = Process32FirstW(snapshot, entry); more;) more = Process32NextW(snapshot, entry);
  win32().CloseHandle(snapshot);
}, PROCESS_POLL_MS);
