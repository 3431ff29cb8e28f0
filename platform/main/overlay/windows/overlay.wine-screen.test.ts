import { dispose } from '@corvantile/framework/disposable';
import type { Point } from '@corvantile/framework/geometry';
import { beforeAll, describe, expect, onTestFinished, test } from 'vitest';
import type { PassthroughMode, PlatformHotkey } from '../overlay-package.types';
import type { Rgba } from '../png.fixture';
import { type GameInput, LOOK_UP_KEY, RAISE_KEY, sceneAt } from './testing/stand-in-game.fixture';
import { WineApp } from './testing/wine-app.fixture';
import { WineDesktop } from './testing/wine-desktop.fixture';

const SCREEN = { x: 0, y: 0, width: 1280, height: 720 };
const GAME = { x: 100, y: 60, width: 800, height: 500 };
const [TAB, G, SPACE] = [9, 71, 32];
const [WIDGET_COLOUR, CARD_COLOUR]: [Rgba, Rgba] = [
  [255, 0, 0, 0.6],
  [255, 255, 255, 0.2],
];
/** From the game's corner: on what takes the pointer, on what is drawn but ignores it, and on nothing. */
const [WIDGET, CARD, NOTHING] = [
  { x: 150, y: 100 },
  { x: 450, y: 100 },
  { x: 650, y: 400 },
];

/**
 * A box is 200 by 100 with its top at 50. With `left` 50 it spans x 50 to 250 and y 50 to 150, so
 * `WIDGET` is its centre; with 350 its centre is `CARD`.
 */
const box = (left: number, colour: Rgba, more = '') =>
  `<div style="position: fixed; inset: 50px auto auto ${left}px; width: 200px; height: 100px; background: rgba(${colour}); ${more}"></div>`;
/**
 * `seen` and `pointer` are globals so that `evaluate` can read them. `pointer` does not exist
 * until the page hears a first move.
 */
const PAGE = `${box(50, WIDGET_COLOUR)}${box(350, CARD_COLOUR, 'pointer-events: none')}<script>
  var seen = [];
  for (const type of ['mousedown', 'mouseup', 'wheel'])
    addEventListener(type, ({ button, x, y }) => seen.push([type, button, x, y].join(' ')));
  onmousemove = ({ x, y }) => (window.pointer = { x, y });
</script>`;

/**
 * `custom` is the code of another key that must be held, as Tab is for G. Without `passthrough`
 * the game misses the press but still gets the release.
 */
function hotkey(name: string, keyCode: number, passthrough: boolean, custom?: number): PlatformHotkey {
  return {
    name,
    keyCode,
    passthrough,
    modifiers: { ctrl: false, alt: false, shift: false, meta: false, custom },
  };
}

let desktop: WineDesktop;
beforeAll(async () => {
  desktop = await WineDesktop.start(SCREEN);
  return () => dispose(desktop);
});

/**
 * Call it only while a test runs. The disposal also happens after a failure, so no window is left
 * on the shared desktop for the next test.
 */
function own<T extends AsyncDisposable>(thing: T): T {
  onTestFinished(async () => thing[Symbol.asyncDispose]());
  return thing;
}

/** Waits until the screen shows the game's scene at a point of it, under these layers, the lowest first. */
function shows(point: Point, layers: Rgba[], corner: Point = GAME): Promise<void> {
  // Each layer is laid over the result so far, by its alpha. A ground channel of 100 under the
  // widget's red gives 255 * 0.6 + 100 * 0.4 = 193, and a blue layer of 0.4 on top turns that into
  // 0 + 193 * 0.6 = 115.8.
  const blend = sceneAt(point.x).map((ground, channel) =>
    layers.reduce((below, layer) => layer[channel]! * layer[3] + below * (1 - layer[3]), ground),
  );
  const shown = () => desktop.screen.colourAt({ x: corner.x + point.x, y: corner.y + point.y });
  // The worst channel counts, and the limit of 1.5 leaves room for rounding to whole colour
  // values.
  const error = () => Math.max(...shown().map((value, channel) => Math.abs(value - blend[channel]!)));
  return expect.poll(error).toBeLessThan(1.5);
}

