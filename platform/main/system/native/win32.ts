import { createRequire } from 'node:module';
import type * as Koffi from 'koffi';

export type Handle = number;
export type Bool = number;
type Call<Args extends unknown[], Result> = Koffi.KoffiFunc<(...args: Args) => Result>;

/** DATA_BLOB going in, and coming out with memory that Windows allocated. */
interface BlobIn {
  cbData: number;
  pbData: Uint8Array;
}
export interface BlobOut {
  cbData: number;
  pbData: number | bigint;
}
type CryptCall = Call<[BlobIn, null, null, null, null, number, BlobOut], Bool>;

interface CopyData {
  dwData: number;
  cbData: number;
  lpData: Buffer;
}
export type MessageAnswer = [number | bigint];

/** The raw functions, under their Windows names. */
export type Win32 = ReturnType<typeof openLibraries>;

const DPI_AWARENESS_PER_MONITOR_V2 = -4;

let opened: Win32 | undefined;

/** The call facility loads on first use: most of a start goes by without it. */
export function win32(): Win32 {
  return (opened ??= openLibraries());
}

let facility: typeof Koffi | undefined;

/** The call facility, which knows the type `HANDLE`. */
export function loadKoffi(): typeof Koffi {
  if (facility) return facility;
  facility = createRequire(import.meta.url)('koffi') as typeof Koffi;
  // Signed, since pseudo handles such as HWND_NOTOPMOST are negative.
  facility.alias('HANDLE', 'intptr_t');
  return facility;
}

function openLibraries() {
  const koffi = loadKoffi();
  koffi.struct('COPYDATASTRUCT', { dwData: 'uintptr_t', cbData: 'uint32_t', lpData: 'void *' });
  koffi.struct('DATA_BLOB_IN', { cbData: 'uint32_t', pbData: 'void *' });
  koffi.struct('DATA_BLOB_OUT', { cbData: 'uint32_t', pbData: 'uintptr_t' });
  koffi.proto('int __stdcall MONITORENUMPROC(HANDLE, HANDLE, void *, intptr_t)');
  const calls = {
    ...user32(declareIn(koffi.load('user32.dll'))),
    ...kernel32(declareIn(koffi.load('Kernel32.dll'))),
    ...shell32(declareIn(koffi.load('Shell32.dll'))),
    ...crypt32(declareIn(koffi.load('Crypt32.dll'))),
  };
  // Before any other call, or Windows scales every coordinate that it gives and gets on a display above 100 %.
  calls.SetProcessDpiAwarenessContext(DPI_AWARENESS_PER_MONITOR_V2);
  return calls;
}

export type Declare = ReturnType<typeof declareIn>;

export function declareIn(library: Koffi.LibraryHandle) {
  return <Args extends unknown[], Result>(prototype: string): Call<Args, Result> =>
    library.func(prototype.replace(' ', ' __stdcall '));
}

