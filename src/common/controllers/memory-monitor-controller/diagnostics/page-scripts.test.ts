/*
 * Checks that answers from a page are cleaned: a bad figure becomes 0, a missing list length null,
 * and an answer of the wrong shape null as a whole.
 */
import { expect, test } from 'vitest';
import { sanitizeTextRecord, toRendererStats } from './page-scripts';

test('figures that a page has tampered with count as none', () => {
  const answer = { usedJSHeapSize: '9e99', jsHeapSizeLimit: Infinity, domNodes: 3, dataLayerLength: 'many' };
  expect(toRendererStats(answer, 1)).toEqual({
    collectedAt: 1,
    usedJSHeapSize: 0,
    jsHeapSizeLimit: 0,
    domNodes: 3,
    dataLayerLength: null,
  });
  expect(toRendererStats(undefined, 1)).toBeNull();
});

test('of a map only the first ten texts remain, cut to size', () => {
  const texts = Array.from(
    { length: 12 },
    (_, index) => [`${index}`.padEnd(400, 'k'), 't'.repeat(400)] as const,
  );
  const kept = texts.slice(0, 10).map(([key, text]) => [key.slice(0, 300), text.slice(0, 300)]);
  // The number under `count` comes first but is dropped before the ten are counted, so it takes no
  // place.
  expect(sanitizeTextRecord({ count: 1, ...Object.fromEntries(texts) })).toEqual(Object.fromEntries(kept));
  expect(sanitizeTextRecord(['a list'])).toBeNull();
});