/** A running match with one overlay on the screen, and the hotkeys Tab and Tab+G, of which G is swallowed. */
async function startMatch(mode: PassthroughMode, place = GAME) {
  // The pointer may still rest where the last test left it; the corner of the screen is off the
  // widget in either placing of the game.
  const { act } = desktop.screen;
  await act('mousemove', 0, 0);
  const game = own(desktop.run('League of Legends.exe', place));
  const app = own(await WineApp.start(desktop));
  await app.call('register', hotkey('toggle', TAB, true));
  await app.call('register', hotkey('gold', G, false, TAB));
  // The overlay's bounds count from the game's corner, so it covers the whole game and page
  // coordinates equal those of the game.
  await app.call('open', 'main', PAGE, { ...place, x: 0, y: 0 }, mode);
  await shows(WIDGET, [WIDGET_COLOUR], place);

  let taken = 0;
  const reports: string[] = [];
  const moveTo = ({ x, y }: Point) => act('mousemove', place.x + x, place.y + y);
  /** What the game has got since the last call. A press of Space marks the end, so that nothing is still on its way. */
  async function gameGot(): Promise<GameInput[]> {
    await act('key', 'space');
    // Slicing from `taken` keeps the Space of an earlier call from ending the wait. If focus,
    // Space down and Space up are new, the result is the focus alone and `taken` grows by 1 + 2.
    await expect.poll(() => game.input().slice(taken).at(-1)).toEqual({ kind: 'key-up', keyCode: SPACE });
    const input = game.input().slice(taken, -2);
    taken += input.length + 2;
    return input;
  }
  /** Rests there until the page and the presenter know of it. */
  async function pointAt(point: Point): Promise<void> {
    await moveTo(point);
    // This can succeed only in a mode that lets the page hear moves; under `passThrough` it would
    // time out.
    await expect.poll(() => app.call('evaluate', 'main', 'window.pointer')).toEqual(point);
    await app.call('settle');
  }
  // One poll may catch only part of the reports, so they add up until the list matches exactly, in
  // order. It is then emptied for the next call.
  const hotkeysReport = (...expected: string[]) =>
    expect
      .poll(async () => (reports.push(...(await app.call('takeHotkeyReports'))), reports))
      .toEqual(expected)
      .then(() => void reports.splice(0));
  const pageGot = () => app.call('evaluate', 'main', 'seen');

  // Uses up the game's first focus, and shows that opening the overlay has not made it lose or
  // regain it.
  expect(await gameGot()).toEqual([{ kind: 'focus' }]);
  return { act, app, game, moveTo, pointAt, gameGot, pageGot, hotkeysReport };
}

const click = (point: Point): GameInput => ({ kind: 'click', ...point });
const keysDown = (input: GameInput[]) => input.flatMap((got) => (got.kind === 'key-down' ? got.keyCode : []));

test('the screen shows overlays blended over the game, and they follow it until it ends', async () => {
  const { app, game, gameGot } = await startMatch('passThrough');
  const blue: Rgba = [0, 0, 255, 0.4];
  await app.call('open', 'second', box(0, blue), { x: 200, y: 0, width: 250, height: 200 }, 'passThrough');
  // The second box spans x 200 to 400 of the game, so it overlaps the widget at 220 and the card
  // at 380. Opened later, it lies on top.
  await shows({ x: 220, y: 100 }, [WIDGET_COLOUR, blue]);
  await shows({ x: 380, y: 100 }, [CARD_COLOUR, blue]);
  await shows({ x: 49, y: 100 }, []);
  await shows({ x: 50, y: 50 }, [WIDGET_COLOUR]);

  await app.call('close', 'second');
  await shows({ x: 220, y: 100 }, [WIDGET_COLOUR]);
  await app.call('evaluate', 'main', `document.querySelector('div').style.top = '350px'`);
  await shows({ x: 150, y: 400 }, [WIDGET_COLOUR]);
  await shows(WIDGET, []);
  expect(await gameGot()).toEqual([]);

  const corner = { x: 400, y: 150 };
  await game.window('windowmove', corner.x, corner.y);
  // The card begins at x 350, so this pixel and its bare neighbour show that the overlay has moved
  // exactly with the game.
  await shows({ x: 350, y: 50 }, [CARD_COLOUR], corner);
  await shows({ x: 349, y: 50 }, [], corner);

  await app.call('close', 'main');
  await expect.poll(() => [app.pidsOf('presenter'), app.pidsOf('browser')]).toEqual([[], []]);
  await game[Symbol.asyncDispose]();
  await expect.poll(() => app.call('games')).toEqual([]);
});

