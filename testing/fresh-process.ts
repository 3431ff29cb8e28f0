import { readFileSync } from 'node:fs';
import { afterAll, expect, vi } from 'vitest';

// Test files share processes. Each leaves its own as it would find a new one, so that none depends on their order.
afterAll(() => {
  vi.unstubAllGlobals();
  vi.unstubAllEnvs();
  vi.useRealTimers();
  vi.resetModules();
});

// Without a factory the spies would go into Node's own module, and stay there for the files that follow.
const [, spiedOn] =
  /vi\.mock\('(node:[^']+)'(?:\)|, \{)/.exec(readFileSync(expect.getState().testPath!, 'utf8')) ?? [];
if (spiedOn) throw new Error(`spy on ${spiedOn} with testing/spy-on-node.ts, which ends with the test`);
