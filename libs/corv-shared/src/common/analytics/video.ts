/*
 * Reports what happens to videos, in two families. CDN videos are described by a record of slug
 * and sources, other videos by a link and an autoplay flag, and a small helper turns each
 * description into event properties. Both families use the names "Video started" and "Video
 * watched", so the properties are what tells them apart.
 */
import { formatAnalyticsBool } from '../format/analytics';
import type { AnalyticsProps } from '../types/analytics-client.types';
import { EventProp, type VideoViewPercent, type ViewDepth } from '../types/analytics.types';
import { Mixpanel } from '../utils/mixpanel';

export interface CdnVideo {
  slug: string;
  mp4?: string;
  webm?: string;
  placeholder?: string;
}

/**
 * The slug gets its key from EventProp, while the sources and the placeholder go out under their
 * own field names. Renaming one of those fields here would therefore rename the property in the
 * events.
 */
function recordProps({ slug, mp4, webm, placeholder }: CdnVideo): AnalyticsProps {
  return { [EventProp.VideoSlug]: slug, mp4, webm, placeholder };
}

/**
 * The flag is sent as an AnalyticsBool value, not as a raw boolean.
 */
function linkProps(link: string, isAutoPlayable: boolean): AnalyticsProps {
  return { [EventProp.Link]: link, [EventProp.IsAutoPlayable]: formatAnalyticsBool(isAutoPlayable) };
}

export const video = {
  cdnVideoPopupOpened(record: CdnVideo): void {
    Mixpanel.trackEvent('Video popup opened', recordProps(record));
  },
  cdnVideoPopupClosed(record: CdnVideo): void {
    Mixpanel.trackEvent('Video popup closed', recordProps(record));
  },
  cdnVideoStarted(record: CdnVideo): void {
    Mixpanel.trackEvent('Video started', recordProps(record));
  },
  cdnVideoWatched(record: CdnVideo, depth: ViewDepth): void {
    // Progress is a ViewDepth here, but a VideoViewPercent under another key for linked videos.
    Mixpanel.trackEvent('Video watched', { [EventProp.ViewDepth]: depth, ...recordProps(record) });
  },
  cdnVideoPaused(record: CdnVideo): void {
    Mixpanel.trackEvent('Video paused', recordProps(record));
  },
  videoStarted(link: string, isAutoPlayable: boolean): void {
    Mixpanel.trackEvent('Video started', linkProps(link, isAutoPlayable));
  },
  videoWatched(link: string, isAutoPlayable: boolean, percent: VideoViewPercent): void {
    Mixpanel.trackEvent('Video watched', { ...linkProps(link, isAutoPlayable), [EventProp.Perc]: percent });
  },
  videoCrashed(link: string, isAutoPlayable: boolean, error: string): void {
    Mixpanel.trackEvent('Video crashed', { ...linkProps(link, isAutoPlayable), [EventProp.Error]: error });
  },
  videoPreviewClicked(link: string, isAutoPlayable: boolean): void {
    Mixpanel.trackEvent('Video preview clicked', linkProps(link, isAutoPlayable));
  },
};
