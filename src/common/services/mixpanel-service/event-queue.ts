/*
 * Holds analytics events until the transport has taken them or their attempts run out. An admitted
 * event waits in the batch queue; on each tick of the loop up to 50 events move in flight, from
 * the retry queue first and from the batch queue only when that is empty. A failed batch returns
 * to the retry queue. Admission relies on the size map and its total, which have to change
 * together. Stored events must be loaded before the loop starts, because loading replaces the
 * retry queue.
 */
import { dispose } from '@corvantile/framework/disposable';
import type { Logger } from '@corvantile/framework/log-levels';
import type { Clock } from '@corvantile/framework/time/clock';
import type { StoreService } from '../store-service/store-service.types';
import type { AnalyticsTransport } from './analytics-transport';
import { isQueuedEvent, type QueuedAnalyticsEvent, toWireEvent } from './queued-event';

export const PENDING_EVENTS_STORAGE_KEY = '__analytics__:mp_pending_events';
const MAX_PENDING_EVENTS = 10_000;
/** In characters of JSON. Strangers can cause events, with texts of their choosing, and what is unsent is stored. */
const MAX_EVENT_SIZE = 16_000;
const MAX_PENDING_SIZE = 2_000_000;
/**
 * One batch per tick at most, so a full backlog of 10,000 events needs 200 ticks, or at least 400
 * seconds.
 */
const batchingConfig = { maxEvents: 50, flushMs: 2000 };
const retryConfig = { maxAttempts: 5 };

/** Sends events in batches, one at a time, tries failed ones again and carries the rest over a restart. */
export class EventQueue {
  readonly #transport: AnalyticsTransport;
  readonly #store: StoreService;
  readonly #clock: Clock;
  readonly #logger: Logger;
  readonly #batchQueue: QueuedAnalyticsEvent[] = [];
  #retryQueue: QueuedAnalyticsEvent[] = [];
  #inFlight: QueuedAnalyticsEvent[] = [];
  /** The size of every event that is neither sent nor given up. */
  readonly #sizes = new Map<QueuedAnalyticsEvent, number>();
  #pendingSize = 0;
  #loopTimer: Disposable | undefined;

  constructor(transport: AnalyticsTransport, store: StoreService, clock: Clock, logger: Logger) {
    this.#transport = transport;
    this.#store = store;
    this.#clock = clock;
    this.#logger = logger;
  }

