/*
 * Checks how item records are reduced, connected and found, with `item` and `types` building the
 * input. The records pass through three forms: the short list form, the live form with its
 * notification command, and the catalogue form with full types and tags. The last tests look up
 * other items, by number for recipes and by text across the chunks.
 */
import { expect, test } from 'vitest';
import type {
  LcItemFragment,
  LolGameItemFragment,
  LolGameItemTooltipFragment,
} from '../../api/static/operations.generated';
import { refs, sparse } from '../content.fixture';
import {
  connectCommonGameItem,
  connectGameItem,
  connectGameItemBuildInto,
  findGameItem,
  formatCommonItem,
  normalizeLolGameItem,
} from './items';

/**
 * The given fields are spread last, so they override the defaults.
 */
const item = (fields: Partial<LcItemFragment & LolGameItemFragment> = {}) =>
  sparse<LcItemFragment & LolGameItemFragment>({ riotId: 3, name: 'Staff', cost: 900, ...fields });
const types = (...slugs: (string | null)[]) =>
  refs(...slugs.map((slug) => ({ slug, name: null, description: null })));

test('a common item has the slugs of its types, and only one of the two forms takes the id 0', () => {
  expect(connectCommonGameItem(item({ type: types('epic', null) }))).toEqual({
    riotId: 3,
    name: 'Staff',
    type: ['epic'],
  });
  // The strict comparison also proves that `type` is left out, not set to undefined, when the
  // record has none.
  expect(formatCommonItem(item({ riotId: 0 }))).toStrictEqual({ riotId: 0, name: 'Staff' });
  expect(connectCommonGameItem(item({ riotId: 0 }))).toBeNull();
});

test('an item with an unknown notification command is dropped', () => {
  expect(
    normalizeLolGameItem(item({ gameOverlayNotification: 'force-show', type: types('epic') })),
  ).toMatchObject({ cost: 900, type: ['epic'], gameOverlayNotification: 'force-show' });
  // A missing command is accepted; only one that is present and unknown costs the item its place.
  expect(normalizeLolGameItem(item({ gameOverlayNotification: null }))).not.toBeNull();
  expect(normalizeLolGameItem(item({ gameOverlayNotification: 'blink' }))).toBeNull();
});

test('an item of the catalogue without a usable type is filed under Misc', () => {
  const tags = refs({ slug: 'ap', name: 'AP' }, { slug: 'mana', name: null });
  expect(connectGameItem(item({ type: types('epic'), tags }))).toMatchObject({
    type: { slug: 'misc', name: 'Misc' },
    tags: [{ slug: 'ap' }],
  });
});

test('recipes are followed in both directions', () => {
  const wand = item({ riotId: 2, buildsFrom: ['1'] });
  const staff = item({ buildsFrom: ['2', '', '77'], buildsInto: ['4', '77'] });
  const hat = item({ riotId: 4 });
  // The empty id is skipped in both directions. The unknown '77' stays among the components,
  // without parts of its own, but is dropped from `connectedBuildInto`, which holds whole items.
  expect(connectGameItemBuildInto(staff, [wand, staff, hat])).toMatchObject({
    connectedBuildFrom: [{ item: '2', buildsFrom: ['1'] }, { item: '77' }],
    connectedBuildInto: [hat],
  });
});

test('an item is found in any chunk', () => {
  const ward = sparse<LolGameItemTooltipFragment>({ riotId: 3340 });
  expect(findGameItem({ itemsChunk1: null, itemsChunk5: refs(ward) }, '3340')).toBe(ward);
  expect(findGameItem(null, '3340')).toBeUndefined();
});
