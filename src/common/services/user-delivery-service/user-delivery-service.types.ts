import type {
  NotificationItem,
  SignalItem,
  SignalType,
} from '@corvantile/corv-shared/desktop/events/user-delivery-events';

/**
 * Follows the signed-in user's notifications and signals, and announces each new one as `USER_NOTIFICATION`
 * or `USER_SIGNAL`. Starts at `SIGN_IN` and forgets everything at `SIGN_OUT`.
 */
export interface UserDeliveryService {
  /** Starts the delivery when a user is signed in already. Never rejects. */
  run(): Promise<void>;
  /** Starts the delivery anew. Never rejects. */
  init(): Promise<void>;
  stopAll(): void;
  /** The items of the last answer. */
  getNotifications(): NotificationItem[];
  /** The latest signal of that payload type. */
  getSignalByType(type: SignalType): SignalItem | null;
  markSeen(ids: string[]): Promise<void>;
}