function user32(declare: Declare) {
  return {
    GetDesktopWindow: declare<[], Handle>('HANDLE GetDesktopWindow()'),
    GetTopWindow: declare<[Handle], Handle>('HANDLE GetTopWindow(HANDLE)'),
    GetWindow: declare<[Handle, number], Handle>('HANDLE GetWindow(HANDLE, uint32_t)'),
    GetForegroundWindow: declare<[], Handle>('HANDLE GetForegroundWindow()'),
    GetActiveWindow: declare<[], Handle>('HANDLE GetActiveWindow()'),
    AllowSetForegroundWindow: declare<[number], Bool>('int AllowSetForegroundWindow(uint32_t)'),
    SendInput: declare<[number, Buffer, number], number>('uint32_t SendInput(uint32_t, void *, int)'),
    GetPhysicalCursorPos: declare<[Buffer], Bool>('int GetPhysicalCursorPos(void *)'),
    GetLastInputInfo: declare<[Buffer], Bool>('int GetLastInputInfo(void *)'),
    FindWindowA: declare<[string, string], Handle>('HANDLE FindWindowA(str, str)'),
    IsWindowVisible: declare<[Handle], Bool>('int IsWindowVisible(HANDLE)'),
    GetWindowTextLengthW: declare<[Handle], number>('int GetWindowTextLengthW(HANDLE)'),
    GetWindowTextW: declare<[Handle, Buffer, number], number>('int GetWindowTextW(HANDLE, void *, int)'),
    GetWindowThreadProcessId: declare<[Handle, [number]], number>(
      'uint32_t GetWindowThreadProcessId(HANDLE, _Inout_ uint32_t *)',
    ),
    GetKeyboardLayout: declare<[number], Handle>('HANDLE GetKeyboardLayout(uint32_t)'),
    MapVirtualKeyExW: declare<[number, number, Handle], number>(
      'uint32_t MapVirtualKeyExW(uint32_t, uint32_t, HANDLE)',
    ),
    SetWindowPos: declare<[Handle, Handle, number, number, number, number, number], Bool>(
      'int SetWindowPos(HANDLE, HANDLE, int, int, int, int, uint32_t)',
    ),
    ShowWindowAsync: declare<[Handle, number], Bool>('int ShowWindowAsync(HANDLE, int)'),
    IsIconic: declare<[Handle], Bool>('int IsIconic(HANDLE)'),
    GetClientRect: declare<[Handle, Int32Array], Bool>('int GetClientRect(HANDLE, void *)'),
    ClientToScreen: declare<[Handle, Int32Array], Bool>('int ClientToScreen(HANDLE, void *)'),
    SetProcessDpiAwarenessContext: declare<[Handle], Bool>('int SetProcessDpiAwarenessContext(HANDLE)'),
    EnumDisplayMonitors: declare<[Handle, null, (monitor: Handle) => Bool, number], Bool>(
      'int EnumDisplayMonitors(HANDLE, void *, MONITORENUMPROC *, intptr_t)',
    ),
    MonitorFromWindow: declare<[Handle, number], Handle>('HANDLE MonitorFromWindow(HANDLE, uint32_t)'),
    GetMonitorInfoW: declare<[Handle, Buffer], Bool>('int GetMonitorInfoW(HANDLE, void *)'),
    EnumDisplayDevicesW: declare<[string, number, Buffer, number], Bool>(
      'int EnumDisplayDevicesW(str16, uint32_t, void *, uint32_t)',
    ),
    PostMessageW: declare<[Handle, number, number, number], Bool>(
      'int PostMessageW(HANDLE, uint32_t, uintptr_t, intptr_t)',
    ),
    SendMessageTimeoutA: declare<[Handle, number, number, number, number, number, MessageAnswer], Bool>(
      'intptr_t SendMessageTimeoutA(HANDLE, uint32_t, uintptr_t, intptr_t, uint32_t, uint32_t, _Out_ uintptr_t *)',
    ),
    SendCopyDataTimeoutA: declare<[Handle, number, number, CopyData, number, number, MessageAnswer], Bool>(
      'intptr_t SendMessageTimeoutA(HANDLE, uint32_t, uintptr_t, COPYDATASTRUCT *, uint32_t, uint32_t, _Out_ uintptr_t *)',
    ),
    MessageBoxW: declare<[Handle, string, string, number], number>(
      'int MessageBoxW(HANDLE, str16, str16, uint32_t)',
    ),
  };
}

function kernel32(declare: Declare) {
  return {
    OpenEventA: declare<[number, Bool, string], Handle>('HANDLE OpenEventA(uint32_t, int, str)'),
    GetTickCount: declare<[], number>('uint32_t GetTickCount()'),
    OpenProcess: declare<[number, Bool, number], Handle>('HANDLE OpenProcess(uint32_t, int, uint32_t)'),
    K32GetProcessMemoryInfo: declare<[Handle, Buffer, number], Bool>(
      'int K32GetProcessMemoryInfo(HANDLE, void *, uint32_t)',
    ),
    CloseHandle: declare<[Handle], Bool>('int CloseHandle(HANDLE)'),
    RtlMoveMemory: declare<[Buffer, number | bigint, number], void>(
      'void RtlMoveMemory(void *, uintptr_t, size_t)',
    ),
    LocalFree: declare<[number | bigint], Handle>('HANDLE LocalFree(uintptr_t)'),
    MultiByteToWideChar: declare<[number, number, Uint8Array, number, Buffer, number], number>(
      'int MultiByteToWideChar(uint32_t, uint32_t, void *, int, void *, int)',
    ),
  };
}

function shell32(declare: Declare) {
  return {
    IsUserAnAdmin: declare<[], Bool>('int IsUserAnAdmin()'),
    ShellExecuteW: declare<[Handle, string, string, string, string, number], Handle>(
      'HANDLE ShellExecuteW(HANDLE, str16, str16, str16, str16, int)',
    ),
  };
}

function crypt32(declare: Declare): Record<'CryptProtectData' | 'CryptUnprotectData', CryptCall> {
  const parameters = 'DATA_BLOB_IN *, void *, void *, void *, void *, uint32_t, _Inout_ DATA_BLOB_OUT *';
  return {
    CryptProtectData: declare(`int CryptProtectData(${parameters})`),
    CryptUnprotectData: declare(`int CryptUnprotectData(${parameters})`),
  };
}
