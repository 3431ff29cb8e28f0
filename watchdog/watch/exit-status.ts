import { createRequire } from 'node:module';
import { constants } from 'node:os';
import type * as Koffi from 'koffi';

/** How a process has ended, in its system's own numbers; undefined until the system tells. */
type ReadExitStatus = () => number | undefined;

const { SIGABRT, SIGBUS, SIGFPE, SIGILL, SIGSEGV, SIGSYS, SIGTRAP } = constants.signals;
const CRASH_SIGNALS = new Set<number>([SIGABRT, SIGBUS, SIGFPE, SIGILL, SIGSEGV, SIGSYS, SIGTRAP]);
const SIGNAL_BITS = 0x7f;

const NODE_ABORT = 134;
/** Windows ends a process with the number of the exception that nobody has handled. */
const FIRST_EXCEPTION = 0x80000000;
/** The exit codes of programs that a closed console or PowerShell has killed. */
const KILLED_WITH = new Set([0xc000013a, 0xffffffff]);

/** Whether a process that ended with this status has crashed. One that was killed has another. */
export function isCrash(status: number, platform: NodeJS.Platform = process.platform): boolean {
  if (platform !== 'win32') return CRASH_SIGNALS.has(status & SIGNAL_BITS);
  return status === NODE_ABORT || (status >= FIRST_EXCEPTION && !KILLED_WITH.has(status));
}

/**
 * Node tells only a process's parent how it has ended, and the watchdog's is the app itself. The systems tell whoever
 * has held on to the process since before its end.
 */
export function holdExitStatus(pid: number): ReadExitStatus {
  // Not bundled, since it brings a binary.
  const koffi = createRequire(import.meta.url)('koffi') as typeof Koffi;
  return process.platform === 'win32' ? holdOnWindows(koffi, pid) : holdOnLinux(koffi, pid);
}

const PROCESS_QUERY_LIMITED_INFORMATION = 0x1000;
const STILL_ACTIVE = 259;

function holdOnWindows(koffi: typeof Koffi, pid: number): ReadExitStatus {
  const kernel32 = koffi.load('kernel32.dll');
  const OpenProcess = kernel32.func('intptr_t __stdcall OpenProcess(uint32_t, int, uint32_t)');
  const GetExitCodeProcess = kernel32.func('int __stdcall GetExitCodeProcess(intptr_t, _Out_ uint32_t *)');
  const handle = OpenProcess(PROCESS_QUERY_LIMITED_INFORMATION, 0, pid) as number;
  return () => {
    const status = [STILL_ACTIVE];
    GetExitCodeProcess(handle, status);
    return status[0] === STILL_ACTIVE ? undefined : status[0];
  };
}

/** The request for a `struct pidfd_info`, and what matters in it. */
const PIDFD_GET_INFO = 0xc040ff0b;
const [INFO_SIZE, EXIT_CODE_OFFSET, HAS_EXIT_CODE] = [64, 60, 8];

/** Linux tells it from 6.15 on. */
function holdOnLinux(koffi: typeof Koffi, pid: number): ReadExitStatus {
  const libc = koffi.load(null);
  const ioctl = libc.func('int ioctl(int, unsigned long, void *)');
  const held = libc.func('int pidfd_open(int, unsigned int)')(pid, 0) as number;
  return () => {
    const info = Buffer.alloc(INFO_SIZE);
    info.writeUInt32LE(HAS_EXIT_CODE);
    const isTold = ioctl(held, PIDFD_GET_INFO, info) === 0 && info.readUInt32LE() & HAS_EXIT_CODE;
    return isTold ? info.readInt32LE(EXIT_CODE_OFFSET) : undefined;
  };
}
