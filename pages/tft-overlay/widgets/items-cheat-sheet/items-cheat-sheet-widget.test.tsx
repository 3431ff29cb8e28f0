/*
 * Renders the whole sheet over canned service answers and checks two paths: a click that goes
 * through the settings and returns as an event, and the champion lists for a hovered recipe.
 * Selection is driven by sending the settings event, since the click itself only writes.
 */
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import { act, fireEvent, screen, within } from '@testing-library/react';
import { expect, test } from 'vitest';
import { renderInOverlay } from '../../overlay-page.fixture';
import { ItemsCheatSheetWidget } from './items-cheat-sheet-widget';

/**
 * The name equals the slug, so an icon can be found by its slug as alt text.
 */
const named = (slug: string, more?: object) => ({ slug, name: slug, ...more });
const [bow, rod] = [named('bow'), named('rod')];
const staff = named('staff', { buildsFrom: [bow, rod] });
/**
 * The upper case is deliberate: the item's slug is "staff", so these champions match only if case
 * is ignored.
 */
const [ulla, nyx, pip] = ['ulla', 'nyx', 'pip'].map((slug) =>
  named(slug, { recommendedItems: [named('STAFF')] }),
);

/**
 * The stored slug fits none of the items, so the sheet opens with nothing selected. "reward" has a
 * category and must not appear among the components, and "murk" recommends nothing, so no list may
 * name it.
 */
const drawSheet = () =>
  renderInOverlay(<ItemsCheatSheetWidget />, {
    'settingsService.getWidgetsVisibilitySettings': { isItemsCheatSheetPanelShown: true },
    'settingsService.getTftOverlayCommonSettings': { lastSelectedItemSlug: 'of-another-set' },
    'staticDataService.getStaticData': {
      basicGameItems: [bow, rod, named('reward', { category: ['special'] })],
      gameItems: [bow, rod, staff, named('longbow', { buildsFrom: [bow, bow] })],
      connectedChampionsWithoutHidden: [pip, ulla, nyx, named('murk')],
    },
    'currentSummonerSpecificDataService.getMetricsData': {
      compositionsStatsDict: { duo: { slug: 'duo', carryChampions: [nyx], champions: [ulla, nyx] } },
    },
  });

const pictures = (box: Element) =>
  [...box.querySelectorAll('img[src*="game-items"]')].map((image) => image.getAttribute('alt'));

test('a component shows its recipes, with itself first, once the choice has come back', async () => {
  const { container, writes, send } = await drawSheet();
  fireEvent.click(screen.getByAltText('rod'));
  expect(writes()).toEqual([['setLastSelectedItem', { slug: 'rod' }]]);
  // The write alone changes nothing on the screen; the hint stays until the settings event
  // arrives.
  expect(container.textContent).toContain('Select an item on the left to see the recipes');
  await send(Event.TFT_COMMON_SETTINGS_CHANGED, { lastSelectedItemSlug: 'rod' });
  // The first two are the buttons, the other three the one recipe: rod, then bow, then the staff.
  // The longbow needs no rod and is missing.
  expect(pictures(container)).toEqual(['bow', 'rod', 'rod', 'bow', 'staff']);
});

// With "duo", nyx comes first as a carry and is not repeated as a member, which leaves pip for the
// overall list. "constructor" is no composition, but plain objects inherit a property of that
// name, so a careless lookup would find something.
test.for([
  ['duo', [['nyx', 'ulla'], ['pip']]],
  ['constructor', []],
] as const)('with composition "%s" a recipe under the pointer is good for %j', async ([slug, lists]) => {
  const { send } = await drawSheet();
  await send(Event.TFT_COMMON_SETTINGS_CHANGED, {
    lastSelectedItemSlug: 'rod',
    selectedTeamCompositionSlug: slug,
  });
  await act(async () => fireEvent.mouseEnter(screen.getByAltText('staff')));
  // The aside has the role complementary, and each labelled section the role region.
  const shown = within(screen.getByRole('complementary')).queryAllByRole('region');
  expect(
    shown.map((list) =>
      [...list.querySelectorAll('span[role=img]')].map((face) => face.getAttribute('aria-label')),
    ),
  ).toEqual(lists);
});
