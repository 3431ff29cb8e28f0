/*
 * Opens the settings widget in the overlay fixture and works its controls as a user would. The
 * tests check which bridge operation a slider, switch or list calls and with what value, that a
 * switch waits for the event that confirms it, and that no switchable widget lacks a switch. The
 * last one draws the widget for Arena, with fewer entries and a shortened hotkey.
 */
import { QueueId } from '@corvantile/game-lol/client/queue-ids';
import { OverlayBridgeEventType as Event } from '@corvantile/game-lol/overlay/events';
import { LolInGameOverlayHotkeysElectron } from '@corvantile/game-lol/overlay/hotkeys';
import type { LolOverlaySnapshot } from '@corvantile/game-lol/overlay/overlay-bridge';
import { isWidgetAvailableForQueue } from '@corvantile/game-lol/overlay/widget-availability';
import {
  flagsOfWidgets,
  WIDGET_SWITCHES,
  type WidgetFlags,
  WidgetName,
} from '@corvantile/game-lol/overlay/widgets';
import { fireEvent, screen, within } from '@testing-library/react';
import { expect, test } from 'vitest';
import { renderInOverlay } from '../../overlay-page.fixture';
import { OverlaySettingsWidget } from './overlay-settings-widget';

/**
 * The caller's snapshot is spread first, so the fields that keep the overlay and this widget open
 * cannot be overridden by it.
 */
const open = (snapshot?: Partial<LolOverlaySnapshot>) =>
  renderInOverlay(<OverlaySettingsWidget />, {
    snapshot: {
      ...snapshot,
      overlayToggle: true,
      widgetToggleState: { [WidgetName.SETTINGS]: true },
      generalMatchData: { enemyTeamRoleByChampionSlugMap: {} },
    },
  });

test.each([
  [undefined, 'Widgets scale', 'setOverlayScale'],
  [undefined, 'transparency', 'setOverlayOpacity'],
  ['Performance Tracker Settings', 'tracker transparency', 'setPerformanceTrackerOpacity'],
  ['Gold Difference Settings', 'transparency', 'setGoldDifferenceOpacity'],
  ['Gold To Next Item Settings', 'transparency', 'setGoldToNextItemOpacity'],
] as const)('in %s, the slider "%s" calls %s, and only at its release', async (link, name, setter) => {
  const { operation } = await open();
  if (link) fireEvent.click(screen.getByText(link));
  // A view can hold several sliders, so the right one is found through the group that carries its
  // title.
  const slider = within(screen.getByRole('group', { name })).getByRole('slider');
  // Two steps of a drag, 0.9 and then 0.6. Neither may reach the bridge before the change event,
  // which stands for the release and sends 0.6 alone.
  for (const value of [0.9, 0.6]) fireEvent.input(slider, { target: { value } });
  expect(operation(setter)).not.toHaveBeenCalled();
  fireEvent.change(slider);
  expect(operation(setter).mock.calls).toEqual([[0.6]]);
});

test('a switch moves only when the change has come back', async () => {
  const { operation, send } = await open();
  const toggle = screen.getByLabelText<HTMLInputElement>('skill to learn');
  fireEvent.click(toggle);
  expect(operation('setWidgetEnabled').mock.calls).toEqual([[WidgetName.SKILL_HIGHLIGHTER, false]]);
  // The request to switch off has gone out, but the box still shows the old state until the event
  // below arrives.
  expect(toggle.checked).toBe(true);
  // The state comes without any flags, and a missing flag counts as off.
  await send(Event.WIDGET_ENABLED_CHANGED, {
    state: {} as WidgetFlags,
    queueAvailability: {} as WidgetFlags,
  });
  expect(toggle.checked).toBe(false);
});

test('every widget that can be switched off has its switch here', async () => {
  const { operation } = await open();
  // Looks the checkboxes up anew at each call, because every view draws its own.
  const pressAll = () => screen.getAllByRole('checkbox').forEach((toggle) => fireEvent.click(toggle));
  pressAll();
  for (const link of [
    'Performance Tracker Settings',
    'Gold Difference Settings',
    'Gold To Next Item Settings',
  ]) {
    fireEvent.click(screen.getByText(link));
    pressAll();
    fireEvent.click(screen.getByText('Back to Overlay Settings'));
  }
  // The calls are collected over all four views, and a widget with switches in two of them counts
  // once.
  const switched = new Set(operation('setWidgetEnabled').mock.calls.map(([widget]) => widget as WidgetName));
  // No page draws the jungle timers.
  const missing = Object.values(WidgetName).filter(
    (widget) => WIDGET_SWITCHES[widget] && widget !== WidgetName.JUNGLE_TIMERS && !switched.has(widget),
  );
  // Compared with an empty list and not by length, so a failure names the widgets without a
  // switch.
  expect(missing).toEqual([]);
});

test('tabs and lists report their use', async () => {
  const { operation, tracked } = await open();
  for (const text of ['Display settings', 'Performance Tracker Settings', 'vertical', 'horizontal'])
    fireEvent.click(screen.getByText(text));
  // The click on "vertical" leaves no call and no report; only the move to "horizontal" does.
  expect(operation('setPerformanceTrackerLayout').mock.calls).toEqual([['HORIZONTAL']]);
  expect(tracked).toMatchObject([
    ['Tab clicked', { Type: 'content', Value: 'Display settings' }],
    ['Filter used', { Type: 'Performance tracker layout setting', Value: 'HORIZONTAL' }],
  ]);
});

test('Arena is offered only what it has, and a modifier that is held already is named once', async () => {
  // Only binding and keyLabel differ between the hotkeys; the other fields merely complete the
  // type.
  const hotkey = (binding: string, keyLabel: string) => ({
    name: '',
    binding,
    keyLabel,
    keycode: 0,
    modifier: 0,
  });
  const { container } = await open({
    widgetAvailabilityForQueue: flagsOfWidgets((widget) =>
      isWidgetAvailableForQueue(widget, QueueId.LOL_ARENA),
    ),
    hotkeys: {
      [LolInGameOverlayHotkeysElectron.OVERLAY_TOGGLE]: hotkey('Ctrl+Tab', 'Tab'),
      [LolInGameOverlayHotkeysElectron.SETTINGS_WIDGET_TOGGLE]: hotkey('Ctrl+Shift+Num +', 'Num +'),
    },
  });
  expect(container.textContent).toMatch(/skill to learn.*Gold To Next Item Settings/);
  // Without regard to case, so the pattern covers the switches as well as the links to their
  // settings.
  expect(container.textContent).not.toMatch(/Performance tracker|Gold difference/i);
  fireEvent.click(screen.getByText('Hotkeys'));
  // One row is left, that of the settings widget. Its Ctrl is already held for Ctrl+Tab, so the
  // chord goes on with Shift, and the description follows without a space.
  expect([...container.querySelectorAll('kbd')].map((key) => key.parentElement!.textContent)).toEqual([
    'Ctrl+Tab + Shift+Num +Settings',
  ]);
});
