// The constants that the app shares with the web platform, read once at load. Most serve only the web platform.
// The desktop's services have a table of their own, and so has `getConfig`: equal names may hold other values.

import { DEPLOYMENT } from '../common/consts/deployment';
import { HOUR, MINUTE } from '../common/consts/time';
import { AppEnv } from '../common/types/app-env';
import {
  getBoolEnv,
  getEnv,
  getIntEnv,
  getStrEnumEnv,
  mustGetEnv,
  processBoolEnv,
} from '../common/utils/environment';
import { built, decidedFlag, flag, looseFlag, readBuildEnv, requiredText, rows, text } from './config-forms';
import { readGraphqlEndpoints } from './graphql-endpoints';
import { readSectionFlags } from './section-flags';

const DOMAIN = DEPLOYMENT.FIRST_PARTY_DOMAIN;
/**
 * Setting `APP_HOST` does not move the other defaults: `APP_ORIGIN`, the account addresses and the
 * GraphQL endpoints are built from this constant, and each has a key of its own.
 */
const WEB_HOST = `stg.${DOMAIN}`;

/** The earlier edition of the desktop app takes part in the experiment until then, in local time. */
const DIRECT_ADS_EXPERIMENT_END = new Date(2026, 3, 28).getTime();

/**
 * Asks the running environment alone, so a `VITE_` value of the build has no effect on constants
 * read in this form.
 */
const runtimeText = (key: string, fallback: string) => getEnv(key, fallback);

/**
 * The groups are spread in order, so a name that occurs in two of them would silently keep the
 * later value. The order also decides which missing key is reported first under the must-have
 * rule. `now` is a parameter so that a caller can choose the side of the experiment's end.
 */
export function readWebAppConfig(now: number) {
  const build = readBuild();
  // False only for a desktop build that is not the Electron one, and only after the end: the end's
  // own millisecond still counts as inside.
  const isInExperiment = build.IS_WEB || build.IS_ELECTRON_DESKTOP || now <= DIRECT_ADS_EXPERIMENT_END;
  return {
    ...build,
    ...readHosts(),
    ...readGraphqlEndpoints(WEB_HOST),
    ...readImageVersions(),
    ...readServices(),
    ...readAccountsAndContent(),
    ...readAds(isInExperiment),
    ...readSectionFlags(),
    ...readFeatures(),
  } as const;
}

function readBuild() {
  // The running environment is asked for `APP_IS_DESKTOP`; a plain `IS_DESKTOP` there is ignored.
  // `IS_WEB` is the negation of this result, so the two cannot disagree.
  const isDesktop = decidedFlag('IS_DESKTOP', false, 'APP_IS_DESKTOP');
  // An empty `VITE_VERSION` becomes "N/A" because of `||`, while an empty minimum version from the
  // build is kept because of `??`. The two operations flags turn any text of the build into true,
  // "false" included. The logging format is read without the `VITE_` prefix.
  return {
    APP_VERSION: built('VERSION') || 'N/A',
    NODE_ENV: getEnv('NODE_ENV', 'development'),
    IS_DEV_SERVER: built('IS_DEV_SERVER') === 'true',
    IS_DESKTOP: isDesktop,
    IS_ELECTRON_DESKTOP: decidedFlag('IS_ELECTRON_DESKTOP', false),
    ELECTRON_DESKTOP_MIN_VERSION:
      built('ELECTRON_DESKTOP_MIN_VERSION') ?? getEnv('ELECTRON_DESKTOP_MIN_VERSION', '0.0.0'),
    IS_WEB: !isDesktop,
    ...rows(getIntEnv, { DESKTOP_MIN_VERSION_CHECK_INTERVAL: 24 * HOUR }),
    CORV_OPS_DEBUG_MODE_ENABLED: Boolean(looseFlag('CORV_OPS_DEBUG_MODE_ENABLED', false)),
    CORV_OPS_LOGGING_ENABLED: Boolean(looseFlag('CORV_OPS_LOGGING_ENABLED', false)),
    CORV_OPS_LOGGING_FORMAT: readBuildEnv('CORV_OPS_LOGGING_FORMAT') || 'text',
    APP_ENV: getStrEnumEnv(AppEnv, 'APP_ENV', AppEnv.DEV),
    ...rows(text, { GENERIC_GAMES_CONFIG: '', DYNAMIC_MODULES_ENV: 'stg' }),
    ...rows(flag, { IS_ELECTRON_EXPERIMENT_ENABLED: false }),
  };
}

