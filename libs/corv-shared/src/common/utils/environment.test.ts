/*
 * Checks how environment values become texts, numbers and booleans, and when the fallback steps
 * in.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { cases } from '../../cases.fixture';
import {
  doesntHaveDisallowedEnvVars,
  getBoolEnv,
  getEnv,
  getIntEnv,
  mustGetEnv,
  processBoolEnv,
  serializeAppConfig,
} from './environment';

// Without this, the strict rule set in the last test could leak into tests added after it.
afterEach(() => vi.unstubAllEnvs());

// `Number` trims blanks and reads hexadecimal, so ' -1 ' gives -1 and '0x1' gives 1, both true.
// 'TRUE' and '1a' give NaN, hence false; the fallback serves only null and undefined.
cases(
  processBoolEnv,
  [['true', false], true],
  [[' -1 ', false], true],
  [['0x1', false], true],
  [['TRUE', true], false],
  [['1a', true], false],
  [[false, true], false],
  [[null, true], true],
);
// The override is spread last and unconverted, so the number 1 replaces the text 'x'.
cases(serializeAppConfig, [
  [{ a: true, b: 0, c: null, d: {}, e: Date, f: 'x' }, { f: 1 }],
  { a: 'true', b: '0', f: 1 },
]);
cases(
  doesntHaveDisallowedEnvVars,
  [[['a', 'b', null], { a: null }], true],
  [[['a'], { a: false }], false],
  [[null, {}], true],
);

test('an empty variable is false, and otherwise missing', () => {
  vi.stubEnv('CORV_SAMPLE', '');
  expect([getEnv('CORV_SAMPLE', 'x'), getIntEnv('CORV_SAMPLE', 7), getBoolEnv('CORV_SAMPLE', true)]).toEqual([
    'x',
    7,
    false,
  ]);
});

test('a missing variable fails only under the strict rule', () => {
  expect(mustGetEnv('CORV_SAMPLE', 'x')).toBe('x');
  vi.stubEnv('CORV_OPS_USE_MUST_HAVE_ENV_RULE', '1');
  expect(() => mustGetEnv('CORV_SAMPLE', 'x')).toThrow('Unable to find env var CORV_SAMPLE');
});
