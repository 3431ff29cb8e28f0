/*
 * Checks the hints that the overlay lays over the game, such as augments, shop plaques, item
 * cards, anomalies and power-ups, first in one match and then in a second one of another mode. At
 * each stage the test waits for the hints to match the chosen composition, compares positions in
 * the game's pixels and clicks through them to see that the game still gets the click. Two pages
 * take part: the plaques in the shop are in highlights, the other hints in main. Pictures in
 * several views repeat the checks at other sizes.
 */
import type { Point } from '@corvantile/framework/geometry';
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { OVERLAY_STORY, type OverlayPlayer, type View } from './harness/overlay-player';
import { signIn } from './harness/sign-in';
import { inWidget, TftOverlay } from './harness/tft-overlay';

const [CTRL, Z] = [17, 90];
/**
 * The plaque is found by its structure, a div with an image as a direct child, and not by a name.
 */
const PLAQUE = inWidget('SHOP_HIGHLIGHTED_CHAMPIONS', 'div:has(> img)');
const ITEM_CARD = inWidget('ITEM_SHOP_TIERLIST', 'article');
const TOOLTIP = '[role=tooltip]';

/** In the game's pixels: the middles of the first and the third plaque, and of the first item card. */
const MIDDLES: Record<View, { plaques: number[]; item: number }> = {
  '1080p': { plaques: [632, 1034], item: 400 },
  '150%': { plaques: [632, 1034], item: 400 },
  '720p': { plaques: [417, 685], item: 262 },
  wide: { plaques: [953, 1354], item: 718 },
};

/** How far the middle of each match lies from the game's left edge. */
function middlesOf({ page }: OverlayPlayer, selector: string): Promise<number[]> {
  // The script is sent to the page as text, so JSON.stringify quotes the selector. Boxes are in
  // CSS pixels, and devicePixelRatio turns them into the game's: at a ratio of 1.5, a box at x 400
  // with width 40 gives (400 + 20) * 1.5 = 630.
  return page.evaluate(`[...document.querySelectorAll(${JSON.stringify(selector)})]
    .map((found) => found.getBoundingClientRect())
    .map(({ x, width }) => Math.round((x + width / 2) * devicePixelRatio))`);
}

/** From the bare game, since a pointer that has not moved opens nothing. */
async function pointAt(player: OverlayPlayer, selector: string, text?: string): Promise<void> {
  await player.moveMouse({ x: 900, y: 400 });
  // The move away must have taken effect first: nothing in a widget may be hovered and no tooltip
  // may be left. Otherwise the wait for a tooltip could be met by the old one.
  await player.untilGone(`[data-widget] :hover, ${TOOLTIP}`);
  await player.hover(selector, text);
}

/** Gives their number. While one runs, the page's frames never end, and each picture waits behind them. */
function stopSweeps({ page }: OverlayPlayer): Promise<number> {
  // Each animation in the widget's subtree is paused, and the length of the mapped list is their
  // number. Sweeps that begin later are not covered, so the function has to be called again after
  // a change.
  return page.evaluate(`document.querySelector(${JSON.stringify(inWidget('RECOMMENDED_AUGMENTS'))})
    .getAnimations({ subtree: true }).map((sweep) => sweep.pause()).length`);
}

