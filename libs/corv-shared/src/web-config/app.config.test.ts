/*
 * Runs the whole config reader against stubbed environment variables and checks single constants
 * of the result. Each case goes through `configWith`, which stubs its variables, reads everything
 * afresh and leaves the stubs in place. They last until the hook below removes them, so calls
 * within one test build on each other.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { readWebAppConfig } from './app.config';

afterEach(() => void vi.unstubAllEnvs());

/**
 * `now` defaults to the epoch, which lies before the end of the ads experiment.
 */
function configWith(env: Record<string, string>, now = 0): Record<string, unknown> {
  for (const [key, value] of Object.entries(env)) vi.stubEnv(key, value);
  return readWebAppConfig(now);
}

test('no constant is lost to another of the same name, and none holds a credential', () => {
  const config = configWith({});
  // A name used by two groups would merge in the spread and lower this count. A new constant
  // raises it.
  expect(Object.keys(config)).toHaveLength(268);
  expect(config).toMatchObject({ MIXPANEL_TOKEN: '', ITERABLE_API_KEY: '', FACEBOOK_APP_ID: '' });
  expect(config.THE_BAZAAR_GQL_SSR_URL).toBe(
    'https://stg.corvantile.example/api/the-bazaar/v1/graphql/query',
  );
});

// An empty build value still decides `IS_DESKTOP`, but lets `IS_ZZZ_FAVORITES_ENABLED` fall
// through to the running environment.
test.each<[string, Record<string, string>, unknown]>([
  ['IS_ZZZ_FAVORITES_ENABLED', { VITE_IS_ZZZ_FAVORITES_ENABLED: 'false' }, 'false'],
  ['IS_ZZZ_FAVORITES_ENABLED', { VITE_IS_ZZZ_FAVORITES_ENABLED: '', IS_ZZZ_FAVORITES_ENABLED: '0' }, false],
  [
    'IS_DIABLO_4_FOCUS_MODE_ENABLED',
    { VITE_IS_DIABLO_4_FOCUS_MODE_ENABLED: 'false', IS_DIABLO_4_FOCUS_MODE_ENABLED: '1' },
    true,
  ],
  ['IS_DESKTOP', { VITE_IS_DESKTOP: '', APP_IS_DESKTOP: '1' }, false],
  ['IS_DESKTOP', { APP_IS_DESKTOP: '1' }, true],
  ['IS_DESKTOP', { IS_DESKTOP: '1' }, false],
  ['IS_WEB_ADS_ENABLED', { IS_WEB_ADS_ENABLED: '0' }, true],
  ['CF_URL_HTTPS', { CF_URL: 'https://a.example' }, 'https://a.example'],
  ['ITERABLE_API_KEY', { VITE_ITERABLE_API_KEY: 'key' }, 'key'],
])('%s with %o is %o', (name, env, value) => {
  expect(configWith(env)[name]).toBe(value);
});

test('the ads experiment ends for the earlier desktop edition only', () => {
  const isOn = (env: Record<string, string>, now: number) =>
    configWith(env, now).DIRECT_ADS_EXPERIMENT_ENABLED;
  const end = new Date(2026, 3, 28).getTime();
  expect(isOn({ DIRECT_ADS_EXPERIMENT_ENABLED: 'true', APP_IS_DESKTOP: 'true' }, end)).toBe(true);
  // The stubs of the call before still hold, so this is the desktop edition one millisecond past
  // the end.
  expect(isOn({}, end + 1)).toBe(false);
  expect(isOn({ IS_ELECTRON_DESKTOP: 'true' }, end + 1)).toBe(true);
});

test('under the must-have rule the first missing key is named', () => {
  expect(() => configWith({ CORV_OPS_USE_MUST_HAVE_ENV_RULE: '1' })).toThrow(
    'Unable to find env var APP_HOST',
  );
  // The rule is still on from the first call. With the host now given by the build, the next
  // required key is the one missing.
  expect(() => configWith({ VITE_APP_HOST: 'a.example' })).toThrow('Unable to find env var APP_ORIGIN');
});
