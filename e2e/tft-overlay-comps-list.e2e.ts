import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { OVERLAY_STORY } from './harness/overlay-player';
import { signIn } from './harness/sign-in';
import { COMP_CARD, inComps, TftCompsList } from './harness/tft-comps-list';
import { inWidget, TftOverlay } from './harness/tft-overlay';

const OFFER = inWidget('NOTIFICATIONS', 'button');
const STATUS = inComps('[role=status]');
const SUMMARY = inComps('aside');
/**
 * Without a second argument the selector ends in a space, which CSS ignores, and so it names the
 * card itself.
 */
const card = (slug: string, inside = '') => inComps(`[data-comp="${slug}"] ${inside}`);

test('the player browses and filters the compositions, and takes a recommendation', async () => {
  const story = await beginStory(OVERLAY_STORY);
  await story.start();
  await signIn(story);
  const tft = await TftOverlay.beginMatch(story);
  const list = new TftCompsList(tft.main);
  // The companion is hidden and the compositions panel shown through the settings, so the test
  // starts from known panels.
  await tft.call('settingsService.setIsLiveCompanionShown', false);
  await tft.call('settingsService.setIsTeamCompPanelShown', true);

  await tft.advanceTo('browse');
  await list.open();
  // Each helper goes on where the last one stopped. For example, the tabs are checked against the
  // scroll position left by browsing, and the item filter is added to the champions already
  // selected.
  await browseMetaList(tft, list);
  await browseOtherTabs(tft, list);
  await filterByChampions(tft, list);
  await filterByItems(tft, list);
  await list.close();
  await takeRecommendation(tft, list);
});

async function browseMetaList(tft: TftOverlay, list: TftCompsList): Promise<void> {
  const { main } = tft;
  const { games } = tft.story.standIns;
  // The overlay must keep this click for itself; a click that also reached the game would act
  // there too.
  expect(await main.click(card('skyfire-runecallers', 'h3'))).toMatchObject({ reachedGame: false });
  await expect.poll(() => list.activeSlugs()).toEqual(['skyfire-runecallers']);
  await tft.shootAllViews('browse', async () => {
    await main.hover(card('moonblade-vanguard', 'h3'));
    await main.untilShown('[role=tooltip]', 'You have an early Ysolde');
  });

  // The scrollbar's thumb is dragged to the end, and the widget stays.
  const widget = await main.untilShown(inComps(''));
  const top = await main.untilShown(COMP_CARD);
  // The thumb is gripped 8 pixels to the right of the first card and 40 below its top, then pulled
  // down by 400. The last card counts as reached when its lower edge lies within the widget.
  await main.drag({ x: Math.round(top.x + top.width + 8), y: Math.round(top.y + 40) }, { x: 0, y: 400 });
  await expect
    .poll(async () => {
      const last = await main.boxOf(card('deep-roots'));
      return last && last.y + last.height <= widget.y + widget.height;
    })
    .toBe(true);
  // The widget's box must equal the one from before the drag, which shows that the drag scrolled
  // the list and did not move the widget.
  expect(await main.boxOf(inComps(''))).toEqual(widget);
  const ironGate = await main.untilShown(card('iron-gate'));
  // The wheel turns back by 260 pixels, so the content moves down and the card's y grows by
  // exactly 260.
  await games.mouse({ type: 'wheel', ...(await main.hover(card('deep-roots', 'h3'))), deltaY: -260 });
  await expect.poll(async () => (await main.boxOf(card('iron-gate')))?.y).toBe(ironGate.y + 260);
  await tft.shoot('browse-scrolled');
}

async function browseOtherTabs(tft: TftOverlay, list: TftCompsList): Promise<void> {
  const { main } = tft;
  // The position of a card stands for the scroll position. After visits to the other tabs the card
  // must be back at the same place.
  const scrolled = await main.boxOf(card('iron-gate'));
  await list.press('Comps Stats');
  await main.untilShown(COMP_CARD, 'Avg. Place');
  await tft.shoot('browse-stats');

  await list.press('Community Comps');
  await main.untilShown(card('nyx-one-shot'));
  await tft.shoot('browse-community');
  await list.clickLabelled('right-arrow');
  // The arrow turns to the next page of the community's compositions, which holds a single one.
  await expect.poll(() => list.slugs()).toEqual(['untitled']);

  await list.press('My Comps');
  await expect.poll(() => list.slugs()).toEqual(['my-ysolde-carry', 'dragon-test']);
  await tft.shoot('browse-own');

  await list.press('Meta Comps');
  await expect.poll(() => main.boxOf(card('iron-gate'))).toEqual(scrolled);
}

