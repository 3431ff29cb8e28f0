/*
 * Shows a notification at two fixed rounds and hides it after 15 seconds, or sooner when the
 * player mutes it or asks for the recommendation. Rounds and requests come in over the bus, and
 * showing and hiding go out over it as one state event. Muting is kept in the settings, so it does
 * not depend on this object's life.
 */
import { HOUR, SECOND } from '@corvantile/corv-shared/common/consts/time';
import { dispose } from '@corvantile/framework/disposable';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { SubscriptionScope } from '@corvantile/framework/subscription-scope';
import type { Clock } from '@corvantile/framework/time/clock';
import { TftAnalytics } from '@corvantile/game-tft/analytics/tft-analytics';
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import { TftNotificationsStage as Stage } from '@corvantile/game-tft/overlay/notifications';
import type { TftSettingsServiceImpl } from './settings-service';

/** The rounds after the first and the second choice of augments, when a player settles on a composition. */
const TFT_NOTIFICATION_STAGES = new Map([
  ['2-2', Stage.EARLY],
  ['3-3', Stage.MID],
]);
const TFT_NOTIFICATION_DURATION = 15 * SECOND;
const TFT_NOTIFICATION_MUTED_PERIOD = 48 * HOUR;

/** Twice a match, offers the player a recommendation of compositions. */
export class TftNotificationsServiceImpl implements Disposable {
  readonly #bus: BaseEventBus;
  readonly #clock: Clock;
  readonly #settings: TftSettingsServiceImpl;
  readonly #subscriptions: SubscriptionScope;
  /**
   * Kept for each round, also those without a notification, so that a click is reported with the
   * round reached by then.
   */
  #lastRound: string | undefined;
  #hideTimer: Disposable | undefined;

  constructor(bus: BaseEventBus, clock: Clock, settings: TftSettingsServiceImpl) {
    this.#bus = bus;
    this.#clock = clock;
    this.#settings = settings;
    this.#subscriptions = new SubscriptionScope(bus);
    this.#subscriptions.listen(Event.TFT_ROUND_REACHED, (round) => this.#onRoundReached(round));
    this.#subscriptions.listen(Event.TFT_NOTIFICATION_RECOMMENDATION_REQUESTED, (stage) =>
      this.#onRequested(stage),
    );
  }

  muteNotifications(): void {
    // Stores the moment when the muting ends, not a flag, so it runs out by itself after 48 hours.
    this.#settings.setNotificationsMuted(this.#clock.now() + TFT_NOTIFICATION_MUTED_PERIOD);
    this.#hideNotification();
    TftAnalytics.gameOverlay.tftNotificationsMuted();
  }

  [Symbol.dispose](): void {
    this.#subscriptions.clear();
    // Without this a pending timer could still send a hide event after the disposal.
    dispose(this.#hideTimer);
  }

  #onRoundReached(round: string): void {
    this.#lastRound = round;
    const stage = TFT_NOTIFICATION_STAGES.get(round);
    // A missing value counts as 0, which is long past. At the exact end of the period
    // notifications are shown again, as the comparison is strict.
    const isMuted = (this.#settings.getNotificationsMuted() ?? 0) > this.#clock.now();
    // Round '2-2' passes with the early stage, while '2-3' is not in the map and has merely been
    // remembered.
    if (!stage || isMuted || !this.#settings.getWidgetsVisibilitySettings().areNotificationsShown) return;
    this.#bus.dispatchEvent(Event.TFT_NOTIFICATION_STATE_CHANGED, { state: true, stage });
    // An earlier timer would hide the new notification before its own 15 seconds are over.
    dispose(this.#hideTimer);
    this.#hideTimer = this.#clock.after(TFT_NOTIFICATION_DURATION, () => this.#hideNotification());
    TftAnalytics.gameOverlay.tftNotificationSeen(stage, round);
  }

  #onRequested(stage: Stage | null): void {
    this.#settings.setIsTeamCompPanelShown(true);
    this.#hideNotification();
    TftAnalytics.gameOverlay.tftNotificationClicked(stage ?? '', this.#lastRound);
  }

  #hideNotification(): void {
    this.#bus.dispatchEvent(Event.TFT_NOTIFICATION_STATE_CHANGED, { state: false, stage: null });
  }
}
