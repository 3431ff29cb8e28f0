/*
 * Runs `readDeployment` on tables written to real files. The `read` helper stores a table as
 * `deployment.json` in a temporary folder and names that file in `CORVANTILE_DEPLOYMENT`. Each
 * case changes a few keys of `COMPLETE`, so a reported fault comes from the change.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { CertificateRoot } from '@corvantile/stand-ins/kit/certificates';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { TEST_ENV_TABLE } from '@corvantile/testing/test-env';
import { afterEach, expect, test, vi } from 'vitest';
import { readDeployment } from './build-info.ts';

// Without this, a later test would still see the file that an earlier one named.
afterEach(() => vi.unstubAllEnvs());

function read(table: object) {
  const file = join(tempFolder(), 'deployment.json');
  writeFileSync(file, JSON.stringify(table));
  vi.stubEnv('CORVANTILE_DEPLOYMENT', file);
  return readDeployment();
}

/**
 * The certificate is generated because the check parses it with `X509Certificate`; a mere
 * placeholder text would count as a fault.
 */
const COMPLETE = { ...TEST_ENV_TABLE, GAME_ROOT_CERTIFICATE: new CertificateRoot('root').certificate };

test('a slash at the end of an address to which paths are added does no harm', () => {
  // Not one of the base addresses, so its slash has to survive, while `AUTH_API_URL` loses its
  // own.
  const ACCOUNT_GQL_HTTP_URL = 'https://api.example/account/';
  expect(read({ ...COMPLETE, ACCOUNT_GQL_HTTP_URL, AUTH_API_URL: 'https://id.example/tenant/' })).toEqual({
    ...COMPLETE,
    ACCOUNT_GQL_HTTP_URL,
    AUTH_API_URL: 'https://id.example/tenant',
  });
});

test('all that keeps a deployment from working is named at once', () => {
  // JSON drops the undefined `MIXPANEL_TOKEN`, so it is reported as missing and not also as a
  // non-text. The empty port is still a fault, as the default of 2999 replaces only an absent key.
  const faulty = {
    ...COMPLETE,
    APP_ORIGIN: 'app.example',
    UPDATE_URL: ' https://updates.example',
    UNLEASH_URL: '',
    SENTRY_DSN: 'key',
    MIXPANEL_TOKEN: undefined,
    SENTRY_TRACES_SAMPLE_RATE: 0.1,
    APP_LOGGING_LEVEL: '',
    GAME_LIVE_DATA_PORT: '',
    GAME_ROOT_CERTIFICATE: 'certificates/root.pem',
  };
  // The order counts, since the whole list is matched as one text: missing keys, non-texts, bad
  // addresses, then the single checks.
  const faults = [
    'MIXPANEL_TOKEN is missing',
    'UNLEASH_URL is missing',
    'SENTRY_TRACES_SAMPLE_RATE must be a text, in quotes',
    'APP_ORIGIN must be a web address, such as https://app.example',
    'SENTRY_DSN must be a web address, such as https://app.example',
    'UPDATE_URL must be a web address, such as https://app.example',
    'GAME_LIVE_DATA_PORT must be a port, such as 2999, or be left out',
    'APP_LOGGING_LEVEL must be one of error, warn, info, verbose, debug, silly',
    "GAME_ROOT_CERTIFICATE must hold the game maker's root certificate as PEM text",
  ];
  expect(() => read(faulty)).toThrow(`deployment.json is no deployment yet:\n- ${faults.join('\n- ')}`);
});

test.each([
  ['UPDATE_URL', 'http://updates.example', 'must begin with https://'],
  ['UPDATE_URL', 'HTTP://localhost.evil.example', 'must begin with https://'],
  ['UPDATE_URL', 'https://updates.example', null],
  ['UPDATE_URL', 'http://localhost:8080/updates', null],
  ['UPDATE_URL', 'http://127.0.0.1:8080', null],
  ['GAME_LIVE_DATA_PORT', '0', 'must be a port'],
  ['GAME_LIVE_DATA_PORT', '65535', null],
  ['GAME_LIVE_DATA_PORT', '65536', 'must be a port'],
])('%s %s has the fault: %s', (key, value, fault) => {
  // Nothing is read yet: the matcher below calls the function. 65535 passes, while 65536 has five
  // valid digits but exceeds the limit.
  const reading = expect(() => read({ ...COMPLETE, [key]: value }));
  if (fault) reading.toThrow(`- ${key} ${fault}`);
  else reading.not.toThrow();
});
