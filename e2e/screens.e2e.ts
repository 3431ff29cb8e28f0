/*
 * Checks in many screen sizes and scales that the overlay panels can be operated and do not cover
 * the game's own controls. Each test opens a scene, moves the game through `PLACES`, sets a scale
 * and polls until a list of faults is empty. The game's controls are kept as rectangles for 1080p
 * and converted to the page's size before they are compared with the widgets. The scenes build on
 * one another, since panels stay open from one to the next, so their order cannot be changed
 * freely.
 */
import type { Rect, Size } from '@corvantile/framework/geometry';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { LolOverlay } from './harness/lol-overlay';
import type { GamePlace } from './harness/overlay';
import { OVERLAY_STORY, type OverlayPlayer, place } from './harness/overlay-player';
import { unreachableControls, widgetsOver } from './harness/reach';
import { signIn } from './harness/sign-in';
import { inComps, TftCompsList } from './harness/tft-comps-list';
import { inWidget, TftOverlay } from './harness/tft-overlay';
import { until } from './harness/until';

/**
 * Widths and heights in physical pixels, some 16:9 and some wider. Each becomes two places below,
 * one for each display.
 */
const SIZES = [
  [1280, 720],
  [1920, 1080],
  [2560, 1440],
  [2560, 1080],
  [3440, 1440],
  [3840, 2160],
] as const;
/** The first scene has one of these on each screen. All have the largest, which leaves the least room. */
const SCALES = [0.5, 1, 1.5];
const LARGEST_SCALE = 2;

/** Two large displays, one of them at 150 %. */
const STORY = {
  processEnv: {
    ...OVERLAY_STORY.processEnv,
    CORVANTILE_SCREENS: '{0,0 3840x2160}{3840,0 3840x2160 devicePixelRatio=1.5}',
  },
};
/**
 * The result alternates: even indexes lie on the first display at 100 %, odd ones on the second,
 * which begins at x 3840, at 150 %. `PLACES[2]` is thus 1920x1080 at 100 %. Other code relies on
 * this order.
 */
const PLACES = SIZES.flatMap(([width, height]) => [
  place({ x: 0, y: 0, width, height }),
  place({ x: 3840, y: 0, width, height }, 1.5),
]);

/** As the game draws them at 1080p, from the middle of its width. */
const SHOP = [{ x: -686, y: 929, width: 1203, height: 140 }];
const ITEM_OFFER = [{ x: -670, y: 866, width: 1188, height: 210 }];
const BENCH = [{ x: -535, y: 780, width: 1070, height: 64 }];
const ABILITIES = [{ x: -227, y: 950, width: 454, height: 110 }];
/**
 * `x` counts from the middle of the screen and may be negative. On a page 1920 wide the middle
 * card reaches from 960 - 170 = 790 to 1130.
 */
const AUGMENT_CARDS = [-454, 0, 454].map((middle) => ({ x: middle - 170, y: 330, width: 340, height: 480 }));
/**
 * Scenes without an entry here are checked against the shop.
 */
const GAME_CONTROLS: Record<string, readonly Rect[]> = { augments: AUGMENT_CARDS, items: ITEM_OFFER };

const nameOf = ({ bounds: { width, height }, scale }: GamePlace) => `${width}x${height}-${scale * 100}`;

/**
 * The height alone sets the scale, and extra width only moves the middle. On a page of 3440x1440
 * the factor is 4/3, so the shop begins at 1720 - 686 * 4/3, about 805, and at y 1239.
 */
function inPage(areas: readonly Rect[], { width, height }: Size): Rect[] {
  const scale = height / 1080;
  return areas.map((area) => ({
    x: width / 2 + area.x * scale,
    y: area.y * scale,
    width: area.width * scale,
    height: area.height * scale,
  }));
}

