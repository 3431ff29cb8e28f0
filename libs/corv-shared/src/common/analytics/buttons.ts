/*
 * Sends the one event for button clicks, built from a type, a slug and optional extra properties.
 */
import type { AnalyticsProps } from '../types/analytics-client.types';
import { EventProp, type ButtonTypes } from '../types/analytics.types';
import { Mixpanel } from '../utils/mixpanel';

export const buttons = {
  clicked(type: ButtonTypes | undefined, slug: string | undefined, props?: AnalyticsProps): void {
    // The extras are spread last, so a `Type` or `Slug` among them replaces the argument.
    Mixpanel.trackEvent('Button clicked', { [EventProp.Type]: type, [EventProp.Slug]: slug, ...props });
  },
};
