/*
 * Checks the text and byte conversions by known pairs and a round trip, and reads the log to see
 * what a failed parse leaves there.
 */
import { loggedText } from '@corvantile/testing/recorded-output';
import { expect, test } from 'vitest';
import {
  base64ToArrayBuffer,
  fromBase64Url,
  getRandomStr64,
  jsonParseSafe,
  toBase64Url,
  toSha256,
} from './encoding';

test('a text that is no JSON is logged without any of it', () => {
  // The first two return before any parsing, so nothing is logged; `'0'` is a non-empty text and
  // is parsed.
  expect([jsonParseSafe(undefined), jsonParseSafe(''), jsonParseSafe('0'), loggedText()]).toEqual([
    null,
    null,
    0,
    '',
  ]);
  expect(jsonParseSafe('secret-token-value')).toBeNull();
  expect(loggedText()).toContain('Unable to parse JSON: ');
  expect(loggedText()).not.toContain('secret');
});

test('gives the challenge of RFC 7636, from a verifier of the right length', () => {
  expect(toBase64Url(toSha256('dBjftJeZ4CVP-mB92K27uhbUJU1p1r_wW1gFWFOEjXk'))).toBe(
    'E9Melhoa2OwvFrEMTJguCHaoeK1t8URWbuGJSstw-cM',
  );
  // 64 bytes are 21 groups of three and one byte over: 21 * 4 + 2 = 86 characters without padding.
  expect(toBase64Url(getRandomStr64())).toMatch(/^[\w-]{86}$/);
});

test('decodes what it encodes and refuses what is no base64', () => {
  expect(fromBase64Url(toBase64Url('größer?>>'))).toBe('größer?>>');
  expect(new Uint8Array(base64ToArrayBuffer('+/8='))).toEqual(Uint8Array.of(0xfb, 0xff));
  expect(() => base64ToArrayBuffer('***')).toThrow();
});
