/*
 * Checks the rule for the anomaly round as a plain function, then the one-minute limit through the
 * rendered widget on a fake clock.
 */
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import { DYNAMIC_DATA } from '@corvantile/stand-ins/tft/enriched-set.fixture';
import { act, screen } from '@testing-library/react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { renderInOverlay, withTrackers } from '../../overlay-page.fixture';
import { isAnomalyRound } from './anomalies-visibility';
import { RecommendedAnomaliesWidget } from './recommended-anomalies-widget';

// The last row guards the check for a missing round: a null queue has no entry in the map, so
// without that check undefined would equal undefined and count as a match.
test.each([
  ['4-6', 'NORMAL_TFT', true],
  ['8-2', 'RANKED_TFT_TURBO', true],
  ['4-6', 'RANKED_TFT_TURBO', false],
  ['8-2', 'RANKED_TFT', false],
  ['4-6', null, false],
  [undefined, null, false],
] as const)('round %s of %s offers anomalies: %s', (round, queue, expected) => {
  expect(isAnomalyRound(round, queue)).toBe(expected);
});

test('the anomalies stay for a minute', async () => {
  const { send } = await renderInOverlay(withTrackers(RecommendedAnomaliesWidget), {
    'dataService.getDynamicData': DYNAMIC_DATA,
    'settingsService.getTftOverlayCommonSettings': { selectedTeamCompositionSlug: 'moonblade-vanguard' },
    'preGameDataService.getPreGameData': { currentQueue: 'RANKED_TFT' },
  });
  // The clock is replaced after the first render but before the round event, so the timeout which
  // that event starts is a fake one.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  await send(Event.TFT_ROUND_REACHED, '4-6');
  // Stops one millisecond short of the 60,000, so that the next single step is the one that hides
  // the list.
  await act(() => vi.advanceTimersByTimeAsync(59_999));
  expect(screen.queryByText('Second Wind')).not.toBeNull();
  await act(() => vi.advanceTimersByTimeAsync(1));
  expect(screen.queryByText('Second Wind')).toBeNull();
});
