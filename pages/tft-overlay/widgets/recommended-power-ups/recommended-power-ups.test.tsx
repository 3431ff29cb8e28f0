/*
 * Plays one session of the power ups panel through the overlay fixture: no game set, then a set
 * with power ups, folding, unfolding, and switching off. The steps build on each other, so their
 * order matters, and the tracked events are checked as one list near the end.
 */
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type { TftDefaultSettings } from '@corvantile/game-tft/overlay/overlay-state';
import { enrichedSet } from '@corvantile/stand-ins/tft/enriched-set.fixture';
import { fireEvent, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { renderInOverlay, withTrackers } from '../../overlay-page.fixture';
import { RecommendedPowerUpsWidget } from './recommended-power-ups-widget';

test('the panel shows only in a set with power ups, reports its folding, and follows its switch', async () => {
  const { send, tracked, container } = await renderInOverlay(withTrackers(RecommendedPowerUpsWidget), {
    'dataService.getDynamicData': enrichedSet('set15').dynamicData,
    'settingsService.getTftOverlayCommonSettings': { selectedTeamCompositionSlug: 'moonblade-vanguard' },
    'settingsService.getDefaultSettings': { defaultPowerUpsVisibility: true },
  });
  // The composition and the switch are already there, so the missing game set is what keeps the
  // panel away.
  expect(container.textContent).toBe('');
  await send(Event.TFT_GAME_SET_CHANGED, 'set15');
  expect(container.textContent).toContain('Overdrive');
  fireEvent.click(screen.getByText('Recommended Power Ups'));
  // An exact match: the folded row adds no text of its own, and the button has changed its label.
  expect(container.textContent).toBe('Power Ups');
  fireEvent.click(screen.getByText('Power Ups'));
  // The loaded event appears once, although the body was swapped twice in between.
  expect(tracked.map(([name]) => name)).toEqual([
    'Recommended power ups widget loaded',
    'Power ups info collapsed',
    'Power ups info expanded',
  ]);
  await send(Event.TFT_DEFAULT_SETTINGS_CHANGED, { defaultPowerUpsVisibility: false } as TftDefaultSettings);
  expect(container.textContent).toBe('');
});
