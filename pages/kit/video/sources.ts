/*
 * Builds the addresses of the CDN videos and converts between YouTube ids and watch pages.
 */
import { commonAsset } from '../images/addresses';

/** The promotional videos that lie on the CDN. */
export const Videos = {
  LIVE_COMPANION: 'live-companion',
  LOL_OVERLAY: 'lol-overlay',
  TFT_OVERLAY: 'tft-overlay',
  HIGHLIGHTS: 'highlights',
} as const;

export const YOUTUBE_ORIGIN = 'https://www.youtube.com';

export const cdnVideoSources = (slug: string) =>
  ['mp4', 'webm'].map((format) => commonAsset(`video/${slug}.${format}?v1`));

export const youTubeWatchUrl = (id: string) => `${YOUTUBE_ORIGIN}/watch?v=${encodeURIComponent(id)}`;

export function youTubeIdOf(link: string): string | null {
  // `URL.parse` gives null for a text that is no absolute URL, where the constructor would throw.
  // Another origin also ends in null.
  const url = URL.parse(link);
  return url?.origin === YOUTUBE_ORIGIN ? url.searchParams.get('v') : null;
}
