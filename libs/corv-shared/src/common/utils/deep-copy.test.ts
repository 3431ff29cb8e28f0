/*
 * Checks that a copy shares no nested list with its original and keeps its prototype.
 */
import { expect, it } from 'vitest';
import { deepCopy } from './deep-copy';

it('copies every level, and takes a member named __proto__ for data', () => {
  // `JSON.parse` makes `__proto__` an own member; in an object literal it would set the prototype.
  const text = '{"team":[{"items":[1,null]}],"__proto__":{"isAdmin":true}}';
  const original = JSON.parse(text) as { team: [{ items: unknown[] }] };
  const copy = deepCopy(original);
  original.team[0].items.push(2);
  expect(JSON.stringify(copy)).toBe(text);
  expect('isAdmin' in copy).toBe(false);
});
