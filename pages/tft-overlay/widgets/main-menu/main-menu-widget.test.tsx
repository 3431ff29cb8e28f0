/*
 * Draws the main menu through the overlay fixture and checks what a click sends out: one analytics
 * record and the settings writes in their exact order. A second test feeds bus events into the
 * same menu and watches the hotkey badge and the scouting button follow them.
 */
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import { fireEvent, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { renderInOverlay } from '../../overlay-page.fixture';
import { TftMainMenuWidget } from './main-menu-widget';

const drawMenu = () =>
  renderInOverlay(<TftMainMenuWidget />, {
    'settingsService.getWidgetsVisibilitySettings': { isRecommendedItemsPanelShown: true },
  });

// Each row gives the accessible label, the two reported fields and the expected writes. Key order
// in the last object matters, because the writes are compared as an ordered list: the siblings are
// closed first and the clicked panel comes last. "Recommended Items" is the one panel drawn as
// open, so its click reports "No" and writes false.
test.for([
  [
    'Items Cheat Sheet',
    'Items cheat sheet',
    'Yes',
    { Settings: false, RecommendedItemsPanel: false, ItemsCheatSheetPanel: true },
  ],
  [
    'Recommended Items',
    'Recommended items',
    'No',
    { Settings: false, ItemsCheatSheetPanel: false, RecommendedItemsPanel: false },
  ],
  [
    'Settings',
    'Settings',
    'Yes',
    { RecommendedItemsPanel: false, ItemsCheatSheetPanel: false, Settings: true },
  ],
  ['Team Comps', 'Team comp', 'Yes', { TeamCompPanel: true }],
  ['Live companion', 'Live companion overview', 'Yes', { LiveCompanion: true }],
] as const)('with the recommended items open, a click on "%s"', async ([label, Widget, On, switched]) => {
  const { tracked, writes } = await drawMenu();
  fireEvent.click(screen.getByRole('button', { name: label }));
  expect(tracked).toEqual([['Menu button clicked', { Widget, On }]]);
  // Builds setter names from the panel keys, so `TeamCompPanel: true` becomes
  // `['setIsTeamCompPanelShown', true]`.
  expect(writes()).toEqual(
    Object.entries(switched).map(([panel, isShown]) => [`setIs${panel}Shown`, isShown]),
  );
});

test('the scouting button bears its key, and exists only in the default set', async () => {
  const { send } = await drawMenu();
  const key = {
    name: 'tft_live_companion_widget_toggle',
    binding: 'Ctrl+X',
    keyLabel: 'X',
    keycode: 88,
    modifier: 0,
  };
  await send(Event.TFT_OVERLAY_HOTKEY_CHANGED_ELECTRON, [key]);
  expect(screen.getByRole('button', { name: 'Live companion' }).textContent).toBe('Ctrl+X');
  // Any set but the default one takes the scouting button away, even though its hotkey is still
  // known.
  await send(Event.TFT_GAME_SET_CHANGED, 'set15');
  expect(screen.queryByRole('button', { name: 'Live companion' })).toBeNull();
});