test("TFT's panels keep their controls on the screen, and leave the game its own", async () => {
  const story = await beginStory(STORY);
  await story.start();
  await signIn(story);
  const tft = await TftOverlay.beginMatch(story);
  const { main } = tft;
  const list = new TftCompsList(main);
  await tft.advanceTo('shop');
  await tft.call('settingsService.setSelectedTeamCompositionSlug', 'moonblade-vanguard');

  // Waits until the page has drawn the new scale, as a measurement before that would judge the old
  // one. `slice(6)` cuts off `scale(`, and the panels also shrink with a narrow page: 1280 wide at
  // scale 2 gives 1280 / 1920 * 2, about 1.33.
  async function scaleTo(scale: number): Promise<void> {
    await tft.call('settingsService.setDefaultScale', scale);
    await until(`the scale ${scale}`, () =>
      main.page.evaluate(`(() => {
        const { transform } = document.querySelector('[data-widget]').offsetParent.style;
        const drawn = Math.min(innerWidth / 1920, innerHeight / 300, 1) * ${scale};
        return Math.abs(parseFloat(transform.slice(6)) - drawn) < 0.001;
      })()`),
    );
  }

  // Returns the faults as readable text, so a failed poll names the widgets concerned. An empty
  // list means that all is well.
  async function findFaults(scene: string, screen: GamePlace): Promise<string[]> {
    const areas = inPage(GAME_CONTROLS[scene] ?? SHOP, screen.logical);
    const found = [
      ...(await unreachableControls(main.page)),
      ...(await widgetsOver(main.page, areas)).map((widget) => `${widget} over the game's controls`),
    ];
    // The player's own clicks open panels over the bench, and the next one closes them.
    const overBench = await widgetsOver(main.page, inPage(BENCH, screen.logical));
    if (overBench.includes('LEVELLING_POPUP')) found.push('the levelling hint over the bench');
    if (scene === 'augments') found.push(...(await hintsBesideCards(main, areas)));
    if (scene === 'scouting') {
      // The scouting panel is a window of its own, so the areas must be moved into its page.
      // Window bounds are in screen pixels: a left edge at 5340 on the second display is (5340 -
      // 3840) / 1.5 = 1000 in the page's pixels, and an area at 1200 is then at 200.
      const { x, y } = (await tft.scouting.page.state())!.bounds;
      const [left, top] = [(x - screen.bounds.x) / screen.scale, (y - screen.bounds.y) / screen.scale];
      const own = areas.map((area) => ({ ...area, x: area.x - left, y: area.y - top }));
      found.push(...(await unreachableControls(tft.scouting.page)));
      found.push(...(await widgetsOver(tft.scouting.page, own)));
    }
    return found;
  }
  async function look(scene: string, screen: GamePlace, scale: number): Promise<void> {
    // Gives names such as `settings-1920x1080-100-200`: scene, size, display scale, overlay scale.
    // `PICTURED` holds such names, so a change of the format here has to be made there too.
    const name = `${scene}-${nameOf(screen)}-${scale * 100}`;
    // The windows follow a new size or scale each at its own time.
    await expect.poll(() => findFaults(scene, screen), { message: name }).toEqual([]);
    if (PICTURED.has(name)) await tft.shoot(`screens-${name}`);
  }
  async function lookEverywhere(scene: string): Promise<void> {
    for (const [index, screen] of PLACES.entries()) {
      await tft.showAt(screen);
      // Two scenes also get one smaller scale, which changes from place to place: index 4 has
      // `SCALES[1]`, which is 1.
      const smaller = ['settings', 'augments'].includes(scene) ? [SCALES[index % SCALES.length]!] : [];
      for (const scale of [...smaller, LARGEST_SCALE]) {
        await scaleTo(scale);
        await look(scene, screen, scale);
      }
    }
    // The clicks between two scenes then start from the same place and scale, whatever was looked
    // at last.
    await tft.showAt(PLACES[2]!);
    await scaleTo(1);
  }

  // Taken before any scaling and compared at the very end, since a scale must not change where the
  // player has put a panel.
  const before = await tft.call('dimensionsService.getWidgetPositions');
  await tft.clickMenu('Settings');
  await list.open();
  await lookEverywhere('settings');
  await list.press('Community Comps');
  await tft.clickMenu('Items Cheat Sheet');
  await lookEverywhere('cheat-sheet');
  await list.close();
  await main.click(inComps('[aria-label="Information"]'));
  await main.click(inComps('[aria-expanded=false]'), 'more');
  await tft.clickMenu('Recommended Items');
  await main.click(inWidget('RECOMMENDED_ITEMS', 'button'), 'Show more items');
  await lookEverywhere('guide');

  // The scouting panel and the guide share a place, and so do the game's own cards.
  await tft.clickMenu('Live companion');
  // The comps list has to be gone before the scouting panel is looked for, as they take the same
  // place.
  await main.untilGone(inComps('[role=tablist]'));
  await tft.scouting.untilShown('[aria-label=Close]');
  await lookEverywhere('scouting');
  await list.open();
  await tft.scouting.untilGone('[aria-label=Close]');
  await tft.clickMenu('Settings');
  await tft.advanceTo('items');
  await scaleTo(LARGEST_SCALE);
  // This scene is looked at in one place only, with the game's controls taken from `ITEM_OFFER`.
  await look('items', PLACES[2]!, LARGEST_SCALE);
  await tft.advanceTo('4-2');
  await main.untilGone(inComps('[role=tablist]'));
  await main.untilShown(inWidget('RECOMMENDED_AUGMENTS'));
  await lookEverywhere('augments');
  await scaleTo(LARGEST_SCALE);
  await main.click(inWidget('SETTINGS', '[aria-label=Close]'));
  await main.untilGone(inWidget('SETTINGS'));
  expect(await tft.call('dimensionsService.getWidgetPositions'), 'no scale moves a panel').toEqual(before);
});

