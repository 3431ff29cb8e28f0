import { AppEnv } from '@corvantile/corv-shared/common/types/app-env';
import { removeQueryParamsFromUrl } from '@corvantile/corv-shared/common/utils/sentry-filters/cleaning';
import type { ReportEvent } from '@corvantile/corv-shared/common/utils/sentry-filters/event';
import { ANY_UUID } from '@corvantile/corv-shared/common/utils/sentry-filters/fingerprint';
import {
  defaultBeforeSend,
  filterBreadcrumb,
} from '@corvantile/corv-shared/common/utils/sentry-filters/page-hooks';
import {
  ELECTRON_ALLOW_URL_PATTERNS,
  EXPECTED_ERROR_PATTERNS,
  NETWORK_NOISE_ERROR_TYPES,
  NETWORK_NOISE_PATTERNS,
} from '@corvantile/corv-shared/common/utils/sentry-filters/patterns';
import {
  ELECTRON_PROD_SAMPLE_RATE,
  resolveSampleRate,
} from '@corvantile/corv-shared/common/utils/sentry-filters/sampling';
import type { PageGlobals } from '@corvantile/corv-shared/desktop/bridge/page-globals';
import { APP_ENV, APP_VERSION, SENTRY_SAMPLE_RATE } from '@corvantile/corv-shared/web-config/app.config';
import { init, setTag } from '@sentry/browser';
import type { Transport } from '@sentry/core';

const page = globalThis as Partial<PageGlobals>;

/** The client stays idle without an address. This one is never called: the main process has the real one. */
const NO_ADDRESS = 'https://page@bridge.invalid/0';

/** A page has no sessions to report, and our own hook counts the repeats that it drops. */
const UNUSED_INTEGRATIONS = ['BrowserSession', 'Dedupe'];

/** Sends the page's uncaught errors to the main process's reporter. A development window sends none. */
export function initRendererErrorReporting(): void {
  if (page.__DEVELOPMENT_MODE__) return;
  init({
    dsn: NO_ADDRESS,
    transport: () => overBridge,
    integrations: (all) => all.filter(({ name }) => !UNUSED_INTEGRATIONS.includes(name)),
    sendClientReports: false,
    sampleRate: resolveSampleRate({
      override: SENTRY_SAMPLE_RATE,
      isProd: APP_ENV === AppEnv.PROD,
      prodRate: ELECTRON_PROD_SAMPLE_RATE,
    }),
    normalizeDepth: 5,
    normalizeMaxBreadth: 50,
    maxBreadcrumbs: 5,
    attachStacktrace: true,
    allowUrls: [...ELECTRON_ALLOW_URL_PATTERNS],
    ignoreErrors: [...EXPECTED_ERROR_PATTERNS, ...NETWORK_NOISE_PATTERNS, ...NETWORK_NOISE_ERROR_TYPES],
    beforeBreadcrumb: filterBreadcrumb,
    beforeSend: (event) => defaultBeforeSend(event, { normalizeUrl: normalizeReportUrl }),
  });
  setTag('renderer_version', `renderer@${APP_VERSION}`);
  if (page.__WINDOW_TYPE__) setTag('window_type', page.__WINDOW_TYPE__);
  if (page.__WINDOW_KEY__) setTag('window_key', page.__WINDOW_KEY__);
}

const overBridge: Transport = {
  async send([, items]) {
    for (const [{ type }, event] of items)
      if (type === 'event') page.__SEND_ERROR_REPORT__?.(event as ReportEvent);
    return {};
  },
  flush: async () => true,
};

/** Without its query and the ids in its path, so that reports of one page fall together. */
export function normalizeReportUrl(address: string | undefined): string | undefined {
  const text = removeQueryParamsFromUrl(address);
  if (!text) return text;
  if (!/^https?:\/\//.test(text)) return normalizeRoutePath(text);
  const url = URL.parse(text);
  return url ? url.origin + normalizeRoutePath(url.pathname) : text;
}

function normalizeRoutePath(path: string): string {
  return path.replace(ANY_UUID, ':uuid').replace(/\b\d{4,}\b/g, ':id');
}
