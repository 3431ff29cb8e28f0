import type { AnalyticsClient } from '@corvantile/corv-shared/common/types/analytics-client.types';

/** The app's one analytics client: behind the facade `Mixpanel`, and `__MIXPANEL__` in every page. */
export interface MixpanelService extends AnalyticsClient {
  isLoaded(): boolean;
  getDistinctId(): string | null;
  /** Keeps what is unsent for the next start, and stops sending. */
  onBeforeQuit(): void;
}
