/*
 * Checks the grouping of items and of categories and the filter by category. The inputs are
 * deliberately out of order, so a result in input order would fail.
 */
import { expect, test } from 'vitest';
import {
  groupGameItemsCategoriesBySection,
  groupItemsByType,
  isItemRelatedToAllCategories,
} from './item-groups';

test('items are grouped from the strongest type down, and a type without a place upsets nothing', () => {
  const item = (slug: string, name: string, cost = 3000) => ({ name, cost, type: { slug } });
  const items = [
    item('boots', 'Shoes'),
    item('prismatic', 'Prism'),
    item('epic', 'B'),
    item('epic', 'a'),
    item('epic', 'C', 300),
    item('legendary', 'Staff'),
  ];
  // Within the epic type C costs 300 and comes first; a and B cost the same and go by name,
  // regardless of case. The prismatic type has no place in the order and ends up last.
  expect(groupItemsByType(items)?.map((group) => group.items.map(({ name }) => name))).toEqual([
    ['Staff'],
    ['C', 'a', 'B'],
    ['Shoes'],
    ['Prism'],
  ]);
});

test('categories are grouped by section, both in their fixed orders', () => {
  const groups = groupGameItemsCategoriesBySection([
    { slug: 'armor', section: 'defence' },
    { slug: 'on-hit', section: 'ad' },
    { slug: 'attack-damage', section: 'ad' },
  ]);
  expect(groups?.map(({ section, categories }) => [section, ...categories.map(({ slug }) => slug)])).toEqual([
    ['ad', 'attack-damage', 'on-hit'],
    ['defence', 'armor'],
  ]);
});

test('an item needs a tag of every chosen category', () => {
  const item = { tags: [{ slug: 'mana', name: 'Mana' }] };
  expect(isItemRelatedToAllCategories(item, [{ tags: ['mana-regen', 'mana'] }])).toBe(true);
  expect(isItemRelatedToAllCategories(item, [{ tags: ['mana'] }, { tags: ['armor'] }])).toBe(false);
  // With no category chosen, even an item without tags passes.
  expect(isItemRelatedToAllCategories({}, [])).toBe(true);
});