function readHosts() {
  // `CF_URL_HTTPS` stands outside the rows because its key is `CF_URL`, and `rows` reads each
  // constant under its own name. Within the required rows the order matters: with the must-have
  // rule on, a missing `APP_HOST` is reported before a missing `APP_ORIGIN`.
  return {
    ...rows(runtimeText, {
      REBRANDLY_API_URL: `https://api.link.${DOMAIN}/v1/links`,
      REBRANDLY_API_DOMAIN_FULL_NAME: `link.${DOMAIN}`,
      SHARED_FILES_URL: `https://shared.${DOMAIN}`,
    }),
    CF_URL_HTTPS: getEnv('CF_URL', DEPLOYMENT.CDN_URL),
    ...rows(requiredText, {
      APP_HOST: WEB_HOST,
      APP_ORIGIN: `https://${WEB_HOST}`,
      ACCOUNT_HOST: `account.${WEB_HOST}`,
      ACCOUNT_ORIGIN: `https://account.${WEB_HOST}`,
      DYNAMIC_MODULES_ORIGIN: `https://${WEB_HOST}`,
    }),
  };
}

/**
 * The build can set the tree and card hashes, but not the five versions in the first group, which
 * come from the running environment or their defaults.
 */
function readImageVersions() {
  return {
    ...rows(runtimeText, {
      CDN_LOL_ITEMS_IMAGES_HASH: 'v9',
      CDN_LOL_PRO_PLAYER_IMAGES_HASH: 'v9',
      CDN_LOL_CHAMPION_DD_IMAGES_HASH: 'v9',
      CDN_RUNES_IMAGES_HASH: 'v9',
      TFT_IMAGES_VERSION: '39',
    }),
    ...rows(text, {
      POE_2_PASSIVE_TREE_IMAGES_CACHE_HASH: '',
      POE_2_ATLAS_TREE_IMAGES_CACHE_HASH: '',
      POE_PASSIVE_TREE_IMAGES_CACHE_HASH: '',
      STS_2_CARDS_IMAGES_CACHE_HASH: '',
    }),
  };
}

/** No key or token has a default: a deployment sets its own. */
function readServices() {
  // A build can fix the values in the first group. The Turnstile key and the Iterable package name
  // are taken from the running environment only.
  return {
    ...rows(text, {
      MIXPANEL_TOKEN: '',
      FACEBOOK_APP_ID: '',
      ITERABLE_API_KEY: '',
      SENTRY_GAME_SCOPE: '',
      SENTRY_DSN_WEB: '',
      SENTRY_SAMPLE_RATE: '',
    }),
    ...rows(runtimeText, { TURNSTILE_WIDGET_SITE_KEY: '', ITERABLE_PACKAGE_NAME: 'Corvantile - Sandbox' }),
    ...rows(getBoolEnv, { IS_ITERABLE_ENABLED: false }),
    ...rows(getIntEnv, { ITERABLE_REFRESH_TIME_MS: 2 * MINUTE }),
  };
}

/**
 * The form chosen for a flag matters when the build says "false": `IS_STATIC_DATA_CACHE_ENABLED`
 * is then off for good, while `IS_CREATOR_FOLLOWING_ENABLED` can still be switched on by the
 * running environment.
 */
