import { OverlayBridgeEventType } from '@corvantile/game-lol/overlay/events';
import { createStore, useStore } from '@corvantile/kit/store/store';
import { useTimeout } from '@corvantile/kit/store/time';
import { useState } from 'react';
import type { WidgetLayoutConfig } from '../../frame/layout';
import { WidgetFrame } from '../../frame/widget-frame';
import { getLolOverlayDefaultState, getLolOverlayGameBridge } from '../../state/bridge';
import { gameTime, useHasMatchData } from '../../state/match';
import { useQueueHas } from '../../state/widgets';
import { FEATURES, WelcomePopupView } from './welcome-popup-view';

const LAYOUT: WidgetLayoutConfig = {
  dimensions: { width: 1180, height: 700 },
  offsets: { sideGap: 80 },
  zIndex: 2000,
};

/** In seconds of game time. Later the player has a champion to move. */
const LAST_SECOND = 3;
/** Hardly a game loads for longer. One that never tells its time has begun by then. */
const LONGEST_MS = 90_000;

const isPopupEnabled = createStore<boolean>({
  first: () => getLolOverlayDefaultState().welcomePopupEnabled ?? false,
  follow: ({ on, set }) => void on(OverlayBridgeEventType.WELCOME_POPUP_WIDGET_ENABLED_CHANGED, set),
});

/** Greets the player on the loading screen of a queue that has what it introduces. Its checkbox counts from the next match on. */
export function WelcomePopupWidget() {
  const isEnabled = useStore(isPopupEnabled);
  const hasMatchData = useHasMatchData();
  const isLate = useStore(gameTime, (seconds) => seconds > LAST_SECOND);
  const queueHas = useQueueHas();
  const features = FEATURES.filter(({ widget }) => queueHas(widget));
  const [isVisible, setIsVisible] = useState(isEnabled);
  if (isVisible && isLate) setIsVisible(false);
  useTimeout(() => setIsVisible(false), isVisible ? LONGEST_MS : null);
  // Nothing brings it back in this match, so it need not keep its large layer and its pictures.
  if (!isVisible || !hasMatchData || features.length === 0) return null;
  return (
    <WidgetFrame widgetConfig={LAYOUT}>
      <WelcomePopupView
        features={features}
        isRefused={!isEnabled}
        onRefuse={() => void getLolOverlayGameBridge().setIsWelcomePopupEnabled(!isEnabled)}
        onClose={() => setIsVisible(false)}
      />
    </WidgetFrame>
  );
}
