/*
 * Gives tests an environment service that is complete without any setup. A fixed table fills each
 * key, and a test names only the ones it cares about.
 */
import { EnvServiceImpl } from '@corvantile/common/services/env-service/env-service.impl';
import type { EnvTable } from '@corvantile/common/utils/env';

/** Every required key, with addresses that lead nowhere. */
export const TEST_ENV_TABLE: EnvTable = {
  APP_ORIGIN: 'https://app.example',
  AUTH_API_URL: 'https://api.example',
  AUTH_WEB_URL: 'https://account.example',
  ACCOUNT_GQL_HTTP_URL: 'https://account.example/query',
  LOL_GQL_DYNAMIC_HTTP_URL: 'https://app.example/lol/dynamic',
  LOL_GQL_STATIC_HTTP_URL: 'https://app.example/lol/static',
  HIGHLIGHTS_GQL_HTTP_URL: 'https://api.example/highlights',
  TFT_GQL_DYNAMIC_HTTP_URL: 'https://app.example/tft/dynamic',
  TFT_GQL_STATIC_HTTP_URL: 'https://app.example/tft/static',
  SENTRY_DSN: 'https://key@errors.example/1',
  SENTRY_ENVIRONMENT: 'test',
  SENTRY_TRACES_SAMPLE_RATE: '0.1',
  MIXPANEL_TOKEN: 'analytics-token',
  UNLEASH_URL: 'https://flags.example/api/frontend',
  UNLEASH_CLIENT_KEY: 'flags-key',
  UNLEASH_APP_NAME: 'default',
  UNLEASH_ENVIRONMENT: 'test',
};

/**
 * Overrides are spread last and so win: with SENTRY_TRACES_SAMPLE_RATE as '1', that replaces '0.1'
 * and the other keys stay. The shared table itself is not changed, so no test affects the next.
 */
export function testEnv(overrides: EnvTable = {}, appVersion = '1.0.0'): EnvServiceImpl {
  return new EnvServiceImpl({ ...TEST_ENV_TABLE, ...overrides }, appVersion);
}
