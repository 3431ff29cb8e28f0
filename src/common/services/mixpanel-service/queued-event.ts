import type {
  AnalyticsCallback,
  AnalyticsProps,
} from '@corvantile/corv-shared/common/types/analytics-client.types';
import { omitNullable } from '@corvantile/corv-shared/common/utils/object';

export interface DeviceFacts {
  /** The name of the desktop runtime, in lower case. */
  mpLib: string;
  libVersion: string;
  sentByLibVersion: string;
  osName: string;
  osVersion: string;
  browserVersion: string;
  screenWidth?: number;
  screenHeight?: number;
}

/** Holds all that was true when the event was tracked, since it may be sent by a later run. */
export interface QueuedAnalyticsEvent extends DeviceFacts {
  identity: { distinctId: string; deviceId: string; userId: string | null };
  /** Lets the service count the event once, however often it is sent. */
  insertId: string;
  timeStampSec: number;
  eventName: string;
  finalProps: AnalyticsProps;
  durationSec?: number;
  /** Failed sends so far. */
  attempt: number;
  callBack?: AnalyticsCallback;
}

export interface WireEvent {
  event: string;
  properties: AnalyticsProps;
}

export function toWireEvent(queued: QueuedAnalyticsEvent): WireEvent {
  const properties = omitNullable({
    distinct_id: queued.identity.distinctId,
    $device_id: queued.identity.deviceId,
    $user_id: queued.identity.userId,
    $insert_id: queued.insertId,
    time: queued.timeStampSec,
    mp_lib: queued.mpLib,
    $lib_version: queued.libVersion,
    mp_sent_by_lib_version: queued.sentByLibVersion,
    $os: queued.osName,
    $os_version: queued.osVersion,
    $browser: queued.mpLib?.replace(/^./, (letter) => letter.toUpperCase()),
    $browser_version: queued.browserVersion,
    $screen_width: queued.screenWidth,
    $screen_height: queued.screenHeight,
    $initial_referrer: '$direct',
    $initial_referring_domain: '$direct',
    $duration: queued.durationSec,
    ...queued.finalProps,
  });
  return { event: queued.eventName, properties };
}

/** For the items of the stored list, which another version or a hand may have written. */
export function isQueuedEvent(item: unknown): item is QueuedAnalyticsEvent {
  const { eventName, identity } = (item ?? {}) as Partial<QueuedAnalyticsEvent>;
  return typeof eventName === 'string' && typeof identity?.distinctId === 'string';
}
