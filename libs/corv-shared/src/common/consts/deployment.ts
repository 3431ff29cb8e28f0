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

// The build puts here what the deployment's settings hold under the same keys.
declare const __DEPLOYMENT_ADDRESSES__: Partial<DeploymentAddresses> | undefined;

export const DEPLOYMENT: Readonly<DeploymentAddresses> = {
  APP_ORIGIN: 'https://app.corvantile.example',
  CDN_URL: 'https://cdn.corvantile.example',
  HIGHLIGHT_THUMBNAILS_URL: 'https://highlights.corvantile.example',
  GAME_DATA_MIRROR_URL: 'https://game-data.example',
  FIRST_PARTY_DOMAIN: 'corvantile.example',
  ...(typeof __DEPLOYMENT_ADDRESSES__ === 'undefined' ? {} : __DEPLOYMENT_ADDRESSES__),
};
