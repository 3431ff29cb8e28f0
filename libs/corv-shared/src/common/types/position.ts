/*
 * Keeps horizontal and vertical sides in separate unions, so the compiler rejects 'top' as an
 * `hPosition`.
 */
import type { EnumValue } from '../utils/enums';

export const hPosition = {
  LEFT: 'left',
  RIGHT: 'right',
} as const;
export type hPosition = EnumValue<typeof hPosition>;

export const vPosition = {
  TOP: 'top',
  BOTTOM: 'bottom',
} as const;
export type vPosition = EnumValue<typeof vPosition>;
