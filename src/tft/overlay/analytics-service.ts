/*
 * Sends three events to Mixpanel: the live companion's loading and unloading, marked as coming
 * from the overlay, and the start of a match, which carries the game but no overlay mark.
 */
import {
  type CorvantileMode,
  EventProp,
  SuperProps,
} from '@corvantile/corv-shared/common/types/analytics.types';
import { Game } from '@corvantile/corv-shared/common/types/game';
import { Mixpanel } from '@corvantile/corv-shared/common/utils/mixpanel';
import { IS_OVERLAY_VALUE } from '@corvantile/game-tft/analytics/game-overlay';
import type { GameSet } from '@corvantile/game-tft/types/game-set';

/**
 * Null stands for a value that is not known; matchStarted passes it on as it is instead of leaving
 * the property out.
 */
export interface TftMatchStartedParams {
  mode: CorvantileMode;
  queueId: number | null;
  queueType: string | null;
  gameMode: string | null;
  matchId: number | string | null;
  summonerRiotId: string | null;
  summonerRegion: string | null;
  gameSet: GameSet | null;
}

/**
 * Spread into a new object at each use, so this shared one stays unchanged.
 */
const IN_OVERLAY = { [SuperProps.Game]: Game.TFT, [EventProp.IsOverlay]: IS_OVERLAY_VALUE };

/** The events that the main process reports by itself. Those of the pages are in `TftAnalytics`. */
export class TftAnalyticsServiceImpl {
  liveCompanionLoaded(withHotkey: boolean): void {
    Mixpanel.trackEvent('TFT Live companion loaded', {
      ...IN_OVERLAY,
      [EventProp.QuickCombinationUsed]: withHotkey,
    });
  }

  liveCompanionUnloaded(): void {
    // Mixpanel tells names apart by case, and this one has a small "live" where the loaded event
    // has a capital. Changing either would begin a separate event.
    Mixpanel.trackEvent('TFT live companion unloaded', { ...IN_OVERLAY });
  }

  matchStarted(params: TftMatchStartedParams): void {
    Mixpanel.trackEvent('TFT match started', {
      [SuperProps.Game]: Game.TFT,
      [EventProp.CorvantileMode]: params.mode,
      [EventProp.GameTypeId]: params.queueId,
      [EventProp.GameType]: params.queueType,
      [EventProp.GameMode]: params.gameMode,
      [EventProp.MatchID]: params.matchId,
      [EventProp.SummonerName]: params.summonerRiotId,
      [EventProp.SummonerRegion]: params.summonerRegion,
      [SuperProps.GameSet]: params.gameSet,
    });
  }
}
