/*
 * Drives the overlay with real pointer and key input and checks who gets it, the widgets or the
 * game. The first test rearranges the widgets while Tab is held and expects the same places, and
 * the same scale, in a new match. The second goes through scenes with Tab up and expects clicks to
 * pass through the widgets, with the reminder as the one that holds the mouse until it goes.
 * Places are read from the page before each move, so the tests don't depend on a widget's default
 * position.
 */
import { centerOf, type Point } from '@corvantile/framework/geometry';
import { WIDGET_SWITCHES, WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { inWidget, KEY, LolOverlay, REMINDER_MS } from './harness/lol-overlay';
import { OVERLAY_STORY } from './harness/overlay-player';

const { GOLD_DIFFERENCE, GOLD_TO_NEXT_ITEM, MAIN_MENU, PERFORMANCE_TRACKER, SETTINGS, SKILL_HIGHLIGHTER } =
  WidgetName;
const { ARENA_AUGMENTS_PICK_RATES, ARENA_PRISMATIC_REMINDER, MAYHEM_AUGMENTS_TIERS, WELCOME_POPUP } =
  WidgetName;

const begin = async () => LolOverlay.start(await beginStory(OVERLAY_STORY));

/**
 * The pointer is moved first, so the overlay can react to it before the click. An exact match with
 * no receivers means that no one besides the game got the click.
 */
async function expectClickToReachGame(lol: LolOverlay, point: Point): Promise<void> {
  await lol.moveMouse(point);
  expect(await lol.games.click(point), JSON.stringify(point)).toEqual({ reachedGame: true, receivers: [] });
}

test('widgets are dragged, switched off and on and scaled, and the next match finds them so', async () => {
  const lol = await begin();
  await lol.open('lane');
  await lol.holdTab();
  const places = new Map<WidgetName, Point>();
  for (const [widget, by] of [
    [GOLD_DIFFERENCE, { x: -400, y: 100 }],
    [GOLD_TO_NEXT_ITEM, { x: 400, y: -300 }],
    [PERFORMANCE_TRACKER, { x: -200, y: 300 }],
  ] as const) {
    const box = await lol.untilShown(widget);
    // The widget's corner must move by exactly the distance dragged. Gold difference, which the
    // lane scene shows at 1500, 250, is expected at 1100, 350.
    const place = { x: box.x + by.x, y: box.y + by.y };
    places.set(widget, place);
    // The grip lies 30 pixels inside the corner, so that the drag begins on the widget itself.
    await lol.player.drag({ x: box.x + 30, y: box.y + 30 }, by);
  }
  // Compares x and y and leaves the size open, which lets the same check serve after scaling: the
  // upper left corner has to stay put while the widget grows.
  const expectPlaces = async () => {
    for (const [widget, place] of places)
      await expect.poll(() => lol.boxOf(inWidget(widget)), { message: widget }).toMatchObject(place);
  };
  await expectPlaces();

  await lol.games.pressKeys(KEY.S);
  // Three ways to the same kind of switch: a label in the settings and two keys. Each runs twice,
  // off and on again, so the widgets are all back for the next check of places.
  for (const [widget, flip] of [
    [GOLD_DIFFERENCE, () => lol.click(inWidget(SETTINGS, 'label'), 'Gold difference')],
    [GOLD_TO_NEXT_ITEM, () => lol.games.pressKeys(KEY.G)],
    [PERFORMANCE_TRACKER, () => lol.games.pressKeys(KEY.RIGHT_BRACKET)],
  ] as const) {
    await flip();
    await lol.untilHidden(widget);
    await flip();
    await lol.untilShown(widget);
  }
  await expectPlaces();

  // Every widget obeys its switch, also one that is listed nowhere here.
  const switches = Object.entries(WIDGET_SWITCHES).filter(([, key]) => key);
  // All go off before any comes back, so each widget is seen hidden by its own switch. The filter
  // above leaves out widgets that have no switch.
  for (const [, key] of switches) await lol.setSetting(key!, false);
  for (const [widget] of switches) await lol.untilHidden(widget as WidgetName);
  for (const [, key] of switches) await lol.setSetting(key!, true);
  await expectPlaces();

  // The middle of the slider is 125 %.
  const slider = (await lol.boxOf(inWidget(SETTINGS, 'input[type=range]')))!;
  // The handle is taken as 14 pixels wide and stands at a third of its travel. On a slider 314
  // wide the shortened box is 14 + 200 = 214, whose middle is 107, or 7 + 100. The drag then
  // covers the 50 pixels to the slider's middle, 157.
  const handle = centerOf({ ...slider, width: 14 + ((slider.width - 14) * 2) / 3 });
  await lol.player.drag(handle, { x: centerOf(slider).x - handle.x, y: 0 });
  // The menu is 54 pixels wide at scale 1.
  const scale = async () => (await lol.untilShown(MAIN_MENU)).width / 54;
  await expect.poll(scale).toBeCloseTo(1.25, 1);
  // The check above allows 0.05 either way, so the scale really reached is kept to work out the
  // expected width in the next match.
  const chosenScale = await scale();
  await expectPlaces();
  await lol.shoot('rearranged');

  await lol.releaseTab();
  await lol.beginMatch();
  await lol.open('lane');
  await expectPlaces();
  expect((await lol.untilShown(GOLD_DIFFERENCE)).width).toBeCloseTo(170 * chosenScale, 1);
});

test('with Tab up, clicks on the widgets reach the game', async () => {
  const lol = await begin();
  await lol.open('loading');
  await lol.click(inWidget(WELCOME_POPUP, 'button'));
  await lol.untilHidden(WELCOME_POPUP);
  await lol.open('lane');
  const tracker = centerOf(await lol.untilShown(PERFORMANCE_TRACKER));
  await expectClickToReachGame(lol, tracker);
  await lol.untilShown(SKILL_HIGHLIGHTER);
  await expectClickToReachGame(lol, await lol.hover(inWidget(SKILL_HIGHLIGHTER, 'img')));

  // Tab is released while the pointer rests on the tracker.
  await lol.holdTab();
  await lol.moveMouse(tracker);
  expect(await lol.games.click(tracker)).toMatchObject({ reachedGame: false });
  await lol.releaseTab();
  await expectClickToReachGame(lol, tracker);

  await lol.open('arena');
  await expectClickToReachGame(lol, await lol.hover(inWidget(ARENA_AUGMENTS_PICK_RATES, 'img')));
  // Held before the scene opens, as the timer starts with the reminder. The function returned lets
  // it run out on demand.
  const endReminder = await lol.holdTimers(REMINDER_MS);
  await lol.open('prismatic');
  const reminder = await lol.hover(inWidget(ARENA_PRISMATIC_REMINDER, 'button'));
  await expect.poll(() => lol.hasMouse()).toBe(true);
  // It goes by itself, under a pointer that rests.
  await endReminder();
  await lol.untilHidden(ARENA_PRISMATIC_REMINDER);
  // No mouse movement comes between, so the overlay has to give the mouse back because the
  // reminder is gone, not because the pointer left it.
  await expect.poll(() => lol.hasMouse()).toBe(false);
  await expectClickToReachGame(lol, reminder);

  await lol.open('mayhem');
  await expectClickToReachGame(lol, await lol.hover(inWidget(MAYHEM_AUGMENTS_TIERS, 'img')));
});
