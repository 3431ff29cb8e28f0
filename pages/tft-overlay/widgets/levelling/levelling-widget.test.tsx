/*
 * Checks when the levelling popup appears and how large it is, for a player of level 5 in round
 * 3-2. The window size, the stored position, the augment offer and the queue vary through the
 * service answers, while the level and the round arrive as events. The popup is recognised by its
 * text "6", the level that it advises.
 */
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type { TftWidgetPositions } from '@corvantile/game-tft/overlay/overlay-state';
import { DYNAMIC_DATA } from '@corvantile/stand-ins/tft/enriched-set.fixture';
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { renderInOverlay } from '../../overlay-page.fixture';
import { LevellingPopupWidget } from './levelling-widget';

const ANSWERS = {
  'dimensionsService.getOverlayWindowDimensions': {
    overlaySize: { width: 1280, height: 1024 },
    overlayBounds: null,
  },
  'settingsService.getDefaultScale': 1.5,
  'settingsService.getDefaultSettings': { defaultLevellingVisibility: true },
  'settingsService.getTftOverlayCommonSettings': { selectedTeamCompositionSlug: 'moonblade-vanguard' },
  'dataService.getDynamicData': DYNAMIC_DATA,
};

/**
 * The position is a share of the window, so 0.01 moves the popup by one per cent. Zero on both
 * axes counts as not dragged.
 */
const movedBy = (x: number) => ({ LEVELLING_POPUP: { x, y: 0 } }) as TftWidgetPositions;

/**
 * The popup needs both events, since without a level or a round no step is picked.
 */
async function renderAtLevel5(answers = {}) {
  const page = await renderInOverlay(<LevellingPopupWidget />, { ...ANSWERS, ...answers });
  await page.send(Event.TFT_PLAYER_INFO, { xp: { level: 5, current_xp: 0, xp_max: 20 } });
  await page.send(Event.TFT_ROUND_REACHED, '3-2');
  return page;
}

test('a hint that a narrow screen shrinks keeps its size when it is dragged', async () => {
  const { send } = await renderAtLevel5();
  const scale = () => Number(screen.getByText('6').closest<HTMLElement>('[data-widget]')!.style.scale);
  const shrunk = scale();
  // Without this the test would prove nothing, as a full-sized popup has no shrinking to keep.
  expect(shrunk).toBeLessThan(1);

  await send(Event.TFT_WIDGET_POSITIONS_CHANGED, movedBy(0.01));
  expect(scale()).toBe(shrunk);
});

// The wide window has room beside the cards. In the narrow one the popup waits, unless the player
// has moved it.
test.each([
  [1920, 1080, 0, true],
  [1280, 1024, 0, false],
  [1280, 1024, 0.01, true],
])('in a game of %i × %i, moved by %d, it stands beside the augments on offer: %s', async (...row) => {
  const [width, height, x, isShown] = row;
  await renderAtLevel5({
    'dimensionsService.getOverlayWindowDimensions': { overlaySize: { width, height }, overlayBounds: null },
    'dimensionsService.getWidgetPositions': movedBy(x),
    'liveDataService.getAugmentsRaw': { augment_1: { name: 'X' } },
  });
  expect(screen.queryByText('6') !== null).toBe(isShown);
});

// Both rows have the same level, round and plan, so the queue alone decides.
test.each([
  ['RANKED_TFT', true],
  ['RANKED_TFT_TURBO', false],
])('%s has levels to buy, and hints at them: %s', async (currentQueue, hasHint) => {
  await renderAtLevel5({ 'preGameDataService.getPreGameData': { currentQueue } });
  expect(screen.queryByText('6') !== null).toBe(hasHint);
});
