/*
 * Decides what a page's error reporter may send. An event passes the noise checks, then sampling,
 * cleaning and deduplication, while a breadcrumb is judged on its own fields alone. Both hooks
 * return null to drop their input.
 */
import { cleanEvent, type CleanOptions } from './cleaning';
import { applyFingerprintAndDedup } from './dedup';
import { getEventMessage, type ReportBreadcrumb, type ReportEvent } from './event';
import {
  isExpectedError,
  isFirstPartyUrl,
  isInjectedScriptNoise,
  isNetworkNoise,
  isNoisyConsoleBreadcrumb,
  isOpaqueNoise,
  isThirdPartyListenerNoise,
  isThirdPartyNoise,
} from './noise';
import { applyBucketedSampling } from './sampling';

/** A page's event hook: the cleaned event, or null for noise and repeats. */
export function defaultBeforeSend<Event extends ReportEvent>(
  event: Event,
  options?: CleanOptions,
): Event | null {
  const message = getEventMessage(event);
  const isNoise =
    isOpaqueNoise(event) ||
    isExpectedError(message) ||
    isThirdPartyNoise(message) ||
    isInjectedScriptNoise(event) ||
    isThirdPartyListenerNoise(event) ||
    isNetworkNoise(event, message);
  // Deduplication records a key as sent, so it must come last: an event dropped here leaves no
  // entry that would suppress a later one.
  if (isNoise || !applyBucketedSampling(event, message)) return null;
  cleanEvent(event, options);
  return applyFingerprintAndDedup(event);
}

/** A page's breadcrumb hook: drops foreign requests, and console output other than our own errors. */
export function filterBreadcrumb<Breadcrumb extends ReportBreadcrumb>(
  breadcrumb: Breadcrumb,
): Breadcrumb | null {
  const { category, data } = breadcrumb;
  if (category === 'fetch' || category === 'xhr') {
    // A request is dropped only for an address known to be foreign; one without a text address
    // stays.
    return typeof data?.url === 'string' && !isFirstPartyUrl(data.url) ? null : breadcrumb;
  }
  return category !== 'console' || isOwnConsoleError(breadcrumb) ? breadcrumb : null;
}

function isOwnConsoleError({ level, message = '', data }: ReportBreadcrumb): boolean {
  if (level !== 'error' && level !== 'fatal') return false;
  const values: unknown[] = Array.isArray(data?.arguments) ? data.arguments : [];
  const texts = values.filter((value) => typeof value === 'string');
  // One advertising name in either the message or the text arguments is enough to drop the entry.
  return !isNoisyConsoleBreadcrumb(message) && !isNoisyConsoleBreadcrumb(texts.join(' '));
}
