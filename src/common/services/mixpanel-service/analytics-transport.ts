/*
 * Posts events and profile changes to the analytics service and rejects on any answer other than a
 * plain 1. Each operation builds its records and hands them to one sender, which encodes them as
 * base64 JSON in a form field. Events and aliases share one path, profile changes use another.
 * Nothing is kept or tried again here, so retrying is up to the caller.
 */
import type { AnalyticsProps } from '@corvantile/corv-shared/common/types/analytics-client.types';
import { joinUrl } from '@corvantile/framework/text/origins';
import type { Timers } from '@corvantile/framework/time/waits';
import { fetchText } from '../../utils/http';
import type { EnvConfig } from '../env-service/env-config';
import type { WireEvent } from './queued-event';

/** Goes out as `$lib_version`: the form of our requests is that of this version of the service's own client. */
export const TRANSPORT_VERSION = '0.24.0';
const DEFAULT_ADDRESS = 'https://api.mixpanel.com';
const ANSWER_LIMIT_MS = 30_000;

/** The way to the analytics service. Each operation rejects when the service refuses or stays silent. */
export interface AnalyticsTransport {
  sendBatch(events: WireEvent[]): Promise<void>;
  alias(existingId: string, newId: string): Promise<void>;
  setPeople(distinctId: string, properties: AnalyticsProps): Promise<void>;
  setPeopleOnce(distinctId: string, properties: AnalyticsProps): Promise<void>;
}

export function createAnalyticsTransport(config: EnvConfig, clock: Timers): AnalyticsTransport {
  const { mixpanelToken: token, mixpanelUrl } = config;

  async function send(path: string, records: object[]): Promise<void> {
    // The service is to tell the player's country by his address.
    const url = `${joinUrl(mixpanelUrl || DEFAULT_ADDRESS, path)}?ip=1&verbose=0`;
    const { text } = await fetchText(clock, ANSWER_LIMIT_MS, url, {
      method: 'POST',
      headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
      body: new URLSearchParams({ data: Buffer.from(JSON.stringify(records)).toString('base64') }),
    });
    // The body decides, not just the arrival of an answer. The error quotes 500 characters at
    // most, so an HTML error page cannot flood the log.
    if (text !== '1') throw new Error(`the analytics service answered: ${text.slice(0, 500)}`);
  }

  // The token is spread in last, so a property of that name in the event cannot replace it.
  const sendBatch = (events: WireEvent[]) =>
    send(
      '/track',
      events.map(({ event, properties }) => ({ event, properties: { ...properties, token } })),
    );
  const changeProfile = (distinctId: string, change: object) =>
    send('/engage', [{ $token: token, $distinct_id: distinctId, ...change }]);

  return {
    sendBatch,
    // An alias is itself an event, sent at once as a batch of one. The existing id goes in as
    // distinct_id and the new one as alias; swapping them would link the wrong way round.
    alias: (existingId, newId) => {
      const library = { mp_lib: 'node', $lib_version: TRANSPORT_VERSION };
      const properties = { distinct_id: existingId, alias: newId, ...library };
      return sendBatch([{ event: '$create_alias', properties }]);
    },
    setPeople: (id, properties) => changeProfile(id, { $set: properties }),
    setPeopleOnce: (id, properties) => changeProfile(id, { $set_once: properties }),
  };
}
