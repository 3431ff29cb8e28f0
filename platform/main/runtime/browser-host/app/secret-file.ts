import { randomBytes, randomUUID } from 'node:crypto';
import { existsSync, linkSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';

const SECRET_BYTES = 32;

/** Random bytes in a file that only the user can read, made on first use. Two starts at once get the same. */
export function readOrCreateSecret(file: string): Buffer {
  const existing = existsSync(file) ? readFileSync(file) : undefined;
  if (existing?.length === SECRET_BYTES) return existing;

  mkdirSync(dirname(file), { recursive: true });
  const draft = `${file}.${randomUUID()}`;
  try {
    writeFileSync(draft, randomBytes(SECRET_BYTES), { mode: 0o600, flush: true });
    publish(draft, file, existing !== undefined);
  } finally {
    removeDraft(draft);
  }
  return readFileSync(file);
}

function publish(draft: string, file: string, isDamaged: boolean): void {
  try {
    // Unlike a rename, a link never replaces what another start has just made.
    linkSync(draft, file);
  } catch {
    // A damaged file, or a file system without links.
    if (isDamaged || !existsSync(file)) renameSync(draft, file);
  }
}

function removeDraft(draft: string): void {
  try {
    rmSync(draft, { force: true });
  } catch {
    // Windows keeps what a virus scanner has open. That must not cost the start.
  }
}
