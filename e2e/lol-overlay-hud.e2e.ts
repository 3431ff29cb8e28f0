/*
 * Plays scenes of a match and compares what the widgets show, and where they lie, with fixed
 * texts, boxes and the places of the game's own cards. A fresh overlay is started for each test,
 * along with helpers that poll the page, because a widget may not have caught up with the game
 * yet. Choices made in a test last into its later scenes: the tier and metrics set in the lane are
 * expected again after the next scene opens. The scenes therefore have to stay in order.
 */
import type { Rect } from '@corvantile/framework/geometry';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import { ARENA_CARDS, MAYHEM_CARDS } from '@corvantile/stand-ins/game-window/scenes/offer';
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { inWidget, LolOverlay, REMINDER_MS } from './harness/lol-overlay';
import { OVERLAY_STORY, type View, VIEWS } from './harness/overlay-player';

const {
  ARENA_AUGMENTS_PICK_RATES: PICK_RATES,
  ARENA_PRISMATIC_REMINDER: REMINDER,
  GOLD_DIFFERENCE,
  GOLD_TO_NEXT_ITEM: NEXT_ITEM,
  MAYHEM_AUGMENTS_TIERS: TIERS,
  PERFORMANCE_TRACKER: TRACKER,
  SKILL_HIGHLIGHTER: HIGHLIGHTER,
} = WidgetName;

const CTRL = 17;

async function begin() {
  const lol = await LolOverlay.start(await beginStory(OVERLAY_STORY));
  /** `expression` of each `element` that matches. */
  const readAll = <Value>(selector: string, expression: string) =>
    lol.page.evaluate<Value[]>(
      `[...document.querySelectorAll(${JSON.stringify(selector)})].map((element) => ${expression})`,
    );
  return {
    lol,
    readAll,
    // This and `pictures` hand back an unfinished poll: the caller adds the matcher and awaits it.
    text: (widget: WidgetName) => expect.poll(() => lol.textOf(widget)),
    pictures: (widget: WidgetName) => expect.poll(() => readAll(inWidget(widget, 'img'), 'element.alt')),
    // The selector doubles as the failure message, which tells the widgets apart when this runs in
    // a loop.
    reachesGame: async (selector: string) =>
      expect((await lol.click(selector)).reachedGame, selector).toBe(true),
    /** Within a few pixels, the matches have their middles at these places of the game, as painted at 1920 × 1080. */
    async expectCentred(selector: string, view: View, side: 'x' | 'y', painted: readonly number[]) {
      // Gives one flag per match, true where it lies more than 4 pixels off. The result is
      // compared with a list of false as long as `painted`, so a missing or surplus element fails
      // too: for a surplus one the distance is NaN, which is not above 4, and the length gives it
      // away.
      const misses = async () => {
        const boxes = await readAll<Rect>(selector, 'element.getBoundingClientRect().toJSON()');
        const middles = boxes.map((box) => box[side] + (side === 'x' ? box.width : box.height) / 2);
        // Converts the view's own pixels to those of a game 1080 high. In a view 720 high the zoom
        // is 1.5, so a middle at 637 counts as 955.5 and passes for a painted 956.
        const zoom = 1080 / VIEWS[view].logical.height;
        return middles.map((middle, index) => Math.abs(middle * zoom - painted[index]!) > 4);
      };
      await expect.poll(misses).toEqual(painted.map(() => false));
    },
  };
}

