/*
 * Renders the widget with a fixed composition and varies the second offered augment, then counts
 * the augments drawn, highlighted and dimmed.
 */
import { DYNAMIC_DATA } from '@corvantile/stand-ins/tft/enriched-set.fixture';
import { expect, test } from 'vitest';
import { renderInOverlay, withTrackers } from '../../overlay-page.fixture';
import { RecommendedAugmentsWidget } from './recommended-augments-widget';

// The name feeds the raw offer and the object feeds the resolved one. Row three has a name alone,
// which is enough to show the panel but not to mark anything.
test.each([
  ['a recommended augment', 'X', { slug: 'fair-odds' }, { shown: 7, marked: 1, dimmed: 6 }],
  ['another augment', 'X', { slug: 'lucky-purse' }, { shown: 7, marked: 0, dimmed: 0 }],
  ['one that the set does not know', 'X', null, { shown: 7, marked: 0, dimmed: 0 }],
  ['nothing', '', null, { shown: 0, marked: 0, dimmed: 0 }],
])('the game offers %s', async (_, name, augment2, expected) => {
  const { container } = await renderInOverlay(withTrackers(RecommendedAugmentsWidget), {
    'dataService.getDynamicData': DYNAMIC_DATA,
    'settingsService.getTftOverlayCommonSettings': { selectedTeamCompositionSlug: 'moonblade-vanguard' },
    'liveDataService.getAugments': { augment2 },
    'liveDataService.getAugmentsRaw': { augment_2: { name } },
  });
  // `[aria-current]` matches whatever the value is, "false" included, so it counts each augment
  // drawn.
  const count = (selector: string) => container.querySelectorAll(selector).length;
  expect({
    shown: count('[aria-current]'),
    marked: count('[src*=highlight]'),
    dimmed: count('[class*=dimmed]'),
  }).toEqual(expected);
});
