import { loggedText } from '@corvantile/testing/recorded-output';
import { expect, test } from 'vitest';
import { getLogger } from '../core/logger/logger';
import { isObjectValid } from './schema-validation';

test('gives a valid value back, and logs why another is not', () => {
  const check = (value: unknown) =>
    isObjectValid(value, { $id: 'summoner', type: 'object', required: ['name'] }, getLogger());
  const summoner = { name: 'Ahri' };
  expect([check(summoner), check(null), loggedText()]).toEqual([summoner, null, '']);
  expect(check({ level: 3 })).toBeNull();
  expect(loggedText()).toMatch(/Schema id = summoner {"level":3} .*required/);
});
