/*
 * Checks the recommended items panel with a small invented composition: which champions and items
 * it lists, and what it shows and reports when the selection changes.
 */
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import { fireEvent, screen, within } from '@testing-library/react';
import { expect, test } from 'vitest';
import { renderInOverlay } from '../../overlay-page.fixture';
import { RecommendedItemsWidget } from './recommended-items-widget';

/**
 * The name equals the slug, so text and image descriptions can be looked up by the slug.
 */
const named = (slug: string, more?: object) => ({ slug, name: slug, ...more });
/**
 * The repeated item must survive and the null must vanish. The cloak is in `recommendedItems`
 * alone, which tells the side panel's list from the carry's.
 */
const ulla = named('ulla', {
  carryItems: [named('axe'), named('axe'), null],
  recommendedItems: [named('cloak')],
});
/**
 * Ten more champions, which together with ulla exceed the nine places.
 */
const others = 'abcdefghij'.split('').map((slug) => named(slug));

const drawPanel = () =>
  renderInOverlay(<RecommendedItemsWidget />, {
    'settingsService.getWidgetsVisibilitySettings': { isRecommendedItemsPanelShown: true },
    'settingsService.getTftOverlayCommonSettings': { selectedTeamCompositionSlug: 'wardens' },
    'dataService.getDynamicData': {
      compositionsDictBySlug: {
        wardens: named('wardens', { carryChampions: [ulla, ulla], compChampions: [ulla, ulla, ...others] }),
      },
    },
  });

test('a carry stands once, with all its items, and the side panel has the first nine champions', async () => {
  await drawPanel();
  // ulla is listed twice among the carries but drawn once, with both axes.
  expect([screen.getAllByText('ulla').length, screen.getAllByAltText('axe').length]).toEqual([1, 2]);
  fireEvent.click(screen.getByText('Show more items'));
  const side = screen.getByRole('complementary');
  // ulla and a to h make nine; i and j are cut off.
  expect(side.textContent).toBe('ullaabcdefgh* Composition agnostic items for the champions');
  expect(within(side).getByAltText('cloak')).toBeTruthy();
});

test('a composition that nobody knows leaves the hint, and is reported as a change', async () => {
  const { send, tracked, container } = await drawPanel();
  // Empties the array in place, so that only reports made after the first render are left in it.
  tracked.length = 0;
  await send(Event.TFT_COMMON_SETTINGS_CHANGED, { selectedTeamCompositionSlug: 'gone' });
  expect(container.textContent).toContain('Select a team comp to receive item recommendations.');
  // The effect's cleanup for the old composition runs before the effect for the new state, hence
  // closed and then opened.
  expect(tracked.map(([name]) => name)).toEqual([
    'Items recommendation closed',
    'Items recommendation opened',
  ]);
});
