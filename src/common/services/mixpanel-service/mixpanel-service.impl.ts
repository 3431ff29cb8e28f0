/*
 * Tracks analytics events under the id of the user or, while there is none, of the device. Until
 * init has run, events, identities and profile changes are refused with a logged error. A tracked
 * event is completed with the device facts, the current ids, the super properties and any running
 * timer, then sent in batches by the queue, which retries it. Aliases and profile changes go
 * straight to the transport, and a failure there is only logged. Unsent events are saved on
 * quitting and again on disposal.
 */
import { randomUUID } from 'node:crypto';
import { release, type } from 'node:os';
import type {
  AnalyticsCallback,
  AnalyticsProps,
} from '@corvantile/corv-shared/common/types/analytics-client.types';
import { installAnalyticsClient } from '@corvantile/corv-shared/common/utils/mixpanel';
import { dispose } from '@corvantile/framework/disposable';
import { createLogger, type Logger } from '@corvantile/framework/log-levels';
import type { Clock } from '@corvantile/framework/time/clock';
import type { Runtime } from '@corvantile/platform/runtime/runtime.types';
import { errorReporter } from '../../core/error-reports/error-reports';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import { getPrimaryDisplaySize } from '../../utils/displays';
import type { EnvService } from '../env-service/env-service.types';
import type { StoreService } from '../store-service/store-service.types';
import { type AnalyticsTransport, createAnalyticsTransport, TRANSPORT_VERSION } from './analytics-transport';
import { EventQueue } from './event-queue';
import type { MixpanelService } from './mixpanel-service.types';
import type { DeviceFacts } from './queued-event';

export const MP_DEVICE_ID_STORAGE_KEY = '__analytics__:mp_device_id';
const ANON_PREFIX = '$device:';
const NOT_INITIALIZED = 'mixpanel must be initialized';

/**
 * Timers and super properties can be set before init and count for the events tracked after it.
 */
export class MixpanelServiceImpl implements MixpanelService, Disposable {
  readonly #store: StoreService;
  readonly #clock: Clock;
  readonly #transport: AnalyticsTransport;
  readonly #version: string;
  readonly #device: DeviceFacts;
  readonly #logger: Logger;
  readonly #queue: EventQueue;
  readonly #timers = new Map<string, number>();
  /**
   * Field initialisers run before the constructor body, so a method called from inside the
   * installation would find the store, the logger and the queue undefined.
   */
  readonly #installation = installAnalyticsClient(this);
  #superProps: Record<string, unknown> = {};
  #loaded = false;
  #deviceId = '';
  #userId: string | null = null;

  constructor(
    env: EnvService,
    store: StoreService,
    runtime: Runtime,
    clock: Clock,
    transport = createAnalyticsTransport(env.getConfig(), clock),
  ) {
    this.#store = store;
    this.#clock = clock;
    this.#transport = transport;
    this.#version = env.getVersion();
    this.#device = describeDevice(runtime, this.#version);
    this.#logger = prefixedLogger(`[mp(${this.#device.mpLib})] `);
    this.#queue = new EventQueue(transport, store, clock, this.#logger);
  }

