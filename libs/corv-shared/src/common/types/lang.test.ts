/*
 * Pins down which empty, zero and non-numeric inputs the guards let through.
 */
import { cases } from '../../cases.fixture';
import { isDef, isDefAndMoreThanZero, isDefAndNotEmpty, isNotNaN, isRecord } from './lang';

/**
 * `Number` throws on an object without a prototype, so this value reaches the `catch` in
 * `toNumber`.
 */
const bare: unknown = Object.create(null);

cases(isDef, [[0], true], [[''], true], [[null], false], [[undefined], false]);
cases(isDefAndNotEmpty, [['a'], true], [[[0]], true], [[''], false], [[[]], false], [[5], false]);
cases(isDefAndMoreThanZero, [[0.5], true], [[0], false], [[null], false], [[bare], false]);
cases(isNotNaN, [['3'], true], [[NaN], false], [['x'], false], [[bare], false]);
cases(isRecord, [[[]], true], [[null], false]);
