import { TftAnalytics } from '@corvantile/game-tft/analytics/tft-analytics';
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import { useEffect, useEffectEvent, useState } from 'react';
import { bridge } from '../../state/bridge';
import { useOnAugmentOffer, useOnBegin } from '../../state/match';
import { useIsShown } from '../../state/settings';
import { type RecommendationEntry, RecommendationsTab } from './choices';

export type OpenView = ReturnType<typeof useOpenView>;

/**
 * What hangs under the bar: the list, the detail or nothing, and whether the list shows the recommendations.
 * It starts afresh whenever the widget was hidden. A notification asks for new recommendations at any time, which
 * brings a hidden widget back; `onNotification` then runs too.
 */
export function useOpenView(isShown: boolean, onNotification: () => void) {
  const [view, setView] = useState<'list' | 'detail' | null>(null);
  const [isRecommending, setIsRecommending] = useState(false);
  const [entryPoint, setEntryPoint] = useState('Meta tab');
  const [tab, setTab] = useState<RecommendationsTab>(RecommendationsTab.ByChampions);
  const [request, setRequest] = useState(0);
  const [isListOpen, isDetailOpen] = [view === 'list', view === 'detail'];
  const { gameOverlay } = TftAnalytics;

  // The scouting panel lies over the same place, and augments are offered there.
  const isScouting = useIsShown('isLiveCompanionShown');
  function open(next: 'list' | 'detail'): void {
    setView(next);
    if (isScouting) void bridge().settingsService.setIsLiveCompanionShown(false);
  }
  function makeWay(): void {
    if (isListOpen) gameOverlay.teamCompsSelectionClosed();
    if (isDetailOpen) gameOverlay.teamCompsInfoClosed();
    setView(null);
  }
  useOnBegin(isScouting, makeWay);
  useOnAugmentOffer(makeWay);

  const recommend = useEffectEvent(() => {
    setEntryPoint('Notification');
    setTab(RecommendationsTab.ByChampions);
    open('list');
    onNotification();
    setIsRecommending(true);
    setRequest(request + 1);
    if (!isShown) void bridge().settingsService.setIsTeamCompPanelShown(true);
  });
  useEffect(
    () =>
      bridge().eventBus.addRemoteEventListener(Event.TFT_NOTIFICATION_RECOMMENDATION_REQUESTED, () =>
        recommend(),
      ),
    [],
  );

  useEffect(() => {
    if (!isShown) return;
    return () => {
      setView(null);
      setIsRecommending(false);
      setTab(RecommendationsTab.ByChampions);
    };
  }, [isShown]);

  return {
    /** Each notification's recommendations need a list of their own. */
    request,
    isListOpen,
    isDetailOpen,
    toggleList: () => {
      if (!isListOpen && isRecommending) setEntryPoint('Menu reopen');
      if (isListOpen) setView(null);
      else open('list');
      if (isListOpen) gameOverlay.teamCompsSelectionClosed();
      else gameOverlay.teamCompsSelectionOpened();
    },
    toggleDetail: () => {
      if (isDetailOpen) setView(null);
      else open('detail');
      if (isDetailOpen) gameOverlay.teamCompsInfoClosed();
      else gameOverlay.teamCompsInfoOpened();
    },
    recommendations: {
      isOpen: isRecommending,
      entryPoint,
      tab,
      onTabChange: setTab,
      onOpen: (entry: RecommendationEntry) => {
        setEntryPoint(entry.entryPoint);
        setIsRecommending(true);
      },
      onBack: () => setIsRecommending(false),
    },
  };
}
