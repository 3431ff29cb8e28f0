import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type { TftNotificationState } from '@corvantile/game-tft/overlay/overlay-state';
import { createStore, useStore } from '@corvantile/kit/store/store';
import { bridge } from '../../state/bridge';

const notification = createStore<TftNotificationState>({
  first: () => ({ state: false }),
  follow({ on, get, set }) {
    // A card that is withdrawn keeps its words while it slides out.
    on(Event.TFT_NOTIFICATION_STATE_CHANGED, (next) => set(next.state ? next : { ...get(), state: false }));
  },
});

/** The main process decides when the card comes and goes. */
export function useTftNotificationState() {
  const { state: isDisplayed, stage = null } = useStore(notification);
  return {
    stage,
    isDisplayed,
    onRequest: () => bridge().eventBus.dispatchEvent(Event.TFT_NOTIFICATION_RECOMMENDATION_REQUESTED, stage),
    muteNotifications: () => void bridge().notificationsService.muteNotifications(),
  };
}
