/*
 * Sends messages, errors and ready-made events to Sentry through the core client alone. Each
 * capture builds a new Scope from its own data and ties it to the one shared client, so no tags or
 * user carry over to the next report. Events pass the filters and beforeSend, and fetchTransport
 * posts them in the background, which is why flush should come before the process exits.
 */
import type { ErrorReport } from '@corvantile/common/core/error-reports/error-reports';
import type { EnvTable } from '@corvantile/common/utils/env';
import { NETWORK_NOISE_PATTERNS } from '@corvantile/corv-shared/common/utils/sentry-filters/patterns';
import {
  ELECTRON_PROD_SAMPLE_RATE,
  resolveSampleRate,
} from '@corvantile/corv-shared/common/utils/sentry-filters/sampling';
import {
  type BaseTransportOptions,
  createStackParser,
  createTransport,
  type Event,
  eventFiltersIntegration,
  linkedErrorsIntegration,
  Scope,
  SDK_VERSION,
  type Transport,
} from '@sentry/core';
import { nodeStackLineParser, ServerRuntimeClient } from '@sentry/core/server';
import { beforeSend } from './before-send';

const REQUEST_LIMIT_MS = 15_000;
/**
 * Shorter than the limit of a request, so a flush can end while a report is still on its way.
 */
const FLUSH_LIMIT_MS = 2000;

type ReportScope = Omit<ErrorReport, 'message'> & { user: { id: string } | null };

export class SentryReporter {
  readonly #client: ServerRuntimeClient;

  constructor({ SENTRY_DSN: dsn, SENTRY_ENVIRONMENT: environment }: EnvTable, version: string) {
    const isProd = environment === 'prod' || environment === 'production';
    this.#client = new ServerRuntimeClient({
      dsn,
      // The service's format wants both of every event.
      platform: 'node',
      _metadata: { sdk: { name: 'sentry.javascript.core', version: SDK_VERSION } },
      environment,
      release: version,
      sampleRate: resolveSampleRate({ isProd, prodRate: ELECTRON_PROD_SAMPLE_RATE }),
      tracesSampleRate: 0,
      normalizeDepth: 5,
      normalizeMaxBreadth: 50,
      maxBreadcrumbs: 5,
      // The stack of a plain message would only show this client, and with it the user's folders.
      attachStacktrace: false,
      ignoreErrors: [
        ...NETWORK_NOISE_PATTERNS,
        'AbortError',
        'TimeoutError',
        'package manager service destroyed',
      ],
      // The hint holds the value that was thrown; the event has only what was read from it.
      beforeSend: (event, hint) => beforeSend(event, hint.originalException, version),
      integrations: [eventFiltersIntegration(), linkedErrorsIntegration()],
      stackParser: createStackParser(nodeStackLineParser()),
      transport: fetchTransport,
    });
    // Installs the integrations. Without it ignoreErrors would have no effect, since
    // eventFiltersIntegration applies that list.
    this.#client.init();
  }

  captureMessage(message: string, scope: ReportScope): void {
    this.#scope(scope).captureMessage(message, scope.level);
  }

  captureException(error: unknown, scope: ReportScope): void {
    this.#scope(scope).captureException(error);
  }

  captureEvent(event: Event, scope: ReportScope): void {
    // The event's own platform wins over the client's 'node'. The spread leaves the caller's event
    // unchanged.
    this.#scope(scope).captureEvent({ ...event, platform: 'javascript' });
  }

  async flush(): Promise<void> {
    await this.#client.flush(FLUSH_LIMIT_MS);
  }

  #scope({ tags = {}, extra = {}, contexts = {}, user }: ReportScope): Scope {
    const scope = new Scope().setTags(tags).setExtras(extra).setUser(user);
    for (const [name, context] of Object.entries(contexts)) scope.setContext(name, context);
    scope.setClient(this.#client);
    return scope;
  }
}

function fetchTransport(options: BaseTransportOptions): Transport {
  return createTransport(options, async ({ body }) => {
    const signal = AbortSignal.timeout(REQUEST_LIMIT_MS);
    const response = await fetch(options.url, { method: 'POST', body: Buffer.from(body), signal });
    // Nobody reads the body, and an unread one can keep its connection occupied.
    await response.body?.cancel();
    const { status, headers } = response;
    // From these two headers the transport learns how long to hold back further reports; `get`
    // gives null for one that is absent.
    return {
      statusCode: status,
      headers: {
        'x-sentry-rate-limits': headers.get('x-sentry-rate-limits'),
        'retry-after': headers.get('retry-after'),
      },
    };
  });
}
