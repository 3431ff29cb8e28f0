// Another program's windows and named event. It prints each message that it gets as a line of JSON.
import { createRequire } from 'node:module';
import type * as Koffi from 'koffi';

const koffi = createRequire(import.meta.url)('koffi') as typeof Koffi;
const user32 = koffi.load('user32.dll');
const kernel32 = koffi.load('kernel32.dll');

/**
 * The styles are added in open() because JavaScript's bitwise or gives a signed result: 0x80000000
 * | 0x10000000 is negative, while the sum 0x90000000 stays positive and fits the uint32_t
 * parameter.
 */
const WS_POPUP = 0x80000000;
const WS_VISIBLE = 0x10000000;
const GWLP_WNDPROC = -4;
const WM_COPYDATA = 0x4a;
const REPORTED = { WM_DESTROY: 0x02, WM_CANCELMODE: 0x1f, WM_SYSCOMMAND: 0x112, WM_APP: 0x8000 };

const copyData = koffi.struct({ dwData: 'uintptr_t', cbData: 'uint32_t', lpData: 'void *' });
const windowProcedure = koffi.proto('intptr_t WndProc(intptr_t, uint32_t, uintptr_t, void *)');
const CreateWindowExW = user32.func(
  'intptr_t CreateWindowExW(uint32_t, str16, str16, uint32_t, int, int, int, int, void *, void *, void *, void *)',
);
const SetWindowLongPtrW = user32.func('intptr_t SetWindowLongPtrW(intptr_t, int, WndProc *)');
const DefWindowProcW = user32.func('intptr_t DefWindowProcW(intptr_t, uint32_t, uintptr_t, void *)');
const PeekMessageW = user32.func('int PeekMessageW(void *, intptr_t, uint32_t, uint32_t, uint32_t)');
const DispatchMessageW = user32.func('intptr_t DispatchMessageW(void *)');
const CreateEventA = kernel32.func('intptr_t CreateEventA(void *, int, int, str)');

let isHung = false;

const report = (facts: object) => console.log(JSON.stringify(facts));

function onMessage(window: number, message: number, wParam: number, lParam: unknown): number {
  if (message === WM_COPYDATA) {
    const { dwData, cbData, lpData } = koffi.decode(lParam, copyData);
    // cbData counts bytes and string16 takes UTF-16 units, so the 8 bytes of an unterminated
    // 'hang' give 4.
    const text = koffi.decode.string16(lpData, cbData / 2);
    report({ dwData, cbData, text });
    // Once set, this stays set: the message itself is still answered with 7, but the loop below
    // takes no more.
    isHung ||= text === 'hang';
    return 7;
  }
  // Reported messages skip the default handling, so a WM_SYSCOMMAND is printed and not carried
  // out. WM_CLOSE does go to the default, which destroys the window and so leads to a reported
  // WM_DESTROY.
  if (!Object.values(REPORTED).includes(message)) return DefWindowProcW(window, message, wParam, lParam);
  report({ message, wParam });
  return wParam;
}

function open(title: string, style: number): number {
  const window = CreateWindowExW(
    0,
    'STATIC',
    title,
    WS_POPUP + style,
    10,
    10,
    200,
    100,
    null,
    null,
    null,
    null,
  );
  // Only from here on are messages reported; those sent during creation went to the STATIC class.
  SetWindowLongPtrW(window, GWLP_WNDPROC, procedure);
  return window;
}

const [name = ''] = process.argv.slice(2);
/**
 * Registered, because Windows calls it long after the call that received it. It must exist before
 * the first open().
 */
const procedure = koffi.register(onMessage, koffi.pointer(windowProcedure));
CreateEventA(null, 1, 0, name);
// The later window lies above the earlier one.
report({ visible: open(name, WS_VISIBLE), hidden: open(`${name} größer 大`, 0) });

const message = Buffer.alloc(64);
// Peeking does not block Node's own event loop. The window argument 0 takes the messages of both
// windows, and the last argument 1 removes each from the queue.
setInterval(() => {
  while (!isHung && PeekMessageW(message, 0, 0, 0, 1)) DispatchMessageW(message);
}, 5);
