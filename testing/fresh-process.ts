import { afterAll, vi } from 'vitest';

// Test files share processes. Each leaves its own as it would find a new one, so that none depends on their order.
afterAll(() => {
  vi.unstubAllGlobals();
  vi.unstubAllEnvs();
  vi.useRealTimers();
  vi.resetModules();
});
