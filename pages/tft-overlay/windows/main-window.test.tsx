import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type { TftWidgetPositions } from '@corvantile/game-tft/overlay/overlay-state';
import type { PlacedTftWidgetName } from '@corvantile/game-tft/overlay/widgets';
import { DEFAULT_GAME_SET } from '@corvantile/game-tft/types/game-set';
import { getImageCache } from '@corvantile/kit/images/image-cache';
import { TftAugmentImage } from '@corvantile/kit/tft/augment';
import { TftChampionCard } from '@corvantile/kit/tft/champion-card';
import { DYNAMIC_DATA } from '@corvantile/stand-ins/tft/enriched-set.fixture';
import { act, fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { PlacedWidget } from '../frame/widget-box';
import { type Answers, renderInOverlay } from '../overlay-page.fixture';
import type { WidgetViews } from '../widgets/widget-list';
import { TftMainWindow } from './main-window';
import { TftWindowRouter } from './router';

/**
 * The overlay and its bounds get the same size, with the origin at 0, 0.
 */
const sized = (width: number, height: number) => ({
  overlaySize: { width, height },
  overlayBounds: { x: 0, y: 0, width, height },
});

/**
 * `others` are drawn beside the menu. `widget` chooses under which name the menu is placed, since
 * the rules for keeping a widget in sight differ by name.
 */
async function drawMenu(
  answers?: Answers,
  others: Partial<WidgetViews> = {},
  widget: PlacedTftWidgetName = 'MAIN_MENU',
) {
  const [onClick, onDraw] = [vi.fn(), vi.fn()];
  // A component of its own, so that `onDraw` counts draws of the content apart from those of the
  // box around it.
  function Content() {
    onDraw();
    return <button onClick={onClick}>menu</button>;
  }
  const Menu = () => (
    <PlacedWidget widget={widget}>
      <Content />
    </PlacedWidget>
  );
  const page = await renderInOverlay(<TftMainWindow widgets={{ ...others, [widget]: Menu }} />, answers);
  const button = screen.getByText('menu');
  // The tests depend on this nesting: the button lies directly in the placed box, and the box
  // directly in the scaled root.
  const box = button.parentElement!;
  const placeAt = (x: number) =>
    vi.spyOn(box, 'getBoundingClientRect').mockReturnValue(new DOMRect(x, 100, 200, 50));
  // Keeps the second argument of each call, the step in pixels, and leaves out the first.
  const steps = () => page.operation('dimensionsService.moveWidget').mock.calls.map(([, step]) => step);
  placeAt(100);
  return { ...page, button, box, root: box.parentElement!, onClick, onDraw, placeAt, steps };
}

/**
 * Pressing happens on the element, moving and releasing on the document. A browser sends a click
 * after the release by itself; here it is fired by hand, so that a test can see whether a drag
 * swallows it.
 */
async function drag(element: Element, by: number) {
  fireEvent.mouseDown(element, { clientX: 150, clientY: 120, buttons: 1 });
  fireEvent.mouseMove(document, { clientX: 150 + by, clientY: 120, buttons: 1 });
  // The awaited `act` lets the promises that the release starts settle before the click.
  await act(async () => fireEvent.mouseUp(document, { clientX: 150 + by, clientY: 120 }));
  fireEvent.click(element);
}

test('without reports from the match, nothing and no control of what is made of them is there', async () => {
  const answers = {
    'settingsService.getWidgetsVisibilitySettings': { isSettingsShown: true, isTeamCompPanelShown: true },
    'settingsService.getDefaultSettings': {},
    'dataService.getDynamicData': DYNAMIC_DATA,
    'displayService.getData': { displaysCount: 1 },
  };
  // Each of these is a control or a text that makes sense only with reports from the match.
  const labels = [
    'Live companion',
    'Recommend me a comp',
    'Notifications',
    'Shop highlights',
    'Levelling hints',
  ];
  // Opens the team comps' part first, because some labels are drawn only there. A label counts
  // whether it names a control or is plain text.
  const shown = async () => {
    await act(async () => void fireEvent.click(screen.getAllByLabelText('Team Comps').at(-1)!));
    return labels.filter((label) => screen.queryByLabelText(label) ?? screen.queryByText(label));
  };
  const { unmount } = await renderInOverlay(<TftMainWindow />, answers);
  expect(await shown()).toEqual(labels);
  // Without this the first page would still be in the document, and its labels would be found in
  // the second check.
  unmount();
  // The last argument takes the match reports away.
  await renderInOverlay(<TftMainWindow />, answers, undefined, false);
  expect(await shown()).toEqual([]);
});

// The root's width is the game's width divided by the scale, so that it covers the game once
// scaled: 960 / 0.5 = 1920, 1600 / 1.25 = 1280, 1920 / 0.8 = 2400. A scale of -1 counts as 1, and
// without a size no style is set at all.
test.for([
  [sized(960, 540), 1, 'scale(0.5)', '1920px'],
  [sized(2560, 1440), 1, 'scale(1)', '2560px'],
  [sized(1600, 900), 1.5, 'scale(1.25)', '1280px'],
  [sized(1920, 240), 1, 'scale(0.8)', '2400px'],
  [sized(1920, 1080), -1, 'scale(1)', '1920px'],
  [{ ...sized(0, 0), overlaySize: null }, 1, '', ''],
] as const)('a game of %j at scale %d is drawn with "%s"', async ([dimensions, scale, transform, width]) => {
  const { root, steps } = await drawMenu({
    'dimensionsService.getOverlayWindowDimensions': dimensions,
    'settingsService.getDefaultScale': scale,
  });
  // The empty list says that drawing alone asks for no move.
  expect([root.style.transform, root.style.width, steps()]).toEqual([transform, width, []]);
});

test('a hidden overlay keeps its widgets, and they follow their places without being drawn anew', async () => {
  const { root, box, send, onDraw } = await drawMenu();
  await send(Event.TFT_OVERLAY_TOGGLE_CHANGED, false);
  expect(root.style.display).toBe('none');
  await send(Event.TFT_WIDGET_POSITIONS_CHANGED, {
    MAIN_MENU: { x: 0.1, y: 0.055 },
  } as TftWidgetPositions);
  await send(Event.TFT_OVERLAY_TOGGLE_CHANGED, true);
  // The place 0.1 becomes a `left` of 10, and `parseFloat` drops the unit. One draw in total means
  // that neither hiding nor moving rendered the content again.
  expect([root.style.display, parseFloat(box.style.left), onDraw.mock.calls.length]).toEqual(['', 10, 1]);
});

// Up to 10 px is still a click, and 11 px is a drag, which clicks nothing. The box starts at x =
// 100, so a pull of -140 would leave it at -40; the step is cut to -100, which ends at the edge.
test.for([
  [10, [], 1],
  [11, [{ x: 11, y: 0 }], 0],
  [-140, [{ x: -100, y: 0 }], 0],
] as const)('a pointer that travels %i px reports %j and clicks %i times', async ([by, reported, clicks]) => {
  const { button, onClick, steps, operation } = await drawMenu();
  await drag(button, by);
  expect([steps(), onClick.mock.calls.length]).toEqual([reported, clicks]);
  expect(operation('dimensionsService.stopDrag')).toHaveBeenCalledTimes(reported.length);
});

// The box is 200 wide. At 1130 it ends at 1330, 50 beyond a game of 1280, hence -50. From 1000 a
// drag of 70 fits, but the box is then found at 1110 and ends at 1310, hence -30.
test('a widget that a smaller game or a fast drag leaves outside asks to be moved back', async () => {
  const { button, send, placeAt, steps, operation } = await drawMenu();
  placeAt(1900);
  await send(Event.TFT_OVERLAY_SCALE_CHANGED, 2);
  expect(steps(), 'a scale is only tried').toEqual([]);
  placeAt(1130);
  await send(Event.TFT_OVERLAY_SIZE_CHANGED, sized(1280, 720));
  placeAt(1000);
  // Plays a drag whose final place differs from the reported step: the box is measured again after
  // `stopDrag`.
  operation('dimensionsService.stopDrag').mockImplementation(async () => placeAt(1110));
  await drag(button, 70);
  expect(steps().map((step) => step.x)).toEqual([-50, 70, -30]);
});

test('a widget that hangs from the top keeps that edge in sight, however tall it is', async () => {
  const { button, box, send, steps } = await drawMenu({}, {}, 'LIVE_AUGMENTS');
  // Shadows the helper of the same name: here y varies, and the height of 1500 exceeds the game's
  // 1080.
  const placeAt = (y: number) =>
    vi.spyOn(box, 'getBoundingClientRect').mockReturnValue(new DOMRect(100, y, 200, 1500));
  placeAt(20);
  await send(Event.TFT_OVERLAY_SIZE_CHANGED, sized(1900, 1080));
  placeAt(0);
  await drag(button, 30);
  // From y = 20 the box rises by 20 to the top edge and no further, though its foot is still
  // outside. At 0 a sideways drag brings no correction.
  expect(steps()).toEqual([
    { x: 0, y: -20 },
    { x: 30, y: 0 },
  ]);
});

test('a widget that throws takes only itself off the screen', async () => {
  // React logs an error even when a boundary catches it; this keeps the expected one out of the
  // output.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const Broken = () => {
    throw new Error('broken');
  };
  const { button } = await drawMenu({}, { SETTINGS: Broken });
  expect(button.isConnected).toBe(true);
});

