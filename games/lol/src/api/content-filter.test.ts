/*
 * Pins that single quotes inside a value come out doubled within the filter text.
 */
import { expect, test } from 'vitest';
import { genChampionMayhemAugmentsFilter } from './content-filter';

test('a quote in a value cannot end the text', () => {
  expect(genChampionMayhemAugmentsFilter("kai'sa' or 1 eq '1")).toBe(
    "data/championSlug/iv eq 'kai''sa'' or 1 eq ''1'",
  );
});
