/*
 * Keeps notifications and signals in memory and answers the GraphQL fields that read them, add to
 * them and mark them seen. Both ways of adding store the item first and then write a small
 * document that carries the new length, so whoever reacts to the write can already query the item.
 */
import { randomUUID } from 'node:crypto';
import type {
  NotificationItem,
  SignalItem,
  SignalPayload,
} from '@corvantile/corv-shared/desktop/events/user-delivery-events';
import type { DocumentStore } from '../document-store/document-store';
import { type GraphqlBackends, requireSignIn } from './graphql-backends';

const UPDATED = 0;

/** The notifications backend: it keeps the items, and touches a watched document for each new one. */
export class NotificationSource {
  /** Newest first. */
  readonly notifications: NotificationItem[] = [];
  readonly #signals: SignalItem[] = [];

  constructor(
    backends: GraphqlBackends,
    private readonly documents: DocumentStore,
  ) {
    backends.resolve('notifications', {
      notifications: (_, caller) => {
        requireSignIn(caller);
        return this.#fields();
      },
      sendNotification: ({ title }: { title: string }) => this.notify(title),
      sendSignal: ({ xp }: { xp: number }) =>
        this.signal({ __typename: 'BattlePassXpEarnedPayload', bpId: 'season-1', xp }),
    });
  }

  /** Gives the new item's id. */
  notify(title: string): string {
    const id = randomUUID();
    // `Status` is the same on every write, so the length that `unshift` returns makes the
    // difference: a second item writes 2 after 1.
    const count = this.notifications.unshift({
      id,
      createdAt: new Date().toISOString(),
      seenAt: null,
      type: 'MISSION_COMPLETED',
      payload: { __typename: 'MissionCompletedPayload', title, rewardXp: 100, missionId: id },
    });
    // A client hears of a write only when a value changed.
    this.documents.write('notifications', { Status: UPDATED, Count: count });
    return id;
  }

  /** Gives the new item's id. */
  signal(payload: SignalPayload): string {
    // One date serves both the item and the document, so `createdAt` and `LastSignalAt` name the
    // same millisecond.
    const [id, now] = [randomUUID(), new Date()];
    const count = this.#signals.push({ id, createdAt: now.toISOString(), payload });
    this.documents.write('signals', { Status: UPDATED, LastSignalAt: now.getTime(), Count: count });
    return id;
  }

  #fields() {
    return {
      id: 'notifications',
      init: () => ({
        notificationsDetails: this.documents.connectionDetails('notifications'),
        signalsDetails: this.documents.connectionDetails('signals'),
      }),
      // Without a limit, `slice(0, undefined)` gives the whole list.
      notifications: ({ limit }: { limit?: number }) => ({ items: this.notifications.slice(0, limit) }),
      // Times from `toISOString` sort as text in the order of time, so `since` has to come in that
      // format. A signal from exactly that moment is included.
      signals: ({ since = '' }) => ({ items: this.#signals.filter(({ createdAt }) => createdAt >= since) }),
      markSeen: ({ ids }: { ids: string[] }) => {
        // An item seen before keeps its first time, and unknown ids are ignored. The answer counts
        // the whole list: with three unread items and two of their ids it is 1.
        for (const item of this.notifications)
          if (ids.includes(item.id)) item.seenAt ??= new Date().toISOString();
        return { unreadCount: this.notifications.filter(({ seenAt }) => !seenAt).length };
      },
    };
  }
}
