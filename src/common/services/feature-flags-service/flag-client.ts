import { parseJson } from '@corvantile/framework/text/json';
import type { Timers } from '@corvantile/framework/time/waits';
import { InMemoryStorageProvider, type IToggle, UnleashClient } from 'unleash-proxy-client';
import { fetchText, type HttpRequest } from '../../utils/http';
import type { EnvConfig } from '../env-service/env-config';

const ANSWER_LIMIT_MS = 15_000;

/** `ended` cuts the client's running requests. */
export function createFlagClient(config: EnvConfig, clock: Timers, ended: AbortSignal): UnleashClient {
  async function boundedFetch(url: string, request: HttpRequest): Promise<Response> {
    const signal = request.signal ? AbortSignal.any([ended, request.signal]) : ended;
    const { ok, status, headers, text } = await fetchText(clock, ANSWER_LIMIT_MS, url, {
      ...request,
      signal,
    });
    if (ok && request.method === 'GET') assertToggles(text);
    return new Response(text || null, { status, headers });
  }

  return new UnleashClient({
    url: config.unleashUrl,
    clientKey: config.unleashClientKey,
    appName: config.unleashAppName,
    environment: config.unleashEnvironment,
    refreshInterval: config.unleashRefreshInterval,
    impressionDataAll: true,
    // The wait before the first usage report is a timer that `stop` does not end.
    metricsIntervalInitial: 0,
    storageProvider: new InMemoryStorageProvider(),
    fetch: boundedFetch,
  });
}

/** unleash-proxy-client 3.8 takes any JSON for its toggles, loses the good ones and fails at every later question. */
function assertToggles(text: string): void {
  const { toggles } = (parseJson(text) ?? {}) as { toggles?: (Partial<IToggle> | null)[] };
  if (!Array.isArray(toggles) || toggles.some((toggle) => typeof toggle?.name !== 'string')) {
    throw new Error('the answer holds no list of toggles');
  }
}
