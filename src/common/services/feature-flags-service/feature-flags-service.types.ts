import type { FeatureFlagsBridge } from '@corvantile/corv-shared/desktop/bridge/feature-flags-bridge';

/** Announces `FEATURE_FLAG_READY` once, and `FEATURE_FLAG_UPDATED_ELECTRON` then and at every change. */
export interface FeatureFlagsService extends FeatureFlagsBridge {
  /** Starts the flag client without waiting for any flag. Never rejects. */
  init(): Promise<void>;
}
