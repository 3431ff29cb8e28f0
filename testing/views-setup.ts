import { cleanup } from '@testing-library/react';
import { afterEach, vi } from 'vitest';

// The simulated document lies in a Node process, where shared code would otherwise ignore a page's globals.
vi.mock(import('@corvantile/corv-shared/common/utils/run-context'), async (original) => ({
  ...(await original()),
  isNode: false,
  isBrowser: true,
}));

afterEach(cleanup);
