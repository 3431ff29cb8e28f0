import type { Page } from './page.types';

/** Leaves the debugger as it found it: the memory monitor keeps away from a page that somebody else debugs. */
export async function sendDebugCommand(page: Page, method: string, params: object): Promise<unknown> {
  if (page.debugger.isAttached()) return page.debugger.send(method, params);
  await page.debugger.attach();
  try {
    return await page.debugger.send(method, params);
  } finally {
    page.debugger.detach();
  }
}
