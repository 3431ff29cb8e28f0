import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

// The watchdog starts the app again when it has ended after a `.dmp` file appeared in the dumps folder.

const dumpName = () => `main-${Date.now()}-${process.pid}.dmp`;

/** Has Node leave its diagnostic report there when it dies of a fatal error, such as a full heap. */
export function dumpOnFatalError(folder: string): void {
  mkdirSync(folder, { recursive: true });
  const isWindows = process.platform === 'win32';
  // Node writes no report there if its path has letters beyond ASCII, as a user's name may; a bare file name works.
  if (isWindows) process.chdir(folder);
  // The environment may hold credentials, and users send these files in.
  Object.assign(process.report, {
    reportOnFatalError: true,
    directory: isWindows ? '' : folder,
    filename: dumpName(),
    excludeEnv: true,
    excludeNetwork: true,
  });
}

export function writeDump(folder: string, reason: string): void {
  mkdirSync(folder, { recursive: true });
  writeFileSync(join(folder, dumpName()), reason);
}
