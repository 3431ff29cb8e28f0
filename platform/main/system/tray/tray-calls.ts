/*
 * Opens the Windows libraries on the first call of `trayCalls` and hands out their functions as
 * one flat object, which later calls share. `openLibraries` binds a declaring function to each
 * library and merges the groups made with it. Each declaration here states its signature twice, in
 * C for koffi and in TypeScript for the callers. Nothing compares the two, so they have to be
 * changed together.
 */
import { ownWindowCalls } from '../native/own-windows';
import { type Bool, type Declare, declareIn, type Handle, loadKoffi } from '../native/win32';

/**
 * Derived from the object itself, so a function added below is typed for callers without a second
 * list.
 */
type TrayCalls = ReturnType<typeof openLibraries>;

let opened: TrayCalls | undefined;

/** The raw functions that only the tray's process needs, under their Windows names. */
export function trayCalls(): TrayCalls {
  // If opening throws, `opened` stays undefined and the next call tries again.
  return (opened ??= openLibraries());
}

function openLibraries() {
  const koffi = loadKoffi();
  const user32 = declareIn(koffi.load('user32.dll'));
  const kernel32 = declareIn(koffi.load('Kernel32.dll'));
  const shell32 = declareIn(koffi.load('Shell32.dll'));
  return {
    ...ownWindowCalls(),
    ...taskbarCalls(user32),
    ...menuCalls(user32),
    WaitForSingleObject: kernel32<[Handle, number], number>('uint32_t WaitForSingleObject(HANDLE, uint32_t)'),
    SetProcessShutdownParameters: kernel32<[number, number], Bool>(
      'int SetProcessShutdownParameters(uint32_t, uint32_t)',
    ),
    GetSystemMetrics: user32<[number], number>('int GetSystemMetrics(int)'),
    LoadIconW: user32<[Handle, number], Handle>('HANDLE LoadIconW(HANDLE, uintptr_t)'),
    LoadImageW: user32<[Handle, string, number, number, number, number], Handle>(
      'HANDLE LoadImageW(HANDLE, str16, uint32_t, int, int, uint32_t)',
    ),
    Shell_NotifyIconW: shell32<[number, Buffer], Bool>('int Shell_NotifyIconW(uint32_t, void *)'),
  };
}

/**
 * The first argument of `MsgWaitForMultipleObjectsEx` has to match the length of the handle array,
 * since C sees only an address.
 */
function taskbarCalls(declare: Declare) {
  return {
    RegisterWindowMessageW: declare<[string], number>('uint32_t RegisterWindowMessageW(str16)'),
    ChangeWindowMessageFilterEx: declare<[Handle, number, number, null], Bool>(
      'int ChangeWindowMessageFilterEx(HANDLE, uint32_t, uint32_t, void *)',
    ),
    MsgWaitForMultipleObjectsEx: declare<[number, Handle[], number, number, number], number>(
      'uint32_t MsgWaitForMultipleObjectsEx(uint32_t, HANDLE *, uint32_t, uint32_t, uint32_t)',
    ),
    SetForegroundWindow: declare<[Handle], Bool>('int SetForegroundWindow(HANDLE)'),
  };
}

/**
 * `TrackPopupMenuEx` gives a number and no `Bool`, because with TPM_RETURNCMD it returns the id of
 * the chosen entry, or 0.
 */
function menuCalls(declare: Declare) {
  return {
    CreatePopupMenu: declare<[], Handle>('HANDLE CreatePopupMenu()'),
    AppendMenuW: declare<[Handle, number, number, string | null], Bool>(
      'int AppendMenuW(HANDLE, uint32_t, uintptr_t, str16)',
    ),
    TrackPopupMenuEx: declare<[Handle, number, number, number, Handle, null], number>(
      'int TrackPopupMenuEx(HANDLE, uint32_t, int, int, HANDLE, void *)',
    ),
    EndMenu: declare<[], Bool>('int EndMenu()'),
    DestroyMenu: declare<[Handle], Bool>('int DestroyMenu(HANDLE)'),
  };
}
