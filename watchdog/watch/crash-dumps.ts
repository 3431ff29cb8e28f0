import { existsSync, mkdirSync, watch } from 'node:fs';
import { join } from 'node:path';
import type { Log } from '../common/line-log';

export function watchCrashDumps(folder: string, onDump: (name: string) => void, log: Log): void {
  try {
    mkdirSync(folder, { recursive: true });
    const watcher = watch(folder, { recursive: true }, (_change, name) => {
      // The deletion of an old dump is a change as well.
      if (name?.endsWith('.dmp') && existsSync(join(folder, name))) onDump(name);
    });
    watcher.on('error', (error) => log('error', error));
  } catch (error) {
    log('unable create crashdump', error);
  }
}
