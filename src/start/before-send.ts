import { cleanEvent } from '@corvantile/corv-shared/common/utils/sentry-filters/cleaning';
import { applyFingerprintAndDedup } from '@corvantile/corv-shared/common/utils/sentry-filters/dedup';
import { getEventMessage, type ReportEvent } from '@corvantile/corv-shared/common/utils/sentry-filters/event';
import { isNetworkNoise } from '@corvantile/corv-shared/common/utils/sentry-filters/noise';

/** The main process's last word on an event: scrubbed and fingerprinted, or null to drop it. */
export function beforeSend<Event extends ReportEvent>(
  event: Event,
  thrown: unknown,
  version: string,
): Event | null {
  event.tags = { ...event.tags, main_version: version };
  if (isBrokenPipe(event, thrown) || isNetworkNoise(event, getEventMessage(event))) return null;
  cleanEvent(event);
  return applyFingerprintAndDedup(event);
}

function isBrokenPipe(event: ReportEvent, thrown: unknown): boolean {
  const { code, message } = Object(thrown) as { code?: unknown; message?: unknown };
  if (code === 'EPIPE' || (typeof message === 'string' && message.includes('EPIPE'))) return true;
  return event.exception?.values?.some(({ value = '' }) => /EPIPE|broken pipe/.test(value)) ?? false;
}
