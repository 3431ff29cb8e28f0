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
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { GraphqlRequestConnector } from '../gql-api-service/gql-api-service.types';

const logger = getLogger(LoggingCategory.UserDeliveryService);

const MAX_REMEMBERED_SIGNAL_IDS = 200;

/** What one signed-in user has received. Once it is disposed, answers that are still on their way are dropped. */
export class Inbox implements Disposable {
  readonly #connect: () => Promise<GraphqlRequestConnector>;
  readonly #bus: BaseEventBus;
  readonly #signals = new Map<SignalType, SignalItem>();
  readonly #signalIds = new Set<string>();
  #notifications: NotificationItem[] = [];
  #notificationIds = new Set<string>();
  #isFetchingNotifications = false;
  #isFetchingSignals = false;
  #pendingSince: number | undefined;
  #isOpen = true;

  constructor(connect: () => Promise<GraphqlRequestConnector>, bus: BaseEventBus) {
    this.#connect = connect;
    this.#bus = bus;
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

  async fetchNotifications(): Promise<void> {
    if (this.#isFetchingNotifications) return;
    this.#isFetchingNotifications = true;
    try {
      const answer = await (await this.#connect()).request({ query: NotificationsQuery });
      if (this.#isOpen) this.#takeNotifications(answer?.notifications?.notifications?.items ?? []);
    } catch (error) {
      logger.error('fetchNotifications failed', error);
    }
    this.#isFetchingNotifications = false;
  }

  /** Calls that come during a fetch collapse into one more, from the earliest of their times. */
  async fetchSignals(since: number): Promise<void> {
    this.#pendingSince = Math.min(this.#pendingSince ?? since, since);
    if (this.#isFetchingSignals) return;
    this.#isFetchingSignals = true;
    while (this.#isOpen && this.#pendingSince !== undefined) {
      const from = this.#pendingSince;
      this.#pendingSince = undefined;
      await this.#fetchSignalsOnce(from).catch((error: unknown) =>
        logger.error('fetchSignals failed', error),
      );
    }
    this.#isFetchingSignals = false;
  }

  [Symbol.dispose](): void {
    this.#isOpen = false;
  }

  #takeNotifications(items: NotificationItem[]): void {
    for (const item of items) {
      if (this.#notificationIds.has(item.id)) continue;
      const payload = item.payload ?? null;
      this.#bus.dispatchEvent(CommonEventBusKeys.USER_NOTIFICATION, {
        ...item,
        __typename: payload?.__typename ?? null,
        payload,
      });
    }
    this.#notificationIds = new Set(items.map(({ id }) => id));
    this.#notifications = items;
    logger.info('notifications updated', { count: items.length });
  }

  async #fetchSignalsOnce(since: number): Promise<void> {
    const variables = { since: new Date(since).toISOString() };
    const answer = await (await this.#connect()).request({ query: SignalsQuery, variables });
    if (!this.#isOpen) return;
    const items = answer?.notifications?.signals?.items ?? [];
    for (const item of items) this.#takeSignal(item);
    logger.info('signals updated', { count: items.length });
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
