/*
 * Tests the shop highlights in three layers: the geometry as plain numbers, the choice of cards as
 * plain flags, and the whole widget driven by events. The geometry cases cover measured
 * resolutions as well as ones that have to be derived from a measured entry.
 */
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import { COMPOSITIONS_STATS, DYNAMIC_DATA } from '@corvantile/stand-ins/tft/enriched-set.fixture';
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { renderInOverlay } from '../../overlay-page.fixture';
import { getShopHighlightGeometry } from './shop-geometry';
import { ShopHighlightedChampionsWidget } from './shop-highlights-widget';
import { getShopHighlightSlots } from './shop-slots';

/**
 * `ratio` is the display's scaling: at 1.5 a game of 1920 by 1080 pixels has a logical size of
 * 1280 by 720.
 */
const game = (width: number, height: number, ratio = 1) => ({
  width,
  height,
  logicalWidth: width / ratio,
  logicalHeight: height / ratio,
});

test.each([
  ['a measured resolution', 1, game(1920, 1080), [44, 610, 107, 157]],
  ['one close to it', 1, game(1920, 1000), [44, 610, 107, 157]],
  ['a narrower one close to it', 1, game(1900, 1080), [43.54, 600.46, 107.46, 157.46]],
  ['a larger one of a measured shape', 1, game(2880, 1620), [44, 946.875, 183.25, 256.375]],
  ['a shape that nobody measured', 1, game(2560, 1080), [44, 931.25, 107.5, 156.25]],
  ['a small game', 2 / 3, game(1280, 720), [44, 604, 107.5, 157]],
  ['a display at 150 %', 2 / 3, game(1920, 1080, 1.5), [44, 610, 107, 157]],
  ["the player's own scale", 2, game(1920, 1080), [22, 305, 53.5, 78.5]],
])('the plaques lie on the cards: %s', (_, scale, resolution, expected) => {
  const { highlightPlaqueSize, xOffset, yOffset, gap } = getShopHighlightGeometry(scale, resolution)!;
  expect([highlightPlaqueSize, xOffset, yOffset, gap]).toEqual(
    expected.map((value) => expect.closeTo(value)),
  );
});

// A scale of zero or an empty screen would leave nothing to divide by, and null stands for a
// screen not yet known.
test.each([
  [0, game(1920, 1080)],
  [1, game(0, 0)],
  [1, null],
])('there is no geometry at the scale %d for %j', (scale, resolution) => {
  expect(getShopHighlightGeometry(scale, resolution)).toBeNull();
});

test('every copy that the composition needs is marked, and none of a champion with three stars', () => {
  // Slot 3 is missing, so the list is shorter than the row of cards. Both copies of ulla are
  // wanted, and null stars count as none; nyx is wanted but has three stars; pip is not in the
  // composition.
  const shop = [
    { slotNumber: 1, slug: 'ulla', ownedHighestLvl: 2 },
    { slotNumber: 2, slug: 'nyx', ownedHighestLvl: 3 },
    { slotNumber: 4, slug: 'ulla', ownedHighestLvl: null },
    { slotNumber: 5, slug: 'pip', ownedHighestLvl: 0 },
  ];
  expect(getShopHighlightSlots(shop, [{ slug: 'ulla' }, { slug: 'nyx' }])).toEqual([
    true,
    false,
    false,
    true,
    false,
  ]);
  // Without a composition there are still flags, all false; null is kept for an unknown shop.
  expect(getShopHighlightSlots(shop, null)).not.toContain(true);
});

test('the plaques come once the game is known, also for a composition of the statistics, and go with the shop', async () => {
  const stats = COMPOSITIONS_STATS[0]!;
  const { send, operation } = await renderInOverlay(<ShopHighlightedChampionsWidget />, {
    'settingsService.getWidgetsVisibilitySettings': { isHighlightsShown: true },
    'settingsService.getTftOverlayCommonSettings': { selectedTeamCompositionSlug: 'measured' },
    'dataService.getDynamicData': DYNAMIC_DATA,
    'currentSummonerSpecificDataService.getMetricsData': { compositionsStatsDict: { measured: stats } },
    'liveDataService.getShopChampions': [{ slotNumber: 2, slug: stats.champions[0]!.slug }],
  });
  const plaques = () => screen.queryAllByAltText('In your selected comp').length;
  expect(plaques()).toBe(0);
  // Set before the event is sent, so that this answer is there when the screen is asked for again.
  // The event itself carries no logical size, which the geometry needs.
  operation('dimensionsService.getGameScreenInfo').mockResolvedValue(game(1280, 720));
  const overlaySize = { width: 1280, height: 720 };
  await send(Event.TFT_OVERLAY_SIZE_CHANGED, { overlaySize, overlayBounds: { x: 0, y: 0, ...overlaySize } });
  expect(plaques()).toBe(1);
  await send(Event.TFT_SHOP_VISIBLE_CHANGED, false);
  // The shop's champions have not changed, so its visibility alone removes the plaque.
  expect(plaques()).toBe(0);
});