test('in the lane the widgets show their figures and leave the mouse to the game', async () => {
  const { lol, readAll, text, pictures, reachesGame, expectCentred } = await begin();
  const inTracker = (selector: string) => inWidget(TRACKER, selector);
  const verdicts = () => expect.poll(() => readAll(inTracker('[data-verdict]'), 'element.dataset.verdict'));
  const highlight = inWidget(HIGHLIGHTER, '[data-skill]');

  // Too early to compare.
  await lol.open('loading');
  // At this second the averages are already on show, but no figure carries a verdict yet.
  await lol.advanceTo(184);
  await text(TRACKER).toContain('/ 5.8');
  await verdicts().toEqual([]);
  await lol.shoot('lane-early');

  await lol.open('lane');
  await text(TRACKER).toBe(
    'CORVANTILE vs Gold (Tier Avg) CS/M 7.0 / 5.8 GPM 333 / 380 KDA 4.0 / 3.1 KP% 100.0 / 47.0 WPM 0.6 / 0.7',
  );
  // In the order of the text above: 7.0 reaches 5.8, 333 misses 380, 4.0 reaches 3.1, 100.0
  // reaches 47.0 and 0.6 misses 0.7.
  await verdicts().toEqual(['reached', 'missed', 'reached', 'reached', 'missed']);
  // Five groups of a figure, the gap and a figure, then the two totals. The gaps shown add up to
  // -1600 + 800 + 250 = -550, which fits 16.8 K against 17.3 K.
  await text(GOLD_DIFFERENCE).toBe(
    'GOLD DIFFERENCE 11 -1.6K 10 10 = 10 11 +800 10 10 = 9 9 +250 9 16.8 K 17.3 K',
  );
  await text(NEXT_ITEM).toBe('2154');
  await pictures(NEXT_ITEM).toEqual(['Corvantile', '1052', '1029', '2420', '3157']);
  expect(await lol.untilShown(TRACKER)).toEqual({ x: 1720, y: 152, width: 160, height: 324 });
  expect(await lol.untilShown(GOLD_DIFFERENCE)).toMatchObject({ x: 1500, y: 250 });
  expect(await lol.untilShown(NEXT_ITEM)).toMatchObject({ x: 86, y: 966 });
  await lol.shootAllViews('lane', async (view) => {
    // Level 11 raises the ultimate, whose box is the fourth.
    await expectCentred(highlight, view, 'x', [732 + 3 * 66 + 26]);
    // The boxes follow each other every 66 pixels, and 26 leads from a box's edge to its middle.
    // That puts the fourth at 732 + 198 + 26 = 956 across and 894 + 26 = 920 down.
    await expectCentred(highlight, view, 'y', [894 + 26]);
  });
  for (const selector of [inWidget(TRACKER), highlight, inWidget(GOLD_DIFFERENCE), inWidget(NEXT_ITEM)])
    await reachesGame(selector);

  // The game's own level-up key takes the highlight away. This game ignores the key, so it comes back.
  await lol.page.evaluate(`void new MutationObserver(() => (globalThis.wasAway = true))
      .observe(document.querySelector('[data-widget="${HIGHLIGHTER}"]'), { childList: true })`);
  // The observer has to be watching before the keys go down. The highlight returns by itself, so
  // looking at the page afterwards could miss the moment it was gone.
  await lol.games.pressKeys(CTRL, 'R'.charCodeAt(0));
  await expect.poll(() => lol.page.evaluate('globalThis.wasAway')).toBe(true);
  await lol.untilShown(HIGHLIGHTER);

  // With Tab held the tracker is set up in place.
  await lol.holdTab();
  expect(await lol.click(inTracker('[aria-label=Settings]'))).toMatchObject({ reachedGame: false });
  await lol.click(inTracker('button'), 'WPM');
  await lol.hover(inTracker('[aria-pressed=false]'));
  await lol.shoot('tracker-metrics');
  await lol.click(inTracker('[aria-label="Change Tier Avg"]'));
  await lol.click(inTracker('[name=GRANDMASTER]'));
  await lol.hover(inTracker('[name=GRANDMASTER][aria-pressed=true]'));
  await lol.shoot('tracker-tiers');
  await lol.click(inTracker('[aria-label=Close]'));
  // The pattern ends right after KP%, so it fails if WPM is still listed. The averages have moved
  // with the tier, from 380 to 430 and from 47.0 to 52.0.
  await text(TRACKER).toMatch(/Grandmaster .+ GPM 333 \/ 430 .+ KP% 100.0 \/ 52.0$/);
  // With WPM gone the tracker is 56 pixels lower than its 324 before.
  expect(await lol.untilShown(TRACKER)).toMatchObject({ height: 268 });
  await lol.releaseTab();
  await reachesGame(inWidget(TRACKER));

  // A flipped minimap, and a horizontal tracker that remembers its metrics and its tier.
  await lol.open('settings');
  await text(TRACKER).toMatch(/^CORVANTILE TRACKER vs Grandmaster .+ Gold \/ min 333 \/ 430 .+ 52.0$/);
  await lol.click(inTracker('[aria-label=Settings]'));
  await lol.hover(inTracker('[aria-label="Change Tier Avg"]'));
  await lol.shoot('tracker-wide-metrics');
  // The second click on WPM in this test brings it back, so the box measured below belongs to the
  // full set of metrics.
  await lol.click(inTracker('button'), 'WPM');
  await lol.click(inTracker('[aria-label="Change Tier Avg"]'));
  await lol.shoot('tracker-wide-tiers');
  await lol.click(inTracker('[aria-label=Close]'));
  // The wide tracker keeps the right edge of the upright one: 1431 + 449 and 1720 + 160 both make
  // 1880.
  await expect.poll(() => lol.untilShown(TRACKER)).toEqual({ x: 1431, y: 152, width: 449, height: 104 });
  expect(await lol.untilShown(GOLD_DIFFERENCE)).toMatchObject({ y: 264 });
  // At x 1556 the widget ends flush with the right edge of the screen; in the lane scene it stood
  // at the left, at x 86.
  expect(await lol.untilShown(NEXT_ITEM)).toMatchObject({ x: 1920 - 364, y: 966, width: 364 });
  await lol.shootAllViews('settings-widgets');
});

