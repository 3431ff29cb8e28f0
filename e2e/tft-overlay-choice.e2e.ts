/*
 * Follows the selected composition through three matches of one story: the default at first, then
 * the one set as default in the settings, then one picked from the statistics. Between the second
 * and third match the player signs out, which must empty the player's own compositions but keep
 * the selection. Each match opens new overlay pages, so the overlay and its list are created anew
 * while the app keeps running.
 */
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { OVERLAY_STORY } from './harness/overlay-player';
import { signIn } from './harness/sign-in';
import { COMP_CARD, TftCompsList } from './harness/tft-comps-list';
import { inWidget, TftOverlay } from './harness/tft-overlay';

const MEASURED = 'winter-shades-statistics';

test("each match begins with the player's composition, and shows no other account's", async () => {
  const story = await beginStory(OVERLAY_STORY);
  await story.start();
  await signIn(story);

  let tft = await TftOverlay.beginMatch(story);
  // The function reads the variable tft at the time of the call, so after a reassignment it asks
  // the overlay of the new match.
  const selected = async () =>
    (await tft.call<{ selectedTeamCompositionSlug: string }>('settingsService.getTftOverlayCommonSettings'))
      .selectedTeamCompositionSlug;
  await tft.advanceTo('browse');
  await tft.call('settingsService.setIsLiveCompanionShown', false);
  await expect.poll(selected).toBe('moonblade-vanguard');
  await tft.clickMenu('Settings');
  await tft.main.click(inWidget('SETTINGS', 'button'), 'Last Played Comp');
  await tft.main.click('[role=option]', 'Skyfire Runecallers');
  await expect.poll(selected).toBe('skyfire-runecallers');
  await tft.shoot('default-comp');
  await tft.endMatch();

  tft = await TftOverlay.beginMatch(story);
  await tft.advanceTo('browse');
  await tft.call('settingsService.setIsLiveCompanionShown', false);
  await expect.poll(selected).toBe('skyfire-runecallers');
  let list = new TftCompsList(tft.main);
  await list.open();
  await list.press('Comps Stats');
  await tft.main.click(`${COMP_CARD}[data-comp="${MEASURED}"] h3`);
  await expect.poll(() => list.activeSlugs()).toEqual([MEASURED]);

  await list.press('My Comps');
  await expect.poll(() => list.slugs()).toEqual(['my-ysolde-carry', 'dragon-test']);
  // Signing out happens while the player's own list is open, so the list has to empty itself
  // without being opened again.
  await story.callService('auth-service', 'signOut');
  await expect.poll(() => list.slugs()).toEqual([]);
  await tft.shoot('signed-out');
  await tft.endMatch();

  tft = await TftOverlay.beginMatch(story);
  list = new TftCompsList(tft.main);
  await tft.advanceTo('browse');
  // The choice was made before signing out, and it must outlive both that and the end of the
  // match.
  expect(await selected()).toBe(MEASURED);
  await list.open();
  await list.press('My Comps');
  await tft.main.untilShown(inWidget('TEAM_COMPS'), 'Did you know you can save your own');
  expect(await list.slugs()).toEqual([]);
  await list.press('Comps Stats');
  await expect.poll(() => list.activeSlugs()).toEqual([MEASURED]);
  await tft.shoot('next-match');
});
