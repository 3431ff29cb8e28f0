export interface FeatureFlagsService {}