test("advice on augments lies over the game's cards, and never takes a click", async () => {
  const { lol, text, pictures, reachesGame, expectCentred } = await begin();
  const cardsOf = (widget: WidgetName) => inWidget(widget, 'article');

  await lol.open('arena');
  // The texts run card by card. The highest rate also carries "Most Popular", and a rate below one
  // percent is shown as a bound, not as a figure.
  await text(PICK_RATES).toBe('26.1% Pick Rate Most Popular 50.0% Pick Rate < 1.0% Pick Rate');
  await pictures(PICK_RATES).toEqual(['Fair Odds', 'Orb of Many Colours', 'Keen Eye']);
  await lol.shootAllViews('arena', (view) =>
    expectCentred(cardsOf(PICK_RATES), view, 'x', ARENA_CARDS.centres),
  );
  await reachesGame(cardsOf(PICK_RATES));
  await lol.setSetting(LolSettingsKey.LOL_OVERLAY_SCALE, 0.5);
  await expect.poll(async () => (await lol.boxOf(cardsOf(PICK_RATES)))?.width).toBeCloseTo(323 / 4);
  // Smaller cards must still lie over the middles of the game's cards, so scaling may not shift
  // them sideways.
  await expectCentred(cardsOf(PICK_RATES), '1080p', 'x', ARENA_CARDS.centres);
  // Put back, as the setting would otherwise last into the scenes that follow.
  await lol.setSetting(LolSettingsKey.LOL_OVERLAY_SCALE, 1);

  // The reminder goes by itself after a while. Its timer is held before the scene opens, or it
  // could vanish amid the shots and clicks below.
  await lol.holdTimers(REMINDER_MS);
  await lol.open('prismatic');
  await text(REMINDER).toBe('Prismatic chosen! Do you want to change your build? CHANGE BUILD');
  await lol.untilHidden(PICK_RATES);
  await lol.shootAllViews('prismatic');
  // Unlike the cards, the reminder takes the mouse. The point is kept, because once the reminder
  // is muted a click on the same spot has to reach the game.
  const onReminder = await lol.hover(inWidget(REMINDER, 'h2'));
  expect(await lol.games.click(onReminder)).toMatchObject({ reachedGame: false });
  await reachesGame('#root');
  await lol.click(inWidget(REMINDER, 'button'));
  await text(REMINDER).toContain('BUILD UPDATED Please "Alt+Tab" to check it');
  await lol.shoot('prismatic-updated');
  await lol.click(inWidget(REMINDER, '[aria-label="Mute notifications"]'));
  await lol.untilHidden(REMINDER);
  await lol.moveMouse(onReminder);
  expect(await lol.games.click(onReminder)).toMatchObject({ reachedGame: true });

  await lol.open('mayhem');
  await text(TIERS).toBe('Tier Recommended Tier Tier');
  // Names and tiers alternate, so the second card has tier S, the same card that reads
  // "Recommended" in the text above.
  await pictures(TIERS).toEqual(["Miser's Hoard", 'A', 'Fair Odds', 'S', 'Heavy Hitter', 'D']);
  await text(GOLD_DIFFERENCE).toBe(
    'GOLD DIFFERENCE 9 +1.2K 9 9 +800 9 9 -1.4K 9 9 -875 9 9 = 9 9.7 K 10.1 K',
  );
  await lol.shootAllViews('mayhem', (view) => expectCentred(cardsOf(TIERS), view, 'x', MAYHEM_CARDS.centres));
  await reachesGame(cardsOf(TIERS));
  await lol.advanceTo('augment-picked');
  await lol.untilHidden(TIERS);
});
