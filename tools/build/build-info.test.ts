import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { CertificateRoot } from '@corvantile/stand-ins/kit/certificates';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { afterEach, expect, test, vi } from 'vitest';
import { readDeployment } from './build-info.ts';

afterEach(() => vi.unstubAllEnvs());

function read(table: object) {
  const file = join(tempFolder(), 'deployment.json');
  writeFileSync(file, JSON.stringify(table));
  vi.stubEnv('CORVANTILE_DEPLOYMENT', file);
  return readDeployment();
}

test('a slash at the end of an address to which paths are added does no harm', () => {
  const GAME_ROOT_CERTIFICATE = new CertificateRoot('root').certificate;
  const ACCOUNT_GQL_HTTP_URL = 'https://api.example/account/';
  expect(
    read({ GAME_ROOT_CERTIFICATE, ACCOUNT_GQL_HTTP_URL, AUTH_API_URL: 'https://id.example/tenant/' }),
  ).toEqual({ GAME_ROOT_CERTIFICATE, ACCOUNT_GQL_HTTP_URL, AUTH_API_URL: 'https://id.example/tenant' });
});

test('a deployment is taken only with the root certificate of the game', () => {
  const table = { GAME_ROOT_CERTIFICATE: new CertificateRoot('root').certificate };
  expect(read(table)).toEqual(table);
  expect(() => read({})).toThrow('GAME_ROOT_CERTIFICATE');
  expect(() => read({ GAME_ROOT_CERTIFICATE: 'certificates/root.pem' })).toThrow('GAME_ROOT_CERTIFICATE');
});
