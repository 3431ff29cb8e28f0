import type { FeatureKey, FeaturesMap, FeatureVariant } from '../../common/types/desktop/feature-flags.types';

/** `featureFlagsService` of the desktop bridge. Every flag reads as off until the first answer has come. */
export interface FeatureFlagsBridge {
  isEnabled(key: FeatureKey): boolean;
  /** Absent while it is unknown: before the first answer, or for a toggle that is not listed. */
  getFeatureState(key: FeatureKey): boolean | undefined;
  /** The variant of a flag that is on. */
  getFeature(key: FeatureKey): FeatureVariant | null;
  getAllFeatures(): FeaturesMap;
}
