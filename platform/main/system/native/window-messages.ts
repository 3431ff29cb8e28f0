import { promisify } from 'node:util';
import type { WindowHandle } from './native-calls.types';
import { MESSAGE_TIMEOUT_MS } from './native-constants';
import { type MessageAnswer, win32 } from './win32';

const WM_CANCELMODE = 0x001f;
const WM_COPYDATA = 0x004a;
const WM_SYSCOMMAND = 0x0112;
const SC_MOVE = 0xf010;
const HTCAPTION = 0x0002;
/** Waits also for a window that looks hung, since a busy one does. */
const SMTO_NORMAL = 0;

/** The capture server takes only data that carries this number. */
const COPY_DATA_KIND = 24;

export function sendMessageA(window: WindowHandle, message: number, wParam = 0, lParam = 0): Promise<number> {
  const send = promisify(win32().SendMessageTimeoutA.async);
  return answerOf(window, message, (answer) =>
    send(window, message, wParam, lParam, SMTO_NORMAL, MESSAGE_TIMEOUT_MS, answer),
  );
}

export function sendDataMessage(
  window: WindowHandle,
  text: string,
  timeoutMs = MESSAGE_TIMEOUT_MS,
): Promise<number> {
  const lpData = Buffer.from(`${text}\0`, 'utf16le');
  const data = { dwData: COPY_DATA_KIND, cbData: lpData.length - 2, lpData };
  const send = promisify(win32().SendCopyDataTimeoutA.async);
  return answerOf(window, WM_COPYDATA, async (answer) => {
    const isAnswered = await send(window, WM_COPYDATA, 0, data, SMTO_NORMAL, timeoutMs, answer);
    // This last use keeps the text in its place until then.
    lpData.fill(0);
    return isAnswered;
  });
}

/** Posted, because a sent move command returns only when the user lets go of the mouse. */
export function startSystemDrag(window: WindowHandle): boolean {
  // Without a window the messages would land in our own thread's queue, and count as posted.
  if (window === 0) return false;
  const { PostMessageW } = win32();
  PostMessageW(window, WM_CANCELMODE, 0, 0);
  return PostMessageW(window, WM_SYSCOMMAND, SC_MOVE + HTCAPTION, 0) !== 0;
}

async function answerOf(
  window: WindowHandle,
  message: number,
  send: (answer: MessageAnswer) => Promise<number>,
): Promise<number> {
  const answer: MessageAnswer = [0];
  if ((await send(answer)) === 0) throw new Error(`window ${window} did not answer message ${message}`);
  return Number(answer[0]);
}
