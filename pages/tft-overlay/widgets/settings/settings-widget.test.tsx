/*
 * Checks that the settings panel writes and reports the right things when its controls are used.
 * Each test draws the whole widget with canned service answers, acts on a control, and compares
 * the calls that change settings and the tracked events. The fixture does not send the changed
 * settings back, which is what lets the first test see that a switch waits.
 */
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import { fireEvent, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { type Answers, renderInOverlay } from '../../overlay-page.fixture';
import { TftSettingsWidget } from './settings-widget';

/**
 * Extra answers are spread last, so a test can add one or replace a default. The defaults have one
 * of the two rival panels on and the other off.
 */
const drawSettings = (answers?: Answers) =>
  renderInOverlay(<TftSettingsWidget />, {
    'settingsService.getWidgetsVisibilitySettings': { isSettingsShown: true },
    'settingsService.getDefaultSettings': {
      defaultItemsCheatSheetPanelVisibility: false,
      defaultRecommendedItemsPanelVisibility: true,
      defaultLevellingVisibility: false,
      defaultTeamComp: 'last-played-comp',
    },
    ...answers,
  });

// Each row holds a label, the expected analytics and the expected writes in order. The first turns
// on a panel whose rival is on, hence two writes but one report. The second turns a panel off and
// leaves its rival alone. The drag lock is not reported at all.
test.for([
  [
    'Items cheat sheet',
    [['Items cheat sheet switched', { On: 'Yes' }]],
    [
      ['setDefaultVisibility', 'defaultRecommendedItemsPanelVisibility', false],
      ['setDefaultVisibility', 'defaultItemsCheatSheetPanelVisibility', true],
    ],
  ],
  [
    'Recommended items',
    [['Items recommendation switched', { On: 'No' }]],
    [['setDefaultVisibility', 'defaultRecommendedItemsPanelVisibility', false]],
  ],
  [
    'Levelling hints',
    [['Leveling widget switched', { On: 'Yes' }]],
    [['setDefaultVisibility', 'defaultLevellingVisibility', true]],
  ],
  ['Lock widgets position', [], [['setIsDragLocked', true]]],
] as const)('the switch "%s" asks for a change, and waits for it', async ([label, reports, written]) => {
  const { tracked, writes } = await drawSettings();
  const control = screen.getByLabelText<HTMLInputElement>(label);
  const before = control.checked;
  fireEvent.click(control);
  // The checkbox must still have its old state after the click, since it follows the settings and
  // no change has been announced.
  expect([tracked, writes(), control.checked]).toEqual([reports, written, before]);
});

test('a default composition is chosen from the meta ones', async () => {
  const { tracked, writes } = await drawSettings({
    'dataService.getDynamicData': { metaCompositions: [{ slug: 'wardens', name: 'Wardens' }] },
  });
  // The current choice is the visible text of the closed dropdown, so clicking it opens the list.
  fireEvent.click(screen.getByText('Last Played Comp'));
  fireEvent.click(screen.getByText('Wardens'));
  expect(writes()).toEqual([['setDefaultTeamComp', 'wardens']]);
  // Two events for one choice: the section reports from its change handler, and the dropdown adds
  // its own under the filter name it was given.
  expect(tracked).toEqual([
    ['Default team comps changed', { Name: 'Wardens', Slug: 'wardens' }],
    ['Filter used', { Type: 'Default team comp', Value: 'wardens' }],
  ]);
});

test('the scale is written at the release, and moving its handle does not move the panel', async () => {
  const { tracked, writes } = await drawSettings();
  const slider = screen.getByRole('slider');
  fireEvent.mouseDown(slider, { clientX: 50, buttons: 1 });
  fireEvent.mouseMove(document, { clientX: 90, buttons: 1 });
  // A range input fires `input` while the handle moves and `change` when it is released. Up to
  // here nothing may be written, neither a scale nor a position from the 40 pixels of mouse
  // movement.
  fireEvent.input(slider, { target: { value: '1.25' } });
  expect(writes()).toEqual([]);
  fireEvent.change(slider);
  expect([tracked, writes()]).toEqual([
    [['Scale changed', { From: 1, To: 1.25 }]],
    [['setDefaultScale', 1.25]],
  ]);
});

test('the key is spelled out, and an unknown version reads 1.0.0', async () => {
  const { send, container } = await drawSettings();
  // The spaces in the binding are uneven, so the test proves that they are evened out.
  const key = {
    name: 'tft_in_game_overlay_toggle',
    binding: 'Ctrl +Shift+Z',
    keyLabel: 'Z',
    keycode: 90,
    modifier: 0,
  };
  await send(Event.TFT_OVERLAY_HOTKEY_CHANGED_ELECTRON, [key]);
  // No answer for the app version is given here, so the fallback is shown; the `$` also checks
  // that it is the last text in the panel.
  expect(container.textContent).toMatch(/Ctrl \+ Shift \+ Z.*Version 1\.0\.0$/);
});
