/*
 * Plays two scenes over the overlay of the game: the popup that greets a player at loading, and
 * the settings that the menu opens. Each test starts a story of its own, then acts as a player
 * would, with keys, pointer and clicks, and reads back the text and bounds of the widgets and
 * whether the overlay holds the mouse. The steps of a test build on one another, so their order
 * matters: a box ticked in one match decides what the next match shows.
 */
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { inWidget, KEY, LolOverlay } from './harness/lol-overlay';
import { OVERLAY_STORY } from './harness/overlay-player';

const { MAIN_MENU, SETTINGS, WELCOME_POPUP } = WidgetName;

const begin = async () => LolOverlay.start(await beginStory(OVERLAY_STORY));

test('the welcome popup greets until it is closed, play begins, or the player has refused it', async () => {
  const lol = await begin();
  await lol.open('loading');
  expect(await lol.untilShown(WELCOME_POPUP)).toEqual({ x: 370, y: 190, width: 1180, height: 700 });
  expect(await lol.textOf(WELCOME_POPUP)).toMatch(
    /GAME OVERVIEW.+Tab \+ W.+Tab \+ Q.+Tab \+ E Tab \+ \.\.\./,
  );
  await lol.shootAllViews('loading');

  // It has the mouse only while the pointer is on it, whatever Tab does meanwhile.
  const heading = await lol.hover(inWidget(WELCOME_POPUP, 'h1'));
  await lol.holdTab();
  await lol.releaseTab();
  await expect.poll(() => lol.hasMouse()).toBe(true);
  await lol.moveMouse({ x: 100, y: 100 });
  await expect.poll(() => lol.hasMouse()).toBe(false);
  await lol.moveMouse(heading);
  expect(await lol.click(inWidget(WELCOME_POPUP, 'button'))).toMatchObject({ reachedGame: false });
  await lol.untilHidden(WELCOME_POPUP);
  await expect.poll(() => lol.hasMouse()).toBe(false);
  // The point that lay on the heading now belongs to the game, so the closed popup leaves no area
  // behind that still catches clicks.
  expect(await lol.games.click(heading)).toMatchObject({ reachedGame: true });

  await lol.beginMatch('aram');
  await lol.untilShown(WELCOME_POPUP);
  expect(await lol.textOf(WELCOME_POPUP)).not.toContain('PLAYER OVERVIEW');
  // The refusal does not end the greeting of this match: the popup still has text at phase 3 and
  // goes at phase 4. Its effect is tested by the match that follows.
  await lol.click(inWidget(WELCOME_POPUP, 'label'));
  await expect.poll(() => lol.page.evaluate(`document.querySelector('#refuse').checked`)).toBe(true);
  await lol.advanceTo(3);
  await lol.shoot('loading-aram');
  expect(await lol.textOf(WELCOME_POPUP)).not.toBe('');
  await lol.advanceTo(4);
  await lol.untilHidden(WELCOME_POPUP);
  await expect.poll(() => lol.hasMouse()).toBe(false);

  // A second match in the same story, so that the stored refusal counts. Tab is held because even
  // that must not bring the popup back.
  await lol.beginMatch('aram');
  await lol.holdTab();
  expect(await lol.textOf(WELCOME_POPUP)).toBe('');
});

test('the menu opens the settings, whose controls follow what is stored', async () => {
  const lol = await begin();
  const press = (text: string, selector = 'button') => lol.click(inWidget(SETTINGS, selector), text);
  const showsText = (text: string) => expect.poll(() => lol.textOf(SETTINGS)).toContain(text);
  await lol.open('settings');
  expect(await lol.untilShown(SETTINGS)).toMatchObject({ x: 72, y: 235 });
  expect(await lol.textOf(MAIN_MENU)).toBe('Q W E S');
  await showsText('LoL Overlay version 1.0.0');
  await lol.shootAllViews('settings', () => lol.hover(inWidget(SETTINGS, '[role=group] [aria-label=help]')));

  await press('Performance Tracker Settings');
  await press('Always');
  await lol.hover('[role=option]', 'On Tab Only');
  await lol.shoot('settings-tracker');
  await press('On Tab Only', '[role=option]');
  await showsText('Display Tracker On Tab Only Tracker Layout Horizontal');

  // It comes back where the player left it.
  await lol.click(inWidget(SETTINGS, 'header button'));
  await lol.untilHidden(SETTINGS);
  await lol.click(inWidget(MAIN_MENU, '[name=settings]'));
  await press('Back to Overlay Settings');
  await press('Hotkeys');
  await showsText('Tab + ] Performance Tracker');
  await lol.shoot('settings-hotkeys');

  // The settings and the menu depend on what is being played: here the tracker is missing from the
  // settings, and the menu has two keys where it had four before.
  await lol.open('mayhem');
  await lol.holdTab(KEY.S);
  await showsText('Gold Difference Settings');
  expect(await lol.textOf(SETTINGS)).not.toContain('Tracker');
  expect(await lol.textOf(MAIN_MENU)).toBe('E S');
});
