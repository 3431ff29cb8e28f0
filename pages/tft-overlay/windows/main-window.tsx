import { WidgetErrorBoundary } from '@corvantile/kit/page/widget-error-boundary';
import { useEffect, useState } from 'react';
import { TftOverlayTrackers } from '../analytics/trackers';
import { ScaledRoot } from '../frame/scaled-root';
import { useTftGameSetElectron } from '../state/set-data';
import { useTftDefaultSettingsElectron, useTftOverlayScaleElectron } from '../state/settings';
import { type ListedWidget, WIDGETS } from '../widgets/widget-list';
import { PicturePreloader } from './picture-preloader';

/** The window over the whole game, with every widget but the scouting and the shop's plaques. */
export function TftMainWindowElectron({ widgets = WIDGETS }: { widgets?: readonly ListedWidget[] }) {
  const [analytics] = useState(() => new TftOverlayTrackers());
  return (
    <>
      <LoadReport analytics={analytics} />
      <PicturePreloader />
      <ScaledRoot>
        {widgets.map(([name, Widget]) => (
          <WidgetErrorBoundary key={name}>
            <Widget analytics={analytics} />
          </WidgetErrorBoundary>
        ))}
      </ScaledRoot>
    </>
  );
}

function LoadReport({ analytics: { overlayAnalytics } }: { analytics: TftOverlayTrackers }): null {
  const gameSet = useTftGameSetElectron();
  const defaults = useTftDefaultSettingsElectron();
  const scale = useTftOverlayScaleElectron();
  useEffect(() => {
    if (!gameSet || !defaults) return undefined;
    overlayAnalytics.tftOverlayLoaded(
      gameSet,
      defaults.defaultTeamCompPanelVisibility,
      defaults.defaultHighlightsVisibility,
      defaults.defaultItemsCheatSheetPanelVisibility,
      defaults.defaultRecommendedItemsPanelVisibility,
      defaults.defaultTeamComp,
      scale,
    );
    const unloaded = () => overlayAnalytics.tftOverlayUnloaded();
    // A window that closes unmounts nothing.
    window.addEventListener('pagehide', unloaded);
    return () => {
      window.removeEventListener('pagehide', unloaded);
      unloaded();
    };
  }, [overlayAnalytics, gameSet, defaults, scale]);
  return null;
}
