import { syncBuiltinESMExports } from 'node:module';
import { onTestFinished, vi } from 'vitest';

/** `vi.spyOn` for a function of Node's own, which every module sees until the test ends. */
export const spyOnNode = ((module: Record<string, () => unknown>, name: string) => {
  const spy = vi.spyOn(module, name);
  syncBuiltinESMExports();
  onTestFinished(() => {
    spy.mockRestore();
    syncBuiltinESMExports();
  });
  return spy;
}) as typeof vi.spyOn;
