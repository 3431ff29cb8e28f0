/*
 * Checks that an `auth` link loses all that follows `auth`, line breaks included and in any letter
 * case, while `authors` and `returnPath=auth` stay whole.
 */
import { expect, test } from 'vitest';
import { hideAuthQuery } from './hide-auth-query';

test.each([
  ['--parameters=corvantile-ow://auth?code=secret&state=s', '--parameters=corvantile-ow://auth'],
  ['corvantile-ow://auth/?state=s\n&code=secret', 'corvantile-ow://auth'],
  ['CORVANTILE-OW://AUTH#code=secret', 'CORVANTILE-OW://AUTH'],
  ['corvantile-ow://open?returnPath=auth', 'corvantile-ow://open?returnPath=auth'],
  ['corvantile-ow://authors?name=ann', 'corvantile-ow://authors?name=ann'],
])('%j is logged as %j', (argument, logged) => {
  expect(hideAuthQuery(argument)).toBe(logged);
});
