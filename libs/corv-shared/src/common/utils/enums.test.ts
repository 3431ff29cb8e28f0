/*
 * Checks that the enum helpers tell keys from values, in string tables and in numeric ones with or
 * without reverse lookup.
 */
import { cases } from '../../cases.fixture';
import { ApplyUpdateStatus, GameFolderStatus } from '../types/desktop/desktop.types';
import { TierLevel } from '../types/globalTypes';
import {
  getNumEnumValues,
  getStringsArrayFromEnum,
  isStrEnumKey,
  makeKeyEnum,
  validateNumEnumValue,
  validateStrEnumValue,
} from './enums';

/**
 * Integer-like keys come first, in ascending order, so `Object.values` gives 'TWO', 'TEN', 10, 2.
 * The numbers arrive descending, which shows that the helpers really sort.
 */
const withReverseLookup = { 10: 'TEN', 2: 'TWO', TEN: 10, TWO: 2 };

cases(
  validateStrEnumValue,
  [[TierLevel, 'No Tier'], 'No Tier'],
  [[TierLevel, 'NoTier'], null],
  [[TierLevel, 's'], null],
  [[null, 'S'], null],
);
// 'constructor' is inherited by every plain object; `Object.hasOwn` refuses it where `in` would
// not.
cases(isStrEnumKey, [[TierLevel, 'NoTier'], true], [[TierLevel, 'constructor'], false]);
// 'TEN' is among the table's values, yet fails because the input must be a number.
cases(
  validateNumEnumValue,
  [[GameFolderStatus, 0], 0],
  [[GameFolderStatus, 3], null],
  [[GameFolderStatus, '1'], null],
  [[withReverseLookup, 'TEN'], null],
);
cases(getNumEnumValues, [[withReverseLookup], [2, 10]]);
cases(
  getStringsArrayFromEnum,
  [[ApplyUpdateStatus], ['FAILED_CAUSE_IN_GAME', 'ALREADY_IN_PROGRESS', 'SUCCESS', 'UNKNOWN_ERROR']],
  [[withReverseLookup], ['TWO', 'TEN']],
  [[{ B: 'b', A: 'a' }], ['b', 'a']],
);
cases(makeKeyEnum, [[{ a: 1 }], { a: 'a' }]);
