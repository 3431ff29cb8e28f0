import type { GameManifest, NGFFeatureConfig } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import type { Registry } from '../core/registry/registry';
import type { GameBound } from '../game-controllers/base-game-controller';
import type { NGFStateStorage } from './ngf-state-storage';

export interface NGFFeatureContext {
  readonly manifest: GameManifest;
  /** The feature's own entry of the manifest. */
  readonly feature: NGFFeatureConfig;
  readonly storage: NGFStateStorage;
  readonly registry: Registry;
}

/** Makes a feature's controller for one launcher. A controller that is `Disposable` ends with that launcher. */
export type CreateNGFController = (context: NGFFeatureContext) => GameBound;
