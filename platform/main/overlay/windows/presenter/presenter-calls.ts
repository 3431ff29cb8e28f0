/*
 * Opens user32 and gdi32 through koffi on the first request, and hands every caller the same
 * object of typed functions. Each function is declared twice, as a C prototype for koffi and as
 * TypeScript types for the callers. Nothing compares the two, so they must be changed together.
 */
import { ownWindowCalls } from '../../../system/native/own-windows';
import { type Bool, type Declare, declareIn, type Handle, loadKoffi } from '../../../system/native/win32';

/** UPDATELAYEREDWINDOWINFO, with points, sizes and rectangles as their numbers. */
interface LayeredUpdate {
  cbSize: number;
  hdcDst: Handle;
  pptDst: null;
  psize: Int32Array;
  hdcSrc: Handle;
  pptSrc: Int32Array;
  crKey: number;
  pblend: Uint8Array;
  dwFlags: number;
  prcDirty: Int32Array;
}

let opened: ReturnType<typeof openLibraries> | undefined;

/**
 * The raw functions that only the presenter's process needs, under their Windows names. None of them sets a hook,
 * sends input or touches another program's window, and it must stay so.
 */
export function presenterCalls(): ReturnType<typeof openLibraries> {
  // Sharing one object also lets a test replace a function for code that already holds it. A
  // second opening would fail, since koffi refuses a struct name it already has.
  return (opened ??= openLibraries());
}

function openLibraries() {
  const koffi = loadKoffi();
  const user32 = declareIn(koffi.load('user32.dll'));
  // Must come before the prototype that names it. With 8-byte handles and pointers, padding
  // included, the fields take 80 bytes, the size that the canvas writes into cbSize.
  koffi.struct('UPDATELAYEREDWINDOWINFO', {
    cbSize: 'uint32_t',
    hdcDst: 'HANDLE',
    pptDst: 'void *',
    psize: 'void *',
    hdcSrc: 'HANDLE',
    pptSrc: 'void *',
    crKey: 'uint32_t',
    pblend: 'void *',
    dwFlags: 'uint32_t',
    prcDirty: 'void *',
  });
  return {
    ...ownWindowCalls(),
    ...inputCalls(user32),
    ...bitmapCalls(declareIn(koffi.load('gdi32.dll'))),
    SetWindowLongW: user32<[Handle, number, number], number>('int SetWindowLongW(HANDLE, int, uint32_t)'),
    UpdateLayeredWindowIndirect: user32<[Handle, LayeredUpdate], Bool>(
      'int UpdateLayeredWindowIndirect(HANDLE, UPDATELAYEREDWINDOWINFO *)',
    ),
  };
}

/**
 * Signed results matter here: a key that is down sets the top bit of the int16_t, and a failed
 * GetRawInputData gives -1, so callers can test for negative numbers.
 */
function inputCalls(declare: Declare) {
  return {
    GetCursorPos: declare<[Int32Array], Bool>('int GetCursorPos(void *)'),
    SetCapture: declare<[Handle], Handle>('HANDLE SetCapture(HANDLE)'),
    ReleaseCapture: declare<[], Bool>('int ReleaseCapture()'),
    GetAsyncKeyState: declare<[number], number>('int16_t GetAsyncKeyState(int)'),
    RegisterRawInputDevices: declare<[Buffer, number, number], Bool>(
      'int RegisterRawInputDevices(void *, uint32_t, uint32_t)',
    ),
    GetRawInputData: declare<[Handle, number, Buffer, [number], number], number>(
      'int GetRawInputData(HANDLE, uint32_t, void *, _Inout_ uint32_t *, uint32_t)',
    ),
    RegisterHotKey: declare<[Handle, number, number, number], Bool>(
      'int RegisterHotKey(HANDLE, int, uint32_t, uint32_t)',
    ),
    UnregisterHotKey: declare<[Handle, number], Bool>('int UnregisterHotKey(HANDLE, int)'),
  };
}

/**
 * CreateDIBSection puts the address of the pixels into the one-element array, and the canvas draws
 * straight into that memory.
 */
function bitmapCalls(declare: Declare) {
  return {
    CreateCompatibleDC: declare<[Handle], Handle>('HANDLE CreateCompatibleDC(HANDLE)'),
    CreateDIBSection: declare<[Handle, Buffer, number, [unknown], Handle, number], Handle>(
      'HANDLE CreateDIBSection(HANDLE, void *, uint32_t, _Out_ void **, HANDLE, uint32_t)',
    ),
    SelectObject: declare<[Handle, Handle], Handle>('HANDLE SelectObject(HANDLE, HANDLE)'),
    DeleteObject: declare<[Handle], Bool>('int DeleteObject(HANDLE)'),
    DeleteDC: declare<[Handle], Bool>('int DeleteDC(HANDLE)'),
  };
}
