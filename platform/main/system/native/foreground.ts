import { win32 } from './win32';

const ASFW_ANY = 0xffffffff;
/** An INPUT of a 64-bit process. All zeros, it is a mouse that neither moves nor clicks. */
const EMPTY_INPUT = Buffer.alloc(40);

export function shareForeground(): boolean {
  return win32().AllowSetForegroundWindow(ASFW_ANY) !== 0;
}

export function claimForeground(): boolean {
  const isSent = win32().SendInput(1, EMPTY_INPUT, EMPTY_INPUT.length) === 1;
  return shareForeground() && isSent;
}
