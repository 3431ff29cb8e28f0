import { STATUS_CODES } from 'node:http';
import { toDisposable } from '@corvantile/framework/disposable';
import { originOf } from '@corvantile/framework/text/origins';
import { LAST_WORDS_PATH, SYNC_ORIGIN } from '@corvantile/platform-page/host-protocol';
import type { Protocol } from 'devtools-protocol';
import type { RequestDecision, RequestHooks, SchemeHandler, Web } from '../../web.types';
import type { Browser } from '../browser/browser';
import type { BrowserSupervisor } from '../browser/browser-supervisor';
import { UTILITY_ORIGIN } from '../desktop/utility-page';
import type { Session } from '../devtools/session';
import type { LastWords } from '../pages/last-words';
import type { SyncAnswers } from '../pages/sync-answers';
import type { BrowserWindows } from '../windows/browser-windows';
import {
  answerAppRequest,
  APP_SCHEME_PATTERNS,
  appAddressOf,
  bodyOf,
  redirectTo,
  type Reply,
} from './app-scheme';
import type { BrowserCookies } from './browser-cookies';

type PausedRequest = Protocol.Fetch.RequestPausedEvent;
type Verdict = Reply | 'pass' | Protocol.Network.ErrorReason;

export interface WebParts {
  supervisors: BrowserSupervisor[];
  windows: BrowserWindows;
  syncAnswers: SyncAnswers;
  lastWords: LastWords;
  cookies: BrowserCookies;
}

/** Sees the requests of both browsers, but only those that it must: each waits for this process. */
export class BrowserWeb implements Web {
  readonly cookies: BrowserCookies;
  readonly #parts: WebParts;
  #hooks: RequestHooks | undefined;
  #hookedUrls: RegExp[] = [];
  #schemeHandler: SchemeHandler | undefined;

