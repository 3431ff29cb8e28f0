import type { Logger } from '@corvantile/framework/log-levels';
import { joinUrl } from '@corvantile/framework/text/origins';
import type { RequestDecision, RequestHooks } from '@corvantile/platform/runtime/web.types';

/** YouTube plays nothing in a page without an address, as an overlay's is. */
const YOUTUBE_PLAYER = 'https://www.youtube.com/embed/';

/** The web app's root is the maker's home page; a window that asks for it belongs in the onboarding. */
export function requestHooks(appOrigin: string, log: Logger): RequestHooks {
  const beforeRequest = ({ method, url }: { method: string; url: string }): RequestDecision => {
    if (!appOrigin || method !== 'GET') return { action: 'pass' };
    if (url.startsWith(YOUTUBE_PLAYER)) return { action: 'pass', referrer: joinUrl(appOrigin, '/') };
    try {
      const { origin, pathname } = new URL(url);
      const isRoot = origin === new URL(appOrigin).origin && (pathname === '/' || pathname === '');
      return isRoot ? { action: 'redirect', url: joinUrl(appOrigin, '/onboarding') } : { action: 'pass' };
    } catch (error) {
      log.error(`[bootstrap] invalid request ${url} with error ${error}`);
      return { action: 'cancel' };
    }
  };
  return {
    urlPatterns: [...rootPatterns(appOrigin), `${YOUTUBE_PLAYER}*`],
    beforeRequest,
    // Lets the runtime collect the call stack of a page that hangs.
    mainFrameResponseHeaders: { 'Document-Policy': 'include-js-call-stacks-in-crash-reports' },
  };
}

/** Narrow, because a request that matches waits for the main process. */
function rootPatterns(appOrigin: string): string[] {
  if (!appOrigin) return [];
  const origin = URL.parse(appOrigin)?.origin;
  return origin ? [`${origin}/`, `${origin}/\\?*`, `${origin}/#*`] : ['*'];
}
