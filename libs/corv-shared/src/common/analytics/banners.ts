/*
 * Sends the clicked and closed events of banners, passing the caller's properties on as they are.
 */
import type { AnalyticsProps } from '../types/analytics-client.types';
import type { BannerType } from '../types/analytics.types';
import { Mixpanel } from '../utils/mixpanel';

/**
 * Other properties are free, but `Type` must be given.
 */
type BannerProps = AnalyticsProps & { readonly Type: BannerType };

export const banners = {
  bannerClicked: (props: BannerProps) => Mixpanel.trackEvent('Banner clicked', props),
  bannerClosed: (props: BannerProps) => Mixpanel.trackEvent('Banner closed', props),
};
