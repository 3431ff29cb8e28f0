/*
 * Checks that a failing life is shortened to the steps that matter. The life fails whenever sun,
 * wind and snow come in that order, whatever stands between, so just these three may remain.
 */
import { expect, test } from 'vitest';
import type { RandomChoices } from './random-choices';
import { playLife } from './random-lives';

test('a life that ends badly is told by the steps that it takes for that', async () => {
  const played: string[] = [];
  const lives = {
    length: 40,
    choose: ({ pick }: RandomChoices) => pick(['rain', 'sun', 'wind', 'snow']),
    live: async (steps: readonly string[]) => {
      played.push(steps.join());
      if (/sun.*wind.*snow/.test(steps.join())) throw new Error('a storm');
    },
  };
  const life = playLife(7, lives, true);

  await expect(life).rejects.toMatchObject({
    message: expect.stringMatching(/^life 7 [^\n]*:\n {2}'sun'\n {2}'wind'\n {2}'snow'$/),
    cause: new Error('a storm'),
  });
  // The first play has all forty steps, before any are left out.
  expect(played[0]!.split(',')).toHaveLength(40);
});
