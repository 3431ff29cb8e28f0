import { TftOverlayWidgets } from '@corvantile/game-tft/overlay/widgets';
import { useEffect, useMemo } from 'react';
import type { TftOverlayTrackers } from '../../analytics/trackers';
import { useOverlayScale } from '../../frame/overlay-scale';
import { PlacedWidget } from '../../frame/widget-box';
import { bridge } from '../../state/bridge';
import { useTftOverlayWindowDimensionsElectron } from '../../state/layout';
import { useAugmentOffer } from '../../state/match';
import {
  useSelectedComposition,
  useTftDynamicDataElectron,
  useTftGameSetElectron,
} from '../../state/set-data';
import { LiveAugmentCard } from './live-augment-card';
import { buildLiveAugmentEntries } from './live-augment-entries';
import styles from './live-augments.module.css';

/** Drawn any larger, the cards would reach the game's own and take their clicks. */
const MAX_SCALE_PER_PIXEL_OF_HEIGHT = 1.5 / 1080;

interface Props {
  analytics: TftOverlayTrackers;
}

export function LiveAugmentsWidgetElectron({ analytics }: Props) {
  const { augments } = useAugmentOffer();
  const gameSet = useTftGameSetElectron();
  const scale = useOverlayScale();
  const height = useTftOverlayWindowDimensionsElectron().overlaySize?.height ?? 0;
  if (!gameSet || !scale || !augments.some(Boolean)) return null;
  return (
    <PlacedWidget
      widget={TftOverlayWidgets.LIVE_AUGMENTS}
      position="liveAugmentsWidgetPos"
      dragWith="setLiveAugmentsWidgetPos"
      className={styles.widget}
      style={{ scale: Math.min(1, (height * MAX_SCALE_PER_PIXEL_OF_HEIGHT) / scale) }}
    >
      <LiveAugmentsRow {...{ analytics, gameSet }} />
    </PlacedWidget>
  );
}

function LiveAugmentsRow({ analytics, gameSet }: Props & { gameSet: string }) {
  const { augments, names, number } = useAugmentOffer();
  const selected = useSelectedComposition();
  const metaCompositions = useTftDynamicDataElectron()?.metaCompositions;
  const entries = useMemo(
    () => buildLiveAugmentEntries(augments, selected, metaCompositions),
    [augments, selected, metaCompositions],
  );
  const ids = names.join('~');
  const slugs = augments.map((augment) => augment?.slug).join('~');
  useEffect(
    () => analytics.overlayAnalytics.liveAugmentsWidgetLoaded(number, ids, slugs),
    [analytics, number, ids, slugs],
  );
  const onSelect = (slug: string) => void bridge().settingsService.setSelectedTeamCompositionSlug(slug);
  return (
    <div className={styles.row}>
      {entries.map((entry, place) =>
        entry ? (
          <LiveAugmentCard key={place} {...{ entry, gameSet, onSelect }} selectedSlug={selected?.slug} />
        ) : (
          <div key={place} />
        ),
      )}
    </div>
  );
}