async function filterByChampions(tft: TftOverlay, list: TftCompsList): Promise<void> {
  const { main } = tft;
  await list.press('Filter');
  await list.press('By Champions');
  await main.untilShown(STATUS, 'a carry champion');
  await main.click(inComps('label'), 'All Champions');
  // With Pip alone nothing is found, and the button must be disabled. Adding Vesper raises the
  // count from 0 to 3, so a further champion widens the result here.
  await list.clickLabelled('Pip');
  await main.untilShown(STATUS, 'we found 0 team comps');
  await main.untilShown(inComps('button:disabled'), 'Get recommendation');
  await tft.shoot('filter-empty');

  await list.clickLabelled('Vesper');
  await main.untilShown(STATUS, 'we found 3 team comps');
  await list.press('Get recommendation');
  await expect.poll(() => list.slugs()).toEqual(['winter-shades', 'frozen-harpoons', 'foxfire-ambush']);
  await main.untilShown(SUMMARY, 'your selected champions');
  await tft.shoot('filter-result');
}

async function filterByItems(tft: TftOverlay, list: TftCompsList): Promise<void> {
  const { main } = tft;
  await list.press('Update filter');
  await list.press('By Items');
  await main.untilShown(STATUS, 'add or remove an item');
  await tft.shoot('filter-combined-items');
  await main.click(inComps('label'), 'Basic Items');
  // The second click on Hazel Wand adds another one and doesn't take the first away, so the pool
  // holds three items. The three pictures in the summary confirm it.
  for (const component of ['Shortsword', 'Hazel Wand', 'Hazel Wand']) await list.clickLabelled(component);
  await main.untilShown(STATUS, 'to see them');
  await tft.shootAllViews('filter-items', () => main.hover(STATUS));
  await list.press('Get recommendation');
  await main.untilShown(SUMMARY, 'your Item Pool');
  expect(await main.textsOf(`${SUMMARY} img`)).toHaveLength(3);
  // The first of the two S-tier teams has two casters for these items.
  await expect
    .poll(async () => (await list.slugs()).slice(0, 2))
    .toEqual(['skyfire-runecallers', 'moonblade-vanguard']);
}

async function takeRecommendation(tft: TftOverlay, list: TftCompsList): Promise<void> {
  const { main } = tft;
  // The answer is held before the offer appears, so the loading state lasts until the picture has
  // been taken. Calling the returned function lets the recommendation through.
  const answer = tft.story.standIns.backends.hold('TftOverlayRecommendedCompositionsQuery');
  await tft.advanceTo('recommend');
  await main.untilShown(OFFER, 'RECOMMEND ME A COMP');
  // The click waits until no animation is left in the page, so the button is at rest when its
  // position is used.
  await expect.poll(() => main.page.evaluate('document.getAnimations().length')).toBe(0);
  await main.click(OFFER, 'RECOMMEND ME A COMP');
  await main.untilShown(STATUS, 'Recommending comps');
  await list.untilLanded();
  await tft.shoot('recommend-loading');
  answer();

  await main.untilShown(COMP_CARD, 'Early Game');
  // The best composition is read from the list and not fixed, so the steps that follow work with
  // whichever one comes first.
  const best = (await list.slugs())[0]!;
  await main.click(card(best, 'h3'));
  await expect.poll(() => list.activeSlugs()).toEqual([best]);
  await tft.shootAllViews('recommend', () => main.hover(card(best, 'span'), 'Early Game'));

  await list.press('By Augments');
  await main.untilGone(COMP_CARD, 'Early Game');
  await list.press('Back');
  await main.untilShown(inComps('[role=tab]'), 'Meta Comps');
  // The summary belongs to the filter of the earlier steps, and boxOf gives null when it isn't
  // there.
  expect(await main.boxOf(SUMMARY), 'the notification has ended the filter').toBeNull();

  // The list makes way for the game's augments. Later the player asks again, and finds the tab as it was left.
  await tft.advanceTo('augments');
  await main.untilGone(inComps('[role=tablist]'));
  // The list was taken away during the offer of augments, so it has to be opened again before the
  // player can ask.
  await tft.advanceTo('guide');
  await list.open();
  await list.press('Recommend me a comp');
  await main.untilShown(`${COMP_CARD} [role=group] img[src*=hextech-augments]`);
  await tft.shoot('recommend-augments');
  await list.press('By Champions');
  await main.untilShown(card('kestra-reroll'), 'Top');
  await tft.shoot('recommend-late');
}
