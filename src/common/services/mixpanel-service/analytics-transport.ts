import type { AnalyticsProps } from '@corvantile/corv-shared/common/types/analytics-client.types';
import { type Timers, withTimeLimit } from '@corvantile/framework/time/waits';
import type { InitConfig, Mixpanel } from 'mixpanel';
import type { EnvConfig } from '../env-service/env-config';
import type { WireEvent } from './queued-event';

/** Goes out as `$lib_version`; a test holds it to the installed package. */
export const TRANSPORT_VERSION = '0.24.0';
const ANSWER_LIMIT_MS = 30_000;

/** The way to the analytics service. Each operation rejects when the service refuses or stays silent. */
export interface AnalyticsTransport {
  sendBatch(events: WireEvent[]): Promise<void>;
  alias(existingId: string, newId: string): Promise<void>;
  setPeople(distinctId: string, properties: AnalyticsProps): Promise<void>;
  setPeopleOnce(distinctId: string, properties: AnalyticsProps): Promise<void>;
}

type Done = (errors?: Error | Error[] | null) => void;

export function createAnalyticsTransport(config: EnvConfig, clock: Timers): AnalyticsTransport {
  let client: Promise<Mixpanel> | undefined;

  async function call(request: (client: Mixpanel, done: Done) => void): Promise<void> {
    const loaded = await (client ??= loadClient(config));
    const answer = new Promise<Parameters<Done>[0]>((resolve) => request(loaded, resolve));
    const errors = await withTimeLimit(clock, ANSWER_LIMIT_MS, answer);
    if (errors) throw [errors].flat()[0];
  }

  return {
    sendBatch: (events) => call((mp, done) => mp.track_batch(events, done)),
    alias: (existingId, newId) => call((mp, done) => mp.alias(existingId, newId, done)),
    setPeople: (id, properties) => call((mp, done) => mp.people.set(id, { ...properties }, done)),
    setPeopleOnce: (id, properties) => call((mp, done) => mp.people.set_once(id, { ...properties }, done)),
  };
}

async function loadClient({ mixpanelToken, mixpanelUrl }: EnvConfig): Promise<Mixpanel> {
  const { default: mixpanel } = await import('mixpanel');
  return mixpanel.init(mixpanelToken, { keepAlive: true, geolocate: true, ...addressOf(mixpanelUrl) });
}

function addressOf(mixpanelUrl: string): Partial<InitConfig> {
  if (!mixpanelUrl) return { protocol: 'https' };
  const { protocol, host, pathname } = new URL(mixpanelUrl);
  return { protocol: protocol.slice(0, -1), host, path: pathname.replace(/\/$/, '') };
}
