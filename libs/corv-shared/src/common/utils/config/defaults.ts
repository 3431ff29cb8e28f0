import { DEPLOYMENT } from '../../consts/deployment';

/** What shared code needs to know of the place where it runs. */
export interface SharedConfig {
  APP_ORIGIN: string;
  CDN_RUNES_IMAGES_HASH: string;
  TFT_IMAGES_VERSION: string;
  CDN_LOL_ITEMS_IMAGES_HASH: string;
  CDN_LOL_CHAMPION_DD_IMAGES_HASH: string;
  PREBID_ENV: string;
  /** Set by a page in a desktop window of either edition. It stays false in the main process. */
  IS_DESKTOP: boolean;
  /** Set by a page in a window of this edition. It stays false in the main process. */
  IS_ELECTRON_DESKTOP: boolean;
  IS_TFT_COPY_RIOT_TEAM_CODE_ENABLED: boolean;
}

export const DEFAULT_CONFIG: Readonly<SharedConfig> = {
  APP_ORIGIN: DEPLOYMENT.APP_ORIGIN,
  CDN_RUNES_IMAGES_HASH: 'v1',
  TFT_IMAGES_VERSION: '5',
  CDN_LOL_ITEMS_IMAGES_HASH: 'v7',
  CDN_LOL_CHAMPION_DD_IMAGES_HASH: 'v3',
  PREBID_ENV: 'stg',
  IS_DESKTOP: false,
  IS_ELECTRON_DESKTOP: false,
  IS_TFT_COPY_RIOT_TEAM_CODE_ENABLED: false,
};
