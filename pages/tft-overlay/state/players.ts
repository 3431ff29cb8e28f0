// The lobby, and how the compositions fare at the player's own rank.

import type { Received } from '@corvantile/framework/bridge/remote';
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type { TftCurrentSummonerSpecificData, TftPreGameData } from '@corvantile/game-tft/match-help/records';
import type { TftCompositionStats } from '@corvantile/game-tft/rules/compositions/composition-stats';
import { useStore } from '@corvantile/kit/store/store';
import { getSelectedComposition } from '../compositions/selected-composition';
import { bridge, refetchedStore, snapshot } from './bridge';
import { useTftOverlayCommonSettings } from './settings';

/**
 * The event only says that something changed; the data comes from asking the getter again.
 */
const preGameData = refetchedStore<Received<TftPreGameData>>({
  first: () => snapshot().preGameDataService.preGameData,
  getter: () => bridge().preGameDataService.getPreGameData(),
  event: Event.TFT_PRE_GAME_DATA_CHANGED,
  logAs: 'getPreGameData',
});

export const useTftPreGameData = () => useStore(preGameData);

interface SummonerMetrics {
  tftMetricsData?: TftCurrentSummonerSpecificData | null;
  filtersHash?: string | null;
}

/**
 * Both values live in one store, so one update hands them over together. The snapshot calls the
 * first one `metricsData`, hence the renaming to the shape that the getter returns.
 */
const metrics = refetchedStore<SummonerMetrics>({
  first() {
    const { metricsData, filtersHash } = snapshot().currentSummonerSpecificDataService;
    return { tftMetricsData: metricsData, filtersHash };
  },
  async getter() {
    const service = bridge().currentSummonerSpecificDataService;
    // If either call fails, the whole fetch fails and neither value is passed on. Without `logAs`
    // that leaves no line in the log.
    const [tftMetricsData, filtersHash] = await Promise.all([
      service.getMetricsData(),
      service.getFiltersHash(),
    ]);
    return { tftMetricsData, filtersHash };
  },
  event: Event.TFT_CURRENT_SUMMONER_SPECIFIC_DATA_CHANGED,
  isLarge: true,
});

export const useTftCurrentSummonerSpecificData = () => useStore(metrics);

/** The player may also choose a composition that exists only in the statistics. */
export function useSelectedCompositionStats(): TftCompositionStats | null {
  // The same setting also selects among the guides in `useSelectedComposition`, so one slug may
  // match there, here, in both or in neither.
  const slug = useTftOverlayCommonSettings('selectedTeamCompositionSlug');
  // The store is read inside the argument but on every render, as a hook must be. Until metrics
  // arrive the dictionary is undefined.
  return getSelectedComposition(useStore(metrics).tftMetricsData?.compositionsStatsDict, slug);
}
