/*
 * Checks the widget box from the outside: which calls for the mouse reach the game bridge as the
 * pointer and the widget come and go, and where the box stands while it is dragged, rescaled or
 * squeezed. Each test draws through the overlay fixture, whose screen is 1920 by 1080, then reads
 * the bridge's mock calls or the numbers in the box's transform.
 */
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { OverlayBridgeEventType as Event } from '@corvantile/game-lol/overlay/events';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import { act, fireEvent, screen } from '@testing-library/react';
import { describe, expect, test, vi } from 'vitest';
import { renderInOverlay } from '../overlay-page.fixture';
import { useWidgetOpen } from '../state/widgets';
import { DraggableWidgetFrame } from './draggable-widget-frame';
import { PassthroughKeeper } from './passthrough';
import { WidgetFrame, type WidgetFrameProps } from './widget-frame';

const CONFIG = { dimensions: { width: 170, height: 290 }, zIndex: 10 };
const KEY = LolSettingsKey.LOL_OVERLAY_GOLD_DIFFERENCE_WIDGET_POS;

const content = () => screen.getByText('content');
/**
 * Two levels up: the content lies in the scaled inner element, and that in the positioned box.
 */
const box = () => content().parentElement!.parentElement!;
/**
 * Reads translate(1700px, 250px) as [1700, 250]. The pattern has no minus sign, so a negative
 * place would read as positive.
 */
const place = () =>
  box()
    .style.transform.match(/[\d.]+/g)!
    .map(Number);

describe('the mouse', () => {
  const frame = (props?: Partial<WidgetFrameProps>) => (
    <WidgetFrame widgetConfig={CONFIG} {...props}>
      {props?.children ?? <p>content</p>}
    </WidgetFrame>
  );
  function Broken(): never {
    vi.spyOn(console, 'error').mockReturnValue();
    throw new Error('a bug');
  }
  type Page = Awaited<ReturnType<typeof renderInOverlay>>;
  // The arguments of all calls in order: false takes the mouse for the overlay, true gives it to
  // the game.
  const told = (page: Page) => page.operation('setOverlayPassthrough').mock.calls.flat();
  const ways: [string, (page: Page) => unknown][] = [
    ['the pointer leaves', () => fireEvent.mouseLeave(box())],
    ['the widget hides', (page) => page.rerender(frame({ hidden: true }))],
    ['the widget goes', (page) => page.rerender(null)],
    ['its content throws', (page) => page.rerender(frame({ children: <Broken /> }))],
  ];

  test.each(ways)('goes back to the game when %s', async (_name, end) => {
    const page = await renderInOverlay(frame());
    fireEvent.mouseEnter(box());
    end(page);
    expect(told(page)).toEqual([false, true]);
  });

  test('stays with the overlay while its key is held', async () => {
    const page = await renderInOverlay(frame(), { snapshot: { overlayToggle: true } });
    fireEvent.mouseEnter(box());
    fireEvent.mouseLeave(box());
    // With the toggle on, the release sends nothing, so only the call from entering is left.
    expect(told(page)).toEqual([false]);
  });

  test('is not asked for again when the release of the key closes the panel under the pointer', async () => {
    const Panel = () => frame({ hidden: !useWidgetOpen(WidgetName.SETTINGS) });
    const snapshot = { overlayToggle: true, widgetToggleState: { [WidgetName.SETTINGS]: true } };
    const page = await renderInOverlay([<PassthroughKeeper key={0} />, <Panel key={1} />], { snapshot });
    fireEvent.mouseEnter(box());
    // Drops the calls made by the keeper's first effect and by the pointer's entry, so that only
    // those of the release count.
    page.operation('setOverlayPassthrough').mockClear();
    await page.send(Event.WIDGET_TOGGLE_CHANGED, { state: {} });
    await page.send(Event.OVERLAY_TOGGLE_CHANGED, false);
    // Closing the panel is silent because the toggle still reads true; the single true comes from
    // the keeper when the toggle turns false.
    expect(told(page)).toEqual([true]);
  });

  test('is taken neither by a widget without controls, nor by one that comes back where the pointer was', async () => {
    const page = await renderInOverlay(frame({ takesMouse: false }));
    fireEvent.mouseEnter(box());
    // The entry was forgotten while the widget took no mouse, so taking it now needs a new
    // movement.
    page.rerender(frame());
    expect(told(page)).toEqual([]);
  });
});

