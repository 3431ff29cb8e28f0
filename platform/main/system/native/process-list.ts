import { type Bool, declareIn, type Handle, loadKoffi, win32 } from './win32';

const SYSTEM_PROCESS_INFORMATION = 5;
const PROCESS_COMMAND_LINE_INFORMATION = 60;
const STATUS_INFO_LENGTH_MISMATCH = 0xc0000004;
/** The least right there is. It opens neither the memory of a process nor its threads. */
const PROCESS_QUERY_LIMITED_INFORMATION = 0x1000;
const [TOKEN_QUERY, TOKEN_ELEVATION] = [0x8, 20];
const MAX_TEXT_LENGTH = 32_768;
/** Where the members lie in an entry of the list. */
const ENTRY = { next: 0, createTime: 32, imageName: 56, pid: 80, parentPid: 88, sessionId: 100 };

export interface ListedProcess {
  pid: number;
  /** It may have ended, and its id may be another's by now. */
  parentPid: number;
  /** Tells it from an earlier process with the same id. */
  createTime: bigint;
  executable: string;
}

export interface ProcessFacts {
  fullPath: string;
  commandLine: string;
  isElevated: boolean;
}

let list = Buffer.alloc(512 * 1024);

/** The processes of this user's session, from one call and without opening any of them. */
export function listProcesses(): ListedProcess[] {
  fillList();
  const listAddress = loadKoffi().address(list);
  const all: (ListedProcess & { sessionId: number })[] = [];
  for (let at = 0, step = -1; step !== 0; at += step) {
    all.push({
      pid: list.readUInt32LE(at + ENTRY.pid),
      parentPid: list.readUInt32LE(at + ENTRY.parentPid),
      createTime: list.readBigUInt64LE(at + ENTRY.createTime),
      executable: textIn(list, listAddress, at + ENTRY.imageName),
      sessionId: list.readUInt32LE(at + ENTRY.sessionId),
    });
    step = list.readUInt32LE(at + ENTRY.next);
  }
  const own = all.find(({ pid }) => pid === process.pid);
  return all.filter(({ sessionId }) => sessionId === own?.sessionId);
}

/** What Windows tells of a process when asked; whatever it refuses stays empty. No handle is kept. */
export function describeProcess(pid: number): ProcessFacts {
  const handle = win32().OpenProcess(PROCESS_QUERY_LIMITED_INFORMATION, 0, pid);
  if (handle === 0) return { fullPath: '', commandLine: '', isElevated: false };
  try {
    return { fullPath: pathOf(handle), commandLine: commandLineOf(handle), isElevated: isElevated(handle) };
  } finally {
    win32().CloseHandle(handle);
  }
}

function fillList(): void {
  const needed: [number] = [0];
  const status = calls().NtQuerySystemInformation(SYSTEM_PROCESS_INFORMATION, list, list.length, needed);
  if (status === 0) return;
  if (status !== STATUS_INFO_LENGTH_MISMATCH) throw new Error(`no process list: 0x${status.toString(16)}`);
  list = Buffer.alloc(Math.max(needed[0], list.length) * 2);
  fillList();
}

/** A UNICODE_STRING whose letters lie in the same buffer. */
function textIn(buffer: Buffer, bufferAddress: bigint, at: number): string {
  const length = buffer.readUInt16LE(at);
  if (length === 0) return '';
  const start = Number(buffer.readBigUInt64LE(at + 8) - bufferAddress);
  return buffer.toString('utf16le', start, start + length);
}

function pathOf(handle: Handle): string {
  const text = Buffer.alloc(MAX_TEXT_LENGTH * 2);
  const length: [number] = [MAX_TEXT_LENGTH];
  if (!calls().QueryFullProcessImageNameW(handle, 0, text, length)) return '';
  return text.toString('utf16le', 0, length[0] * 2);
}

function commandLineOf(handle: Handle): string {
  const answer = Buffer.alloc(16 + MAX_TEXT_LENGTH * 2);
  const ask = calls().NtQueryInformationProcess;
  if (ask(handle, PROCESS_COMMAND_LINE_INFORMATION, answer, answer.length, [0]) !== 0) return '';
  return textIn(answer, loadKoffi().address(answer), 0);
}

function isElevated(handle: Handle): boolean {
  const token: [Handle] = [0];
  if (!calls().OpenProcessToken(handle, TOKEN_QUERY, token)) return false;
  const elevation = Buffer.alloc(4);
  calls().GetTokenInformation(token[0], TOKEN_ELEVATION, elevation, elevation.length, [0]);
  win32().CloseHandle(token[0]);
  return elevation.readUInt32LE() !== 0;
}

let opened: ReturnType<typeof openLibraries> | undefined;
const calls = () => (opened ??= openLibraries());

function openLibraries() {
  const koffi = loadKoffi();
  const ntdll = declareIn(koffi.load('ntdll.dll'));
  const kernel32 = declareIn(koffi.load('Kernel32.dll'));
  const advapi32 = declareIn(koffi.load('Advapi32.dll'));
  return {
    NtQuerySystemInformation: ntdll<[number, Buffer, number, [number]], number>(
      'uint32_t NtQuerySystemInformation(int, void *, uint32_t, _Out_ uint32_t *)',
    ),
    NtQueryInformationProcess: ntdll<[Handle, number, Buffer, number, [number]], number>(
      'uint32_t NtQueryInformationProcess(HANDLE, int, void *, uint32_t, _Out_ uint32_t *)',
    ),
    QueryFullProcessImageNameW: kernel32<[Handle, number, Buffer, [number]], Bool>(
      'int QueryFullProcessImageNameW(HANDLE, uint32_t, void *, _Inout_ uint32_t *)',
    ),
    OpenProcessToken: advapi32<[Handle, number, [Handle]], Bool>(
      'int OpenProcessToken(HANDLE, uint32_t, _Out_ HANDLE *)',
    ),
    GetTokenInformation: advapi32<[Handle, number, Buffer, number, [number]], Bool>(
      'int GetTokenInformation(HANDLE, int, void *, uint32_t, _Out_ uint32_t *)',
    ),
  };
}
