import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { describeProcess, listProcesses } from '@corvantile/platform/system/native/process-list';

export interface FoundProcess {
  pid: number;
  commandLine: string;
}

/** Wine's own services run in the name of whoever needed them first, and end with their computer. */
const WINE_SERVICE = /^C:\\windows|wineserver/i;

/** The processes whose command line holds a text; where the system has `/proc`, also those whose environment does. */
export function processesMentioning(text: string): FoundProcess[] {
  if (process.platform === 'win32')
    return listProcesses()
      .map(({ pid }) => ({ pid, commandLine: describeProcess(pid).commandLine }))
      .filter(({ pid, commandLine }) => pid !== process.pid && commandLine.includes(text));
  const read = (pid: number, file: string) => {
    try {
      return readFileSync(`/proc/${pid}/${file}`, 'utf8').replaceAll('\0', ' ');
    } catch {
      return '';
    }
  };
  return (existsSync('/proc') ? readdirSync('/proc') : [])
    .map(Number)
    .filter((pid) => pid > 0 && pid !== process.pid)
    .map((pid) => ({ pid, commandLine: read(pid, 'cmdline') }))
    .filter(({ commandLine }) => !WINE_SERVICE.test(commandLine))
    .filter(({ pid, commandLine }) => commandLine.includes(text) || read(pid, 'environ').includes(text));
}

export function killIfAlive(pid: number, signal: NodeJS.Signals = 'SIGKILL'): void {
  try {
    process.kill(pid, signal);
  } catch {
    // Already gone.
  }
}
