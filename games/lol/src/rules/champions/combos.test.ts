/*
 * Checks which combos and keys survive connecting, and how a list of combos is sorted and
 * filtered.
 */
import { expect, test } from 'vitest';
import type { ChampionComboFragment } from '../../api/static/operations.generated';
import { sparse } from '../content.fixture';
import { connectChampionCombos, sortCombosList } from './combos';

test('a combo keeps the keys that are known', () => {
  // 'flash' and '?' are not known keys. The step without items vanishes, but the step whose keys
  // were all unknown stays as an empty list.
  const sequence = [{ items: ['Q', 'flash', 'AA'] }, { items: null }, { items: ['?'] }];
  const combo = sparse<ChampionComboFragment>({
    slug: 'all-in',
    championSlug: 'ahri',
    difficulty: [],
    sequence,
    tags: ['featured', 'burst'],
  });
  // An empty sequence or a null difficulty drops the combo, whereas an empty list of difficulties
  // merely leaves it ungraded.
  expect(
    connectChampionCombos([{ ...combo, sequence: [] }, combo, { ...combo, difficulty: null }]),
  ).toMatchObject([{ sequence: [['Q', 'AA'], []], difficulty: null, tag: 'featured' }]);
});

test('featured combos come first, then the easy ones', () => {
  const combo = (tag: string | null, index: number) => ({
    tag,
    difficulty: { slug: `level-${index}`, name: '', color: '', index },
  });
  const ungraded = { tag: null, difficulty: null };
  const combos = [ungraded, combo(null, 3), combo('featured', 2), combo(null, 1), combo('featured-old', 1)];
  expect(sortCombosList(combos)).toEqual([
    combo('featured-old', 1),
    combo('featured', 2),
    combo(null, 1),
    combo(null, 3),
    ungraded,
  ]);
  // 'featured-old' sorts among the featured combos, but this filter wants the exact tag.
  expect(sortCombosList(combos, null, true)).toEqual([combo('featured', 2)]);
  expect(sortCombosList(combos, 'level-3')).toEqual([combo(null, 3)]);
});
