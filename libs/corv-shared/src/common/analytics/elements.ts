import type { AnalyticsProps } from '../types/analytics-client.types';
import { ActionType, ElementTypes } from '../types/analytics.types';
import { event } from './event';

export const elements = {
  lpGraphBannerClicked(payload?: AnalyticsProps): void {
    event.trackEvent('Learn more about LP graph', ElementTypes.ELEMENT, ActionType.CLICKED, payload);
  },
  lpGraphClicked(payload?: AnalyticsProps): void {
    event.trackEvent('LP graph', ElementTypes.ELEMENT, ActionType.CLICKED, payload);
  },
};
