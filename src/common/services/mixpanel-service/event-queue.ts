import { dispose } from '@corvantile/framework/disposable';
import type { Logger } from '@corvantile/framework/log-levels';
import type { Clock } from '@corvantile/framework/time/clock';
import type { StoreService } from '../store-service/store-service.types';
import type { AnalyticsTransport } from './analytics-transport';
import { isQueuedEvent, type QueuedAnalyticsEvent, toWireEvent } from './queued-event';

export const PENDING_EVENTS_STORAGE_KEY = '__analytics__:mp_pending_events';
const MAX_PENDING_EVENTS = 10_000;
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
  #loopTimer: Disposable | undefined;

  constructor(transport: AnalyticsTransport, store: StoreService, clock: Clock, logger: Logger) {
    this.#transport = transport;
    this.#store = store;
    this.#clock = clock;
    this.#logger = logger;
  }

  add(event: QueuedAnalyticsEvent): void {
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
    this.#retryQueue = stored.filter(isQueuedEvent).slice(0, MAX_PENDING_EVENTS);
    this.#logger.info('loaded pending events', { count: this.#retryQueue.length });
    this.#store.set(PENDING_EVENTS_STORAGE_KEY, []);
    this.#logger.debug('cleared pending events in store');
  }

  /** The batch in flight is saved too: should it arrive after all, its insert ids keep it from counting twice. */
  savePending(): void {
    const pending = [...this.#inFlight, ...this.#retryQueue, ...this.#batchQueue]
      .slice(0, MAX_PENDING_EVENTS)
      .map((event) => ({ ...event, callBack: undefined }));
    if (pending.length === 0) return this.#logger.debug('savePending skipped: nothing to save');
    this.#logger.debug('savePending writing to store', { count: pending.length });
    this.#store.setSync(PENDING_EVENTS_STORAGE_KEY, pending);
    this.#logger.info('savePending done');
  }

  async #flushTick(): Promise<void> {
    if (this.#inFlight.length > 0) return this.#logger.silly('flushTick skipped: already flushing');
    const fromRetry = this.#retryQueue.length > 0;
    const batch = (fromRetry ? this.#retryQueue : this.#batchQueue).splice(0, batchingConfig.maxEvents);
    if (batch.length === 0) return this.#logger.silly('flushTick skipped: queues are empty');

    this.#inFlight = batch;
    this.#logger.debug('sending batch', {
      count: batch.length,
      fromRetry,
      retryQueueLen: this.#retryQueue.length,
      batchQueueLen: this.#batchQueue.length,
    });
    try {
      await this.#transport.sendBatch(batch.map(toWireEvent));
      this.#tellCallers(batch, 1);
      this.#logger.debug('batch sent successfully', { count: batch.length });
    } catch (error) {
      this.#logger.warn('track_batch returned errors; scheduling retries', error);
      this.#retryOrDrop(batch);
    }
    this.#inFlight = [];
  }

  #retryOrDrop(batch: QueuedAnalyticsEvent[]): void {
    const { retry, drop } = Object.groupBy(batch, (event) =>
      ++event.attempt <= retryConfig.maxAttempts ? 'retry' : 'drop',
    );
    if (retry) {
      const retryQueueLen = this.#retryQueue.push(...retry);
      this.#logger.debug('re-queued for retry', { retryCount: retry.length, retryQueueLen });
    }
    if (drop) {
      this.#tellCallers(drop, 0);
      this.#logger.error('dropping events after maxAttempts', { dropCount: drop.length });
    }
  }

  /** A callback may belong to a page that has gone; that must not count against the batch. */
  #tellCallers(events: QueuedAnalyticsEvent[], sent: 0 | 1): void {
    for (const { callBack } of events) {
      if (!callBack) continue;
      Promise.try(callBack, sent).catch((error: unknown) => this.#logger.debug('callback failed', error));
    }
  }
}
