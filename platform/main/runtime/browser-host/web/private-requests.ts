import { randomUUID } from 'node:crypto';
import { PrivatePath, RESERVED_ORIGIN } from '@corvantile/platform-page/host-protocol';
import type { BrowserSupervisor } from '../browser/browser-supervisor';
import type { LastWords } from '../pages/last-words';
import type { SyncAnswers } from '../pages/sync-answers';
import type { BrowserWindows } from '../windows/browser-windows';
import type { BrowserWeb } from './browser-web';
import { type PausedRequest, settle, type Verdict } from './paused-requests';

/**
 * What the host's scripts in the app's own pages ask for by request lies below this path, on any origin, and never
 * reaches a network. Nobody else knows it: the browser would hand this process a stranger's request with its whole
 * body, and stands still for that long.
 */
export const PRIVATE_PATH = `/corvantile-${randomUUID()}/`;

const ANSWERS = `${RESERVED_ORIGIN}${PRIVATE_PATH}${PrivatePath.Answer}`;

interface PrivateParts {
  windows: BrowserWindows;
  web: BrowserWeb;
  syncAnswers: SyncAnswers;
  lastWords: LastWords;
}

/** In the browser itself, since a page's last words may come when its own session has ended. */
export function answerPrivateRequests(supervisor: BrowserSupervisor, parts: PrivateParts): void {
  supervisor.on('launched', ({ root }) => {
    root.on('Fetch.requestPaused', (paused) => void settle(root, paused, answer(paused, parts)));
    root.post('Fetch.enable', { patterns: [{ urlPattern: `*${PRIVATE_PATH}*` }] });
  });
}

async function answer(
  paused: PausedRequest,
  { windows, web, syncAnswers, lastWords }: PrivateParts,
): Promise<Verdict> {
  const { url, postDataEntries = [] } = paused.request;
  if (url.endsWith(PRIVATE_PATH + PrivatePath.LastWords)) {
    lastWords.hear(
      String(Buffer.concat(postDataEntries.map(({ bytes = '' }) => Buffer.from(bytes, 'base64')))),
    );
    return { status: 204, headers: {} };
  }
  if (!url.startsWith(ANSWERS)) return web.answerAppRequest(paused);
  const isLeaving = () => windows.pageOfMainFrame(paused.frameId)?.navigation.isUnderWay ?? false;
  const text = await syncAnswers.take(url.slice(ANSWERS.length), isLeaving);
  const headers = { 'content-type': 'text/plain; charset=utf-8', 'access-control-allow-origin': '*' };
  return { status: 200, headers, body: Buffer.from(text) };
}
