/*
 * Shows the language and the notification setting and offers buttons to switch or reset them. The
 * buttons just write; the facts follow when the desktop announces that settings were set or reset,
 * so changes made elsewhere show up in the same way.
 */
import { SupportedLanguage } from '@corvantile/corv-shared/common/i18n/languages';
import { CommonSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { bridge } from '../bridge';
import type { Panel } from '../panel';

const { LANGUAGE, SHOW_NOTIFICATIONS } = CommonSettingsKey;
const { EN_US, DE_DE } = SupportedLanguage;

export const panel: Panel = {
  title: 'Settings',
  order: 30,
  async fill(card) {
    const settings = bridge.settingsV2();
    const showLanguage = card.fact('language', 'Language');
    const showNotifications = card.fact('notifications', 'Notifications');
    // Reads both settings anew, whichever one the event was about.
    const refresh = async () => {
      showLanguage(await settings.get(LANGUAGE));
      showNotifications((await settings.get(SHOW_NOTIFICATIONS)) ? 'on' : 'off');
    };
    // English turns into German, and whatever else is set turns into English.
    card.button('switch-language', 'Switch language', async () =>
      bridge.setCurrentLang((await settings.get(LANGUAGE)) === EN_US ? DE_DE : EN_US),
    );
    // The current value is read at the click, not taken from the displayed fact.
    card.button('switch-notifications', 'Switch notifications', async () =>
      settings.set(SHOW_NOTIFICATIONS, !(await settings.get(SHOW_NOTIFICATIONS))),
    );
    card.button('reset-settings', 'Reset and sign out', () => bridge.resetAppSettings());
    bridge.eventBus.addRemoteEventListener(CommonEventBusKeys.APP_SETTINGS_SET, refresh);
    bridge.eventBus.addRemoteEventListener(CommonEventBusKeys.RESET_APP_SETTINGS, refresh);
    await refresh();
  },
};