/** The menu and what it opens, which may cover the widgets that are always there. */
const OPENED = [
  WidgetName.MAIN_MENU,
  WidgetName.PLAYER_OVERVIEW,
  WidgetName.GAME_OVERVIEW,
  WidgetName.MATCHUP_INFO,
]
  .map((name) => `[data-widget="${name}"]`)
  .join();

test("LoL's panels keep their controls on the screen, and leave the game its abilities", async () => {
  const lol = await LolOverlay.start(await beginStory(STORY));
  for (const [round, scene] of (['players', 'overview', 'matchup'] as const).entries()) {
    await lol.open(scene);
    // Each panel has every scale, and the three together have each screen.
    for (const [index, screen] of PLACES.entries()) {
      // The second panel, round 1, takes the places 1, 4, 7 and 10 with the scales 0.5, 1, 1.5 and
      // 2. This works out because twelve places make four groups of three; a seventh size would
      // ask for a fifth scale, which the list lacks.
      if (index % 3 !== round) continue;
      const scale = [...SCALES, LARGEST_SCALE][Math.floor(index / 3)]!;
      await lol.showAt(screen);
      await lol.setSetting(LolSettingsKey.LOL_OVERLAY_SCALE, scale);
      await expect
        .poll(() => unreachableControls(lol.page, OPENED), {
          message: `${scene}-${nameOf(screen)}-${scale * 100}`,
        })
        .toEqual([]);
    }
    await lol.releaseTab();
    expect(await widgetsOver(lol.page, inPage(ABILITIES, PLACES.at(-1)!.logical))).toEqual([]);
  }
});

/** The hints that do not stand over the card that they are about. */
async function hintsBesideCards({ page }: OverlayPlayer, cards: readonly Rect[]): Promise<string[]> {
  // The selector holds quotes of its own, so `JSON.stringify` turns it into a literal that the
  // page can parse.
  const middles = await page.evaluate<number[]>(
    `[...document.querySelectorAll(${JSON.stringify(inWidget('LIVE_AUGMENTS', '[role=group]'))})]
      .map((hint) => hint.getBoundingClientRect()).map(({ x, width }) => x + width / 2)`,
  );
  // Compares the middles, with less than four pixels of tolerance for rounding. On a page 1920
  // wide the cards' middles are 506, 960 and 1414.
  const isOver = (middle: number) => cards.some(({ x, width }) => Math.abs(x + width / 2 - middle) < 4);
  return middles.filter((middle) => !isOver(middle)).map((middle) => `a hint at ${middle}`);
}

/** What a person should look at. */
const PICTURED = new Set(
  ['settings', 'cheat-sheet', 'guide', 'scouting', 'augments'].flatMap((scene) => [
    `${scene}-1920x1080-100-200`,
    `${scene}-3440x1440-100-200`,
  ]),
);
