import '../theme/page.css';
import { toBCP_78 } from '@corvantile/corv-shared/common/format/date-time-conversion';
import { getLang, setLang } from '@corvantile/corv-shared/common/i18n/current-language';
import { DEFAULT_LANGUAGE, SupportedLanguage } from '@corvantile/corv-shared/common/i18n/languages';
import { setLanguages } from '@corvantile/corv-shared/common/i18n/translations';
import { setConfigPartially } from '@corvantile/corv-shared/common/utils/config/config';
import type { SharedConfig } from '@corvantile/corv-shared/common/utils/config/defaults';
import { getDesktopBridgeElectron } from '@corvantile/corv-shared/common/utils/desktop-bridge';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import type { I18nAccess } from '@corvantile/corv-shared/desktop/bridge/i18n-access';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import type { Remote } from '@corvantile/framework/bridge/remote';
import { createElement, Fragment, type ReactNode } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { reportRefusedIcons } from '../images/icon-access';
import { settingsStore } from '../store/settings';
import { initRendererErrorReporting } from './error-reporting';

type I18nBridge = Remote<Omit<I18nAccess, 'setCurrentLang'>>;

interface Translated {
  i18nService: I18nBridge;
}

export interface OverlayPage<Bridge> {
  game: 'lol' | 'tft';
  /** Opens the game's bridge, and loads all that views read in their first drawing. */
  connect(): Promise<Bridge | undefined>;
  getSharedConfig(bridge: Bridge): Promise<Partial<SharedConfig>>;
  app: ReactNode;
}

const FONTS = ['400 1em Roboto', '500 1em Roboto', '700 1em Roboto', '400 1em Oswald', '500 1em Oswald'];

/** The start of both overlay pages. After a failure nothing is drawn: the window stays transparent. */
export async function startOverlayPage<Bridge extends Translated>(page: OverlayPage<Bridge>): Promise<void> {
  initRendererErrorReporting();
  setConfigPartially({ IS_DESKTOP: true, IS_ELECTRON_DESKTOP: true });
  // A font that loads at its first use would have a widget drawn twice.
  const fonts = Promise.allSettled(FONTS.map(async (font) => document.fonts.load(font)));
  const [bridge] = await Promise.all([page.connect(), settingsStore.init()]);
  if (!bridge) throw new Error('no __DESKTOP__BRIDGE__ provided');
  try {
    setConfigPartially(await page.getSharedConfig(bridge));
    await loadLanguage(bridge.i18nService, page.game);
    await fonts;
    const root = document.getElementById('root');
    if (root) drawInUsersLanguage(createRoot(root), page, bridge);
    void reportRefusedIcons();
  } catch (error) {
    console.error('unable to load translations', error);
  }
}

/** A view looks its texts up when it is drawn, so another language needs new views. The stores keep their data. */
function drawInUsersLanguage(
  root: Root,
  { app, game }: OverlayPage<unknown>,
  { i18nService }: Translated,
): void {
  const draw = () => root.render(createElement(Fragment, { key: getLang() }, app));
  const changes = new SerialQueue();
  const change = async () => {
    await loadLanguage(i18nService, game);
    draw();
  };
  getDesktopBridgeElectron().eventBus.addRemoteEventListener(CommonEventBusKeys.LANGUAGE_CHANGED, () =>
    changes.add(change),
  );
  draw();
}

async function loadLanguage(i18n: I18nBridge, game: string): Promise<void> {
  const lang = await i18n.getCurrentLang();
  const terms = await i18n.loadTranslationsForGame(lang, game);
  setLanguages(await i18n.getTranslationsMap());
  const supported = validateStrEnumValue(SupportedLanguage, lang);
  if (!supported) return;
  setLang(supported);
  // Without translations the texts stay English, and the browser would give them the capitals of another language.
  const isTranslated = Object.keys(terms).length > 0;
  document.documentElement.lang = toBCP_78(isTranslated ? supported : DEFAULT_LANGUAGE);
}
