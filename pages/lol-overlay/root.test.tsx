/*
 * Checks the overlay's root with two small widgets: how a failure is contained, how flags switch a
 * widget, and when nothing is drawn at all.
 */
import { OverlayBridgeEventType as Event } from '@corvantile/game-lol/overlay/events';
import { type WidgetFlags, WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { beforeEach, expect, test, vi } from 'vitest';
import { renderInOverlay } from './overlay-page.fixture';
import { LolOverlayRoot } from './root';
import { useWidgetEnabled } from './state/widgets';

const { GOLD_DIFFERENCE, MATCHUP_INFO } = WidgetName;

function Sound() {
  return useWidgetEnabled(GOLD_DIFFERENCE) ? 'shown' : 'off';
}

function Broken() {
  // Throws from the widget's own body once its flag is gone, so outside any frame.
  if (!useWidgetEnabled(MATCHUP_INFO)) throw new Error('a bug in a hook');
  return 'fine ';
}

const root = <LolOverlayRoot widgets={{ [MATCHUP_INFO]: Broken, [GOLD_DIFFERENCE]: Sound }} />;
const flags = (some: Partial<WidgetFlags>) => some as WidgetFlags;

beforeEach(() => {
  for (const level of ['info', 'warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
});

test('a widget that throws takes only itself off the screen, and the end of the game all', async () => {
  const { container, send, operation } = await renderInOverlay(root);
  expect(container.textContent).toBe('fine shown');
  expect(operation('onWidgetOpened').mock.calls.flat()).toEqual([MATCHUP_INFO, GOLD_DIFFERENCE]);

  const state = flags({ [GOLD_DIFFERENCE]: true });
  // The state lacks the matchup's flag, so Broken throws; the other widget's flag stays true.
  await send(Event.WIDGET_ENABLED_CHANGED, { state, queueAvailability: flags({}) });
  expect(container.textContent).toBe('shown');
  // A false availability for the queue beats a true flag.
  await send(Event.WIDGET_ENABLED_CHANGED, { state, queueAvailability: flags({ [GOLD_DIFFERENCE]: false }) });
  expect(container.textContent).toBe('off');
  await send(Event.END_OF_GAME);
  // Compares the markup and not the text, as even an empty wrapper must be gone.
  expect(container.innerHTML).toBe('');
});

// A null key names no window, so no close call is expected.
test.each([
  ['another-window', [['another-window']]],
  [null, []],
])('in the window %s nothing is drawn, and one with a key is closed', async (windowKey, closed) => {
  const { container, operation } = await renderInOverlay(root, { windowKey });
  expect(container.innerHTML).toBe('');
  expect(operation('closeOverlayWindow').mock.calls).toEqual(closed);
});
