/*
 * Listens to the game provider's reports while a game runs and sends the selected ones on over the
 * same event bus. The constructor reads the selection once; onGameStarted opens a session that
 * holds the subscriptions and everything counted or remembered for that run. A report passes the
 * game, feature and key checks first, and an info must also differ from its last value.
 * onGameStopped closes the session and then uses what it gathered to report a silent provider and
 * configured keys that never came.
 */
import { randomUUID } from 'node:crypto';
import { EventProp, SuperProps } from '@corvantile/corv-shared/common/types/analytics.types';
import { Mixpanel } from '@corvantile/corv-shared/common/utils/mixpanel';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import {
  GameDateEventSources,
  type GepGameEvent,
  type GepInfoUpdate,
} from '@corvantile/corv-shared/desktop/events/game-events';
import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Logger } from '@corvantile/framework/log-levels';
import type { Clock } from '@corvantile/framework/time/clock';
import { getNGFLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { GameBound } from '../../game-controllers/base-game-controller';
import { CommonServiceKey, CoreKey } from '../../service-keys';
import type { NGFFeatureContext } from '../ngf-feature.types';
import { getConfiguredGepFeatures, getConfiguredGepKeys, getGepValueSignature } from './gep-selection';

/** A shorter run without events may simply never have reached a match. */
export const MIN_SESSION_WITHOUT_EVENTS_MS = 600_000;

/** One run of the game. */
interface Session {
  readonly startedAt: number;
  readonly subscriptions: DisposableStack;
  /** By `<feature>.<category>.<key>`. */
  readonly lastInfoSignatures: Map<string, string>;
  /** As `<feature>.<key>`, of the features that have a filter. */
  readonly receivedKeys: Set<string>;
  /**
   * Counts reports of selected features even when the key filter drops them, since they too show
   * that the provider works.
   */
  receivedEventsCount: number;
}

/** Forwards the provider's reports that the manifest selects as game-data events; of an info, only its changes. */
export class NGFGepEventsUploadControllerImpl implements GameBound, Disposable {
  readonly #manifest: GameManifest;
  readonly #logger: Logger;
  readonly #bus: BaseEventBus;
  readonly #clock: Clock;
  readonly #features: ReadonlySet<string>;
  readonly #keysByFeature: ReadonlyMap<string, ReadonlySet<string>>;
  /**
   * Set only between start and stop, which also makes a second start or stop do nothing.
   */
  #session: Session | undefined;

  constructor({ manifest, feature, registry }: NGFFeatureContext) {
    this.#manifest = manifest;
    this.#logger = getNGFLogger(manifest.game, LoggingCategory.GepEventsUploadController);
    this.#bus = registry.resolve(CommonServiceKey.CommonEventBus);
    this.#clock = registry.resolve(CoreKey.Clock);

    this.#features = getConfiguredGepFeatures(feature);
    if (this.#features.size === 0) this.#logger.warn('no GEP features configured, upload is disabled');
    const { keysByFeature, ignored } = getConfiguredGepKeys(feature);
    this.#keysByFeature = keysByFeature;
    if (ignored.length > 0) this.#logger.warn(`invalid GEP keys config ignored for: ${ignored.join(',')}`);
  }

  async onGameStarted(): Promise<void> {
    // Without features there is no session at all, so a disabled upload never reports silence
    // either.
    if (this.#features.size === 0 || this.#session) return;
    const session: Session = (this.#session = {
      startedAt: this.#clock.now(),
      subscriptions: new DisposableStack(),
      lastInfoSignatures: new Map(),
      receivedKeys: new Set(),
      receivedEventsCount: 0,
    });
    session.subscriptions.use(
      this.#bus.addEventListener(DesktopEventBusKeys.GAME_INFO, (update) => {
        // The selection check comes first, so values of filtered keys are not remembered.
        if (this.#trackIncoming(session, update) && isChange(session, update)) this.#upload(update);
      }),
    );
    session.subscriptions.use(
      this.#bus.addEventListener(DesktopEventBusKeys.GAME_EVENT, (event) => {
        // Events skip the comparison: two equal kills are two events, and both are forwarded.
        if (this.#trackIncoming(session, event)) this.#upload(event);
      }),
    );
  }

  async onGameStopped(): Promise<void> {
    const session = this.#session;
    if (!session) return;
    // Ends the subscriptions before the reports are made. The local variable keeps the session's
    // data, as the field is cleared by this call.
    this[Symbol.dispose]();
    this.#reportSilence(session);
    this.#logMissingKeys(session);
  }

  /**
   * Used alone, it ends a run without the reports on silence and missing keys.
   */
  [Symbol.dispose](): void {
    this.#session?.subscriptions.dispose();
    this.#session = undefined;
  }

  /** Tells whether the manifest selects the item. */
  #trackIncoming(session: Session, { gameId, feature, key }: GepGameEvent): boolean {
    if (!this.#manifest.gameIds.includes(gameId) || !this.#features.has(feature)) return false;
    session.receivedEventsCount++;
    // No entry means no filter. With { me: ['name'] }, every key of match passes, but of me only
    // name does.
    const keys = this.#keysByFeature.get(feature);
    if (!keys) return true;
    if (!keys.has(key)) return false;
    // Only filtered features get this far, so the set holds just what #logMissingKeys compares
    // with the config.
    session.receivedKeys.add(`${feature}.${key}`);
    return true;
  }

  #upload({ key, value }: GepGameEvent): void {
    this.#bus.dispatchEvent(DesktopEventBusKeys.GAME_DATA_EVENT, {
      uuid: randomUUID(),
      timestamp: this.#clock.now(),
      game: this.#manifest.game,
      type: GameDateEventSources.GEP,
      payload: { key, value },
    });
  }

  #reportSilence({ startedAt, receivedEventsCount }: Session): void {
    const duration = this.#clock.now() - startedAt;
    // The limit itself counts as long enough: 600000 ms without a report is logged as a 600s
    // session, while 599999 ms is passed over.
    if (receivedEventsCount > 0 || duration < MIN_SESSION_WITHOUT_EVENTS_MS) return;
    this.#logger.warn(`no GEP events received during ${Math.round(duration / 1000)}s session`);
    Mixpanel.trackEvent('Desktop error', {
      [EventProp.Type]: 'gep_no_events',
      [SuperProps.Game]: this.#manifest.game,
    });
  }

  #logMissingKeys({ receivedKeys }: Session): void {
    // Expands the filters to names such as match.gold. It starts from the key config alone, so a
    // filter for a feature that is not selected is listed as well.
    const missing = [...this.#keysByFeature]
      .flatMap(([feature, keys]) => Array.from(keys, (key) => `${feature}.${key}`))
      .filter((name) => !receivedKeys.has(name));
    if (missing.length > 0)
      this.#logger.info(`configured GEP keys not received during session: ${missing.join(',')}`);
  }
}

/** Also remembers the value for the next comparison. */
function isChange(
  { lastInfoSignatures }: Session,
  { feature, category, key, value }: GepInfoUpdate,
): boolean {
  const name = `${feature}.${category}.${key}`;
  const signature = getGepValueSignature(value);
  // The first value of a run differs from the missing entry and so counts as a change. For 1, 1,
  // 2, 1 the result is true, false, true, true, as only the latest value is kept.
  if (lastInfoSignatures.get(name) === signature) return false;
  lastInfoSignatures.set(name, signature);
  return true;
}
