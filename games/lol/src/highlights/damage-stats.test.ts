/*
 * Checks that missing amounts become 0, a duration of 0 becomes the video's 30, and `total` passes
 * through.
 */
import { expect, test } from 'vitest';
import { processPostGameDamageStats } from './damage-stats';

test('gaps are filled, and the video lends its duration', () => {
  expect(processPostGameDamageStats({ apDamage: 120, adDamage: null, duration: 0, total: 120 }, 30)).toEqual({
    apDamage: 120,
    adDamage: 0,
    trueDamage: 0,
    duration: 30,
    data: [],
    total: 120,
  });
});
