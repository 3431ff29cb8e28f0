/*
 * Checks that a guide's route takes an optional set segment such as set3-5 but refuses another
 * word such as latest, and that a built path comes out in lower case without a set.
 */
import { AppPath } from '@corvantile/corv-shared/common/types/url';
import { matchRoute } from '@corvantile/corv-shared/common/utils/route-matching';
import { expect, test } from 'vitest';
import { buildTftCompPath, buildTftSetRoute } from './routes';

test("a guide's route matches with or without its set, and its path has none", () => {
  const route = buildTftSetRoute(AppPath.TFT_COMPOSITION_GUIDE);
  const slugOf = (start: string) => matchRoute(route, `${start}/comps-guide/abc`, true)?.compositionSlug;
  expect(['/tft', '/de_de/tft/set3-5', '/tft/latest'].map(slugOf)).toEqual(['abc', 'abc', undefined]);
  expect(buildTftCompPath('My-Comp')).toBe('/tft/comps-guide/my-comp');
});
