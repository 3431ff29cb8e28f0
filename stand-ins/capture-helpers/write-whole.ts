import { renameSync, writeFileSync } from 'node:fs';

const PATIENCE_MS = 10_000;

/** Another process that looks at this very moment finds the old content or the new, never a part. */
export function writeWhole(file: string, content: string | Uint8Array): void {
  writeFileSync(`${file}.part`, content);
  for (const deadline = performance.now() + PATIENCE_MS; ;) {
    try {
      return renameSync(`${file}.part`, file);
    } catch (error) {
      // Windows replaces no file that is being read, which takes long on a busy machine.
      if (performance.now() > deadline) throw error;
    }
  }
}
