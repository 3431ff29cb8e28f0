import { cleanEvent } from '@corvantile/corv-shared/common/utils/sentry-filters/cleaning';
import { applyFingerprintAndDedup } from '@corvantile/corv-shared/common/utils/sentry-filters/dedup';
import { getEventMessage, type ReportEvent } from '@corvantile/corv-shared/common/utils/sentry-filters/event';
import { isNetworkNoise } from '@corvantile/corv-shared/common/utils/sentry-filters/noise';

/**
 * The folder of a Windows user, which often bears his real name, in whatever way the path is written. Most of ours lie
 * below its `AppData`, wherever that is.
 */
const USER_FOLDER =
  /(?<=\b[a-z]:[\\/]+users[\\/]+)[^\\/:*?"<>|\r\n]+|(?<=[\\/])[^\\/:*?"<>|\r\n]+(?=[\\/]+appdata\b)/gi;

/** The main process's last word on an event: scrubbed and fingerprinted, or null to drop it. */
export function beforeSend<Event extends ReportEvent>(
  event: Event,
  thrown: unknown,
  version: string,
): Event | null {
  event.tags = { ...event.tags, main_version: version };
  if (isBrokenPipe(event, thrown) || isNetworkNoise(event, getEventMessage(event))) return null;
  cleanEvent(event);
  // The client's own notes on the event are not sent, and go round in circles.
  const { sdkProcessingMetadata: _notes, ...sent } = event as Event & { sdkProcessingMetadata?: unknown };
  Object.assign(event, hideUser(sent));
  return applyFingerprintAndDedup(event);
}

function isBrokenPipe(event: ReportEvent, thrown: unknown): boolean {
  const { code, message } = Object(thrown) as { code?: unknown; message?: unknown };
  if (code === 'EPIPE' || (typeof message === 'string' && message.includes('EPIPE'))) return true;
  return event.exception?.values?.some(({ value = '' }) => /EPIPE|broken pipe/.test(value)) ?? false;
}

function hideUser(value: unknown): unknown {
  if (typeof value === 'string') return value.replace(USER_FOLDER, '<user>');
  if (Array.isArray(value)) return value.map(hideUser);
  if (typeof value !== 'object' || value === null) return value;
  return Object.fromEntries(Object.entries(value).map(([name, part]) => [name, hideUser(part)]));
}
