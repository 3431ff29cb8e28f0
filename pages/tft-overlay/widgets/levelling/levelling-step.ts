import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { LevellingStep } from '@corvantile/game-tft/rules/compositions/play-styles';

/** 1 when `a` is the later one. What is no round, or no number, counts as equal. */
export function compareRounds(a: string, b: string): number {
  const [first, second] = [a.split('-').map(Number), b.split('-').map(Number)];
  if (first.length < 2 || second.length < 2) return 0;
  return Math.sign(first[0]! - second[0]!) || Math.sign(first[1]! - second[1]!) || 0;
}

/** A step shows in its own round, and after that for as long as the player is behind it. */
export function pickLevellingStep(
  steps: Nullable<readonly LevellingStep[]>,
  round: Nullable<string>,
  level: Nullable<number>,
): LevellingStep | undefined {
  if (!round || !level) return undefined;
  const step = steps?.findLast(({ stage }) => compareRounds(stage, round) <= 0);
  return step && (step.stage === round || step.level > level) ? step : undefined;
}
