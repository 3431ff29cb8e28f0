import type { MixpanelService } from '@corvantile/common/services/mixpanel-service/mixpanel-service.types';
import { EventProp } from '@corvantile/corv-shared/common/types/analytics.types';

type Analytics = Pick<MixpanelService, 'trackEvent'>;

export class LolLcAnalyticsServiceImpl {
  readonly #analytics: Analytics;

  constructor(analytics: Analytics) {
    this.#analytics = analytics;
  }

  /** Once for each champion select that is entered. The values are the client's own. */
  gameDetected(queueId?: number, queueType?: string, gameMode?: string): void {
    this.#analytics.trackEvent('Game detected', {
      [EventProp.GameTypeId]: queueId,
      [EventProp.GameType]: queueType,
      [EventProp.GameMode]: gameMode,
    });
  }
}