function readAccountsAndContent() {
  return {
    ...rows(runtimeText, { AUTH_LANG: 'en', AUTH_THEME: 'lol' }),
    ...rows(requiredText, { AUTH_COOKIE_NAME: 'bavygedvcb_oymgsxu_dqs' }),
    ...rows(text, { POE_2_CURRENT_LEAGUE_NAME: 'Runes of Aldur' }),
    ...rows(getBoolEnv, {
      IS_SQUIDEX_PREVIEW_ENABLED: false,
      SSR_DATA_LOADING_FOR_GUESTS: true,
      IS_APQ_ENABLED: false,
    }),
    ...rows(decidedFlag, { IS_STATIC_DATA_CACHE_ENABLED: false, IS_TFT_COPY_RIOT_TEAM_CODE_ENABLED: false }),
    ...rows(flag, {
      IS_CREATOR_FOLLOWING_ENABLED: false,
      DIABLO_4_ARPG_HELPER_ENABLED: false,
      IS_APP_LOCALE_SWITCHER_ENABLED: false,
    }),
  };
}

/**
 * `IS_WEB_ADS_ENABLED` looks at the build alone, so a running environment with "0" leaves it on.
 * `PREBID_ENV` is the reverse: a value from the build does not satisfy it. The experiment needs
 * both its own switch and `isInExperiment`. The refresh time comes to 30,000 milliseconds.
 */
function readAds(isInExperiment: boolean) {
  return {
    ADS_ENV: getEnv('ADS_ENV', 'integration'),
    PREBID_ENV: mustGetEnv('PREBID_ENV', 'stg'),
    IS_WEB_ADS_ENABLED: processBoolEnv(built('IS_WEB_ADS_ENABLED'), true),
    DIRECT_ADS_EXPERIMENT_ENABLED: getBoolEnv('DIRECT_ADS_EXPERIMENT_ENABLED', false) && isInExperiment,
    ...rows(getBoolEnv, {
      OW_ADS_DEBUG_MODE: false,
      TFT_COMP_NATIVE_BANNER_ENABLED: false,
      TFT_COMP_NATIVE_BANNER_AB_TEST_DISABLED: true,
      TFT_INTERSTITIAL_AB_ENABLED: true,
      ALL_GAMES_STICKY_FOOTER_AB_ENABLED: true,
    }),
    ...rows(flag, { IS_DIRECT_ADS_TAKEOVER_ENABLED: false, IS_DIRECT_ADS_TOP_BANNER_ENABLED: false }),
    ...rows(getIntEnv, { STICKY_BANNER_CLOSE_TIMEOUT: 24 * HOUR, DIRECT_ADS_REFRESH_TIME: MINUTE / 2 }),
  };
}

/**
 * `IS_POE_2_UGC_ENABLED` may be a string, and "false" from the build is a truthy one. The
 * moderation flags default to on, and a build's "false" does not turn them off; that takes the
 * running environment.
 */
function readFeatures() {
  return {
    ...rows(looseFlag, { IS_POE_2_UGC_ENABLED: true }),
    ...rows(getIntEnv, {
      BATTLE_PASS_CHALLENGES_REFETCH_INTERVAL_MS: 6 * HOUR,
      BATTLE_PASS_NOTIFICATION_REMINDER_INTERVAL_MS: 10 * MINUTE,
    }),
    ...rows(flag, {
      IS_POE_2_TOP_CHARACTERS_ENABLED: false,
      POE_2_ALLOW_CREATOR_TO_MODERATE: true,
      DIABLO_4_NGF_ALLOW_CREATOR_TO_MODERATE: true,
      POE_ALLOW_CREATOR_TO_MODERATE: true,
      IS_BATTLE_PASS_ENABLED: false,
      IS_BATTLE_PASS_STATUS_BAR_HIDDEN: false,
      IS_BATTLE_PASS_BETA_V2: false,
    }),
  };
}

/**
 * Evaluated on import: later changes to the environment are not seen, and a required key missing
 * under the must-have rule makes the import itself throw.
 */
export const WEB_APP_CONFIG = readWebAppConfig(Date.now());

/** The few that the app itself reads. */
export const {
  APP_ENV,
  APP_VERSION,
  IS_DESKTOP,
  IS_ELECTRON_DESKTOP,
  SENTRY_SAMPLE_RATE,
  TFT_IMAGES_VERSION,
} = WEB_APP_CONFIG;