  init(): void {
    if (this.#loaded) return this.#logger.warn('init called twice — ignored');
    // A stored id is used again, so an anonymous user stays the same one over restarts.
    this.#deviceId = this.#store.get(MP_DEVICE_ID_STORAGE_KEY, '');
    if (this.#deviceId) {
      this.#logger.debug('loaded existing deviceId from store');
    } else {
      this.#deviceId = randomUUID();
      this.#store.touch(MP_DEVICE_ID_STORAGE_KEY, this.#deviceId);
      this.#logger.info('generated new deviceId and saved');
    }
    // Needs the device id to be in place, since the anonymous id given to the error reports is
    // built from it.
    this.#setUser(null);
    this.#loaded = true;
    const screen = { width: this.#device.screenWidth, height: this.#device.screenHeight };
    this.#logger.info('mixpanel initialized', { version: this.#version, screen });
    this.#queue.loadPendingEventsFromStore();
    this.#queue.startBatchingLoop();
  }

  isLoaded(): boolean {
    return this.#loaded;
  }

  getDistinctId(): string {
    // With device id abc this gives $device:abc until a user is set, and from then on the bare
    // user id. The prefix is how identify and alias tell the two apart.
    return this.#userId ?? ANON_PREFIX + this.#deviceId;
  }

  trackEvent(eventName: string, properties?: AnalyticsProps, callBack?: AnalyticsCallback): void {
    if (!this.#loaded) {
      // The event never reaches the queue, which would otherwise answer the callback, so that is
      // done here.
      callBack?.(0);
      return this.#logger.error(NOT_INITIALIZED);
    }
    const now = this.#clock.now();
    const timedFrom = this.#timers.get(eventName);
    // A timer serves one event: the next of the same name has no duration unless timeEvent is
    // called again.
    this.#timers.delete(eventName);
    // Ids and properties are fixed at this moment, so a later identify or reset leaves waiting
    // events as they are. The insert id is made here and stays the same through retries. Where
    // names clash, the event's own property wins: a super property plan of 1 and an event's plan
    // of 2 give 2.
    this.#queue.add({
      ...this.#device,
      identity: { distinctId: this.getDistinctId(), deviceId: this.#deviceId, userId: this.#userId },
      insertId: randomUUID(),
      timeStampSec: wholeSeconds(now),
      eventName,
      finalProps: { ...this.#superProps, ...properties },
      durationSec: timedFrom === undefined ? undefined : wholeSeconds(now - timedFrom),
      attempt: 0,
      callBack,
    });
  }

  timeEvent(event: string): void {
    // A second call for the same name starts the timer afresh.
    this.#timers.set(event, this.#clock.now());
    this.#logger.debug('timeEvent started', { event });
  }

  identify(userId: string): void {
    if (!this.#loaded) return this.#logger.error(NOT_INITIALIZED);
    const previous = this.getDistinctId();
    if (!userId || userId === previous) {
      return this.#logger.error(
        `userId ${userId} must exist and previous distinctId ${previous} must be different from the userId`,
      );
    }
    // Happens even if the previous id belonged to another user: going from user A straight to user
    // B switches to B, and only the linking event below is left out.
    this.#setUser(userId);
    this.#logger.info('identify set userId', { userId });
    if (!previous.startsWith(ANON_PREFIX)) {
      return this.#logger.error(
        `to identify properly previous distinctId ${previous} musth start with $device (be anonymous)`,
      );
    }
    this.#logger.info('sending $identify to link anon to user', { anon: previous, user: userId });
    // Has to follow the change of user: the event then carries the new id as its own and the
    // anonymous one as the id to be linked.
    this.trackEvent('$identify', { $anon_distinct_id: previous });
  }

  alias(newId: string, existingId?: string): void {
    if (!this.#loaded) return this.#logger.error(`alias: ${NOT_INITIALIZED}`);
    if (typeof newId !== 'string' || !newId.trim()) {
      return this.#logger.warn('alias: newDistinctId is empty or not a string');
    }
    const ids = { original: existingId ?? this.getDistinctId(), newId };
    if (ids.original === newId) return this.#logger.debug('alias: newDistinctId equals original, skip');
    if (newId.startsWith(ANON_PREFIX)) {
      return this.#logger.warn('alias: target looks like $device:*, skipped', ids);
    }
    this.#logger.info('alias: linking IDs', ids);
    // The request takes time, and reset may run before the answer comes. Since reset rotates the
    // device id, a changed one shows that it did.
    const deviceId = this.#deviceId;
    this.#transport.alias(ids.original, newId).then(
      () => {
        const wasReset = this.#deviceId !== deviceId;
        // After a reset, identifying would sign the old user in again. If the new id is already
        // the current one, identify would merely log an error.
        if (!wasReset && this.getDistinctId() !== newId) this.identify(newId);
      },
      (error: unknown) => this.#logger.error('alias error', error),
    );
  }

  reset(): void {
    this.#logger.info('reset called: clearing user and rotating deviceId');
    // Rotated before the user is cleared, because the new anonymous id is derived from it. Without
    // a new device id, whoever uses the app next would share the anonymous id of the last user.
    this.#deviceId = randomUUID();
    this.#store.set(MP_DEVICE_ID_STORAGE_KEY, this.#deviceId);
    this.#logger.debug('new deviceId saved to store');
    this.#setUser(null);
    this.#superProps = {};
    this.#timers.clear();
  }

  superPropsSet(properties: AnalyticsProps): void {
    this.#superProps = { ...this.#superProps, ...properties };
    this.#logger.info('superPropsSet', this.#superProps);
  }

  superPropsUnset(name: string): void {
    // Removed in place, yet waiting events keep the property, as each copied the super properties
    // when it was tracked.
    delete this.#superProps[name];
    this.#logger.info(`superPropsUnset for ${name}`, this.#superProps);
  }

  peoplePropSet(properties: AnalyticsProps): void {
    if (!this.#loaded) return this.#logger.error(`before calling peoplePropSet ${NOT_INITIALIZED}`);
    this.#logger.info('peoplePropSet', properties);
    // The caller gets no sign of a failure, and the change is not kept for a later attempt.
    this.#transport
      .setPeople(this.getDistinctId(), properties)
      .catch((error: unknown) => this.#logger.error('people.set error', error));
  }

  peoplePropSetOnce(properties: AnalyticsProps): void {
    if (!this.#loaded) return this.#logger.error(`before calling peoplePropSetOnce ${NOT_INITIALIZED}`);
    this.#logger.info('peoplePropSetOnce', properties);
    // The service sets only those properties that the profile does not have yet; existing values
    // stay.
    this.#transport
      .setPeopleOnce(this.getDistinctId(), properties)
      .catch((error: unknown) => this.#logger.error('people.set_once error', error));
  }

  onBeforeQuit(): void {
    this.#logger.info('onBeforeQuit: saving pending and stopping loop');
    // Events can still be tracked after this. They wait in the queue, with no loop to send them,
    // until disposal saves again.
    this.#queue.savePending();
    this.#queue.stopLoop();
  }

  /** Saves once more, for what was tracked while the windows closed and the controllers ended. */
  [Symbol.dispose](): void {
    dispose(this.#installation);
    this.#queue.savePending();
    this.#queue.stopLoop();
  }

  /** Error reports carry the same id, so that a report can be laid beside the events that led to it. */
  #setUser(userId: string | null): void {
    this.#userId = userId;
    // Read after the assignment, so with null the reports fall back to the anonymous id rather
    // than to none.
    const id = this.getDistinctId();
    errorReporter().setTag('distinct_id', id);
    errorReporter().setUser({ id });
  }
}

/**
 * Rounds down: 1,999 ms counts as 1 second and 999 ms as 0.
 */
const wholeSeconds = (ms: number) => Math.floor(ms / 1000);

/**
 * Called once, at construction, so events go on reporting the display size of that moment even if
 * the screen changes later.
 */
function describeDevice({ app, displays }: Runtime, appVersion: string): DeviceFacts {
  const mpLib = app.host.name.toLowerCase();
  const { width, height } = getPrimaryDisplaySize(displays);
  return {
    mpLib,
    libVersion: TRANSPORT_VERSION,
    sentByLibVersion: `${mpLib}-mixpanel/${appVersion}`,
    osName: type(),
    osVersion: release(),
    browserVersion: app.host.version,
    screenWidth: width,
    screenHeight: height,
  };
}

/**
 * Each level looks up the method of the same name on the background logger at the time of the
 * call, puts the prefix before the text and passes the other values on unchanged.
 */
function prefixedLogger(prefix: string): Logger {
  const logger = getLogger(LoggingCategory.Background);
  return createLogger(
    (level) =>
      (text, ...values) =>
        logger[level](`${prefix}${text}`, ...values),
  );
}
