// Takes the place of Wine's taskbar, and prints each request that it gets as a line of JSON.
import { writeSync } from 'node:fs';
import { type WindowProcedure, WS_EX_TOPMOST } from '../native/own-windows';
import { loadKoffi, win32 } from '../native/win32';
import { trayCalls } from './tray-calls';

export interface TaskbarRequest {
  command: string;
  window: number;
  message: number;
  tooltip: string;
  /** The icon's bitmaps, in hexadecimal. */
  pixels: string;
}

const WM_COPYDATA = 0x4a;
/**
 * The position is the number of the command in `Shell_NotifyIconW`, so 4 gives "version".
 */
const COMMANDS = ['add', 'modify', 'delete', 'focus', 'version'];
/** How Wine hands a request to its taskbar. */
const REQUEST = { window: 0, message: 12, tooltip: 16, tooltipEnd: 272, pixels: 956 };

const calls = trayCalls();
/**
 * How many requests to turn down before the first is accepted. Refused ones are not printed.
 */
let refusals = Number(process.argv[2]);

/**
 * Written synchronously, because the message loop at the end never gives control back to Node's
 * event loop.
 */
const report = (facts: object) => writeSync(1, `${JSON.stringify(facts)}\n`);

/**
 * Copies the bytes out, as the sender's data is only valid while its message is being handled.
 */
function read(address: number | bigint, length: number): Buffer {
  const bytes = Buffer.alloc(length);
  win32().RtlMoveMemory(bytes, address, length);
  return bytes;
}

const onMessage: WindowProcedure = (window, message, wParam, lParam) => {
  if (message !== WM_COPYDATA) return calls.DefWindowProcW(window, message, wParam, lParam);
  if (refusals-- > 0) return 0;
  // A COPYDATASTRUCT of a 64-bit process: the command at 0, the length of the data at 8 and its
  // address at 16.
  const envelope = read(lParam, 24);
  const data = read(envelope.readBigUInt64LE(16), envelope.readUInt32LE(8));
  report({
    command: COMMANDS[envelope.readUInt32LE(0)],
    window: data.readInt32LE(REQUEST.window),
    message: data.readUInt32LE(REQUEST.message),
    tooltip: data.toString('utf16le', REQUEST.tooltip, REQUEST.tooltipEnd).split('\0')[0],
    pixels: data.toString('hex', REQUEST.pixels),
  });
  return 1;
};

const user32 = loadKoffi().load('user32.dll');
const RegisterClassW = user32.func('uint16_t RegisterClassW(void *)');
const GetMessageW = user32.func('int GetMessageW(void *, HANDLE, uint32_t, uint32_t)');
const className = Buffer.from('Shell_TrayWnd\0', 'utf16le');
/**
 * A WNDCLASSW of a 64-bit process, with the window procedure at 8 and the class name at 64; the
 * rest may stay zero.
 */
const windowClass = Buffer.alloc(72);
windowClass.writeBigUInt64LE(loadKoffi().address(calls.toCallback(onMessage)), 8);
windowClass.writeBigUInt64LE(loadKoffi().address(className), 64);
RegisterClassW(windowClass);
// Programs find the taskbar by this class name. The line has no `command` and tells the test that
// the window exists.
report({ window: calls.CreateWindowExW(WS_EX_TOPMOST, 'Shell_TrayWnd', '', 0, 0, 0, 0, 0, 0, 0, 0, 0) });

const message = Buffer.alloc(48);
while (GetMessageW(message, 0, 0, 0) > 0) calls.DispatchMessageW(message);
