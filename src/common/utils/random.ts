/*
 * Passes `max + 1` on as the upper end, to include `max`.
 */
import { randomIntBetween } from '@corvantile/corv-shared/common/utils/math';

/** Both ends included. */
// @unused
export function getRandomBetween(min: number, max: number): number {
  return randomIntBetween(min, max + 1);
}
