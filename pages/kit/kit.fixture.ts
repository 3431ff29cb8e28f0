/*
 * Sets up the globals of a desktop page for one test and registers their removal in the same call.
 * It has to run inside a test, because onTestFinished needs a running one. The code under test
 * finds the bridge and the tracker on the global object, while the test asserts on the returned
 * handles to the same objects.
 */
import {
  CommonSettingsDefaultValues,
  CommonSettingsKey,
  defaultsByStoredKey,
} from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { setConfig } from '@corvantile/corv-shared/common/utils/config/config';
import { DEFAULT_CONFIG } from '@corvantile/corv-shared/common/utils/config/defaults';
import { BaseEventBus } from '@corvantile/framework/event-bus';
import { LolSettingsDefaultValues, LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import { TftSettingsDefaultValues, TftSettingsKey } from '@corvantile/game-tft/types/desktop/settings.types';
import { onTestFinished, vi } from 'vitest';
import { resetStores } from './store/store';

export const APP_ORIGIN = 'https://app.example';

/**
 * Later spreads win, so a stored key present in two groups would take the value of the last one.
 */
const DEFAULT_SETTINGS = {
  ...defaultsByStoredKey(CommonSettingsKey, CommonSettingsDefaultValues),
  ...defaultsByStoredKey(LolSettingsKey, LolSettingsDefaultValues),
  ...defaultsByStoredKey(TftSettingsKey, TftSettingsDefaultValues),
};

/**
 * Makes the test's document a page of the desktop app, with what the kit uses of the bridge. The settings are what the
 * user has changed, by their stored keys.
 */
export function desktopPage(settings: Record<string, unknown> = {}) {
  // Records writes without applying them: getAll builds its answer from the defaults and the
  // argument, so a stored value doesn't come back.
  const storeSetting = vi.fn(async (_key: string, _value: unknown) => {});
  const bridge = {
    eventBus: new BaseEventBus(),
    settingsV2: () => ({ getAll: async () => ({ ...DEFAULT_SETTINGS, ...settings }), set: storeSetting }),
    openURLInDefaultBrowser: vi.fn(),
    changeActiveWindowByGameAndNavigate: vi.fn(),
  };
  // Filled in call order with pairs of name and props, so a test can compare the whole sequence.
  const tracked: [name: string, props: unknown][] = [];
  vi.stubGlobal('__DESKTOP__BRIDGE__', bridge);
  vi.stubGlobal('__MIXPANEL__', {
    trackEvent: (name: string, props: unknown) => tracked.push([name, props]),
    superPropsSet: vi.fn(),
    superPropsUnset: vi.fn(),
    peoplePropSet: vi.fn(),
  });
  setConfig({ ...DEFAULT_CONFIG, APP_ORIGIN, IS_DESKTOP: true, IS_ELECTRON_DESKTOP: true });
  // Runs after a failed test too, so the next one doesn't inherit this page. It also undoes
  // globals and spies that the test itself set through vi.
  onTestFinished(() => {
    resetStores();
    setConfig(DEFAULT_CONFIG);
    vi.unstubAllGlobals();
    vi.restoreAllMocks();
  });
  return { bridge, tracked, storeSetting };
}
