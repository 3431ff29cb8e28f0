import { TierLevel } from '../types/globalTypes';
import type { Nullable } from '../types/lang';
import { validateStrEnumValue } from '../utils/enums';

/** A tier letter in either case. "No Tier" is not a letter and gives null. */
export function normalizeTierLevel(value: Nullable<string>): TierLevel | null {
  return validateStrEnumValue(TierLevel, value?.toUpperCase());
}
