import { sleep } from '@corvantile/framework/time/waits';
import type { System } from '../../../system/system.types';
import type { Session } from '../devtools/session';
import { realTime } from '../real-time';

/** The browser passes a new title on to its window after 200 ms. */
const ATTEMPTS = 50;
const RETRY_MS = 20;

/** The browser doesn't tell a window's handle, but Windows finds it by a title that no other has. Empty elsewhere. */
export async function findNativeHandle(
  { platform, native }: System,
  blankPage: Session,
): Promise<Uint8Array> {
  if (platform !== 'win32') return new Uint8Array();
  const title = blankPage.id;
  blankPage.post('Runtime.evaluate', { expression: `document.title = '${title}'` });
  for (let attempt = 0; attempt < ATTEMPTS; attempt++) {
    await sleep(realTime, RETRY_MS);
    const handle = native.findWindowByTitleExact(title);
    if (handle) return new Uint8Array(BigInt64Array.of(BigInt(handle)).buffer);
  }
  return new Uint8Array();
}
