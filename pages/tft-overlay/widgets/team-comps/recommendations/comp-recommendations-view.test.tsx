/*
 * Runs the recommendations through the opened list, with the bridge's operations mocked and its
 * events sent by hand. The tests press buttons by their labels, then check the cards, the settings
 * writes and the analytics reports. Results reach the view either as the answer of
 * `getRecommendedCompositions` or through a data event, while `fetchData` only tells that a search
 * has ended. The order of events therefore matters in these tests.
 */
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import { DYNAMIC_DATA, STATIC_DATA } from '@corvantile/stand-ins/tft/enriched-set.fixture';
import { act, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { cards, click, openList, press, shownSlugs } from '../list/list-panel.fixture';

/**
 * The tests identify cards by their index in this list, so its order is part of what they expect.
 */
const META = DYNAMIC_DATA.metaCompositions!;
const FETCH = 'recommendedCompositionsService.fetchData';
const RESULTS_SHOWN = 'TFT overlay recommend comp results shown';
/** With all of tier S in it, so that no random one joins. */
const FOUND = { compositionsByChampions: META.slice(0, 6), compositionsByAugments: META.slice(0, 5) };

test('a search is reported once both its answer and the end of its loading have come', async () => {
  const { operation, send, reports } = await openList();
  // The test settles this promise itself, which lets it place the end of the request after the
  // data and loading events.
  const search = Promise.withResolvers<void>();
  operation(FETCH).mockReturnValue(search.promise);
  await send(Event.TFT_ROUND_REACHED, '2-2');
  await press('Community Comps', 'Recommend me a comp');
  expect(screen.getByRole('status').textContent).toContain('Recommending comps');

  await send(Event.TFT_RECOMMENDED_COMPOSITIONS_LOADING_CHANGED, true);
  await send(Event.TFT_RECOMMENDED_COMPOSITIONS_DATA_CHANGED, FOUND);
  await act(async () => search.resolve());
  // The request has ended and the data is there, but the loading flag is still true. So there must
  // be no cards and no report yet.
  expect([cards(), reports(RESULTS_SHOWN)]).toEqual([[], []]);
  await send(Event.TFT_RECOMMENDED_COMPOSITIONS_LOADING_CHANGED, false);
  // Changing the tab renders the view again. The single expected entry shows that this does not
  // report the same search twice.
  await press('By Augments');
  expect(reports(RESULTS_SHOWN)).toMatchObject([
    { 'Entry point': 'Community tab', 'Game round': '2-2', 'Result count': 6, 'Augments result count': 5 },
  ]);
});

test('a pick names its tab, and a refresh returns both tabs to their first page', async () => {
  const { reports, writes } = await openList({
    'recommendedCompositionsService.getRecommendedCompositions': FOUND,
  });
  // At four to a page, six results by champions and five by augments make two pages each. Each tab
  // turns its own pages, so both arrows are needed. The second augments page holds only the fifth
  // entry, which is why the click below picks META[4].
  await press('Recommend me a comp', 'right-arrow', 'By Augments', 'right-arrow');
  await click(cards()[0]!);
  expect(writes()).toEqual([['setSelectedTeamCompositionSlug', META[4]!.slug]]);
  expect(reports('TFT overlay recommend comp result clicked')).toMatchObject([
    { 'Recommendation tab': 'By augments', 'Result count': 5 },
  ]);

  // The augments tab is on show here, but the champions tab was left on its second page too. Both
  // must begin again with META[0].
  await press('Refresh');
  expect(shownSlugs()[0]).toBe(META[0]!.slug);
  await press('By Champions');
  expect(shownSlugs()[0]).toBe(META[0]!.slug);
  // Opening the view again mounts it anew, so the third request counts as an opening and not as a
  // refresh.
  await press('Back', 'Recommend me a comp');
  expect(reports('TFT overlay recommend comp requested')).toMatchObject(
    [false, true, false].map((isRefresh) => ({ 'Is refresh': isRefresh })),
  );
});

test('a composition that stands first and last leaves no card behind', async () => {
  const oath = STATIC_DATA.hextechAugmentsDict!['oath-of-blades'];
  const { send } = await openList({
    'liveDataService.getPickedAugments': [oath],
    'recommendedCompositionsService.getRecommendedCompositions': {
      compositionsByChampions: META.slice(1, 3),
    },
  });
  await press('Recommend me a comp');
  // META[0] stands at places 0 and 3 of one page. Cards keyed by the slug alone would clash here,
  // and React could leave one of them standing after the next update.
  expect(shownSlugs()).toEqual([0, 1, 2, 0].map((place) => META[place]!.slug));
  await send(Event.TFT_RECOMMENDED_COMPOSITIONS_DATA_CHANGED, { compositionsByChampions: [] });
  expect(shownSlugs()).toEqual([META[0]!.slug]);
});

test('a failed search says so, is logged, reports no results, and can be repeated', async () => {
  const { operation, reports, send } = await openList();
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {});
  operation(FETCH).mockRejectedValue(new Error('offline'));
  await press('My Comps', 'Recommend me a comp');
  screen.getByText("We couldn't look for comps");
  expect(logged.mock.calls.join()).toContain('offline');
  expect(reports(RESULTS_SHOWN)).toEqual([]);

  // The request now succeeds but brings no data, so the view must change from the failure text to
  // the one for an empty result.
  operation(FETCH).mockResolvedValue(undefined);
  await press('Try again');
  screen.getByText("We can't recommend a comp yet");
  await send(Event.TFT_RECOMMENDED_COMPOSITIONS_DATA_CHANGED, FOUND);
  // Without a status element the query gives null, and the optional chaining turns that into
  // undefined. Four cards are one full page of the six results.
  const outdated = () => screen.queryByRole('status')?.textContent;
  expect([cards().length, outdated()]).toEqual([4, undefined]);
  // A failed refresh keeps the earlier cards and only adds a notice.
  operation(FETCH).mockRejectedValue(new Error('offline'));
  await press('Refresh');
  expect([cards().length, outdated()]).toEqual([4, expect.stringContaining("couldn't refresh")]);

  await press('Back');
  expect(screen.getByRole('tab', { selected: true }).textContent).toBe('My Comps');
});