describe('dragging', () => {
  const onClick = vi.fn();
  const frame = (width = 170) => (
    <DraggableWidgetFrame
      widgetConfig={{ ...CONFIG, dimensions: { width, height: 290 } }}
      positionKey={KEY}
      defaultPosition={(size) => ({ x: size.width - width - 50, y: 250 })}
    >
      <button onClick={onClick}>content</button>
    </DraggableWidgetFrame>
  );

  function drag(dx: number, dy: number, meanwhile?: () => void): void {
    // The simulated document lays nothing out.
    box().getBoundingClientRect = () => new DOMRect(place()[0], place()[1], 170, 290);
    fireEvent.mouseDown(content(), { clientX: 900, clientY: 500, buttons: 1 });
    fireEvent.mouseMove(document, { clientX: 900 + dx / 2, clientY: 500 + dy / 2, buttons: 1 });
    meanwhile?.();
    fireEvent.mouseUp(document, { clientX: 900 + dx, clientY: 500 + dy });
    fireEvent.click(content());
  }

  test('needs the overlay key, outlasts a new drawing, presses nothing, and is remembered', async () => {
    vi.stubGlobal('devicePixelRatio', 1.5);
    const page = await renderInOverlay(frame());
    drag(-100, 40);
    // Still the default place, 1920 - 170 - 50 = 1700: without the key the drag moved nothing.
    expect(place()).toEqual([1700, 250]);

    await page.send(Event.OVERLAY_TOGGLE_CHANGED, true);
    onClick.mockClear();
    drag(-100, 40, () => page.rerender(frame()));
    expect(onClick).not.toHaveBeenCalled();
    // The box ends at 1600, 290 in the page's pixels, stored as 1600 × 1.5 = 2400 and 290 × 1.5 =
    // 435.
    expect(page.storeSetting.mock.calls).toEqual([[KEY, { x: 2400, y: 435 }]]);
    // So short a movement counts as a click.
    drag(4, 4);
    expect(onClick).toHaveBeenCalledOnce();

    page.rerender(null);
    page.rerender(frame(200));
    // A width of 200 would by default stand at 1920 - 200 - 50 = 1670, so 1600 comes from the
    // stored place.
    expect(place()).toEqual([1600, 290]);
  });

  test('on a display with another scale it stands at the same pixels, without waiting for a new drawing', async () => {
    const query = new EventTarget();
    vi.stubGlobal('matchMedia', () => query);
    await renderInOverlay(frame(), { settings: { [KEY]: { x: 1200, y: 300 } } });
    expect(place()).toEqual([1200, 300]);
    vi.stubGlobal('devicePixelRatio', 1.5);
    await act(async () => query.dispatchEvent(new window.Event('change')));
    // 1200 / 1.5 = 800 and 300 / 1.5 = 200.
    expect(place()).toEqual([800, 200]);
  });

  test('a smaller game pulls the widget in and leaves the stored place alone', async () => {
    const page = await renderInOverlay(frame(), { settings: { [KEY]: { x: 1600, y: 290 } } });
    const resize = (width: number, height: number) =>
      page.send(
        CommonEventBusKeys.OVERLAY_RESOLUTION_CHANGED,
        {
          width,
          height,
          logicalWidth: width,
          logicalHeight: height,
        },
        'lol',
      );
    await resize(1280, 720);
    // 1280 - 170 = 1110 is the last x at which the box fits; 290 + 290 = 580 is still within 720.
    expect(place()).toEqual([1110, 290]);
    await resize(1920, 1080);
    expect(place()).toEqual([1600, 290]);
  });

  test('a damaged stored place counts as none', async () => {
    await renderInOverlay(frame(), { settings: { [KEY]: { x: '12', y: 290 } } });
    // The x is a text and not a number, so even the valid y is ignored.
    expect(place()).toEqual([1700, 250]);
  });
});
