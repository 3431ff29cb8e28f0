import { STATUS_CODES } from 'node:http';
import { toDisposable } from '@corvantile/framework/disposable';
import type { Protocol } from 'devtools-protocol';
import type { RequestDecision, RequestHooks, SchemeHandler, Web } from '../../web.types';
import type { Target } from '../browser/browser';
import type { Session } from '../devtools/session';
import type { Navigation } from '../pages/navigation';
import { answerAppRequest } from './app-scheme';
import type { BrowserCookies } from './browser-cookies';
import { type PausedRequest, redirectTo, settle, toEntries, type Verdict } from './paused-requests';

/** Sees the requests of the app's own pages, but only those that it must: each waits for this process. */
export class BrowserWeb implements Web {
  readonly cookies: BrowserCookies;
  #hooks: RequestHooks | undefined;
  #hookedUrls: RegExp[] = [];
  #schemeHandler: SchemeHandler | undefined;

  constructor(cookies: BrowserCookies) {
    this.cookies = cookies;
  }

  setRequestHooks(hooks: RequestHooks): void {
    this.#hooks = hooks;
    this.#hookedUrls = hooks.urlPatterns.map(patternToRegExp);
  }

  handleAppScheme(handler: SchemeHandler): Disposable {
    this.#schemeHandler = handler;
    return toDisposable(() => {
      if (this.#schemeHandler === handler) this.#schemeHandler = undefined;
    });
  }

  /**
   * A stranger's frame has a session of its own, where nothing is listened to: its requests would come with their
   * whole bodies, and the browser stands still for that long.
   */
  follow({ id, session }: Target, navigation: Navigation): void {
    session.on('Fetch.requestPaused', (paused) => {
      const own = paused.resourceType === 'Document' && paused.frameId === id ? navigation : undefined;
      const hasResponse = paused.responseStatusCode !== undefined || paused.responseErrorReason !== undefined;
      if (hasResponse) this.#onResponse(session, paused, own);
      else void settle(session, paused, this.#judge(paused, own));
    });
    session.post('Fetch.enable', {
      patterns: [
        { resourceType: 'Document' },
        { resourceType: 'Document', requestStage: 'Response' },
        ...['app://*', ...(this.#hooks?.urlPatterns ?? [])].map((urlPattern) => ({ urlPattern })),
      ],
    });
  }

  async answerAppRequest(paused: PausedRequest): Promise<Verdict> {
    return this.#schemeHandler ? answerAppRequest(this.#schemeHandler, paused) : 'Failed';
  }

  async #judge(paused: PausedRequest, navigation: Navigation | undefined): Promise<Verdict> {
    if (navigation?.refuses(paused)) return 'Aborted';
    if (paused.request.url.startsWith('app:')) return this.answerAppRequest(paused);
    const decision = this.#askHook(paused.request);
    if (decision.action === 'redirect') return redirectTo(decision.url);
    if (decision.action === 'cancel') return 'BlockedByClient';
    const { referrer } = decision;
    return referrer && !paused.request.headers['Referer'] ? { referrer } : 'pass';
  }

  #askHook({ method, url }: Protocol.Network.Request): RequestDecision {
    const isHooked = this.#hookedUrls.some((pattern) => pattern.test(url));
    return (isHooked && this.#hooks?.beforeRequest({ method, url })) || { action: 'pass' };
  }

  /** The browser reads security policies and cookies before this point, so those cannot be set here. */
  #onResponse(session: Session, paused: PausedRequest, navigation: Navigation | undefined): void {
    const { requestId, responseErrorReason, responseStatusCode = 0, responseHeaders = [] } = paused;
    if (responseErrorReason) navigation?.noteRequestError(responseErrorReason, paused.request.url);
    // The page of a server that has failed is none of the app's. Below 500 an answer may hold a working one.
    if (navigation && responseStatusCode >= 500) {
      navigation.noteErrorStatus(responseStatusCode, paused.request.url);
      return session.post('Fetch.failRequest', { requestId, errorReason: 'Failed' });
    }
    const added = toEntries(this.#hooks?.mainFrameResponseHeaders ?? {});
    const isRedirect = responseStatusCode >= 300 && responseStatusCode < 400;
    if (!navigation || responseErrorReason || isRedirect || added.length === 0) {
      return session.post('Fetch.continueRequest', { requestId });
    }
    const replaced = new Set(added.map(({ name }) => name.toLowerCase()));
    session
      .send('Fetch.continueResponse', {
        requestId,
        responseCode: responseStatusCode,
        responsePhrase: STATUS_CODES[responseStatusCode] ?? 'Unknown',
        responseHeaders: [
          ...responseHeaders.filter(({ name }) => !replaced.has(name.toLowerCase())),
          ...added,
        ],
      })
      .catch(() => session.post('Fetch.continueRequest', { requestId }));
  }
}

/** As the browser reads it: `*` is any text, `?` one character, and a backslash takes their meaning away. */
function patternToRegExp(pattern: string): RegExp {
  const source = pattern.replace(/\\?./g, (piece) => {
    if (piece === '*') return '.*';
    return piece === '?' ? '.' : RegExp.escape(piece.slice(-1));
  });
  return new RegExp(`^${source}$`);
}
