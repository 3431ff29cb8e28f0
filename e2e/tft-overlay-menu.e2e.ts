/*
 * Drives the overlay's menu through one match and into a second by clicks, hovers, drags and
 * hotkeys. The first half opens panels; the second drags the menu, hides it and begins another
 * match to see what was kept, then resets the settings. The steps build on one another: the item
 * pressed and the options clicked early on are what the second match is checked for.
 */
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { OVERLAY_STORY } from './harness/overlay-player';
import { inWidget, TftOverlay } from './harness/tft-overlay';

const [CTRL, Z] = [17, 90];

test('the menu opens its panels, and the next match finds them as the player wants them, until a reset', async () => {
  const story = await beginStory(OVERLAY_STORY);
  await story.start();
  const { games } = story.standIns;
  let tft = await TftOverlay.beginMatch(story);
  await tft.advanceTo('guide');
  await tft.call('settingsService.setSelectedTeamCompositionSlug', 'moonblade-vanguard');

  await tft.clickMenu('Recommended Items');
  const click = await tft.main.click(inWidget('RECOMMENDED_ITEMS', 'button'), 'Show more items');
  expect(click.reachedGame).toBe(false);
  await tft.main.untilShown(inWidget('RECOMMENDED_ITEMS', 'aside'), 'Composition agnostic items');
  await tft.main.hover(inWidget('RECOMMENDED_ITEMS', 'img[src*="game-items"]'));
  await tft.main.untilShown('[role=tooltip]');
  await tft.shoot('recommended-items');

  await tft.clickMenu('Items Cheat Sheet');
  await tft.main.untilGone(inWidget('RECOMMENDED_ITEMS'));
  await tft.main.untilShown(inWidget('ITEMS_CHEAT_SHEET'), 'Select an item on the left');
  await tft.shoot('cheat-sheet-empty');
  await tft.main.click(inWidget('ITEMS_CHEAT_SHEET', 'button[aria-pressed]'));
  await tft.shootAllViews('cheat-sheet', async () => {
    // `:not(button *)` passes over the images inside the item buttons, so the mouse goes to one
    // elsewhere in the panel.
    await tft.main.hover(inWidget('ITEMS_CHEAT_SHEET', 'img:not(button *)'));
    await tft.main.untilShown(inWidget('ITEMS_CHEAT_SHEET', 'aside'), 'Good for (From your comp)');
  });

  await tft.clickMenu('Settings');
  await tft.main.click(inWidget('SETTINGS', 'label'), 'Items cheat sheet');
  await tft.main.click(inWidget('SETTINGS', 'button'), 'Last Played Comp');
  await tft.shoot('settings');

  const panel = await tft.main.untilShown(inWidget('SETTINGS'));
  const options = await tft.main.untilShown('[role=listbox]');
  // The grip lies 4 pixels inside the list's right edge and 20 below its top: a list at x 100 with
  // a width of 200 is held at 296.
  const thumb = await tft.main.toGame({ x: options.x + options.width - 4, y: options.y + 20 });
  await tft.main.drag(thumb, { x: 0, y: 40 });
  await tft.main.moveMouse(thumb);
  expect(await tft.main.boxOf(inWidget('SETTINGS')), 'a scrollbar drags no widget').toEqual(panel);

  const before = await tft.main.untilShown(inWidget('MAIN_MENU'));
  const moved = { x: before.x + 400, y: before.y - 300 };
  await tft.main.drag({ x: before.x + 20, y: before.y + 20 }, { x: 400, y: -300 });
  // Asks whatever overlay `tft` holds at the time of the call, so the same function serves the
  // second match once the variable is set anew.
  const menuPlace = async () => {
    const { x, y } = await tft.main.untilShown(inWidget('MAIN_MENU'));
    return { x: Math.round(x), y: Math.round(y) };
  };
  await expect.poll(menuPlace).toEqual(moved);
  // The mouse goes down and comes up on the menu, so a release taken for a click could open a
  // panel.
  expect(await tft.main.boxOf(inWidget('ITEMS_CHEAT_SHEET')), 'the end of a drag is no click').toBeNull();

  await games.pressKeys(CTRL, Z);
  await tft.main.untilGone(inWidget('MAIN_MENU'));
  await tft.main.moveMouse({ x: moved.x + 30, y: moved.y + 20 });
  expect(await games.click({ x: moved.x + 30, y: moved.y + 20 })).toMatchObject({ reachedGame: true });
  await games.pressKeys(CTRL, Z);
  await tft.clickMenu('Team Comps');
  // Settings is still open when the match ends, which gives its absence in the next match a
  // meaning.
  await tft.main.untilShown(inWidget('SETTINGS'));

  await tft.endMatch();
  tft = await TftOverlay.beginMatch(story);
  await expect.poll(menuPlace).toEqual(moved);
  await tft.main.untilShown(inWidget('ITEMS_CHEAT_SHEET', 'button[aria-pressed=true]'));
  expect(await tft.main.boxOf(inWidget('SETTINGS')), 'nothing lies on the cheat sheet').toBeNull();

  await tft.main.page.evaluate('__DESKTOP__BRIDGE__.resetAppSettings()');
  // `menuPlace` rounds, so the place from before the drag has to be rounded too.
  await expect.poll(menuPlace).toEqual({ x: Math.round(before.x), y: Math.round(before.y) });
});
