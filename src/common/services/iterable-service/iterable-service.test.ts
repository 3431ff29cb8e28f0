/*
 * Takes a token apart and checks its signature through Web Crypto instead of the createHmac call
 * that made it, then checks the two cases in which no token is given.
 */
import { ManualClock } from '@corvantile/platform/clock/manual-clock';
import { loggedText } from '@corvantile/testing/recorded-output';
import { testEnv } from '@corvantile/testing/test-env';
import { expect, test } from 'vitest';
import { fromBase64Url } from '../../utils/encoding';
import { IterableServiceImpl } from './iterable-service.impl';

/**
 * The 900 ms beyond the full second show that the time is rounded down. The method is taken off
 * its instance, so it must work without one.
 */
const signerWith = (key?: string) =>
  new IterableServiceImpl(testEnv({ ITERABLE_JWT_PRIVATE_KEY: key }), new ManualClock(1_000_900)).generateJWT;

test('a token names the user for 15 minutes, under the key of the deployment', async () => {
  // The 'ü' takes two bytes in UTF-8, so the signature fits only if both sides encode the key
  // alike.
  const token = await signerWith('schlüssel')({ userID: 'u1', email: null });
  const [header = '', claims = '', signature = ''] = token.split('.');
  const hmac = { name: 'HMAC', hash: 'SHA-256' };
  const key = await crypto.subtle.importKey('raw', Buffer.from('schlüssel'), hmac, false, ['verify']);

  expect(fromBase64Url(header)).toBe('{"alg":"HS256","typ":"JWT"}');
  expect(fromBase64Url(claims)).toBe('{"userId":"u1","iat":1000,"exp":1900}');
  expect(
    await crypto.subtle.verify(
      hmac,
      key,
      Buffer.from(signature, 'base64url'),
      Buffer.from(`${header}.${claims}`),
    ),
  ).toBe(true);
  expect(loggedText()).not.toContain(signature);
});

test('there is no built-in key, and no token for nobody', async () => {
  // Key and identity are both missing here, and the message shows that the key is checked first.
  await expect(signerWith()({})).rejects.toThrow(
    "jwt couldn't be generated, iterableJwtPrivateKey is not set",
  );
  await expect(signerWith('key')({})).rejects.toThrow(
    "jwt couldn't be generated, userId and email are not defined",
  );
});
