import { getPageGlobal } from '@corvantile/corv-shared/common/utils/dom';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { Logger } from '@corvantile/corv-shared/common/utils/logger';
import { TftOverlayWidgetNameElectron as WindowKey } from '@corvantile/game-tft/overlay/widgets';
import { TiersContextProvider } from '@corvantile/kit/marks/tier-icon';
import { type ReactElement, useEffect } from 'react';
import { bridge } from '../state/bridge';
import { TftHighlightsWindowElectron } from './highlights-window';
import { TftLiveCompanionWindowElectron } from './live-companion-window';
import { TftMainWindowElectron } from './main-window';

const WINDOWS: Record<WindowKey, ReactElement> = {
  [WindowKey.LIVE_COMPANION_WINDOW]: <TftLiveCompanionWindowElectron />,
  [WindowKey.MAIN_WINDOW]: <TftMainWindowElectron />,
  [WindowKey.HIGHLIGHTS]: <TftHighlightsWindowElectron />,
};

const TIERS = { isTiersAllowed: true };

export function TftOverlayApp() {
  return (
    <TiersContextProvider value={TIERS}>
      <TftWindowRouterElectron />
    </TiersContextProvider>
  );
}

/** One page serves all three windows. Any other window that loads it is closed. */
export function TftWindowRouterElectron() {
  const key = getPageGlobal<string | null>('__WINDOW_KEY__') ?? null;
  const ownKey = validateStrEnumValue(WindowKey, key);
  useEffect(() => {
    Logger.debug('current window name', key);
    document.title = key || 'Corvantile';
    if (ownKey) return;
    Logger.error("can't resolve widget name, going to close window", key);
    if (key) void bridge().overlayService.closeWidgetWindow(key);
  }, [key, ownKey]);
  return ownKey && WINDOWS[ownKey];
}
