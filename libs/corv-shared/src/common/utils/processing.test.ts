/*
 * Checks the lenient parsers, where null means that nothing could be read.
 */
import { cases } from '../../cases.fixture';
import { jsonParseSafe } from './encoding';
import { processInt, processNumber, processTimestamp } from './processing';

cases(processNumber, [[' 3.5kg'], 3.5], [['.5'], 0.5], [['abc'], null], [[null], null]);
// Base 10 is fixed, so `0x10` stops at the `x` and gives 0, not 16.
cases(processInt, [['12abc'], 12], [['3.9'], 3], [['0x10'], 0], [[8000], 8000], [[''], null]);
cases(processTimestamp, [[0], 0], [['1970-01-01T00:00:01Z'], 1000], [['soon'], null], [[null], null]);
// A parsed 0 or false must stay distinct from the null of a failure.
cases(jsonParseSafe, [['0'], 0], [['false'], false], [[''], null], [['{'], null]);
