import {
  NotificationsQuery,
  SignalsQuery,
} from '@corvantile/corv-shared/desktop/api/notifications/operations.generated';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type {
  NotificationItem,
  SignalItem,
  SignalType,
} from '@corvantile/corv-shared/desktop/events/user-delivery-events';
import { dispose } from '@corvantile/framework/disposable';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Timers } from '@corvantile/framework/time/waits';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { GqlRequestOptions, GraphqlRequestConnector } from '../gql-api-service/gql-api-service.types';
import { isWhole } from '../gql-api-service/partial-answers';
import { Fetches } from './fetches';

const logger = getLogger(LoggingCategory.UserDeliveryService);

const MAX_REMEMBERED_SIGNAL_IDS = 200;

/** What one signed-in user has received. Once it is disposed, answers that are still on their way are dropped. */
export class Inbox implements Disposable {
  readonly #connect: () => Promise<GraphqlRequestConnector>;
  readonly #bus: BaseEventBus;
  readonly #signals = new Map<SignalType, SignalItem>();
  readonly #signalIds = new Set<string>();
  #notifications: NotificationItem[] = [];
  readonly #notificationIds = new Set<string>();
  readonly #notificationFetches: Fetches;
  readonly #signalFetches: Fetches;
  /** The earliest time from which signals are missing. */
  #since = Infinity;
  #isOpen = true;

  constructor(connect: () => Promise<GraphqlRequestConnector>, bus: BaseEventBus, clock: Timers) {
    this.#connect = connect;
    this.#bus = bus;
    this.#notificationFetches = new Fetches(clock, () => this.#loadNotifications());
    this.#signalFetches = new Fetches(clock, () => this.#loadSignals());
  }

  get notifications(): NotificationItem[] {
    return this.#notifications;
  }

  latestSignal(type: SignalType): SignalItem | null {
    return this.#signals.get(type) ?? null;
  }

  /** The next answer's items all count as new. */
  forgetNotificationIds(): void {
    this.#notificationIds.clear();
  }

  fetchNotifications(): void {
    void this.#notificationFetches.ask();
  }

  /** Calls that come during a fetch collapse into one more, from the earliest of their times. */
  fetchSignals(since: number): void {
    this.#since = Math.min(this.#since, since);
    void this.#signalFetches.ask();
  }

  /** What has failed, without waiting any longer. */
  repeatFailedFetches(): void {
    this.#notificationFetches.retryNow();
    this.#signalFetches.retryNow();
  }

  [Symbol.dispose](): void {
    this.#isOpen = false;
    dispose(this.#notificationFetches);
    dispose(this.#signalFetches);
  }

  async #loadNotifications(): Promise<boolean> {
    const answer = await this.#ask('fetchNotifications', { query: NotificationsQuery });
    const items = answer?.notifications?.notifications?.items;
    if (!items || !this.#isOpen) return false;
    const hasAll = isWhole(answer);
    // One that still lacks what it is to say comes with the next answer.
    for (const item of items) if (item.payload || hasAll) this.#announceNotification(item);
    this.#notifications = items;
    logger.info('notifications updated', { count: items.length });
    return hasAll;
  }

  #announceNotification(item: NotificationItem): void {
    if (this.#notificationIds.has(item.id)) return;
    this.#notificationIds.add(item.id);
    const payload = item.payload ?? null;
    this.#bus.dispatchEvent(CommonEventBusKeys.USER_NOTIFICATION, {
      ...item,
      __typename: payload?.__typename ?? null,
      payload,
    });
  }

  async #loadSignals(): Promise<boolean> {
    const since = this.#since;
    this.#since = Infinity;
    const variables = { since: new Date(since).toISOString() };
    const answer = await this.#ask('fetchSignals', { query: SignalsQuery, variables });
    const items = answer?.notifications?.signals?.items;
    const hasAll = !!items && isWhole(answer);
    if (!hasAll) this.#since = Math.min(this.#since, since);
    if (!items || !this.#isOpen) return false;
    for (const item of items) this.#takeSignal(item);
    logger.info('signals updated', { count: items.length });
    return hasAll;
  }

  async #ask<Data, Variables>(
    name: string,
    options: GqlRequestOptions<Data, Variables>,
  ): Promise<Data | null> {
    try {
      return await (await this.#connect()).request(options);
    } catch (error) {
      logger.error(`${name} failed`, error);
      return null;
    }
  }

  #takeSignal(item: SignalItem): void {
    const { id, payload } = item;
    if (!payload?.__typename || this.#signalIds.has(id)) return;
    this.#signalIds.add(id);
    const [oldest = id] = this.#signalIds;
    if (this.#signalIds.size > MAX_REMEMBERED_SIGNAL_IDS) this.#signalIds.delete(oldest);
    this.#signals.set(payload.__typename, item);
    this.#bus.dispatchEvent(CommonEventBusKeys.USER_SIGNAL, {
      ...item,
      __typename: payload.__typename,
      payload,
    });
  }
}