test('overlays and hotkeys are gone while another program is in front or the game is minimised', async () => {
  const { act, app, game, hotkeysReport } = await startMatch('noPassThrough');
  await act('keydown', 'Tab');
  await hotkeysReport('toggle pressed');
  const other = own(desktop.run('Other.exe', GAME));
  await hotkeysReport('toggle released');
  await shows(WIDGET, []);
  // Tab is still down here, yet G reaches the other program, since hotkeys hold only while the
  // game is in front.
  await act('key', 'g', 'keyup', 'Tab');
  await expect.poll(() => keysDown(other.input())).toContain(G);

  await game.window('windowactivate');
  await shows(WIDGET, [WIDGET_COLOUR]);
  expect(await app.call('takeHotkeyReports')).toEqual([]);
  await game.window('windowminimize');
  await shows(WIDGET, []);
  await game.window('windowactivate');
  await shows(WIDGET, [WIDGET_COLOUR]);
});

test('an overlay stays above a game that fills the screen, also when that raises itself, and off it while its page hides all', async () => {
  const { act, app, pointAt, gameGot, pageGot } = await startMatch('noPassThrough', SCREEN);
  // Each poll presses the look-up key again and searches the game's log for its answer, which
  // stands among the key events.
  const gameIs = (kind: 'covered' | 'on-top') =>
    expect.poll(async () => (await act('key', LOOK_UP_KEY.name), gameGot())).toContainEqual({ kind });
  await act('key', RAISE_KEY.name);
  await gameIs('covered');
  await shows(WIDGET, [WIDGET_COLOUR], SCREEN);

  for (const point of [WIDGET, NOTHING]) {
    await pointAt(point);
    await act('click', 1);
  }
  await expect.poll(pageGot).toEqual(['mousedown 0 150 100', 'mouseup 0 150 100']);
  // The click on the widget went to the page alone, the one beside it to the game alone.
  expect(await gameGot()).toEqual([click(NOTHING)]);

  await app.call('evaluate', 'main', 'void (document.body.hidden = true)');
  await shows(WIDGET, [], SCREEN);
  await gameIs('on-top');

  const blue: Rgba = [0, 0, 255, 0.4];
  await app.call('open', 'second', box(0, blue), { ...SCREEN, width: 200, height: 200 }, 'passThrough');
  await shows(WIDGET, [blue], SCREEN);
  // Now and then the test's compositor (picom) misses a window that comes back, until its picture changes.
  const comeBack = `document.body.hidden = false;
    setInterval(() => (document.querySelector('div').style.height = 100 + (performance.now() % 10) + 'px'), 500)`;
  await app.call('evaluate', 'main', comeBack);
  // The first overlay comes back below the second, although that was opened while it was hidden.
  await shows(WIDGET, [WIDGET_COLOUR, blue], SCREEN);
});

test('a button that the game has got is not taken from it by a widget that wakes under the resting pointer', async () => {
  const { act, app, game, pointAt, gameGot } = await startMatch('passThroughAndNotify');
  await pointAt(WIDGET);
  await act('mousedown', 3);
  await expect.poll(() => game.input()).toContainEqual(click(WIDGET));
  await app.call('setMode', 'main', 'noPassThrough');
  // The widget now wants the pointer, but stays `watched` while the button is down, so that the
  // game also gets the release of a press it has seen.
  await expect.poll(async () => (await app.call('settle'), app.call('roleOf', 'main'))).toBe('watched');
  await act('mouseup', 3);
  await expect.poll(() => app.call('roleOf', 'main')).toBe('captured');
  expect(await gameGot()).toEqual([click(WIDGET)]);
});

