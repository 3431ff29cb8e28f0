import { execFileSync } from 'node:child_process';
import { messageOf } from './failures';
import type { Log } from './line-log';
import { system32 } from './system32';

const TOOL_TIMEOUT = 10_000;

/** In small letters, with a line like `"program.exe","42",…` for each. Empty elsewhere than on Windows. */
export function listPrograms(log: Log): string {
  if (process.platform !== 'win32') return '';
  try {
    const options = { encoding: 'latin1', windowsHide: true, timeout: TOOL_TIMEOUT } as const;
    return execFileSync(system32('tasklist.exe'), ['/FO', 'CSV', '/NH'], options).toLowerCase();
  } catch (error) {
    log('unable to list the running programs', messageOf(error));
    return '';
  }
}
