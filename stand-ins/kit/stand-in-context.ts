import type { Desk } from '../desk/desk';
import type { Site } from './site';

/** What every stand-in is started with. */
export interface StandInContext {
  /** The environment table of this deployment; a stand-in enters its own addresses and keys. */
  readonly env: Record<string, string>;
  readonly desk: Desk;
  /** A new site that ends with the deployment. */
  openSite(): Promise<Site>;
  /** For anything else that must end with the deployment. */
  readonly owned: AsyncDisposableStack;
}
