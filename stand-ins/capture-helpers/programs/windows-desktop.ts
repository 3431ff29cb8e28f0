/*
 * Calls the Windows API through koffi to open a window that other processes can find and message,
 * and to plant a named event in another process. The window's messages are fetched on a timer,
 * which also keeps the helper running.
 */
import { createRequire } from 'node:module';
import type * as Koffi from 'koffi';
import type { HelperDesktop, HelperWindow } from './helper-desktop.types';

const WM_DESTROY = 0x02;
const WM_COPYDATA = 0x4a;
const COPY_DATA_KIND = 24;
const GWLP_WNDPROC = -4;
const PM_REMOVE = 1;
const PROCESS_DUP_HANDLE = 0x40;
const DUPLICATE_SAME_ACCESS = 2;
const CURRENT_PROCESS = -1;

/** Real windows and named events. */
export function windowsDesktop(): HelperDesktop {
  // Loaded only on this call, so importing the module does not need koffi; the import above is for
  // types alone.
  const koffi = createRequire(import.meta.url)('koffi') as typeof Koffi;
  return {
    openWindow: (window) => openWindow(koffi, window),
    plantEvent: (name, pid) => plantEvent(koffi, name, pid),
  };
}

function openWindow(koffi: typeof Koffi, window: HelperWindow): void {
  const user32 = koffi.load('user32.dll');
  const copyData = koffi.struct({ dwData: 'uintptr_t', cbData: 'uint32_t', lpData: 'void *' });
  const procedureType = koffi.proto('intptr_t Procedure(intptr_t, uint32_t, uintptr_t, void *)');
  const create = user32.func(
    'intptr_t CreateWindowExW(uint32_t, str16, str16, uint32_t, int, int, int, int, void *, void *, void *, void *)',
  );
  const setProcedure = user32.func('intptr_t SetWindowLongPtrW(intptr_t, int, Procedure *)');
  const byDefault = user32.func('intptr_t DefWindowProcW(intptr_t, uint32_t, uintptr_t, void *)');
  const peek = user32.func('int PeekMessageW(void *, intptr_t, uint32_t, uint32_t, uint32_t)');

  const procedure = (handle: number, message: number, wParam: number, lParam: unknown): number => {
    if (message === WM_DESTROY) return window.onMessage(message);
    if (message !== WM_COPYDATA) return byDefault(handle, message, wParam, lParam);
    // `cbData` counts bytes and UTF-16 takes two per unit, so 10 bytes are read as 5 units.
    const { dwData, cbData, lpData } = koffi.decode(lParam, copyData);
    return dwData === COPY_DATA_KIND ? window.onMessage(koffi.decode.string16(lpData, cbData / 2)) : 0;
  };
  // The window has no size and no visible style; it exists to be found by class and title.
  const handle = create(0, window.className, window.title, 0, 0, 0, 0, 0, null, null, null, null);
  // `register` keeps the callback valid after this call returns, which is needed because Windows
  // calls it later.
  setProcedure(handle, GWLP_WNDPROC, koffi.register(procedure, koffi.pointer(procedureType)));
  // Looking at the queue delivers the messages that were sent; nothing is posted to this window.
  const posted = Buffer.alloc(64);
  // While the window hangs the queue is not looked at, so a sender from another process gets no
  // answer until the hang ends.
  setInterval(() => window.isHung() || peek(posted, 0, 0, 0, PM_REMOVE), 10);
}

/** The game gets a handle of the event, and so holds it for as long as it runs, as the real client would. */
function plantEvent(koffi: typeof Koffi, name: string, pid: number): boolean {
  const kernel32 = koffi.load('kernel32.dll');
  const openProcess = kernel32.func('intptr_t OpenProcess(uint32_t, int, uint32_t)');
  const createEvent = kernel32.func('intptr_t CreateEventA(void *, int, int, str)');
  const duplicate = kernel32.func(
    'int DuplicateHandle(intptr_t, intptr_t, intptr_t, _Out_ intptr_t *, uint32_t, int, uint32_t)',
  );
  // Gives 0 when no such process can be opened, and then no event is created.
  const game = openProcess(PROCESS_DUP_HANDLE, 0, pid);
  if (!game) return false;
  // The event is created signalled and stays so until reset. This process's own handle closes when
  // it exits, and the duplicate in the game keeps the event alive.
  return (
    duplicate(CURRENT_PROCESS, createEvent(null, 1, 1, name), game, [0], 0, 0, DUPLICATE_SAME_ACCESS) !== 0
  );
}
