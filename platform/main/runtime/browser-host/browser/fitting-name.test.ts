/*
 * Checks how names are shortened and where the addition goes, under Windows and Linux limits.
 */
import { expect, test } from 'vitest';
import { fittingName } from './fitting-name';

/**
 * This folder has 100 letters. With the backslash 158 of 259 remain, and " (1).mp4" takes 8, which
 * leaves 150 for the stem.
 */
const DEEP = `C:\\${'d'.repeat(97)}`;

test.each([
  ['win32', 'D:', 'clip.mp4', ' (1)', 'clip (1).mp4'],
  ['win32', 'D:', `${'大'.repeat(300)}.mp4`, '', `${'大'.repeat(251)}.mp4`],
  ['win32', DEEP, `${'a'.repeat(300)}.mp4`, ' (1)', `${'a'.repeat(150)} (1).mp4`],
  ['win32', 'D:', `${'a'.repeat(254)}. Then ${'b'.repeat(99)}`, '', 'a'.repeat(254)],
  ['win32', 'D:', `${'a'.repeat(251)}.lnk${'b'.repeat(99)}`, '', `${'a'.repeat(251)}_lnk`],
  ['win32', 'D:', `${'a'.repeat(248)}.lnk . ${'b'.repeat(99)}`, '', `${'a'.repeat(248)}_lnk`],
  ['linux', DEEP, `${'😀'.repeat(99)}.mp4`, '', `${'😀'.repeat(62)}.mp4`],
  ['linux', DEEP, '.profile', ' (1)', '.profile (1)'],
] as const)('on %s, in %s, %s%s fits', (platform, folder, name, addition, expected) => {
  expect(fittingName(folder, name, addition, platform)).toBe(expected);
});
