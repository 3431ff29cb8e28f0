import type { AdPrivacyWindowOptions } from '@corvantile/platform/overlay/overlay-platform.types';

/** The runtime's named folders, and the overlay platform's consent services. */
export interface PlatformService {
  readonly paths: { readonly logs: string };
  /** Null for a name that the runtime does not know. */
  getPath(name: string): string | null;
  /** This edition's installer brings no campaign parameters. */
  getUTMParams(): undefined;
  openAdPrivacySettingsWindow(options?: AdPrivacyWindowOptions | null): Promise<void>;
  /** Whether this user must be shown a consent dialog. */
  getIsCmpRequired(): Promise<boolean>;
}
