/*
 * Draws the widgets inside one scaled root, each in an error boundary of its own, so that one that
 * throws leaves the others standing. Beside them two components without output report the load and
 * fetch the pictures. The widgets and the load report share one set of trackers, made on the first
 * draw.
 */
import { WidgetErrorBoundary } from '@corvantile/kit/page/widget-error-boundary';
import { useEffect, useRef, useState } from 'react';
import { TftOverlayTrackers } from '../analytics/trackers';
import { ScaledRoot } from '../frame/scaled-root';
import { hasMatchReports } from '../state/match';
import { useTftGameSet } from '../state/set-data';
import { useTftDefaultSettings, useTftOverlayScale } from '../state/settings';
import { WIDGETS, WIDGETS_OF_REPORTS, type WidgetViews } from '../widgets/widget-list';
import { PicturePreloader } from './picture-preloader';

/** The window over the whole game, with every widget but the scouting and the shop's plaques. */
export function TftMainWindow({ widgets = WIDGETS }: { widgets?: Partial<WidgetViews> }) {
  const [analytics] = useState(() => new TftOverlayTrackers());
  // Without match reports the widgets that live on them are not mounted at all. Filtering keeps
  // the order of the entries, on which the stacking of equal `zIndex` depends.
  const drawn = Object.entries(widgets).filter(
    ([name]) => hasMatchReports() || !WIDGETS_OF_REPORTS.has(name),
  );
  return (
    <>
      <LoadReport analytics={analytics} />
      <PicturePreloader />
      <ScaledRoot>
        {drawn.map(([name, Widget]) => (
          <WidgetErrorBoundary key={name}>
            <Widget analytics={analytics} />
          </WidgetErrorBoundary>
        ))}
      </ScaledRoot>
    </>
  );
}

/** The main process reports the end: a window that closes has no time left for it. */
function LoadReport({ analytics: { overlayAnalytics } }: { analytics: TftOverlayTrackers }): null {
  const gameSet = useTftGameSet();
  const defaults = useTftDefaultSettings();
  const scale = useTftOverlayScale();
  // A ref and not state, since changing it must not cause another draw.
  const isReported = useRef(false);
  useEffect(() => {
    // Read before it is overwritten, to tell a first report from a repeated one. When the scale
    // goes from 1 to 1.2, the old load is ended and a new one is sent with 1.2.
    const wasReported = isReported.current;
    isReported.current = Boolean(gameSet && defaults);
    // Game set and defaults arrive separately, and nothing is reported until both are there.
    if (!gameSet || !defaults) return;
    if (wasReported) overlayAnalytics.tftOverlayUnloaded();
    overlayAnalytics.tftOverlayLoaded(
      gameSet,
      defaults.defaultTeamCompPanelVisibility,
      defaults.defaultHighlightsVisibility,
      defaults.defaultItemsCheatSheetPanelVisibility,
      defaults.defaultRecommendedItemsPanelVisibility,
      defaults.defaultTeamComp,
      scale,
    );
  }, [overlayAnalytics, gameSet, defaults, scale]);
  return null;
}
