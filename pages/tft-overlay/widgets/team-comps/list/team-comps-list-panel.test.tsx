/*
 * Drives the whole widget through its visible buttons and tabs, on the invented set that
 * `openList` loads. The tests read the result from the drawn cards, the writes and the tracked
 * analytics events. Together they cover picking a comp, scrolling, paging and the life of a filter
 * result from its request to its end.
 */
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import { DYNAMIC_DATA } from '@corvantile/stand-ins/tft/enriched-set.fixture';
import { fireEvent, screen, within } from '@testing-library/react';
import { expect, test } from 'vitest';
import { cards, click, openList, press, shownSlugs } from './list-panel.fixture';

const META = DYNAMIC_DATA.metaCompositions!;
/**
 * Fits the meta tab, where the cards lie in a grid inside the scroll area. It needs at least one
 * drawn card.
 */
const scrollArea = () => cards()[0]!.parentElement!.parentElement!;
/**
 * The role is that of the `aside` in `FilterSummary`.
 */
const summary = () => screen.queryByRole('complementary');

test('a pick is sent and reported with its page, and its card turns active when the slug is back', async () => {
  const { writes, reports, send } = await openList();
  // Card 9 isn't drawn at the top. At 960 the first row that begins in sight is ceil(960 / 130) =
  // 8, and rows are drawn up to 12.
  fireEvent.scroll(scrollArea(), { target: { scrollTop: 960 } });
  const { slug, id, name } = META[9]!;
  await press(name);
  expect(writes()).toEqual([['setSelectedTeamCompositionSlug', slug]]);
  expect(reports('My team comp selected')).toEqual([
    { 'Team comp name': name, 'Team comp id': id, 'Pagination index': 1 },
  ]);
  const active = () => document.querySelector('[aria-checked=true]')?.parentElement?.dataset.comp;
  // The click alone marks nothing. The card turns active when the settings event brings the slug
  // back.
  expect(active()).toBeUndefined();
  await send(Event.TFT_COMMON_SETTINGS_CHANGED, { selectedTeamCompositionSlug: slug });
  expect(active()).toBe(slug);
});

test('the meta list draws the rows in sight, and keeps its place until a filter changes', async () => {
  await openList();
  // At the top just rows 0 to 4 are drawn.
  expect(shownSlugs()).not.toContain('deep-roots');
  fireEvent.scroll(scrollArea(), { target: { scrollTop: 960 } });
  // Leaving the tab and opening the filter both take the list away, so its place has to come from
  // the scroll memory.
  await press('My Comps', 'Meta Comps', 'Filter', 'back');
  expect(scrollArea().scrollTop).toBe(960);
  expect(shownSlugs()).toContain('deep-roots');
  // No result is asked for here: the changed kind of filter is enough to send the list to the top.
  await press('Filter', 'By Champions', 'back');
  expect(scrollArea().scrollTop).toBe(0);
  expect(shownSlugs()[0]).toBe(META[0]!.slug);
});

test('pages end at both sides, and a list that shrinks returns to its first', async () => {
  const { reports, operation, send } = await openList();
  // The left arrow on the first page and the second right arrow on the last do nothing, so a
  // single turn is reported.
  await press('Community Comps', 'left-arrow', 'right-arrow', 'right-arrow');
  expect(reports('Team comps selection pagination used')).toEqual([{ From: 0, To: 1, Total: 2 }]);
  await click(cards()[0]!);
  const last = DYNAMIC_DATA.communityCompositions!.at(-1)!;
  expect(reports('Team comp selected')).toMatchObject([{ 'Team comp slug': last.id, 'Pagination index': 1 }]);

  // The new answer must be in place before the event makes the widget fetch. One comp fills one
  // page, so page 1 no longer exists and the list goes back to page 0.
  operation('dataService.getDynamicData').mockResolvedValue({
    ...DYNAMIC_DATA,
    communityCompositions: [last],
  });
  await send(Event.TFT_DYNAMIC_DATA_CHANGED);
  expect([shownSlugs(), screen.getByRole('navigation').textContent]).toEqual([[last.slug], '1 / 1']);
});

test('without statistics there are three tabs, and an empty list has neither filter nor pager', async () => {
  await openList({
    'currentSummonerSpecificDataService.getMetricsData': null,
    'dataService.getDynamicData': { metaCompositions: META },
  });
  expect(screen.getAllByRole('tab')).toHaveLength(3);
  await press('Community Comps');
  // `getByText` throws when the text is missing, so this line is a check too.
  screen.getByText('Did you know you can save community comps here?');
  expect([screen.queryByText('Filter'), screen.queryByRole('navigation')]).toEqual([null, null]);
});

test('a result narrows only the tab that it was found on, and its summary stands only above it', async () => {
  const { reports } = await openList();
  await press('Filter', 'By Champions', 'Vesper', 'Get recommendation');
  expect(shownSlugs()).toEqual(['winter-shades', 'frozen-harpoons']);
  expect(summary()?.textContent).toContain('your selected carry champions');
  expect(reports('Get recommendation clicked')).toMatchObject([
    { 'Filter value': 'vesper', 'Team comp section': 'Meta comps' },
  ]);

  await press('Community Comps');
  expect([cards().length, summary()]).toEqual([5, null]);
  // Opening the filter and going back with the choice untouched keeps the result.
  await press('Meta Comps', 'Update filter', 'back');
  expect(cards()).toHaveLength(2);
  const madeFor = summary()?.innerHTML;
  // Nyx is chosen but no recommendation asked for, so the summary still shows the question that
  // the result answers.
  await press('Update filter', 'All Champions', 'Nyx', 'back');
  expect(summary()?.innerHTML).toBe(madeFor);
  // The champion result is still stored, but it isn't shown while the filter is set to items.
  await press('Update filter', 'By Items', 'back');
  expect([shownSlugs()[0], summary()]).toEqual([META[0]!.slug, null]);
});

// Each row goes on from the same result for Vesper and must bring back the whole list. In the
// second, another click on Vesper takes away the one chosen champion.
test.for([
  ['Update filter', 'Reset all', 'back'],
  ['Update filter', 'Vesper', 'back'],
  ['Update filter', 'All Champions', 'back'],
  ['Filter', 'back'],
  ['Recommend me a comp', 'Back'],
])('"%s", then "%s" ends a filter', async (steps) => {
  await openList();
  await press('Filter', 'By Champions', 'Vesper', 'Get recommendation', ...steps);
  expect([shownSlugs()[0], summary()]).toEqual([META[0]!.slug, null]);
});

test('a pool holds a component twice, gives up only the clicked one, and counts only whole recipes', async () => {
  await openList();
  await press('Filter', 'Basic Items');
  // Looked up before the pool has a wand, since later the label would match several elements and
  // `getByLabelText` would throw.
  const wand = screen.getByLabelText('Hazel Wand');
  await click(wand);
  // One wand completes no recipe that a carry holds, so nothing is found yet.
  expect(screen.getByRole('status').textContent).toContain('we found 0 team comps');
  await click(wand);
  await click(wand);
  const pool = within(screen.getByLabelText('Your item pool'));
  // Three clicks put three wands in the pool. Removing by slug would take them all; two must
  // remain.
  await click(pool.getAllByLabelText('Hazel Wand')[0]!);
  await press('Get recommendation');
  expect(within(summary()!).getAllByAltText('Hazel Wand')).toHaveLength(2);
  expect(shownSlugs()).toContain('moonblade-vanguard');
});
