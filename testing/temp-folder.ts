import { mkdtempSync, realpathSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { onTestFinished } from 'vitest';

/** An empty folder that goes with the test, or with whatever else `whenFinished` waits for. */
export function tempFolder(whenFinished: (end: () => void) => void = onTestFinished): string {
  // By its long name: Windows may say "JOHNDO~1", where Vite reads nothing.
  const folder = realpathSync.native(mkdtempSync(join(tmpdir(), 'corvantile-')));
  whenFinished(() => rmSync(folder, { recursive: true, force: true, maxRetries: 10 }));
  return folder;
}
