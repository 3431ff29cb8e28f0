import { Platform } from '@corvantile/corv-shared/common/types/environment.types';
import { withholdFromPages } from '@corvantile/framework/bridge/markers';
import { type EnvTable, getOptionalEnv, getRequiredEnv, toFloat } from '../../utils/env';

export type EnvConfig = Readonly<ReturnType<typeof readEnvConfig>>;

/** Fails on the first required key that is missing or empty, unless `getRequired` has a value for it. */
export function readEnvConfig(table: EnvTable, getRequired = getRequiredEnv) {
  const required = (name: string) => getRequired(name, table);
  const optional = (name: string, fallback = '') => getOptionalEnv(name, fallback, table);
  const config = {
    platform: Object.values(Platform).find((platform) => platform === table.PLATFORM) ?? Platform.OVERWOLF,
    version: optional('VERSION', 'N/A'),
    appOrigin: required('APP_ORIGIN'),
    appLoggingLevel: optional('APP_LOGGING_LEVEL', 'debug'),
    owAdsDebugMode: optional('OW_ADS_DEBUG_MODE', 'false') === 'true',
    authApiUrl: required('AUTH_API_URL'),
    authWebUrl: required('AUTH_WEB_URL'),
    authClientId: optional('AUTH_CLIENT_ID'),
    authAudience: optional('AUTH_AUDIENCE'),
    authScope: optional('AUTH_SCOPE', 'core.* game.* offline'),
    authScopeChallengeMethod: optional('AUTH_SCOPE_CHALLENGE_METHOD', 'S256'),
    authTheme: optional('AUTH_THEME', 'lol'),
    authLang: optional('AUTH_LANG', 'en'),
    accountGqlHttpUrl: required('ACCOUNT_GQL_HTTP_URL'),
    deadlockUploadMatchUrl: optional('DEADLOCK_UPLOAD_MATCH_URL'),
    lolGqlDynamicHttpUrl: required('LOL_GQL_DYNAMIC_HTTP_URL'),
    lolGqlStaticHttpUrl: required('LOL_GQL_STATIC_HTTP_URL'),
    lolHighlightsGqlHttpUrl: required('HIGHLIGHTS_GQL_HTTP_URL'),
    tftGqlDynamicHttpUrl: required('TFT_GQL_DYNAMIC_HTTP_URL'),
    tftGqlStaticHttpUrl: required('TFT_GQL_STATIC_HTTP_URL'),
    notificationGqlHttpUrl: optional('NOTIFICATION_GQL_HTTP_URL'),
    gameManifestUrl: optional('GAME_MANIFEST_URL'),
    /** PEM. It has signed the certificates of the game's local APIs. */
    gameRootCertificate: optional('GAME_ROOT_CERTIFICATE'),
    gameLiveDataPort: Number.parseInt(optional('GAME_LIVE_DATA_PORT', '2999'), 10),
    supportUrl: optional('SUPPORT_URL'),
    sentryDsn: required('SENTRY_DSN'),
    sentryEnvironment: required('SENTRY_ENVIRONMENT'),
    sentryTracesSampleRate: toFloat('SENTRY_TRACES_SAMPLE_RATE', required('SENTRY_TRACES_SAMPLE_RATE')),
    mixpanelToken: required('MIXPANEL_TOKEN'),
    /** Empty for the analytics service's own address. */
    mixpanelUrl: optional('MIXPANEL_URL'),
    /** Both empty for the document store's own addresses. */
    documentStoreUrl: optional('DOCUMENT_STORE_URL'),
    documentStoreAuthUrl: optional('DOCUMENT_STORE_AUTH_URL'),
    gameSet: optional('GAME_SET'),
    tftImagesVersion: optional('TFT_IMAGES_VERSION', '1'),
    unleashUrl: required('UNLEASH_URL'),
    unleashClientKey: required('UNLEASH_CLIENT_KEY'),
    unleashAppName: required('UNLEASH_APP_NAME'),
    unleashEnvironment: required('UNLEASH_ENVIRONMENT'),
    unleashRefreshInterval: Number.parseInt(optional('UNLEASH_REFRESH_INTERVAL_IN_SECONDS', '300'), 10),
    iterableJwtPrivateKey: optional('ITERABLE_JWT_PRIVATE_KEY'),
    gameEventsUploadAPI: optional('GAME_EVENTS_UPLOAD_API'),
    gameSamplesUploadAPI: optional('GAME_SAMPLES_UPLOAD_API'),
  };
  return withholdFromPages(config, 'iterableJwtPrivateKey');
}
