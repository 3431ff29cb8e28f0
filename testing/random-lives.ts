import { inspect } from 'node:util';
import { test } from 'vitest';
import { type RandomChoices, randomChoices } from './random-choices';

export interface RandomLives<Step> {
  /** How many steps a life has. */
  length: number;
  /** What happens next, as plain data. */
  choose(choices: RandomChoices): Step;
  /** Plays the steps in a world of their own, and throws if all is not well in the end. */
  live(steps: readonly Step[]): Promise<void>;
}

const TIME_LIMIT_MS = 180_000;
/** One that has failed is played a few dozen times more. */
const SHORTENING_LIMIT_MS = 1_800_000;

/** A test for each of these lives, or for those that `npm run lives` asks for. */
export function testLives<Step>(numbers: number[], lives: RandomLives<Step>): void {
  const [count = 0, first = 1] = process.env.RANDOM_LIVES?.split(' ').map(Number) ?? [];
  const wanted = count ? Array.from({ length: count }, (_, index) => first + index) : numbers;
  const isAsked = count > 0;
  const limitMs = isAsked ? SHORTENING_LIMIT_MS : TIME_LIMIT_MS;
  test.each(wanted)('life %i ends well', (number) => playLife(number, lives, isAsked), limitMs);
}

/** Shortening takes too long for everybody's tests. */
export async function playLife<Step>(
  number: number,
  { length, choose, live }: RandomLives<Step>,
  isShortened: boolean,
) {
  const choices = randomChoices(number);
  let steps = Array.from({ length }, () => choose(choices));
  let fault: { error: unknown } | undefined;
  const fails = async (some: Step[]) => {
    const failed = await live(some).then(
      () => undefined,
      (error: unknown) => ({ error }),
    );
    fault = failed ?? fault;
    return failed !== undefined;
  };

  if (!(await fails(steps))) return;
  if (!isShortened) {
    const message = `life ${number} ends badly: "npm run lives -- NAME 1 ${number}" shows the steps that it takes`;
    throw new Error(message, { cause: fault?.error });
  }
  // First the halves are left out, then the quarters, and at last each single step.
  for (let size = length; size > 1;) {
    size = Math.ceil(size / 2);
    for (let at = 0; at < steps.length;) {
      const fewer = steps.toSpliced(at, size);
      if (await fails(fewer)) steps = fewer;
      else at += size;
    }
  }
  const shown = steps.map((step) => `\n  ${inspect(step, { breakLength: Infinity })}`).join('');
  throw new Error(`life ${number} ends badly, and still does with these steps alone:${shown}`, {
    cause: fault?.error,
  });
}
