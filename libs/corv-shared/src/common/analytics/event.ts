/*
 * Joins a subject, an element word and an action word into an event name and hands it with its
 * properties to Mixpanel.
 */
import { formatEventName } from '../format/analytics';
import type { AnalyticsProps } from '../types/analytics-client.types';
import { ActionType, ElementTypes } from '../types/analytics.types';
import { Mixpanel } from '../utils/mixpanel';

export const event = {
  trackEvent(name: string, type: ElementTypes, action: ActionType, properties?: AnalyticsProps): void {
    Mixpanel.trackEvent(formatEventName(name, type, action), properties);
  },
};

/** Sends "`subject` element clicked". */
export function trackElementClick(subject: string, properties?: AnalyticsProps): void {
  // The call goes through the exported object, so replacing its trackEvent redirects these clicks
  // as well.
  event.trackEvent(subject, ElementTypes.ELEMENT, ActionType.CLICKED, properties);
}
