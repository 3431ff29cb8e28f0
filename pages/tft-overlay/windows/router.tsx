/*
 * Picks the window to draw from a key that the page finds in its globals, and provides the tier
 * setting around it. The key is checked against the known windows. A match draws that window's
 * element, and anything else draws nothing while an effect logs the error and asks for the window
 * to be closed.
 */
import { getPageGlobal } from '@corvantile/corv-shared/common/utils/dom';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { Logger } from '@corvantile/corv-shared/common/utils/logger';
import { TftOverlayWidgetNameElectron as WindowKey } from '@corvantile/game-tft/overlay/widgets';
import { TiersContextProvider } from '@corvantile/kit/marks/tier-icon';
import { type ReactElement, useEffect } from 'react';
import { bridge } from '../state/bridge';
import { TftHighlightsWindow } from './highlights-window';
import { TftLiveCompanionWindow } from './live-companion-window';
import { TftMainWindow } from './main-window';

/**
 * These elements are only descriptions; a window's components run when the router returns its
 * element.
 */
const WINDOWS: Record<WindowKey, ReactElement> = {
  [WindowKey.LIVE_COMPANION_WINDOW]: <TftLiveCompanionWindow />,
  [WindowKey.MAIN_WINDOW]: <TftMainWindow />,
  [WindowKey.HIGHLIGHTS]: <TftHighlightsWindow />,
};

/**
 * Kept outside the component, so that the context value is the same object on each draw.
 */
const TIERS = { isTiersAllowed: true };

export function TftOverlayApp() {
  return (
    <TiersContextProvider value={TIERS}>
      <TftWindowRouter />
    </TiersContextProvider>
  );
}

/** One page serves all three windows. Any other window that loads it is closed. */
export function TftWindowRouter() {
  const key = getPageGlobal<string | null>('__WINDOW_KEY__') ?? null;
  const ownKey = validateStrEnumValue(WindowKey, key);
  useEffect(() => {
    Logger.debug('current window name', key);
    document.title = key || 'Corvantile';
    if (ownKey) return;
    Logger.error("can't resolve widget name, going to close window", key);
    // Closing goes by key, so a page without one is only logged and stays empty.
    if (key) void bridge().overlayService.closeWidgetWindow(key);
  }, [key, ownKey]);
  return ownKey && WINDOWS[ownKey];
}
