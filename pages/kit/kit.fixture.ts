import { setConfig } from '@corvantile/corv-shared/common/utils/config/config';
import { DEFAULT_CONFIG } from '@corvantile/corv-shared/common/utils/config/defaults';
import { BaseEventBus } from '@corvantile/framework/event-bus';
import { onTestFinished, vi } from 'vitest';
import { resetStores } from './store/store';

export const APP_ORIGIN = 'https://app.example';

/** Makes the test's document a page of the desktop app, with what the kit uses of the bridge. */
export function desktopPage() {
  const bridge = {
    eventBus: new BaseEventBus(),
    openURLInDefaultBrowser: vi.fn(),
    changeActiveWindowByGameAndNavigate: vi.fn(),
  };
  const tracked: [name: string, props: unknown][] = [];
  vi.stubGlobal('__DESKTOP__BRIDGE__', bridge);
  vi.stubGlobal('__MIXPANEL__', {
    trackEvent: (name: string, props: unknown) => tracked.push([name, props]),
    superPropsSet: vi.fn(),
    superPropsUnset: vi.fn(),
    peoplePropSet: vi.fn(),
  });
  setConfig({ ...DEFAULT_CONFIG, APP_ORIGIN, IS_DESKTOP: true, IS_ELECTRON_DESKTOP: true });
  onTestFinished(() => {
    resetStores();
    setConfig(DEFAULT_CONFIG);
    vi.unstubAllGlobals();
    vi.restoreAllMocks();
  });
  return { bridge, tracked };
}
