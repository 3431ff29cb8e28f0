import { randomIntBetween } from '@corvantile/corv-shared/common/utils/math';

/** Both ends included. */
export function getRandomBetween(min: number, max: number): number {
  return randomIntBetween(min, max + 1);
}
