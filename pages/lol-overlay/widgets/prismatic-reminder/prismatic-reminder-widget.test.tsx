/*
 * Runs the Arena reminder on a fake clock, from the event that opens it to its disappearance. One
 * test checks the timing and the mouse passthrough, the other that a failed build change is not
 * shown as done.
 */
import { OverlayBridgeEventType as Event } from '@corvantile/game-lol/overlay/events';
import { act, fireEvent } from '@testing-library/react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { renderInOverlay } from '../../overlay-page.fixture';
import { ArenaPrismaticReminderWidget } from './prismatic-reminder-widget';

const wait = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

async function remind() {
  const page = await renderInOverlay(<ArenaPrismaticReminderWidget />);
  // The clock is replaced before the event is sent, because the reminder sets its timer when it
  // mounts and wait could not move a real one.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  await page.send(Event.LOL_ARENA_FIRST_PICKED_PRISMATIC, 'Tidebreaker');
  const press = () => act(async () => void fireEvent.click(page.getByText('Change Build')));
  return { ...page, press, text: () => page.container.textContent };
}

test('goes ten seconds after the press, and gives the mouse back', async () => {
  const { press, text, operation, getByText } = await remind();
  fireEvent.mouseMove(getByText('Prismatic chosen!'));
  await wait(8000);
  await press();
  expect(operation('selectAndShowArenaBuildByPrismatic')).toHaveBeenCalledExactlyOnceWith('Tidebreaker');
  // With the 8000 ms before the press this makes 17,999 ms on screen, which is possible only if
  // the press restarted the ten seconds.
  await wait(9999);
  expect(text()).toContain('Build Updated');
  await wait(1);
  expect(text()).toBe('');
  expect(operation('setOverlayPassthrough').mock.calls).toEqual([[false], [true]]);
});

test('claims no update that has failed', async () => {
  const { press, text, operation } = await remind();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  operation('selectAndShowArenaBuildByPrismatic').mockRejectedValueOnce(new Error('no window'));
  await press();
  expect(text()).not.toContain('Build Updated');
  // The rejection was set for one call only, so this press succeeds; it also shows that the button
  // still works after a failure.
  await press();
  expect(text()).toContain('Build Updated');
});
