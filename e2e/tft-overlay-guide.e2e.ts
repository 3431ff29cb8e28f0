/*
 * Reads the guide of a chosen composition in the overlay, from its bar and tooltips to the plans
 * for the stages of the game. The composition is changed through the settings service, and the
 * page is then expected to follow. The choices cover a full guide, very long names, a guide with
 * gaps, one with statistics and a slug that the match doesn't have. Clicks on the panel must stay
 * there, while clicks below it must reach the game.
 */
import { CURRENT_SET } from '@corvantile/stand-ins/tft/data-set/patches';
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { OVERLAY_STORY } from './harness/overlay-player';
import { signIn } from './harness/sign-in';
import { inComps } from './harness/tft-comps-list';
import { TftOverlay } from './harness/tft-overlay';
import { until } from './harness/until';

const TOOLTIP = '[role=tooltip]';
const inSection = (title: string, selector = '') => inComps(`section[aria-label="${title}"] ${selector}`);

test("a player reads the chosen composition's guide during the match", async () => {
  const story = await beginStory(OVERLAY_STORY);
  await story.start();
  await signIn(story);
  const tft = await TftOverlay.beginMatch(story);
  const { main } = tft;
  const choose = (slug: string) => tft.call('settingsService.setSelectedTeamCompositionSlug', slug);
  // The steps have a fixed order: point at the element, wait for the expected text, wait until a
  // single tooltip is left, and then take the picture. Two tooltips at once would spoil it.
  async function readTooltip(selector: string, text: string, shot: string) {
    await main.hover(selector);
    await main.untilShown(TOOLTIP, text);
    // The last one stays for a moment, so that the pointer could cross over to it.
    await expect.poll(() => main.textsOf(TOOLTIP)).toHaveLength(1);
    await tft.shoot(`guide-${shot}`);
  }

  await tft.advanceTo('guide');
  await choose('moonblade-vanguard');
  await main.untilShown(inComps('[data-champion=ysolde] [aria-label=Owned]'));
  // The absence is checked once, without waiting, which means something only because the mark on
  // ysolde has already been drawn.
  expect(await main.boxOf(inComps('[data-champion=oldroot] [aria-label=Owned]'))).toBeNull();
  await readTooltip(inComps('[data-champion=ysolde]'), 'Alternative items', 'bar');

  await main.click(inComps('[aria-label=Information]'));
  const onPanel = await main.click(inSection('formation', '[data-slot="14"]'));
  expect(onPanel.reachedGame).toBe(false);
  const panel = await main.untilShown(inComps(''));
  // The point lies 30 pixels below the panel's lower edge, so it is just outside the panel and the
  // game has to get the click.
  const below = { x: Math.round(panel.x + 300), y: Math.round(panel.y + panel.height + 30) };
  await main.moveMouse(below);
  expect((await story.standIns.games.click(below)).reachedGame).toBe(true);

  await readTooltip(inSection('formation', '[aria-label=Brannoch]'), 'Recommended items', 'champion');
  await readTooltip(inSection('formation', 'img[src*=game-items]'), '+', 'item');
  await readTooltip(inSection('carousel priority', 'img'), 'second component', 'component');
  await readTooltip(inSection('full synergy list', 'img'), '(2)', 'synergy');

  await main.click(inComps('button'), 'show more');
  await main.untilShown(inSection('alternative champions'));
  await tft.shootAllViews('guide-late', async () => {
    await main.hover(inComps('img[alt="Anomaly Icon"]'));
    await main.untilShown(TOOLTIP);
  });

  // The picture waits for a champion inside the plan of that stage, so it can't show the plan of
  // the previous tab.
  for (const stage of ['Mid', 'Early']) {
    await main.click(inComps('[role=tab]'), `${stage} Game`);
    await main.untilShown(inSection(`${stage} game plan`, '[aria-label=Fenwick]'));
    await tft.shoot(`guide-${stage.toLowerCase()}`);
  }

  await choose('corsa-and-the-six-sworn-swords-of-the-drowned-fleet');
  await main.untilShown(inComps('[data-champion=corsa]'));
  await main.click(inComps('[role=tab]'), 'Late Game');
  await readTooltip(inComps('[data-champion=corsa]'), 'Corsa', 'long-names');

  await main.click(inComps('button'), 'Open full guide');
  const secondScreen = await story.window('CORV_LC_TFT');
  // The full guide opens in the second window. Its path is compared only up to the beginning of
  // the long slug.
  await until('the full guide', async () =>
    (await secondScreen.text('#path'))?.startsWith(`/tft/${CURRENT_SET}/comps-guide/corsa-and-the-six`),
  );

  // This composition has no tab for the middle of the game, so the tab's disappearance shows that
  // the guide has changed.
  await choose('deep-roots');
  await main.untilGone(inComps('[role=tab]'), 'Mid Game');
  await main.click(inComps('button'), 'show more');
  await main.untilShown(inComps('button'), 'show less');
  await tft.shoot('guide-gaps');

  type Metrics = { compositionsStats?: { slug: string }[] } | undefined;
  // The wait ends with the first composition of the statistics and returns it, so the slug comes
  // from the data and is sure to have statistics.
  const { slug } = await until('the statistics', async () => {
    const metrics = await tft.call<Metrics>('currentSummonerSpecificDataService.getMetricsData');
    return metrics?.compositionsStats?.[0];
  });
  await choose(slug);
  await main.untilShown(inComps('div'), 'Win Rate');
  await main.click(inComps('button'), 'show more');
  await main.click(inComps('[role=tab]'), 'Level 9');
  await main.untilShown(inComps('[role=tab][aria-selected=true]'), 'Level 9');
  await tft.shootAllViews('guide-statistics');

  // What this match lacks gives way to the best that it has.
  await choose('of-another-set');
  // The tab for level 9 belonged to the guide with statistics. Once it is gone, the champions that
  // appear must come from the composition that took its place.
  await main.untilGone(inComps('[role=tab]'), 'Level 9');
  await main.untilShown(inComps('[data-champion]'));
});
