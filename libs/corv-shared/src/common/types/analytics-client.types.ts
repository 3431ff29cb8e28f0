/** Property name (see `analytics.types`) to value. Properties without a value are not sent. */
export type AnalyticsProps = Readonly<Record<string, unknown>>;

/** Told 1 when the event was sent, 0 when it was dropped. */
export type AnalyticsCallback = (sent: 0 | 1) => unknown;

/** Reports what the user does. No operation waits, and none fails towards its caller. */
interface AnalyticsTracker {
  /** Queues an event; its properties are laid over the super properties. */
  trackEvent(event: string, properties?: AnalyticsProps, callback?: AnalyticsCallback): void;
  /** The next event of this name carries the whole seconds since this call as `$duration`. */
  timeEvent(event: string): void;
  /** Later events belong to this user, and the anonymous ones before are linked to them. */
  identify(userId: string): void;
  /** Links a new id to an existing one (the current by default), then identifies as the new one. */
  alias(newDistinctId: string, existingDistinctId?: string): void;
  /** Becomes a new anonymous device without super properties or timers. */
  reset(): void;
  /** Adds properties to every later event. */
  superPropsSet(properties: AnalyticsProps): void;
  superPropsUnset(name: string): void;
  /** Sets properties of the user's profile. */
  peoplePropSet(properties: AnalyticsProps): void;
  /** Sets those properties of the user's profile that it doesn't have yet. */
  peoplePropSetOnce(properties: AnalyticsProps): void;
}

/** The client behind the facade `Mixpanel`. In a page its answers arrive asynchronously. */
export interface AnalyticsClient extends AnalyticsTracker {
  isLoaded(): boolean | Promise<boolean>;
  getDistinctId(): string | null | Promise<string | null>;
}
