import { declareIn, loadKoffi } from '../native/win32';

type Handle = number;
type Bool = number;

export type WindowProcedure = (window: Handle, message: number, wParam: number, lParam: number) => number;

type TrayCalls = ReturnType<typeof openLibraries>;

let opened: TrayCalls | undefined;

/** The raw functions that only the tray's process needs, under their Windows names. */
export function trayCalls(): TrayCalls {
  return (opened ??= openLibraries());
}

function openLibraries() {
  const koffi = loadKoffi();
  const user32 = declareIn(koffi.load('user32.dll'));
  const kernel32 = declareIn(koffi.load('Kernel32.dll'));
  const shell32 = declareIn(koffi.load('Shell32.dll'));
  const procedure = koffi.proto('intptr_t __stdcall WindowProcedure(HANDLE, uint32_t, uintptr_t, intptr_t)');
  return {
    toCallback: (onMessage: WindowProcedure) => koffi.register(onMessage, koffi.pointer(procedure)),
    ...windowCalls(user32),
    ...menuCalls(user32),
    WaitForSingleObject: kernel32<[Handle, number], number>('uint32_t WaitForSingleObject(HANDLE, uint32_t)'),
    GetSystemMetrics: user32<[number], number>('int GetSystemMetrics(int)'),
    LoadIconW: user32<[Handle, number], Handle>('HANDLE LoadIconW(HANDLE, uintptr_t)'),
    LoadImageW: user32<[Handle, string, number, number, number, number], Handle>(
      'HANDLE LoadImageW(HANDLE, str16, uint32_t, int, int, uint32_t)',
    ),
    Shell_NotifyIconW: shell32<[number, Buffer], Bool>('int Shell_NotifyIconW(uint32_t, void *)'),
  };
}

function windowCalls(declare: ReturnType<typeof declareIn>) {
  return {
    SetProcessDpiAwarenessContext: declare<[Handle], Bool>('int SetProcessDpiAwarenessContext(HANDLE)'),
    CreateWindowExW: declare<[number, string, string, ...number[]], Handle>(
      'HANDLE CreateWindowExW(uint32_t, str16, str16, uint32_t, int, int, int, int, HANDLE, HANDLE, HANDLE, HANDLE)',
    ),
    DestroyWindow: declare<[Handle], Bool>('int DestroyWindow(HANDLE)'),
    SetWindowLongPtrW: declare<[Handle, number, unknown], number>(
      'intptr_t SetWindowLongPtrW(HANDLE, int, WindowProcedure *)',
    ),
    DefWindowProcW: declare<Parameters<WindowProcedure>, number>(
      'intptr_t DefWindowProcW(HANDLE, uint32_t, uintptr_t, intptr_t)',
    ),
    RegisterWindowMessageW: declare<[string], number>('uint32_t RegisterWindowMessageW(str16)'),
    ChangeWindowMessageFilterEx: declare<[Handle, number, number, null], Bool>(
      'int ChangeWindowMessageFilterEx(HANDLE, uint32_t, uint32_t, void *)',
    ),
    MsgWaitForMultipleObjectsEx: declare<[number, Handle[], number, number, number], number>(
      'uint32_t MsgWaitForMultipleObjectsEx(uint32_t, HANDLE *, uint32_t, uint32_t, uint32_t)',
    ),
    PeekMessageW: declare<[Buffer, Handle, number, number, number], Bool>(
      'int PeekMessageW(void *, HANDLE, uint32_t, uint32_t, uint32_t)',
    ),
    DispatchMessageW: declare<[Buffer], number>('intptr_t DispatchMessageW(void *)'),
    SetTimer: declare<[Handle, number, number, null], number>(
      'uintptr_t SetTimer(HANDLE, uintptr_t, uint32_t, void *)',
    ),
    KillTimer: declare<[Handle, number], Bool>('int KillTimer(HANDLE, uintptr_t)'),
    SetForegroundWindow: declare<[Handle], Bool>('int SetForegroundWindow(HANDLE)'),
    AllowSetForegroundWindow: declare<[number], Bool>('int AllowSetForegroundWindow(uint32_t)'),
  };
}

function menuCalls(declare: ReturnType<typeof declareIn>) {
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
