import {
  MarkSeenMutation,
  StartListeningMutation,
} from '@corvantile/corv-shared/desktop/api/notifications/operations.generated';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type {
  NotificationItem,
  SignalItem,
  SignalType,
} from '@corvantile/corv-shared/desktop/events/user-delivery-events';
import { dispose } from '@corvantile/framework/disposable';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { ALL_DAY, TryAgain } from '@corvantile/framework/time/try-again';
import type { Timers } from '@corvantile/framework/time/waits';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { AuthService } from '../auth-service/auth-service.types';
import {
  type DocumentData,
  type DocumentStoreService,
  FirestoreDocStatus,
} from '../document-store-service/document-store-service.types';
import { readStatus } from '../document-store-service/watched-document';
import type { EnvService } from '../env-service/env-service.types';
import {
  type GqlApiService,
  GqlConnectionType,
  type GraphqlRequestConnector,
} from '../gql-api-service/gql-api-service.types';
import { isWhole } from '../gql-api-service/partial-answers';
import { Inbox } from './inbox';
import type { UserDeliveryService } from './user-delivery-service.types';

const logger = getLogger(LoggingCategory.UserDeliveryService);

type Auth = Pick<AuthService, 'isAuthorized'>;
type Stream = 'notificationsDetails' | 'signalsDetails';
type Documents = Pick<DocumentStoreService, 'firestoreConnectAndListenToDoc'>;

export class UserDeliveryServiceImpl implements UserDeliveryService, Disposable {
  readonly #connect: () => Promise<GraphqlRequestConnector>;
  readonly #auth: Auth;
  readonly #newInbox: () => Inbox;
  readonly #documents: Documents;
  readonly #tryAgain: TryAgain;
  readonly #isOn: boolean;
  readonly #owned = new DisposableStack();
  /** Those of the latest start. A start that finds its own stack disposed has been overtaken. */
  #watches = new DisposableStack();
  #inbox: Inbox;
  #isStarted = false;

  constructor(
    gql: GqlApiService,
    auth: Auth,
    bus: BaseEventBus,
    documents: Documents,
    clock: Timers,
    env: EnvService,
  ) {
    this.#connect = () => gql.getConnection(GqlConnectionType.NOTIFICATION_GQL_CONNECTION);
    this.#auth = auth;
    this.#documents = documents;
    this.#tryAgain = new TryAgain(clock, ALL_DAY);
    this.#isOn = env.getConfig().notificationGqlHttpUrl !== '';
    this.#newInbox = () => new Inbox(this.#connect, bus, clock);
    this.#inbox = this.#newInbox();
    this.#owned.use(bus.addEventListener(CommonEventBusKeys.SIGN_IN, () => this.init()));
    this.#owned.use(bus.addEventListener(CommonEventBusKeys.SIGN_OUT, () => this.#forgetUser()));
    // Where a token could be renewed, there is a line again.
    this.#owned.use(
      bus.addEventListener(CommonEventBusKeys.ON_REFRESH_TOKEN, () => {
        this.#tryAgain.now();
        this.#inbox.repeatFailedFetches();
      }),
    );
  }

  async run(): Promise<void> {
    const watches = this.#watches;
    if ((await this.#auth.isAuthorized()) && !watches.disposed && !this.#isStarted) await this.init();
  }

  async init(): Promise<void> {
    this.stopAll();
    if (!this.#isOn) return;
    this.#isStarted = true;
    this.#inbox.forgetNotificationIds();
    await this.#keepStarting(this.#watches, this.#inbox);
  }

  stopAll(): void {
    this.#tryAgain.reset();
    this.#watches.dispose();
    this.#watches = new DisposableStack();
  }

  getNotifications(): NotificationItem[] {
    return this.#inbox.notifications;
  }

  getSignalByType(type: SignalType): SignalItem | null {
    return this.#inbox.latestSignal(type);
  }

  async markSeen(ids: string[]): Promise<void> {
    await (await this.#connect()).request({ query: MarkSeenMutation, variables: { ids } });
  }

  [Symbol.dispose](): void {
    this.#owned.dispose();
    this.#forgetUser();
  }

  #forgetUser(): void {
    this.stopAll();
    this.#isStarted = false;
    dispose(this.#inbox);
    this.#inbox = this.#newInbox();
  }

  /** Returns after the first try. The app often starts before the machine has a line. */
  async #keepStarting(watches: DisposableStack, inbox: Inbox, watched = new Set<Stream>()): Promise<void> {
    const isListening = await this.#start(watches, inbox, watched).catch((error: unknown) =>
      logger.error('init failed', error),
    );
    if (!isListening && !watches.disposed)
      this.#tryAgain.later(() => this.#keepStarting(watches, inbox, watched));
  }

  /** True when both streams are watched, or the one that the user has. Those in `watched` are left as they are. */
  async #start(watches: DisposableStack, inbox: Inbox, watched: Set<Stream>): Promise<boolean> {
    const answer = await (await this.#connect()).request({ query: StartListeningMutation });
    if (watches.disposed) return false;
    const details = answer?.notifications?.init;
    if (!details) {
      logger.error('init: empty response');
      return false;
    }
    const { error, errorMessage } = details;
    if (!details.notificationsDetails) logger.error('init: no notificationsToken', { error, errorMessage });
    if (!details.signalsDetails) logger.error('init: no signalsToken', { error, errorMessage });

    const listeners: Record<Stream, (data: DocumentData) => unknown> = {
      notificationsDetails: () => inbox.fetchNotifications(),
      signalsDetails: (data) => {
        if (data?.LastSignalAt != null) inbox.fetchSignals(Number(data.LastSignalAt));
      },
    };
    for (const stream of ['notificationsDetails', 'signalsDetails'] as const)
      if (!watched.has(stream) && (await this.#watch(watches, details[stream], listeners[stream])))
        watched.add(stream);
    return watched.size === 2 || (watched.size === 1 && isWhole(answer));
  }

  async #watch(
    watches: DisposableStack,
    details: string | null,
    onUpdated: (data: DocumentData) => unknown,
  ): Promise<boolean> {
    if (!details || watches.disposed) return false;
    try {
      const watch = await this.#documents.firestoreConnectAndListenToDoc(details, (data) => {
        if (watches.disposed) return;
        const status = readStatus(data);
        if (status === FirestoreDocStatus.Error) logger.error('firestore - error status');
        if (status === FirestoreDocStatus.Updated) onUpdated(data);
      });
      if (watches.disposed) dispose(watch);
      else watches.use(watch);
      return true;
    } catch (error) {
      logger.error('listenToMessages - unexpected error', error);
      return false;
    }
  }
}