  add(event: QueuedAnalyticsEvent): void {
    // A refused event never enters a queue, and its callback hears 0 right away.
    if (!this.#admit(event)) {
      this.#logger.warn('event dropped: too large, or too many are waiting');
      return this.#finish([event], 0);
    }
    this.#logger.debug('trackEvent queued', {
      event: event.eventName,
      hasDuration: event.durationSec !== undefined,
      queueLength: this.#batchQueue.push(event),
    });
  }

  startBatchingLoop(): void {
    this.#loopTimer = this.#clock.every(batchingConfig.flushMs, () => this.#flushTick());
    this.#logger.info('batching loop started', batchingConfig);
  }

  stopLoop(): void {
    if (!this.#loopTimer) return;
    dispose(this.#loopTimer);
    this.#loopTimer = undefined;
    this.#logger.info('batching loop stopped');
  }

  loadPendingEventsFromStore(): void {
    const stored = this.#store.get(PENDING_EVENTS_STORAGE_KEY);
    if (!Array.isArray(stored) || stored.length === 0) return this.#logger.debug('no pending events loaded');
    // The shape is checked first, as measuring reads the event's fields. Admission also records
    // the sizes, so loaded events count towards the same limits as new ones.
    this.#retryQueue = stored.filter(isQueuedEvent).filter((event) => this.#admit(event));
    this.#logger.info('loaded pending events', { count: this.#retryQueue.length });
    // From here on these events exist only in memory, until savePending writes back what is still
    // unsent.
    this.#store.set(PENDING_EVENTS_STORAGE_KEY, []);
    this.#logger.debug('cleared pending events in store');
  }

  /** The batch in flight is saved too: should it arrive after all, its insert ids keep it from counting twice. */
  savePending(): void {
    // Oldest first, so that after a restart the limits turn away the newest. The events are copied
    // because a callback cannot be stored, while the live ones still need theirs.
    const pending = [...this.#inFlight, ...this.#retryQueue, ...this.#batchQueue].map((event) => ({
      ...event,
      callBack: undefined,
    }));
    if (pending.length === 0) return this.#logger.debug('savePending skipped: nothing to save');
    this.#logger.debug('savePending writing to store', { count: pending.length });
    this.#store.setSync(PENDING_EVENTS_STORAGE_KEY, pending);
    this.#logger.info('savePending done');
  }

  async #flushTick(): Promise<void> {
    // A send can outlast several ticks. A second one would overwrite the batch in flight, and
    // savePending would no longer see the first.
    if (this.#inFlight.length > 0) return this.#logger.silly('flushTick skipped: already flushing');
    const fromRetry = this.#retryQueue.length > 0;
    const batch = (fromRetry ? this.#retryQueue : this.#batchQueue).splice(0, batchingConfig.maxEvents);
    if (batch.length === 0) return this.#logger.silly('flushTick skipped: queues are empty');

    // Set in the same synchronous step as the splice, so no event is missing from all three lists
    // if savePending runs during the send.
    this.#inFlight = batch;
    this.#logger.debug('sending batch', {
      count: batch.length,
      fromRetry,
      retryQueueLen: this.#retryQueue.length,
      batchQueueLen: this.#batchQueue.length,
    });
    try {
      await this.#transport.sendBatch(batch.map(toWireEvent));
      this.#finish(batch, 1);
      this.#logger.debug('batch sent successfully', { count: batch.length });
    } catch (error) {
      this.#logger.warn('track_batch returned errors; scheduling retries', error);
      this.#retryOrDrop(batch);
    }
    // Comes after the batch was finished or queued again, with no await in between, so savePending
    // finds each event once.
    this.#inFlight = [];
  }

  #retryOrDrop(batch: QueuedAnalyticsEvent[]): void {
    // The count goes up before it is compared: an event that starts at 0 is queued again after
    // failures 1 to 5 and dropped after the sixth. The count is saved with the event, so a restart
    // does not reset it.
    const { retry, drop } = Object.groupBy(batch, (event) =>
      ++event.attempt <= retryConfig.maxAttempts ? 'retry' : 'drop',
    );
    if (retry) {
      const retryQueueLen = this.#retryQueue.push(...retry);
      this.#logger.debug('re-queued for retry', { retryCount: retry.length, retryQueueLen });
    }
    if (drop) {
      this.#finish(drop, 0);
      this.#logger.error('dropping events after maxAttempts', { dropCount: drop.length });
    }
  }

  #admit(event: QueuedAnalyticsEvent): boolean {
    const size = sizeOf(event);
    // 125 events of the largest size, 16,000 characters, fill the 2,000,000 exactly; the next is
    // refused, though far fewer than 10,000 are waiting.
    const hasRoom = this.#sizes.size < MAX_PENDING_EVENTS && this.#pendingSize + size <= MAX_PENDING_SIZE;
    if (!hasRoom || size > MAX_EVENT_SIZE) return false;
    this.#sizes.set(event, size);
    this.#pendingSize += size;
    return true;
  }

  /** A callback may belong to a page that has gone; that must not count against the batch. */
  #finish(events: QueuedAnalyticsEvent[], sent: 0 | 1): void {
    for (const event of events) {
      // An event that was refused has no recorded size and takes nothing off the total.
      this.#pendingSize -= this.#sizes.get(event) ?? 0;
      this.#sizes.delete(event);
      const { callBack } = event;
      if (!callBack) continue;
      // Promise.try turns a callback that throws at once into a rejection, so both kinds of
      // failure end in the log. Nobody waits for the callback.
      Promise.try(callBack, sent).catch((error: unknown) => this.#logger.debug('callback failed', error));
    }
  }
}

/** Measures only what the caller gave. An event without a JSON form could be neither sent nor stored. */
function sizeOf({ eventName, finalProps }: QueuedAnalyticsEvent): number {
  try {
    return JSON.stringify([eventName, finalProps]).length;
  } catch {
    // A cycle or a BigInt ends up here, and no limit lets Infinity through.
    return Infinity;
  }
}
