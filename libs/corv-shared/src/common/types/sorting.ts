/*
 * Numbers the sort directions; `ASC` is 0, so a truthiness test takes it for missing.
 */
import type { EnumValue } from '../utils/enums';

export const SortDirection = {
  ASC: 0,
  DESC: 1,
} as const;
export type SortDirection = EnumValue<typeof SortDirection>;
