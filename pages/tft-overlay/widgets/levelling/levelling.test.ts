/*
 * Checks the two pure parts of the levelling popup: which step of a plan applies, and how far from
 * the left the popup stands.
 */
import { expect, test } from 'vitest';
import { levellingAnchor } from './levelling-anchor';
import { pickLevellingStep } from './levelling-step';

const step = (stage: string, level: number) => ({
  stage,
  level,
  preserveMoney: 0,
  description: '',
  highlighted: false,
});
/**
 * At 2-5 the step of 2-1 is the latest begun, and level 4 already meets it, so nothing shows.
 */
const PLAN = [step('2-1', 4), step('3-2', 6)];

// "10-1" must compare as numbers, since as text it would come before "2-1".
test.each([
  ['before the plan begins', PLAN, '1-2', 1, undefined],
  ['a step that is reached', PLAN, '2-5', 4, undefined],
  ['a step in its own round, though reached', PLAN, '3-2', 7, 6],
  ['a step that the player is behind', PLAN, '3-5', 5, 6],
  ['a stage of two figures', PLAN, '10-1', 5, 6],
  ['a step without a round', [step('', 3)], '1-1', 1, 3],
  ['an unknown level', PLAN, '3-2', 0, undefined],
  ['an unknown round', PLAN, null, 3, undefined],
])('the level to reach: %s', (_, steps, round, level, expected) => {
  expect(pickLevellingStep(steps, round, level)?.level).toBe(expected);
});

// 1280 × 1024 meets the rule for 1260 × 1004, which comes after the other 1260 rules and so
// decides.
test.each([
  [1024, 768, 1.5],
  [1280, 1024, 0],
  [1920, 1080, 13.6],
  [2560, 1440, 15.8],
])('in a window of %d × %d the popup stands %d per cent from the left', (width, height, left) => {
  expect(levellingAnchor({ width, height }).left).toBe(left);
});
