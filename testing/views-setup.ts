import { cleanup, configure } from '@testing-library/react';
import { afterAll, afterEach, vi } from 'vitest';

// The simulated document lies in a Node process, where shared code would otherwise ignore a page's globals.
vi.mock(import('@corvantile/corv-shared/common/utils/run-context'), async (original) => ({
  ...(await original()),
  isNode: false,
  isBrowser: true,
}));

// As long as `expect.poll` has.
configure({ asyncUtilTimeout: 20_000 });

afterEach(cleanup);
afterAll(() => {
  document.head.replaceChildren();
  document.body.replaceChildren();
  document.body.removeAttribute('style');
});