test('the hints follow the match and the chosen composition, and leave the game its clicks', async () => {
  const story = await beginStory(OVERLAY_STORY);
  await story.start();
  // Without an account the app learns neither the match's queue nor that the shop has closed.
  await signIn(story);
  const { program } = story.standIns.tft;
  let tft = await TftOverlay.beginMatch(story);
  // This helper and those below read tft when they are called, so they work on the second match
  // after the variable has been reassigned.
  const choose = (slug: string) => tft.call('settingsService.setSelectedTeamCompositionSlug', slug);
  const untilText = (selector: string, texts: unknown[]) =>
    expect.poll(() => tft.main.textsOf(selector)).toEqual(texts);
  const untilPlaques = (middles: number[]) =>
    expect.poll(() => middlesOf(tft.highlights, PLAQUE)).toEqual(middles);
  // The pointer moves before the click, as a player's would, so the overlay can react to it first.
  // The point is given as the message, which tells the positions apart when one fails.
  async function expectGameGets(point: Point): Promise<void> {
    await tft.main.moveMouse(point);
    expect(await story.standIns.games.click(point), JSON.stringify(point)).toMatchObject({
      reachedGame: true,
    });
  }

  await tft.advanceTo('augments');
  await tft.call('settingsService.setIsLiveCompanionShown', false);
  await choose('moonblade-vanguard');
  await untilText(inWidget('LIVE_AUGMENTS', '[role=group]'), [
    'Economy Skyfire Runecallers',
    'RECOMMENDED Combat Moonblade Vanguard',
    'Combat Moonblade Vanguard',
  ]);
  await tft.main.untilShown(inWidget('RECOMMENDED_AUGMENTS', '[aria-current=true] [alt="Fair Odds"]'));
  const popupAtOffer = await tft.main.untilShown(inWidget('LEVELLING_POPUP'));
  // The popup's right edge must stay left of 336, where the game's first card would otherwise be
  // covered.
  expect(popupAtOffer.x + popupAtOffer.width, "clear of the game's first card").toBeLessThan(336);
  await story.standIns.games.pressKeys(CTRL, Z);
  await tft.main.untilGone(inWidget('RECOMMENDED_AUGMENTS'));
  await story.standIns.games.pressKeys(CTRL, Z);
  await tft.main.untilShown(inWidget('RECOMMENDED_AUGMENTS'));
  expect(await stopSweeps(tft.main)).toBe(2);
  await tft.shootAllViews('augments');
  const card = inWidget('LIVE_AUGMENTS', '[aria-label="Lucky Purse"][role=group]');
  expect(await tft.main.click(`${card} [role=radio]`)).toMatchObject({ reachedGame: false });
  await tft.main.untilShown(`${card} [aria-checked=true]`);
  // The choice changes the panel, so the sweeps are stopped once more before the next picture.
  await stopSweeps(tft.main);
  await tft.main.hover(`${card} img[src*="champions"]`);
  await tft.main.untilShown(TOOLTIP);
  await tft.shoot('augments-chosen');
  // Straight from a tooltip to the game's card beneath it; then the other two, and between our own.
  for (const x of [400, 960, 1414]) await expectGameGets({ x, y: 340 });
  await expectGameGets({ x: 733, y: 180 });
  await expectGameGets(await tft.main.hover(inWidget('LEVELLING_POPUP')));
  await tft.call('settingsService.setDefaultScale', 2);
  // The new scale takes a moment to apply. Waiting for the wider panel keeps the measurement after
  // it from seeing the old layout.
  await expect
    .poll(async () => (await tft.main.boxOf(inWidget('RECOMMENDED_AUGMENTS')))?.width)
    .toBeGreaterThan(300);
  await expect.poll(() => middlesOf(tft.main, card)).toEqual([506]);
  for (const x of [340, 960]) await expectGameGets({ x, y: 332 });
  await tft.shoot('augments-200');
  // The scale is set back, since the positions expected in the shop are those of scale 1.
  await tft.call('settingsService.setDefaultScale', 1);

  await tft.advanceTo('shop');
  // The slots of the shop are 201 pixels apart, beginning at 632. The plaques are thus on the
  // second, fourth and fifth: 632 + 201 = 833, 632 + 603 = 1235 and 632 + 804 = 1436. Choosing
  // moonblade-vanguard moves them to the first and third.
  await untilPlaques([833, 1235, 1436]);
  await choose('moonblade-vanguard');
  await tft.main.untilGone(inWidget('LIVE_AUGMENTS'));
  await tft.main.untilGone(inWidget('RECOMMENDED_AUGMENTS'));
  await untilText(inWidget('LEVELLING_POPUP'), ['6 Roll a little if you are losing 30']);
  await tft.clickMenu('Recommended Items');
  // The check runs for every view before its picture. It clicks through a plaque first and then
  // comes back from the bare game, because the tooltip needs a fresh hover.
  await tft.shootAllViews('shop', async (view) => {
    await untilPlaques(MIDDLES[view].plaques);
    await expectGameGets(await tft.highlights.hover(PLAQUE));
    await pointAt(tft.highlights, PLAQUE);
    await tft.highlights.untilShown(TOOLTIP, 'In your selected comp');
  });
  const popup = await tft.main.untilShown(inWidget('LEVELLING_POPUP'));
  // The drag is 100 to the right and 60 up. With 0 digits, closeTo accepts a difference below half
  // a pixel, which leaves room for rounding.
  await tft.main.drag(await tft.main.hover(inWidget('LEVELLING_POPUP')), { x: 100, y: -60 });
  await expect
    .poll(() => tft.main.boxOf(inWidget('LEVELLING_POPUP')))
    .toMatchObject({ x: expect.closeTo(popup.x + 100, 0), y: expect.closeTo(popup.y - 60, 0) });

  await tft.advanceTo('3-3');
  await tft.main.untilGone(inWidget('LEVELLING_POPUP'));
  await expect.poll(async () => (await tft.main.boxOf(inWidget('NOTIFICATIONS')))?.x).toBeCloseTo(38.4, 1);
  await tft.main.click(inWidget('NOTIFICATIONS', '[aria-label="Mute notifications"]'));
  await tft.main.untilGone(inWidget('NOTIFICATIONS'));

  await tft.advanceTo('items');
  await tft.highlights.untilGone(inWidget('SHOP_HIGHLIGHTED_CHAMPIONS'));
  // There must be exactly four cards, and each must end in a number with two decimals, as in "4.12
  // avg. place".
  await untilText(ITEM_CARD, Array(4).fill(expect.stringMatching(/^\w.* \d\.\d\d avg\. place$/)));
  await tft.clickMenu('Items Cheat Sheet');
  await tft.shootAllViews('items', async (view) => {
    await expect.poll(async () => (await middlesOf(tft.main, ITEM_CARD))[0]).toBe(MIDDLES[view].item);
    // The card shows information only, so a click on it must go through to the game, and so must
    // one on a champion's picture inside it.
    await expectGameGets(await tft.main.hover(ITEM_CARD));
    await expectGameGets(await tft.main.hover(`${ITEM_CARD} img[src*="champions"]`));
  });

  await tft.advanceTo('anomaly');
  await tft.main.untilGone(ITEM_CARD);
  await tft.clickMenu('Settings');
  await tft.shootAllViews('anomaly', async () => {
    // Another round takes the hint away, and its own round then gives it a new minute.
    await program.report({ 'match_info/round_type': { stage: '4-5' } });
    await tft.main.untilGone(inWidget('RECOMMENDED_ANOMALIES'));
    await program.report({ 'match_info/round_type': { stage: '4-6' } });
    await pointAt(tft.main, inWidget('RECOMMENDED_ANOMALIES', 'img'));
    // The name is read from the widget and then looked for in the tooltip, so the check holds
    // whichever anomaly is recommended.
    const [name] = await tft.main.textsOf(inWidget('RECOMMENDED_ANOMALIES', 'img + span'));
    await tft.main.untilShown(TOOLTIP, name!);
  });
  // This match has no power-ups, so their panel must be absent. The match that follows is begun in
  // another mode to bring it up.
  expect(await tft.main.boxOf(inWidget('RECOMMENDED_POWER_UPS'))).toBeNull();

  await tft.endMatch();
  tft = await TftOverlay.beginMatch(story, 'revival');
  await tft.advanceTo('4-2');
  await tft.call('settingsService.setIsLiveCompanionShown', false);
  await choose('moonblade-vanguard');
  // Both panels begin in the same corner, and the one for the offer is on top.
  await tft.main.untilShown(inWidget('RECOMMENDED_POWER_UPS'));
  await pointAt(tft.main, inWidget('RECOMMENDED_AUGMENTS', '[alt="Tailwind"]'));
  await tft.main.untilShown(TOOLTIP, 'Tailwind');

  await tft.advanceTo('power-ups');
  await tft.shootAllViews('power-ups', async () => {
    await pointAt(tft.main, inWidget('RECOMMENDED_POWER_UPS', 'span'), 'Stone Skin');
    await tft.main.untilShown(TOOLTIP, 'Gain 45 Armor');
  });
  await tft.main.click(inWidget('RECOMMENDED_POWER_UPS', 'button'));
  // Once the panel is collapsed its title is the only text left, while its picture must still open
  // the tooltip.
  await untilText(inWidget('RECOMMENDED_POWER_UPS'), ['POWER UPS']);
  await pointAt(tft.main, inWidget('RECOMMENDED_POWER_UPS', 'img'));
  await tft.main.untilShown(TOOLTIP, 'Overdrive');
  await tft.shoot('power-ups-collapsed');
});
