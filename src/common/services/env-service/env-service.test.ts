import { LocalFunctions } from '@corvantile/framework/bridge/local-functions';
import { loggedText } from '@corvantile/testing/recorded-output';
import { testEnv } from '@corvantile/testing/test-env';
import { expect, test } from 'vitest';

test.each([
  [{ AUTH_API_URL: '' }, 'unable to find env with name AUTH_API_URL'],
  [{ MIXPANEL_TOKEN: undefined, APP_ORIGIN: undefined }, 'unable to find env with name APP_ORIGIN'],
  [
    { SENTRY_TRACES_SAMPLE_RATE: 'abc' },
    'unable to parse env SENTRY_TRACES_SAMPLE_RATE to float with value abc',
  ],
])('%j ends the start', (table, message) => {
  expect(() => testEnv(table)).toThrow(message);
});

test.each([
  [
    {},
    { tftImagesVersion: '1', unleashRefreshInterval: 300, platform: 'Overwolf', iterableJwtPrivateKey: '' },
  ],
  [{ TFT_IMAGES_VERSION: '' }, { tftImagesVersion: '' }],
  [
    { PLATFORM: 'owelectron', OW_ADS_DEBUG_MODE: 'TRUE' },
    { platform: 'Overwolf', owAdsDebugMode: false },
  ],
  [
    { PLATFORM: 'WebApp', OW_ADS_DEBUG_MODE: 'true' },
    { platform: 'WebApp', owAdsDebugMode: true },
  ],
  [
    { UNLEASH_REFRESH_INTERVAL_IN_SECONDS: '120s', SENTRY_TRACES_SAMPLE_RATE: ' 0.25x' },
    { unleashRefreshInterval: 120, sentryTracesSampleRate: 0.25 },
  ],
])('%j reads as %j', (table, config) => {
  expect(testEnv(table).getConfig()).toMatchObject(config);
});

test('the log tells once what is off for want of an address', () => {
  testEnv({ GAME_MANIFEST_URL: 'https://app.example/list', CDN_URL: 'https://cdn.example' });
  expect(Array.from(loggedText().matchAll(/has no (\w+)/g), ([, key]) => key)).toEqual([
    'GAME_DATA_MIRROR_URL',
    'SUPPORT_URL',
    'NOTIFICATION_GQL_HTTP_URL',
    'GAME_EVENTS_UPLOAD_API',
    'GAME_SAMPLES_UPLOAD_API',
    'UPDATE_URL',
  ]);
});

test('the configuration crosses the bridge without the signing key', () => {
  const config = testEnv({ ITERABLE_JWT_PRIVATE_KEY: 'secret' }).getConfig();
  const crossed = JSON.stringify(new LocalFunctions().replaceFunctions({ nested: [config] }));
  expect(crossed).toContain(config.appOrigin);
  expect(crossed).not.toMatch(/secret|iterableJwtPrivateKey/);
});
