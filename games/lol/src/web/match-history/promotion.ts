// The series of games that decides a promotion to the next tier, a letter for each: Won, Lost or Not played yet.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';

const NOT_BEGUN = 'NNNNN';
const IS_WON: Partial<Record<string, boolean>> = { W: true, L: false };

/** Null for a game that is still to come. */
export function preparePromotionSequence(promotionProgress: string): (boolean | null)[] {
  return promotionProgress.split('').map((letter) => IS_WON[letter] ?? null);
}

/** The game that ends a series has no progress after it, so its result is added to the progress before. */
export function calculatePromotionProgress(
  beforeProgress: Nullable<string>,
  afterProgress: Nullable<string>,
  isWin: boolean,
): string | null {
  if (afterProgress) return afterProgress === NOT_BEGUN ? null : afterProgress;
  return beforeProgress ? beforeProgress.replace('N', isWin ? 'W' : 'L') : null;
}
