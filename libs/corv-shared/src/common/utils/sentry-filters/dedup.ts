import { MINUTE } from '../../consts/time';
import type { ReportEvent } from './event';
import { buildFingerprint, buildFingerprintKey } from './fingerprint';

export const DEDUP_WINDOW_MS = 2 * MINUTE;
export const DEDUP_MAX_ENTRIES = 200;

/** By fingerprint key, the one sent longest ago first. */
const lastSentEventLRU = new Map<string, { lastSentAt: number; suppressed: number }>();

/** Counts a repeat, or else records the key as sent now. Repeats do not extend the window. */
export function isDuplicateWithinWindow(key: string, now: number): boolean {
  const entry = lastSentEventLRU.get(key);
  if (entry && now - entry.lastSentAt < DEDUP_WINDOW_MS) {
    entry.suppressed++;
    return true;
  }
  lastSentEventLRU.delete(key);
  lastSentEventLRU.set(key, { lastSentAt: now, suppressed: entry?.suppressed ?? 0 });
  if (lastSentEventLRU.size > DEDUP_MAX_ENTRIES) {
    const [oldest = ''] = lastSentEventLRU.keys();
    lastSentEventLRU.delete(oldest);
  }
  return false;
}

/** The repeats dropped since the count was last taken. */
export function takeSuppressedCount(key: string): number {
  const entry = lastSentEventLRU.get(key);
  if (!entry) return 0;
  const { suppressed } = entry;
  entry.suppressed = 0;
  return suppressed;
}

/** The event with its fingerprint, or null for a repeat. The next one sent tells how many were dropped. */
export function applyFingerprintAndDedup<Event extends ReportEvent>(
  event: Event,
  now = Date.now(),
): Event | null {
  event.fingerprint = buildFingerprint(event);
  const key = buildFingerprintKey(event);
  if (isDuplicateWithinWindow(key, now)) return null;
  const suppressed = takeSuppressedCount(key);
  if (suppressed > 0) event.tags = { ...event.tags, dedup_suppressed: suppressed };
  return event;
}
