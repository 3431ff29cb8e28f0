/*
 * Sends "Tab clicked" with type and slug; extra props are spread last, so an equal key there
 * replaces either.
 */
import type { AnalyticsProps } from '../types/analytics-client.types';
import { EventProp } from '../types/analytics.types';
import { Mixpanel } from '../utils/mixpanel';

export const tab = {
  clicked(type: string, slug: string, props?: AnalyticsProps): void {
    Mixpanel.trackEvent('Tab clicked', { [EventProp.Type]: type, [EventProp.Value]: slug, ...props });
  },
};
