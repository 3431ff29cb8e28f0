import type { Point } from '@corvantile/framework/geometry';
import type { ProcessMemory } from './native-calls.types';
import { win32 } from './win32';

const PROCESS_QUERY_LIMITED_INFORMATION = 0x1000;
/** PROCESS_MEMORY_COUNTERS_EX of a 64-bit process. */
const COUNTERS = { size: 80, workingSetSize: 16, privateUsage: 72 };
const MAPVK_VK_TO_CHAR = 2;

export function keyCharacter(keyCode: number): string | null {
  const calls = win32();
  // Each thread has a layout of its own, and ours never hears of a change.
  const thread = calls.GetWindowThreadProcessId(calls.GetForegroundWindow(), [0]);
  const character = calls.MapVirtualKeyExW(keyCode, MAPVK_VK_TO_CHAR, calls.GetKeyboardLayout(thread));
  // Above it stands the mark of a dead key.
  return String.fromCharCode(character & 0xffff).replace('\0', '') || null;
}

/** The physical position, whatever this process says of its DPI awareness. */
export function cursorPosition(): Point | null {
  const point = Buffer.alloc(8);
  return win32().GetPhysicalCursorPos(point) ? { x: point.readInt32LE(0), y: point.readInt32LE(4) } : null;
}

export function idleMilliseconds(): number | null {
  const lastInput = Buffer.alloc(8);
  lastInput.writeUInt32LE(lastInput.length);
  if (!win32().GetLastInputInfo(lastInput)) return null;
  // Both counters wrap after 49 days.
  return (win32().GetTickCount() - lastInput.readUInt32LE(4)) >>> 0;
}

export function processMemory(pid: number): ProcessMemory | null {
  const handle = win32().OpenProcess(PROCESS_QUERY_LIMITED_INFORMATION, 0, pid);
  if (handle === 0) return null;
  const counters = Buffer.alloc(COUNTERS.size);
  const isRead = win32().K32GetProcessMemoryInfo(handle, counters, counters.length);
  win32().CloseHandle(handle);
  const kilobytes = (offset: number) => Number(counters.readBigUInt64LE(offset) / 1024n);
  return isRead
    ? { workingSetKB: kilobytes(COUNTERS.workingSetSize), privateKB: kilobytes(COUNTERS.privateUsage) }
    : null;
}
