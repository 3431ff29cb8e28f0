/*
 * Checks the order and length of item rows for builds, past matches and the post-game screen.
 * Compact strings stand for the rows in the first test.
 */
import { expect, test } from 'vitest';
import { sortBuildItems, sortFinalBuild, sortMatchFinalBuild } from './final-build';

/** A star marks a prismatic item, and a dash an empty slot. */
test.each([
  ['ADC', 'A B* 3340 C', 'B* A C - - - - 3340'],
  ['MID', 'A B* 3340 C*', 'B* C* A - - - 3340'],
  ['TOP', 'A B C D E F G* H*', 'G* A B C D E F'],
  ['TOP', 'A B C D E F G 3364', 'A B C D E F 3364'],
] as const)('%s: %s is laid out as %s', (role, items, row) => {
  // The third case shows that the row is cut before it is sorted: H* is the eighth item and is
  // lost although it is prismatic, while G* moves to the front. In the fourth the ward takes the
  // last place and G falls out.
  const entries = items.split(' ').map((slug) => ({ slug, isPrismatic: slug.endsWith('*') }));
  expect(
    sortFinalBuild(entries, role)
      .map((entry) => entry?.slug ?? '-')
      .join(' '),
  ).toBe(row);
});

test("a match's empty slots move behind its items", () => {
  const ward = { itemRiotId: '3340', count: 2 };
  expect(sortMatchFinalBuild([{}, ward, { itemRiotId: '1' }])).toEqual([
    { itemRiotId: '1' },
    null,
    null,
    null,
    null,
    null,
    ward,
  ]);
});

test('the trinket stays last in a post-game row', () => {
  const slots = ['', 'A', 'B*', '', 'C', '', '', 'Ward'].map((itemName) => ({
    itemName,
    isPrismatic: itemName.endsWith('*'),
  }));
  expect(sortBuildItems(slots).map(({ itemName }) => itemName)).toEqual([
    'B*',
    'A',
    'C',
    '',
    '',
    '',
    '',
    'Ward',
  ]);
});
