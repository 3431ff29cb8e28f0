/*
 * Checks which values pass a schema, how unfit members are repaired in place, and what reaches the
 * log.
 */
import { loggedText } from '@corvantile/testing/recorded-output';
import { expect, test } from 'vitest';
import { getLogger } from '../core/logger/logger';
import { isObjectValid } from './schema-validation';

test('gives a valid value back, and logs why another is not', () => {
  // The schema is a new object on each call, but the validator is cached by `$id`, so it is
  // compiled once.
  const check = (value: unknown) =>
    isObjectValid(value, { $id: 'summoner', type: 'object', required: ['name'] }, getLogger());
  const summoner = { name: 'Ahri' };
  expect([check(summoner), check(null), loggedText()]).toEqual([summoner, null, '']);
  expect(check({ level: 3 })).toBeNull();
  expect(loggedText()).toMatch(/Schema id = summoner {"level":3} .*required/);
});

test('a member that the record can do without is replaced or left out, however deep it lies', () => {
  const number = { type: 'number' };
  const stats = { type: 'object', dispensable: { kills: { ...number, default: 0 }, gold: number } };
  const schema = {
    $id: 'player',
    type: 'object',
    dispensable: { stats: { ...stats, default: {} }, rank: { type: 'object', required: ['tier'] } },
  };
  const read = (value: object) => isObjectValid(value, schema, getLogger());
  // `kills` has a default and becomes 0, `gold` has none and is dropped, `rank` lacks `tier` and
  // goes too; `level` is not named in the schema and stays.
  expect(read({ stats: { kills: null, gold: '' }, rank: {}, level: 3 })).toEqual({
    stats: { kills: 0 },
    level: 3,
  });
  // The default is put in as it stands, without a check of its own, so `kills` is not filled in
  // here.
  expect([read({}), loggedText()]).toEqual([{ stats: {} }, '']);
});
