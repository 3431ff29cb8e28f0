/*
 * Draws the scouting panel at a scale that fits the game, and closes it when the game shows offers
 * that it would cover. The outer component works out the scale and hands it to the tooltips too.
 * The inner one keeps the panel's data followed, reports loading errors, and decides whether the
 * widget is mounted. Closing goes through the settings service, and the panel leaves the screen
 * once `useIsShown` turns false.
 */
import { TftEventBusKeys } from '@corvantile/game-tft/events';
import {
  TftOverlayWidgetNameElectron,
  WIDGET_CLOSE_BUTTON_OFFSET,
} from '@corvantile/game-tft/overlay/widgets';
import { DEFAULT_GAME_SET } from '@corvantile/game-tft/types/game-set';
import { WidgetErrorBoundary } from '@corvantile/kit/page/widget-error-boundary';
import { createStore, useStore } from '@corvantile/kit/store/store';
import { TooltipsContextProvider } from '@corvantile/kit/tooltip/tooltip-box';
import { useEffect, useMemo, useState } from 'react';
import { TftOverlayTrackers } from '../analytics/trackers';
import { LobbyScouterWidget, useTftCompetitorsMatchHistory } from '../scouting/lobby-scouter';
import { ScoutingTracker } from '../scouting/tracker';
import { bridge } from '../state/bridge';
import { useItemOffer, useOnAugmentOffer, useOnBegin } from '../state/match';
import { useTftPreGameData } from '../state/players';
import { useTftGameSet, useTftStaticData } from '../state/set-data';
import { useIsShown, useTftOverlayScale } from '../state/settings';

const WINDOW = TftOverlayWidgetNameElectron.LIVE_COMPANION_WINDOW;

/** The largest scale at which the panel fits into the game. */
const maxScale = createStore<number | null>({
  // Null means that no limit is known. A map of scales without this window brings that state back.
  first: () => null,
  follow({ on, ask, set }) {
    on(TftEventBusKeys.TFT_WIDGET_MAX_SCALE_CHANGED, (scales) => set(scales.get(WINDOW) ?? null));
    ask(() => bridge().overlayService.getWidgetMaxScale(WINDOW));
  },
});

/** The scouting panel's window. It has a key of its own, and the overlay's key does not hide it. */
export function TftLiveCompanionWindow() {
  const [largest, userScale] = [useStore(maxScale), useTftOverlayScale()];
  // With a limit of 0.8 and a user's scale of 1.25 the panel gets 0.8. A limit of null, zero or
  // less is ignored, as it would make the panel vanish or flip.
  const scale = largest && largest > 0 ? Math.min(largest, userScale) : userScale;
  // Keeps the same object until the scale changes, so that the tooltips' consumers are not drawn
  // again for nothing.
  const tooltips = useMemo(() => ({ scale }), [scale]);
  return (
    <TooltipsContextProvider value={tooltips}>
      <div
        style={{
          position: 'absolute',
          top: WIDGET_CLOSE_BUTTON_OFFSET * scale,
          transform: `scale(${scale})`,
          transformOrigin: 'top left',
        }}
      >
        <TftLiveCompanionWindowContent />
      </div>
    </TooltipsContextProvider>
  );
}

function TftLiveCompanionWindowContent() {
  // The initialiser runs on the first draw only, so the effect below keeps one tracker and does
  // not subscribe again.
  const [{ liveCompanion: tracker }] = useState(() => new TftOverlayTrackers());
  const isShown = useIsShown('isLiveCompanionShown');
  const gameSet = useTftGameSet();
  // Writes the setting only while the panel is open; an offer that comes to a closed panel changes
  // nothing.
  const makeWay = () => {
    if (isShown) void bridge().settingsService.setIsLiveCompanionShown(false);
  };
  useOnAugmentOffer(makeWay);
  // These stand higher than the shop, above which the panel ends.
  useOnBegin(Boolean(useItemOffer()?.length), makeWay);
  // Followed while the panel is closed too, so that it opens whole.
  useTftPreGameData();
  useTftStaticData();
  useTftCompetitorsMatchHistory();
  useEffect(
    () =>
      bridge().eventBus.addRemoteEventListener(TftEventBusKeys.TFT_PRE_GAME_DATA_ERROR, (message) =>
        tracker.liveCompanionErrorLoading(message),
      ),
    [tracker],
  );
  // Must stay below the hooks, which React needs in the same order on each draw. Null unmounts the
  // widget, so it opens again with fresh state.
  if (!isShown || gameSet !== DEFAULT_GAME_SET) return null;
  return (
    <ScoutingTracker value={tracker}>
      <WidgetErrorBoundary>
        <LobbyScouterWidget gameSet={gameSet} />
      </WidgetErrorBoundary>
    </ScoutingTracker>
  );
}