  constructor(parts: WebParts) {
    this.#parts = parts;
    this.cookies = parts.cookies;
    for (const supervisor of parts.supervisors) supervisor.on('launched', (browser) => this.#follow(browser));
  }

  setRequestHooks(hooks: RequestHooks): void {
    this.#hooks = hooks;
    this.#hookedUrls = hooks.urlPatterns.map(patternToRegExp);
    for (const { running } of this.#parts.supervisors) if (running) this.#intercept(running.root);
  }

  handleAppScheme(handler: SchemeHandler): Disposable {
    this.#schemeHandler = handler;
    return toDisposable(() => {
      if (this.#schemeHandler === handler) this.#schemeHandler = undefined;
    });
  }

  #follow(browser: Browser): void {
    browser.root.on('Fetch.requestPaused', (paused) => {
      const hasResponse = paused.responseStatusCode !== undefined || paused.responseErrorReason !== undefined;
      if (hasResponse) this.#onResponse(browser.root, paused);
      else void this.#onRequest(browser, paused);
    });
    this.#intercept(browser.root);
  }

  #intercept(root: Session): void {
    const urlPatterns = [
      `${SYNC_ORIGIN}/*`,
      `*${LAST_WORDS_PATH}`,
      ...APP_SCHEME_PATTERNS,
      ...(this.#hooks?.urlPatterns ?? []),
    ];
    root.post('Fetch.enable', {
      patterns: [
        { resourceType: 'Document' },
        { resourceType: 'Document', requestStage: 'Response' },
        ...urlPatterns.map((urlPattern) => ({ urlPattern })),
      ],
    });
  }

  async #onRequest(browser: Browser, paused: PausedRequest): Promise<void> {
    const { requestId } = paused;
    const verdict = await this.#judge(browser, paused).catch((): Verdict => 'Failed');
    if (verdict === 'pass') browser.root.post('Fetch.continueRequest', { requestId });
    else if (typeof verdict === 'string')
      browser.root.post('Fetch.failRequest', { requestId, errorReason: verdict });
    else {
      browser.root.post('Fetch.fulfillRequest', {
        requestId,
        responseCode: verdict.status,
        responsePhrase: STATUS_CODES[verdict.status] ?? 'Unknown',
        responseHeaders: toEntries(verdict.headers),
        body: Buffer.from(verdict.body ?? []).toString('base64'),
      });
    }
  }

  async #judge(browser: Browser, paused: PausedRequest): Promise<Verdict> {
    const { url } = paused.request;
    if (browser.isStray(paused.frameId) || this.#navigationOf(paused)?.refuses(paused)) return 'Aborted';
    if (url.endsWith(LAST_WORDS_PATH)) {
      this.#parts.lastWords.hear(String(bodyOf(paused.request)));
      return { status: 204, headers: {} };
    }
    if (url.startsWith(`${SYNC_ORIGIN}/`)) {
      const isLeaving = () =>
        this.#parts.windows.pageOfMainFrame(paused.frameId)?.navigation.isUnderWay ?? false;
      const answer = await this.#parts.syncAnswers.take(url.slice(SYNC_ORIGIN.length + 1), isLeaving);
      const headers = { 'content-type': 'text/plain; charset=utf-8', 'access-control-allow-origin': '*' };
      return { status: 200, headers, body: Buffer.from(answer) };
    }
    if (originOf(url) === UTILITY_ORIGIN) return { status: 200, headers: { 'content-type': 'text/html' } };
    const address = appAddressOf(url);
    if (address)
      return this.#schemeHandler ? answerAppRequest(this.#schemeHandler, address, paused) : 'Failed';

    const decision = this.#askHook(paused.request);
    if (decision.action === 'redirect') return redirectTo(decision.url);
    return decision.action === 'cancel' ? 'BlockedByClient' : 'pass';
  }

  #askHook({ method, url }: Protocol.Network.Request): RequestDecision {
    const isHooked = this.#hookedUrls.some((pattern) => pattern.test(url));
    return (isHooked && this.#hooks?.beforeRequest({ method, url })) || { action: 'pass' };
  }

  /** The browser reads security policies and cookies before this point, so those cannot be set here. */
  #onResponse(root: Session, paused: PausedRequest): void {
    const { requestId, responseErrorReason, responseStatusCode = 0, responseHeaders = [] } = paused;
    const navigation = this.#navigationOf(paused);
    if (responseErrorReason) navigation?.noteRequestError(responseErrorReason);
    // The page of a server that has failed is none of the app's. Below 500 an answer may hold a working one.
    if (navigation && responseStatusCode >= 500)
      return root.post('Fetch.failRequest', { requestId, errorReason: 'Failed' });
    const added = toEntries(this.#hooks?.mainFrameResponseHeaders ?? {});
    const isRedirect = responseStatusCode >= 300 && responseStatusCode < 400;
    if (!navigation || responseErrorReason || isRedirect || added.length === 0) {
      return root.post('Fetch.continueRequest', { requestId });
    }
    const replaced = new Set(added.map(({ name }) => name.toLowerCase()));
    root
      .send('Fetch.continueResponse', {
        requestId,
        responseCode: responseStatusCode,
        responsePhrase: STATUS_CODES[responseStatusCode] ?? 'Unknown',
        responseHeaders: [
          ...responseHeaders.filter(({ name }) => !replaced.has(name.toLowerCase())),
          ...added,
        ],
      })
      .catch(() => root.post('Fetch.continueRequest', { requestId }));
  }

  #navigationOf({ resourceType, frameId }: PausedRequest) {
    return resourceType === 'Document' ? this.#parts.windows.pageOfMainFrame(frameId)?.navigation : undefined;
  }
}

function toEntries(headers: Record<string, string>): Protocol.Fetch.HeaderEntry[] {
  return Object.entries(headers).map(([name, value]) => ({ name, value }));
}

/** As the browser reads it: `*` is any text, `?` one character, and a backslash takes their meaning away. */
function patternToRegExp(pattern: string): RegExp {
  const source = pattern.replace(/\\?./g, (piece) => {
    if (piece === '*') return '.*';
    return piece === '?' ? '.' : RegExp.escape(piece.slice(-1));
  });
  return new RegExp(`^${source}$`);
}
