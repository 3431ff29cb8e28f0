import type { Nullable } from '@corvantile/corv-shared/common/types/lang';

/** Round 3-3. */
export const FIRST_LATE_GAME_ROUND_NUM = 33;

/** "3-2" gives 32, which orders rounds since no stage has ten of them. Null for what is no round. */
export function roundToNumber(round: Nullable<string>): number | null {
  return Number(round?.replace('-', '')) || null;
}

export function checkIsEarlyGameRound(currentRound: Nullable<string>): boolean {
  const round = roundToNumber(currentRound);
  return round !== null && round < FIRST_LATE_GAME_ROUND_NUM;
}
