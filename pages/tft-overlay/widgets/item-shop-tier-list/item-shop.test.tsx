/*
 * Checks the slot geometry by itself first, then the rendered widget with answers for the bridge's
 * getters supplied by the test. The second part follows one offer from its arrival until the
 * champion shop returns.
 */
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { renderInOverlay } from '../../overlay-page.fixture';
import { getItemShopGeometry } from './item-shop-geometry';
import { ItemShopTierListWidget } from './item-shop-tier-list-widget';

/**
 * Logical and physical sizes are equal, so at an overlay scale of 1 the expected numbers are plain
 * game pixels.
 */
const game = (width: number, height: number) => ({
  width,
  height,
  logicalWidth: width,
  logicalHeight: height,
});

// The first size is in the table as it stands. 1370 × 768 uses the entry for 1366 and moves the
// centre by half of the 4 extra pixels, from 622 to 624. The last is wider than its entry's shape,
// so it is both scaled and shifted.
test.each([
  [1920, 1080, { shopCenterX: 876, gap: 15, cardWidth: 223 }],
  [1370, 768, { shopCenterX: 624, gap: 9, cardWidth: 161 }],
  [2560, 1080, { shopCenterX: 1193.75, gap: 14.25, cardWidth: 223.5 }],
])('the slots of a game of %d × %d', (width, height, expected) => {
  expect(getItemShopGeometry(1, game(width, height))).toMatchObject(expected);
});

test('an item without advice keeps its slot empty, and the champion shop hides all cards', async () => {
  const champions = ['ulla', 'nyx'].map((slug) => ({ slug, name: slug }));
  // One name serves as title and as `riotapiV2`, the field by which an offered item finds its
  // advice.
  const advice = (name: string, item: object) => ({ item: { name, riotapiV2: name, ...item }, champions });
  // The champion shop counts as visible until told otherwise, so it has to be reported hidden for
  // the offer to show at all. 'Bow' has a tier but no average placement and therefore gets no
  // card.
  const { send, container } = await renderInOverlay(<ItemShopTierListWidget />, {
    'dimensionsService.getGameScreenInfo': game(1920, 1080),
    'liveDataService.getIsShopVisible': false,
    'liveDataService.getBoardChampions': [{ slug: 'ulla' }],
    'liveDataService.getItemShopItems': ['Axe', 'Bow', 'Cape'].map((name, place) => ({
      name,
      slotNumber: place + 1,
    })),
    'dataService.getDynamicData': {
      recommendedChampionsPerItem: [
        advice('Axe', { tier: 'C', metricsTier: 'S', avgPlacement: 3.9 }),
        advice('Bow', { tier: 'A' }),
        advice('Cape', { tier: 'B', avgPlacement: 4.456 }),
      ],
    },
  });
  const row = container.firstElementChild as HTMLElement;
  // The row is centred for three slots although only two hold a card: 876 − 699 / 2.
  expect(row.style.left).toBe('526.5px');
  expect([...row.children].map((slot) => [slot.textContent, slot.querySelector('img')?.alt])).toEqual([
    ['Axe3.90 avg. place', 'S'],
    ['', undefined],
    ['Cape4.46 avg. place', 'B'],
  ]);
  // Each champion stands on both cards, hence the lookup of all matches; the first one is enough,
  // as the board is the same for both.
  const isDimmed = (name: string) => !!screen.getAllByLabelText(name)[0]!.closest('[class*=absent]');
  expect([isDimmed('ulla'), isDimmed('nyx')]).toEqual([false, true]);
  // A visible champion shop turns the offer into null, so the row goes as a whole and not card by
  // card.
  await send(Event.TFT_SHOP_VISIBLE_CHANGED, true);
  expect(container.textContent).toBe('');
});
