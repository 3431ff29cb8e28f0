/*
 * Tests when the welcome card shows and what it introduces. Each case mounts the widget with a
 * snapshot of the overlay's state: the game time, the switch for the card, match data and the
 * widgets of the queue. Headings tell the result, level 1 for the card and level 2 for its
 * features.
 */
import { QueueId } from '@corvantile/game-lol/client/queue-ids';
import { isWidgetAvailableForQueue } from '@corvantile/game-lol/overlay/widget-availability';
import type { GeneralMatchData } from '@corvantile/game-lol/overlay/widget-data';
import { flagsOfWidgets } from '@corvantile/game-lol/overlay/widgets';
import { act, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { renderInOverlay } from '../../overlay-page.fixture';
import { WelcomePopupWidget } from './welcome-popup-widget';

// A page also starts in the middle of a match: after a crash, a reconnect or a late start of the app.
test.each([
  [0, true],
  [872, false],
])('a page that starts at second %i greets the player: %s', async (gameTime, isShown) => {
  // An empty object is enough to count as match data. Second 0 lies within the widget's limit of 3
  // seconds, and 872 far beyond it.
  const snapshot = { gameTime, welcomePopupEnabled: true, generalMatchData: {} as GeneralMatchData };
  await renderInOverlay(<WelcomePopupWidget />, { snapshot });
  expect(screen.queryByRole('heading', { level: 1 }) !== null).toBe(isShown);
});

test('the card goes even if the game never tells its time', async () => {
  // Has to come before the render, as the widget starts its timer when it mounts.
  vi.useFakeTimers();
  const snapshot = { welcomePopupEnabled: true, generalMatchData: {} as GeneralMatchData };
  const { container } = await renderInOverlay(<WelcomePopupWidget />, { snapshot });
  // Proves that the card was there, or the last check would also pass for one that never showed.
  expect(container.textContent).not.toBe('');
  // Fires the waiting timeout at once, whatever its length, so the test does not depend on the 90
  // seconds.
  act(() => void vi.runOnlyPendingTimers());
  expect(container.textContent).toBe('');
});

test.each([
  [QueueId.LOL_RANKED_SOLO_5x5, ['Game overview', 'Player Overview', 'Matchup Info']],
  [QueueId.LOL_ARAM_UNRANKED_5x5, ['Game overview', 'Matchup Info']],
  [QueueId.LOL_ARAM_MAYHEM, ['Matchup Info']],
  [QueueId.LOL_ARENA, []],
])('queue %i is introduced to its own widgets', async (queueId, titles) => {
  const { container } = await renderInOverlay(<WelcomePopupWidget />, {
    snapshot: {
      welcomePopupEnabled: true,
      generalMatchData: {} as GeneralMatchData,
      widgetAvailabilityForQueue: flagsOfWidgets((widget) => isWidgetAvailableForQueue(widget, queueId)),
    },
  });
  // Compares the order too, which is that of `FEATURES`.
  expect(screen.queryAllByRole('heading', { level: 2 }).map((title) => title.textContent)).toEqual(titles);
  // An empty list of titles would also fit a card without previews, so this asks that nothing at
  // all is drawn when the queue has none of the widgets.
  expect(container.textContent === '').toBe(titles.length === 0);
});
