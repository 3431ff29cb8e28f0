/** The flags that the app knows; each value is the toggle's name at the flag service. */
export const FeatureKey = {
  _: '_',
  HighlightsInstreamAd: 'HighlightsInstreamAd',
  DeadlockMatchUploadingDisabled: 'DeadlockMatchUploadingDisabled',
  ElectronMigration: 'ElectronMigration',
  AdProvider: 'electron-ad-group',
  TftGameWindowOCR: 'TftGameWindowOCR',
  GameWindowOCRUpload: 'GameWindowOCRUpload',
  OwInterstitialAdsLolLc: 'ow-interstitial-ads-lol-lc',
  OwInterstitialAdsTftLc: 'ow-interstitial-ads-tft-lc',
} as const;

export type FeatureKey = (typeof FeatureKey)[keyof typeof FeatureKey];

export interface FeatureVariant {
  name: string;
  /** Parsed JSON, a text, or null. */
  payload: unknown;
}

/** Every `FeatureKey` in table order; null where the flag service lists no such toggle. */
export type FeaturesMap = Map<FeatureKey, FeatureVariant | null>;
