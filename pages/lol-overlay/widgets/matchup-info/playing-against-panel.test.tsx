/*
 * Checks that an open enemy list does not outlive a closing of the widget. The test opens the list
 * with a click, sends the overlay toggle off and on again, and expects the list to be gone.
 */
import { OverlayBridgeEventType as Event } from '@corvantile/game-lol/overlay/events';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { sparse } from '@corvantile/game-lol/rules/content.fixture';
import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { renderInOverlay } from '../../overlay-page.fixture';
import { PlayingAgainstPanel } from './playing-against-panel';

test('a list of enemies that was left open is closed when the widget opens again', async () => {
  const [ash, birch] = ['ash', 'birch'].map((slug) => ({ slug, name: slug }));
  const { send } = await renderInOverlay(
    <PlayingAgainstPanel
      options={[ash!, birch!]}
      enemy={ash!}
      advices={[]}
      meta={sparse({})}
      onChampionChange={vi.fn()}
    />,
    { snapshot: { overlayToggle: true, widgetToggleState: { [WidgetName.MATCHUP_INFO]: true } } },
  );
  // Ash is the selected enemy; birch can be read only in the open list, so its name tells whether
  // the list is open.
  fireEvent.click(screen.getByText('ash'));
  expect(screen.getByText('birch')).toBeTruthy();
  await send(Event.OVERLAY_TOGGLE_CHANGED, false);
  await send(Event.OVERLAY_TOGGLE_CHANGED, true);
  expect(screen.queryByText('birch')).toBeNull();
});
