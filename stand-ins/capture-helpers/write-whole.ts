import { renameSync, writeFileSync } from 'node:fs';

/** Another process that looks at this very moment finds the old content or the new, never a part. */
export function writeWhole(file: string, content: string | Uint8Array): void {
  writeFileSync(`${file}.part`, content);
  renameSync(`${file}.part`, file);
}
