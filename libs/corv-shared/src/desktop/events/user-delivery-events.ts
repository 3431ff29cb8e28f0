import type { NotificationsQuery, SignalsQuery } from '../api/notifications/operations.generated';

type ItemOf<List extends { items: unknown[] | null } | null> = NonNullable<
  NonNullable<List>['items']
>[number];

/** As the backend sends it. */
export type NotificationItem = ItemOf<NonNullable<NotificationsQuery['notifications']>['notifications']>;
/** As the backend sends it. */
export type SignalItem = ItemOf<NonNullable<SignalsQuery['notifications']>['signals']>;

export type SignalPayload = NonNullable<SignalItem['payload']>;
export type SignalType = SignalPayload['__typename'];

/** An item of the user's notification centre. */
export interface UserNotification extends NotificationItem {
  __typename: NonNullable<NotificationItem['payload']>['__typename'] | null;
}

/** A short message for the desktop side. Narrow it by `payload.__typename`. */
export interface UserSignal extends SignalItem {
  __typename: SignalType;
  payload: SignalPayload;
}
