import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import type { Story } from './story';

const PRELOAD = join(import.meta.dirname, '../programs/file-troubles.cjs');

/** The `processEnv` of a story whose app can get trouble with its files. */
export const FILE_TROUBLES = { NODE_OPTIONS: `--require ${JSON.stringify(PRELOAD)}` };

/** Begins one of the troubles that `file-troubles.cjs` describes, and gives the function that ends it. */
export function troubleFiles({ computer }: Story, trouble: 'held' | 'locked' | 'full'): () => void {
  const sign = join(computer.roaming, trouble);
  mkdirSync(dirname(sign), { recursive: true });
  writeFileSync(sign, '');
  return () => rmSync(sign);
}
