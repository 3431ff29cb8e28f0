import { toDisposable } from '@corvantile/framework/disposable';
import type { AnalyticsClient } from '../types/analytics-client.types';
import { isBrowser } from './run-context';

let processClient: AnalyticsClient | undefined;

/** Makes `client` the one behind `Mixpanel` in this process, until the result is disposed. */
export function installAnalyticsClient(client: AnalyticsClient): Disposable {
  processClient = client;
  return toDisposable(() => {
    if (processClient === client) processClient = undefined;
  });
}

function current(): AnalyticsClient | undefined {
  return (globalThis as { __MIXPANEL__?: AnalyticsClient }).__MIXPANEL__ ?? processClient;
}

/**
 * The analytics client of wherever the code runs. A page reaches the main process's client through
 * the window bridge, so the whole app has one identity and one queue. Where there is no client
 * (a script process, a component preview), nothing is sent.
 */
export const Mixpanel: AnalyticsClient = {
  isLoaded: () => current()?.isLoaded() ?? false,
  getDistinctId: () => current()?.getDistinctId() ?? null,
  trackEvent(...args) {
    const client = current();
    const [, , callback] = args;
    if (client) client.trackEvent(...args);
    // A form that waits for its event to be sent would wait for ever.
    else if (isBrowser) callback?.(0);
  },
  timeEvent: (...args) => current()?.timeEvent(...args),
  identify: (...args) => current()?.identify(...args),
  alias: (...args) => current()?.alias(...args),
  reset: () => current()?.reset(),
  superPropsSet: (...args) => current()?.superPropsSet(...args),
  superPropsUnset: (...args) => current()?.superPropsUnset(...args),
  peoplePropSet: (...args) => current()?.peoplePropSet(...args),
  peoplePropSetOnce: (...args) => current()?.peoplePropSetOnce(...args),
};
