/*
 * Sends "Filter used" with the filter's name as type; a missing or empty widget name leaves its
 * key out altogether.
 */
import { EventProp } from '../types/analytics.types';
import { Mixpanel } from '../utils/mixpanel';

export const filters = {
  filterUsed(value: unknown, filterName: string, widgetName?: string): void {
    Mixpanel.trackEvent('Filter used', {
      [EventProp.Type]: filterName,
      [EventProp.Value]: value,
      ...(widgetName ? { [EventProp.WidgetName]: widgetName } : {}),
    });
  },
};
