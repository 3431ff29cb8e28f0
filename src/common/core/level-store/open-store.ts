import type { Clock } from '@corvantile/framework/time/clock';
import type { ClassicLevel } from 'classic-level';
import { hasErrorCode } from '../files/files';
import { hasHiddenDamage } from './damage';
import { finishRebuild, rebuildStore } from './rebuild';

export type LevelStore = ClassicLevel<string, unknown>;

/** A lock, a full disk and a missing right come as other errors. */
export function isDamage(error: unknown): boolean {
  const { cause } = (error ?? {}) as Error;
  return [error, cause].some((reason) => hasErrorCode(reason, 'LEVEL_CORRUPTION', 'LEVEL_DECODE_ERROR'));
}

/**
 * Opens a store of JSON records. A damaged one is rebuilt first, as far as that shows before its tables are read. One
 * that this run has had open needs no such look, nor the room for a rebuild.
 */
export async function openStore(clock: Clock, folder: string, { wasOpen = false } = {}): Promise<LevelStore> {
  const { ClassicLevel } = await import('classic-level');
  const open = async () => {
    const store = new ClassicLevel<string, unknown>(folder, { valueEncoding: 'json' });
    await store.open();
    return store;
  };
  await finishRebuild(clock, folder);
  if (!wasOpen && (await hasHiddenDamage(folder))) await rebuildStore(clock, folder);
  try {
    return await open();
  } catch (error) {
    if (!isDamage(error)) throw error;
    await rebuildStore(clock, folder);
    return open();
  }
}
