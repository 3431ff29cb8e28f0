/** The addresses that differ between deployments and that shared code needs before any service runs. */
export interface DeploymentAddresses {
  APP_ORIGIN: string;
  CDN_URL: string;
  /** Where the thumbnails of shared highlights are served. */
  HIGHLIGHT_THUMBNAILS_URL: string;
  /** The community's mirror of the game's data. */
  GAME_DATA_MIRROR_URL: string;
  /** Errors and requests of this domain and its subdomains are ours to report. */
  FIRST_PARTY_DOMAIN: string;
}

/** Where pictures come from. These two can be given at run time, with the built ones as the fallback. */
export type ImageAddresses = Pick<DeploymentAddresses, 'CDN_URL' | 'GAME_DATA_MIRROR_URL'>;

// The build puts here what the deployment's settings hold under the same keys.
declare const __DEPLOYMENT_ADDRESSES__: Partial<DeploymentAddresses> | undefined;
// The bridge script sets this for the app's local pages.
declare const __DEPLOYMENT__: Partial<ImageAddresses> | undefined;

const addresses: DeploymentAddresses = {
  APP_ORIGIN: 'https://app.corvantile.example',
  CDN_URL: 'https://cdn.corvantile.example',
  HIGHLIGHT_THUMBNAILS_URL: 'https://highlights.corvantile.example',
  GAME_DATA_MIRROR_URL: 'https://game-data.example',
  FIRST_PARTY_DOMAIN: 'corvantile.example',
  ...(typeof __DEPLOYMENT_ADDRESSES__ === 'undefined' ? {} : __DEPLOYMENT_ADDRESSES__),
};
if (typeof __DEPLOYMENT__ !== 'undefined') adoptImageAddresses(__DEPLOYMENT__);

export const DEPLOYMENT: Readonly<DeploymentAddresses> = addresses;

/** Call it before any module loads that makes constants of these addresses. */
export function adoptImageAddresses({ CDN_URL, GAME_DATA_MIRROR_URL }: Partial<ImageAddresses>): void {
  if (CDN_URL) addresses.CDN_URL = CDN_URL;
  if (GAME_DATA_MIRROR_URL) addresses.GAME_DATA_MIRROR_URL = GAME_DATA_MIRROR_URL;
}
