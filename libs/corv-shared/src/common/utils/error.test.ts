/*
 * Checks how thrown values of various shapes become log texts, error codes or a rethrow.
 */
import { expect, test, vi } from 'vitest';
import { cases } from '../../cases.fixture';
import { getErrorMessage, ignoreCommonGqlErrorOrRethrow, mapError } from './error';

cases(
  getErrorMessage,
  [[new Error('boom')], 'boom'],
  [[{ message: '' }], ''],
  [[42], '42'],
  [[null], 'null'],
  [[Object.create(null)], '[object Object]'],
);
// 'NOT_FOUND' is looked for first, so it wins in a text that holds both codes. The search is
// case-sensitive, which sends 'not_found' to `INTERNAL_ERROR`.
cases(
  mapError,
  [['BAD_REQUEST EMAIL_NOT_FOUND'], 'NO_RESOURCE_FOUND'],
  [[{ message: 'a BAD_REQUEST' }], 'BAD_REQUEST'],
  [['not_found'], 'INTERNAL_ERROR'],
  [[{}], 'INTERNAL_ERROR'],
  [[''], null],
);

test('only the ordinary refusals are ignored', () => {
  // `using` restores `console.debug` when the test ends, even if an expectation fails.
  using debug = vi.spyOn(console, 'debug').mockReturnValue();
  ignoreCommonGqlErrorOrRethrow(new Error('FORBIDDEN: no'));
  expect(debug).toHaveBeenCalledWith('debug: ', 'Ignore GQL error', 'FORBIDDEN: no');
  expect(() => ignoreCommonGqlErrorOrRethrow(new Error('down'))).toThrow('down');
});
