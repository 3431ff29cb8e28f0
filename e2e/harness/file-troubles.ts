import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import type { Story } from './story';

const PRELOAD = join(import.meta.dirname, '../programs/file-troubles.cjs');

/** The `processEnv` of a story whose app can get trouble with its files. */
export const FILE_TROUBLES = { NODE_OPTIONS: `--require ${JSON.stringify(PRELOAD)}` };

/** Another program holds all files, or settings and sign-in alone but against reading too, or the disk is full. Gives the end. */
export function troubleFiles({ computer }: Story, trouble: 'held' | 'locked' | 'full'): () => void {
  const sign = join(computer.roaming, trouble);
  mkdirSync(dirname(sign), { recursive: true });
  writeFileSync(sign, '');
  return () => rmSync(sign);
}
