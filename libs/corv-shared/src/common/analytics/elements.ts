/*
 * Reports clicks on the LP graph and its banner as element events, handing the caller's optional
 * properties on unchanged.
 */
import type { AnalyticsProps } from '../types/analytics-client.types';
import { trackElementClick } from './event';

export const elements = {
  lpGraphBannerClicked(payload?: AnalyticsProps): void {
    trackElementClick('Learn more about LP graph', payload);
  },
  lpGraphClicked(payload?: AnalyticsProps): void {
    trackElementClick('LP graph', payload);
  },
};