test('each input mode sends real clicks where it should, and the game keeps the focus', async () => {
  const { act, app, moveTo, pointAt, gameGot, pageGot } = await startMatch('passThrough');
  await moveTo(WIDGET);
  await act('click', 1);
  expect(await gameGot()).toEqual([click(WIDGET)]);
  // In this mode the page does not even hear moves.
  expect(await app.call('evaluate', 'main', `'pointer' in window`)).toBe(false);

  await app.call('setMode', 'main', 'passThroughAndNotify');
  await pointAt(WIDGET);
  await act('click', 1);
  expect(await gameGot()).toEqual([click(WIDGET)]);

  await app.call('setMode', 'main', 'noPassThrough');
  for (const point of [NOTHING, CARD]) {
    await pointAt(point);
    await act('click', 3);
    expect(await gameGot()).toEqual([click(point)]);
  }
  expect(await pageGot()).toEqual([]);

  await pointAt(WIDGET);
  await act('click', 3, 'click', 5);
  await expect.poll(pageGot).toHaveLength(3);
  await act('mousedown', 1);
  // The press began on the widget, so the page keeps the drag and gets the release at 650, 400,
  // where a fresh click would go to the game.
  await pointAt(NOTHING);
  await act('mouseup', 1);
  await expect
    .poll(pageGot)
    .toEqual([
      'mousedown 2 150 100',
      'mouseup 2 150 100',
      'wheel 0 150 100',
      'mousedown 0 150 100',
      'mouseup 0 650 400',
    ]);
  expect(await gameGot()).toEqual([]);
});

test('a hotkey with a held key reports press and release, and only its own press is kept from the game', async () => {
  const { act, gameGot, hotkeysReport } = await startMatch('passThrough');
  await act('keydown', 'Tab');
  await hotkeysReport('toggle pressed');
  await act('key', 'g', 'keyup', 'Tab');
  await hotkeysReport('gold pressed', 'gold released', 'toggle released');
  // A set, because a held Tab may repeat. G is missing from it, as its press was swallowed.
  expect(new Set(keysDown(await gameGot()))).toEqual(new Set([TAB]));

  // G comes before Tab this time, so it is an ordinary key and the game gets it.
  await act('key', 'g', 'key', 'Tab');
  await hotkeysReport('toggle pressed', 'toggle released');
  expect(keysDown(await gameGot())).toEqual([G, TAB]);
});

// A process can catch neither signal: the first ends it, the second freezes it with its windows
// and hooks in place, so the part that is hit cannot tidy up itself.
describe.each(['SIGKILL', 'SIGSTOP'] as const)('after %s', (signal) => {
  test.each(['app', 'presenter', 'browser', 'page'] as const)(
    'to the %s the game has its input back',
    async (part) => {
      const { act, app, pointAt, gameGot } = await startMatch('noPassThrough');
      const useWidgetAndKey = async () => (await act('click', 1, 'key', 'b'), gameGot());
      await app.call('register', hotkey('shop', 66, false));
      await pointAt(WIDGET);
      expect(await useWidgetAndKey()).toEqual([{ kind: 'key-up', keyCode: 66 }]);

      // Without this hold the overlay could be back before the polls below have seen the game get
      // its input.
      await app.call('holdRecovery', true);
      app.signal(part, signal);
      await shows(WIDGET, []);
      await expect
        .poll(useWidgetAndKey)
        .toEqual([click(WIDGET), { kind: 'key-down', keyCode: 66 }, { kind: 'key-up', keyCode: 66 }]);

      // A killed app can answer no more calls, so all that is left to check is that its presenter
      // ends too.
      if (part === 'app' && signal === 'SIGKILL')
        return expect.poll(() => app.pidsOf('presenter')).toEqual([]);
      // A stopped presenter is left frozen, and the widget has to come back all the same.
      if (signal === 'SIGSTOP' && part !== 'presenter') app.signal(part, 'SIGCONT');
      await app.call('holdRecovery', false);
      await shows(WIDGET, [WIDGET_COLOUR]);
      expect(await gameGot()).toEqual([]);
    },
  );
});
