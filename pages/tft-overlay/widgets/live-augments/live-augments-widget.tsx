/*
 * Shows a row of cards for the augments on offer, and reports each offer to analytics. The outer
 * widget draws nothing without a set or an augment, so the row and its effect exist only during an
 * offer. The row combines the offer with the selected composition and the known ones, and a chosen
 * card is written to the settings.
 */
import { useEffect, useMemo } from 'react';
import type { TftOverlayTrackers } from '../../analytics/trackers';
import { useStyleAboveAugmentCards } from '../../frame/augment-cards';
import { PlacedWidget } from '../../frame/widget-box';
import { bridge } from '../../state/bridge';
import { useAugmentOffer } from '../../state/match';
import { useSelectedComposition, useTftDynamicData, useTftGameSet } from '../../state/set-data';
import { LiveAugmentCard } from './live-augment-card';
import { buildLiveAugmentEntries } from './live-augment-entries';
import styles from './live-augments.module.css';

interface Props {
  analytics: TftOverlayTrackers;
}

export function LiveAugmentsWidget({ analytics }: Props) {
  const { augments } = useAugmentOffer();
  const gameSet = useTftGameSet();
  const style = useStyleAboveAugmentCards();
  if (!gameSet || !augments.some(Boolean)) return null;
  return (
    <PlacedWidget widget="LIVE_AUGMENTS" className={styles.widget} style={style}>
      <LiveAugmentsRow {...{ analytics, gameSet }} />
    </PlacedWidget>
  );
}

function LiveAugmentsRow({ analytics, gameSet }: Props & { gameSet: string }) {
  const { augments, names, number } = useAugmentOffer();
  const selected = useSelectedComposition();
  const metaCompositions = useTftDynamicData()?.metaCompositions;
  // Matching searches the compositions for each augment, so it is repeated only when one of the
  // three inputs changes.
  const entries = useMemo(
    () => buildLiveAugmentEntries(augments, selected, metaCompositions),
    [augments, selected, metaCompositions],
  );
  const hasCompositions = Boolean(metaCompositions?.length);
  // Joined into strings, the names and slugs are compared by value. New arrays with the same
  // content then do not report the same offer again.
  const ids = names.join('~');
  const slugs = augments.map((augment) => augment?.slug).join('~');
  useEffect(
    () => analytics.overlayAnalytics.liveAugmentsWidgetLoaded(number, ids, slugs),
    [analytics, number, ids, slugs],
  );
  const onSelect = (slug: string) => void bridge().settingsService.setSelectedTeamCompositionSlug(slug);
  // An empty slot still gets a div, so that the cards after it keep their places in the row.
  return (
    <div className={styles.row}>
      {entries.map((entry, place) =>
        entry ? (
          <LiveAugmentCard
            key={place}
            {...{ entry, gameSet, hasCompositions, onSelect }}
            selectedSlug={selected?.slug}
          />
        ) : (
          <div key={place} />
        ),
      )}
    </div>
  );
}
