// For the helper processes that own windows: the tray's and the overlays' presenter.
import type { Point } from '@corvantile/framework/geometry';
import { type Bool, declareIn, type Handle, loadKoffi, win32 } from './win32';

export const WS_EX_TOPMOST = 0x8;
export const WS_EX_TOOLWINDOW = 0x80;
export const MSG_SIZE = 48;

const WS_POPUP = 0x80000000;
const GWLP_WNDPROC = -4;

export type WindowProcedure = (window: Handle, message: number, wParam: number, lParam: number) => number;

let opened: ReturnType<typeof openLibraries> | undefined;

/** The raw functions, under their Windows names. */
export function ownWindowCalls(): ReturnType<typeof openLibraries> {
  return (opened ??= openLibraries());
}

/** Hidden, without frame and size. `procedure` comes from `toCallback`, and hears nothing of the creation. */
export function createOwnWindow(extendedStyle: number, procedure: unknown): Handle {
  const { CreateWindowExW, SetWindowLongPtrW } = ownWindowCalls();
  const window = CreateWindowExW(extendedStyle, 'STATIC', '', WS_POPUP, 0, 0, 0, 0, 0, 0, 0, 0);
  if (window === 0) throw new Error('CreateWindowExW failed');
  SetWindowLongPtrW(window, GWLP_WNDPROC, procedure);
  return window;
}

/** Signed, since a screen can lie left of the first or above it. */
export function lowWord(parameter: number | bigint): number {
  return Number(BigInt.asIntN(16, BigInt(parameter)));
}

export function highWord(parameter: number | bigint): number {
  return lowWord(BigInt(parameter) >> 16n);
}

export function pointOf(parameter: number | bigint): Point {
  return { x: lowWord(parameter), y: highWord(parameter) };
}

function openLibraries() {
  // It makes the process aware of display scales, which a window learns only when it is created.
  win32();
  const koffi = loadKoffi();
  const declare = declareIn(koffi.load('user32.dll'));
  const procedure = koffi.proto('intptr_t __stdcall WindowProcedure(HANDLE, uint32_t, uintptr_t, intptr_t)');
  return {
    toCallback: (onMessage: WindowProcedure): unknown => koffi.register(onMessage, koffi.pointer(procedure)),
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
    GetMessageW: declare<[Buffer, Handle, number, number], number>(
      'int GetMessageW(void *, HANDLE, uint32_t, uint32_t)',
    ),
    PeekMessageW: declare<[Buffer, Handle, number, number, number], Bool>(
      'int PeekMessageW(void *, HANDLE, uint32_t, uint32_t, uint32_t)',
    ),
    DispatchMessageW: declare<[Buffer], number>('intptr_t DispatchMessageW(void *)'),
    SetTimer: declare<[Handle, number, number, null], number>(
      'uintptr_t SetTimer(HANDLE, uintptr_t, uint32_t, void *)',
    ),
    KillTimer: declare<[Handle, number], Bool>('int KillTimer(HANDLE, uintptr_t)'),
  };
}
