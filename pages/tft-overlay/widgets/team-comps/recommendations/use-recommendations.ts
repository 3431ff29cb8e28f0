/*
 * Keeps the recommended compositions and the loading flag in stores fed by the main process, and
 * turns them into the lists for the view. A search has three signals: the request's promise tells
 * that it ended, while the data and the flag come through their own events. The hook joins them so
 * that a successful search is reported after its loading is over. The stores belong to the module
 * and not to the view, so earlier results can still be there when it opens again.
 */
import { Logger } from '@corvantile/corv-shared/common/utils/logger';
import type { OverlayRecommenderContext } from '@corvantile/game-tft/analytics/recommend-comp';
import { TftAnalytics } from '@corvantile/game-tft/analytics/tft-analytics';
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type { TftRecommendedCompositionsData } from '@corvantile/game-tft/match-help/records';
import { createStore, useStore } from '@corvantile/kit/store/store';
import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import { getCompRecommendations } from '../../../compositions/recommendations';
import { bridge, followedStore, snapshot } from '../../../state/bridge';
import { useTftLiveAugmentsData } from '../../../state/match';
import { useTftDynamicData, useTftGameSet } from '../../../state/set-data';

/**
 * Begins with the snapshot, then listens for changes and asks for the current value. The listener
 * is registered before the question is sent.
 */
const found = createStore<TftRecommendedCompositionsData | null | undefined>({
  first: () => snapshot().recommendedCompositionsService.recommendedCompositions,
  isLarge: true,
  follow({ on, ask, set }) {
    on(Event.TFT_RECOMMENDED_COMPOSITIONS_DATA_CHANGED, set);
    ask(() => bridge().recommendedCompositionsService.getRecommendedCompositions());
  },
});

const isSearching = followedStore<boolean>({
  first: () => snapshot().recommendedCompositionsService.isLoading,
  getter: () => bridge().recommendedCompositionsService.getIsLoading(),
  event: Event.TFT_RECOMMENDED_COMPOSITIONS_LOADING_CHANGED,
});

const useTftRecommendedCompositions = () => ({
  data: useStore(found),
  isLoading: useStore(isSearching),
});

/** Asks the main process at the mount and at each `refresh`, and reports every search and its results. */
export function useRecommendations(context: OverlayRecommenderContext, onShown: () => void) {
  const gameSet = useTftGameSet();
  const { data, isLoading } = useTftRecommendedCompositions();
  const metaCompositions = useTftDynamicData()?.metaCompositions;
  const { pickedAugments } = useTftLiveAugmentsData();
  // The dependencies name the round and not `context`, which the view builds anew at each render
  // and which would defeat the memo.
  const lists = useMemo(
    () => getCompRecommendations(data, metaCompositions, context.gameRound, pickedAugments),
    [data, metaCompositions, context.gameRound, pickedAugments],
  );

  // The loading flag comes a moment after the request. Until then the last opening's lists would show.
  const [hasAnswer, setHasAnswer] = useState(false);
  // Only a success clears this, so after a failure it stays true while the next attempt is still
  // running.
  const [hasFailed, setHasFailed] = useState(false);
  // Counts successful searches. A failure leaves it as it is, and so gives the effect below
  // nothing to report.
  const [completed, setCompleted] = useState(0);

  // The request is reported at once, whatever its outcome. Success and failure both end in
  // `hasAnswer`, which is never set back, so a later refresh shows the loading view only through
  // the flag.
  function search(isRefresh: boolean): void {
    void bridge()
      .recommendedCompositionsService.fetchData(gameSet)
      .then(
        () => {
          setHasFailed(false);
          setCompleted((count) => count + 1);
        },
        (error: Error) => {
          setHasFailed(true);
          Logger.error(`Failed to get recommended compositions: ${error.message}`);
        },
      )
      .finally(() => setHasAnswer(true));
    TftAnalytics.recommendCompOverlay.requested({ ...context, isRefresh });
  }

  // As an effect event this sees the current props, though the effect runs with an empty
  // dependency list. The opening is reported before its first request.
  const open = useEffectEvent(() => {
    onShown();
    search(false);
  });
  useEffect(() => open(), []);

  const reported = useRef(0);
  // Runs after every render, with the ref as its guard. After a first success `completed` is 1 and
  // `reported` 0: while loading it returns, then it stores 1 and reports, and later renders find
  // them equal. Writing the ref causes no render.
  useEffect(() => {
    if (isLoading || reported.current === completed) return;
    reported.current = completed;
    TftAnalytics.recommendCompOverlay.resultsShown({
      ...context,
      resultCount: lists?.recommendationsByChampions?.length ?? 0,
      augmentsResultCount: lists?.recommendationsByAugments?.length ?? 0,
    });
  });

  // Without lists the spread adds nothing, so both lists are undefined for the caller.
  return { ...lists, isLoading: isLoading || !hasAnswer, hasFailed, refresh: () => search(true) };
}
