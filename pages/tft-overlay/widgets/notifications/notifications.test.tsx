/*
 * Sends notification events to the rendered widget and checks its buttons, the request that goes
 * back over the event bus, and what is left of the card once it is withdrawn.
 */
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import { TftNotificationsStage as Stage } from '@corvantile/game-tft/overlay/notifications';
import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { renderInOverlay } from '../../overlay-page.fixture';
import { NotificationsWidget } from './notifications-widget';

const drawCard = (areNotificationsShown: boolean) =>
  renderInOverlay(<NotificationsWidget />, {
    'settingsService.getWidgetsVisibilitySettings': { areNotificationsShown },
  });

// The last value counts the buttons: the early card has only the request, the mid-game card has
// the mute button as well.
test.each([
  [Stage.EARLY, 'PvP has begun!', 1],
  [Stage.MID, "You've reached Mid Game!", 2],
])(
  'the card of stage %s asks for that stage, and keeps its words as it leaves',
  async (stage, title, buttons) => {
    const { send, eventBus } = await drawCard(true);
    const onRequest = vi.fn();
    const unsubscribe = eventBus.addRemoteEventListener(
      Event.TFT_NOTIFICATION_RECOMMENDATION_REQUESTED,
      onRequest,
    );
    await send(Event.TFT_NOTIFICATION_STATE_CHANGED, { state: true, stage });
    expect(screen.getAllByRole('button')).toHaveLength(buttons);
    // The pattern is not anchored, so it also finds "TRY RECOMMEND ME A COMP". It minds the case,
    // so the subtitles do not match.
    fireEvent.click(screen.getByText(/RECOMMEND ME A COMP/));
    unsubscribe();
    expect(onRequest.mock.calls).toEqual([[stage]]);
    // The withdrawal carries a null stage. Were it taken over, the early card would switch to the
    // mid-game title while leaving.
    await send(Event.TFT_NOTIFICATION_STATE_CHANGED, { state: false, stage: null });
    // Role queries pass over elements with hidden visibility and text queries do not. No button
    // but one title therefore means hidden, yet still mounted.
    expect([screen.queryAllByRole('button'), screen.queryAllByText(title).length]).toEqual([[], 1]);
  },
);

test('no card shows while notifications are switched off', async () => {
  const { send } = await drawCard(false);
  // The event does ask for a card, so only the setting can hold it back.
  await send(Event.TFT_NOTIFICATION_STATE_CHANGED, { state: true, stage: Stage.MID });
  expect(screen.queryAllByRole('button')).toEqual([]);
});
