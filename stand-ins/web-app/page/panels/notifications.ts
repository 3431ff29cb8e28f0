/*
 * Shows the last notification and the last signal that reached the desktop, and has buttons that
 * ask the backend to send one. The buttons do not touch the facts themselves: what was sent shows
 * when it comes back as an event.
 */
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { askBackend } from '../backend';
import { bridge } from '../bridge';
import { element, type Panel } from '../panel';

export const panel: Panel = {
  title: 'Notifications',
  order: 30,
  fill(card) {
    const showNotification = card.fact('last-notification', 'Last notification');
    const showSignal = card.fact('last-signal', 'Last signal');
    // A completed mission shows its title, and other notifications show their type.
    bridge.eventBus.addRemoteEventListener(CommonEventBusKeys.USER_NOTIFICATION, ({ type, payload }) =>
      showNotification(payload?.__typename === 'MissionCompletedPayload' ? payload.title : type),
    );
    bridge.eventBus.addRemoteEventListener(CommonEventBusKeys.USER_SIGNAL, ({ payload }) =>
      showSignal(
        payload.__typename === 'BattlePassXpEarnedPayload' ? `${payload.xp} XP` : payload.__typename,
      ),
    );

    // Both buttons share this counter, so successive sends differ. Two missions are numbered 1 and
    // 2, and a signal after them carries 3 × 50 = 150 XP.
    let sent = 0;
    card.button('send-notification', 'Complete a mission', () =>
      askBackend('notifications', `mutation { sendNotification(title: "Mission ${++sent} completed") }`),
    );
    card.button('send-signal', 'Earn experience', () =>
      askBackend('notifications', `mutation { sendSignal(xp: ${++sent * 50}) }`),
    );
    card.body.append(element('p', {}, 'They arrive while you are signed in.'));
  },
};
