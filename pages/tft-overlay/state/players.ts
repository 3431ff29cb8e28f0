// The lobby, and how the compositions fare at the player's own rank.

import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type { TftCurrentSummonerSpecificData, TftPreGameData } from '@corvantile/game-tft/match-help/records';
import { useStore } from '@corvantile/kit/store/store';
import { bridge, refetchedStore, snapshot } from './bridge';

const preGameData = refetchedStore<TftPreGameData | null>({
  first: () => snapshot().preGameDataService.preGameData,
  getter: () => bridge().preGameDataService.getPreGameData(),
  event: Event.TFT_PRE_GAME_DATA_CHANGED,
  logAs: 'getPreGameData',
});

export const useTftPreGameDataElectron = () => useStore(preGameData);

interface SummonerMetrics {
  tftMetricsData?: TftCurrentSummonerSpecificData | null;
  filtersHash?: string | null;
}

const metrics = refetchedStore<SummonerMetrics>({
  first() {
    const { metricsData, filtersHash } = snapshot().currentSummonerSpecificDataService;
    return { tftMetricsData: metricsData, filtersHash };
  },
  async getter() {
    const service = bridge().currentSummonerSpecificDataService;
    const [tftMetricsData, filtersHash] = await Promise.all([service.getMetricsData(), service.getFiltersHash()]);
    return { tftMetricsData, filtersHash };
  },
  event: Event.TFT_CURRENT_SUMMONER_SPECIFIC_DATA_CHANGED,
  isLarge: true,
});

export const useTftCurrentSummonerSpecificDataElectron = () => useStore(metrics);