test('the pictures that are loaded in advance are those that the views draw', async () => {
  const champion = { slug: 'ulla', name: 'Ulla', recommendedItems: [{ slug: 'bow' }] };
  const Views = () => (
    <>
      <TftChampionCard gameSet={DEFAULT_GAME_SET} champion={champion} />
      <TftAugmentImage gameSet={DEFAULT_GAME_SET} imageSlug="purse" />
    </>
  );
  // This set gives four addresses: the champion's icon, the item, one augment and the champion's
  // thumbnail. They fit into the preloader's first turn of four, so the test need not wait for its
  // pause. The augment without an `imageSlug` is skipped.
  const { container } = await renderInOverlay(<TftMainWindow widgets={{ SETTINGS: Views }} />, {
    'staticDataService.getStaticData': {
      connectedChampions: [champion],
      gameItems: champion.recommendedItems,
      hextechAugments: [{ imageSlug: 'purse' }, {}],
    },
  });
  // Reads the attribute, because the `src` property would give the resolved address and not the
  // one that was cached.
  const drawn = [...container.querySelectorAll('img')].map((image) => image.getAttribute('src')!);
  // Three values also prove that three pictures were drawn; an empty list would not pass.
  expect(drawn.map((address) => getImageCache().isImageCached(address))).toEqual([true, true, true]);
});

// The report waits for the default settings, so they are answered here. Sending scale 1 changes
// nothing and reports nothing, while 1.2 ends the first report and begins another.
test('the overlay reports itself loaded once, and anew at another scale', async () => {
  const { send, tracked } = await drawMenu({
    'settingsService.getDefaultSettings': { defaultTeamComp: 'a' },
  });
  await send(Event.TFT_OVERLAY_SCALE_CHANGED, 1);
  await send(Event.TFT_OVERLAY_SCALE_CHANGED, 1.2);
  expect(tracked.map(([name]) => name)).toEqual([
    'TFT overlay loaded',
    'TFT overlay unloaded',
    'TFT overlay loaded',
  ]);
});

test('a window that is none of the three stays empty and is closed', async () => {
  // The router logs an error for an unknown key, which is expected here.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const { container, operation } = await renderInOverlay(<TftWindowRouter />, {}, 'CORV_OTHER');
  expect([container.innerHTML, operation('overlayService.closeWidgetWindow').mock.calls]).toEqual([
    '',
    [['CORV_OTHER']],
  ]);
});
