import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { WindowKey } from '@corvantile/corv-shared/desktop/manifest/common-manifest';
import type { Point } from '@corvantile/framework/geometry';
import { decodePng } from '@corvantile/platform/overlay/png';
import { overlayWindowKey } from '@corvantile/stand-ins/manifest-host/stand-in-manifests';
import { expect, it } from 'vitest';
import { beginStory } from './harness/begin-story';
import { expectOverGame, GAME_PLACES, middleOf } from './harness/overlay';
import { killIfAlive } from './harness/processes';
import type { Story, StoryOptions } from './harness/story';
import { until } from './harness/until';
import { TWO_DISPLAYS } from './harness/user';

/** No manifest serves it, so nothing but the debug overlay opens over it. */
const GAME = { classId: OwGameId.Valorant, name: 'Valorant' };

/**
 * The game whose manifest brings an overlay window, found under the key `OVERLAY`.
 */
const MANIFEST_GAME = { classId: OwGameId.Deadlock, name: 'Deadlock' };
const OVERLAY = overlayWindowKey('deadlock');
const KEY = { TAB: 9, G: 71 };

/**
 * The middles of the three widgets. They are 100 px wide and start at x = 100, 300 and 500 and y =
 * 300, which gives (150, 350), (350, 350) and (550, 350).
 */
const [GLASS, CARD, RING] = [100, 300, 500].map((x) => ({ x: x + 50, y: 350 })) as [Point, Point, Point];
/**
 * Right of the last widget, which ends at x = 600, so the page draws nothing here.
 */
const NOTHING: Point = { x: 800, y: 350 };
/** A half-transparent pane, a card that ignores the pointer, and a ring with nothing in its middle. */
const WIDGETS = `document.body.insertAdjacentHTML('beforeend', [
  'background: #ff000080; box-shadow: 0 0 40px #fff',
  'background: #0000ff; pointer-events: none',
  'background: radial-gradient(transparent 40%, #00ff00 41%)',
].map((style, index) =>
  '<div style="position: fixed; box-sizing: border-box; top: 300px; width: 100px; height: 100px; left: ' +
  (100 + 200 * index) + 'px; ' + style + '"></div>').join(''));
window.clicks = 0;
addEventListener('click', () => clicks++);`;

/** A game with the overlay of its manifest. */
async function playManifestGame(story: Story) {
  const place = GAME_PLACES.first;
  await story.standIns.games.launchGame({ ...MANIFEST_GAME, window: { bounds: place.bounds } });
  const overlay = await story.window(OVERLAY);
  await expectOverGame(overlay, place);
  await overlay.ready();
  return overlay;
}

/**
 * The widgets are added before the viewer catches up, so that the captures that follow include
 * them.
 */
async function inGameWindow(options?: StoryOptions) {
  const story = await beginStory(options);
  const app = await story.start();
  const overlay = await playManifestGame(story);
  await overlay.evaluate(WIDGETS);
  const viewer = await story.gameViewer();
  await viewer.catchUp();
  const colourAt = async ({ x, y }: Point) => {
    const { width, rgba } = decodePng(await viewer.capture());
    // Four bytes per pixel, row by row, with the alpha left out. In a picture 10 pixels wide, the
    // point (2, 1) starts at byte (1 * 10 + 2) * 4 = 48.
    return [...rgba.subarray((y * width + x) * 4, (y * width + x) * 4 + 3)];
  };
  return { story, app, overlay, viewer, colourAt };
}

it("the game's window shows the scene and the page blended, and the scene alone while another program is in front", async () => {
  const { story, overlay, viewer } = await inGameWindow();
  const { data } = await overlay.debug<{ data: string }>('Page.captureScreenshot');
  const page = decodePng(Buffer.from(data, 'base64')).rgba;
  await story.screenshotGame('overlay-over-game');
  const shown = decodePng(await viewer.capture()).rgba;
  // The game stays where it is and merely loses the focus, which takes the overlay away. Both
  // captures therefore show the same scene, and it can serve as the background in the sum below.
  await story.standIns.games.setGameWindow(MANIFEST_GAME.classId, { ...GAME_PLACES.first, focused: false });
  await viewer.catchUp();
  const scene = decodePng(await viewer.capture()).rgba;

  let worst = 0;
  for (let at = 0; at < shown.length; at++) {
    // The fourth byte of each pixel is its alpha, which is not blended.
    if (at % 4 === 3) continue;
    // Finds the alpha of the pixel that this byte belongs to: byte 5 lies in the pixel that starts
    // at 4, whose alpha is byte 7.
    const alpha = page[at - (at % 4) + 3]! / 255;
    // A page value of 200 at half alpha over a scene value of 100 should show as 150. The
    // allowance below depends on the alpha: at 0.05 it is min(12.75, 10) = 10, which with the 2
    // permitted at the end makes 12. Where the page is fully transparent it is 0.
    const error = Math.abs(shown[at]! - (page[at]! * alpha + scene[at]! * (1 - alpha)));
    // The browser rounds the faint colours of a frame coarsely: by up to 12 of 255, at an alpha of 5 %.
    worst = Math.max(worst, error - Math.min(alpha * 255, 0.5 / alpha));
  }
  expect(worst).toBeLessThanOrEqual(2);
  // Without this, a page that drew nothing would pass the comparison above.
  expect(shown.equals(scene)).toBe(false);
  // A blank or flat scene would make the blending trivial, so it has to contain more than 200
  // different byte values.
  expect(new Set(scene).size).toBeGreaterThan(200);
});

it("a person's click goes to the overlay only where it captures, has drawn and takes the pointer", async () => {
  const { overlay, viewer, story } = await inGameWindow();
  // The game's page adds a node when a click reaches it, so the additions are counted as the
  // clicks of the game.
  await viewer.page.evaluate(`window.pings = 0;
    new MutationObserver((changes) => (pings += changes.filter((change) => change.addedNodes.length).length))
      .observe(document.querySelector('#game'), { childList: true })`);
  const expected = { game: 0, overlay: 0 };
  const counts = async () => ({
    game: await viewer.page.evaluate('pings'),
    overlay: await overlay.evaluate('clicks'),
  });

  // The ring is clear in its middle but drawn at y = 303. Its gradient runs to the corner, about
  // 71 px away, so the green begins some 29 px from the middle, and this point is 47 px away. The
  // card is drawn, yet it ignores the pointer and so leaves the click to the game.
  for (const [isPassthrough, point, receiver] of [
    [true, GLASS, 'game'],
    [false, GLASS, 'overlay'],
    [false, CARD, 'game'],
    [false, RING, 'game'],
    [false, { ...RING, y: 303 }, 'overlay'],
    [false, NOTHING, 'game'],
  ] as const) {
    await story.callService('OverlayManagerService', 'setWindowPassthrough', OVERLAY, isPassthrough);
    for (const type of ['mousePressed', 'mouseReleased'] as const)
      await viewer.page.send('Input.dispatchMouseEvent', { type, ...point, button: 'left', clickCount: 1 });
    expected[receiver]++;
    // Both totals are compared, so a click that reached the wrong side, or both sides, fails here.
    await expect.poll(counts, { message: JSON.stringify(point) }).toEqual(expected);
  }
});

it('a hotkey arrives only while its key is held, and is released when the person leaves the window', async () => {
  const { overlay, viewer, story } = await inGameWindow();
  // The listener is set up before the hotkeys are announced, so that no change of state can be
  // missed.
  await overlay.evaluate(`window.heard = [];
    const { eventBus } = __DESKTOP__BRIDGE__;
    eventBus.addRemoteEventListener('HOTKEY_CHANGED_STATE_ELECTRON', (states) => heard.push(states));
    eventBus.dispatchEvent('NGF_OL_HOTKEY_DEFAULTS_LOADED', {
      game: 'deadlock',
      activationHotkeyName: 'menu',
      hotkeys: { menu: { title: 'Menu', keyCode: ${KEY.TAB} }, gold: { title: 'Gold', keyCode: ${KEY.G} } },
    })`);
  // Keys pressed before both hotkeys are registered would go unnoticed.
  await until('the hotkeys', async () => (await story.standIns.games.inspect()).hotkeys.length === 2);
  const key = (type: 'keyDown' | 'keyUp', windowsVirtualKeyCode: number) =>
    viewer.page.send('Input.dispatchKeyEvent', { type, windowsVirtualKeyCode });

  // Pressed without Tab, G must not be heard: the expected list begins with the menu.
  await key('keyDown', KEY.G);
  await key('keyUp', KEY.G);
  await key('keyDown', KEY.TAB);
  await key('keyDown', KEY.G);
  await key('keyUp', KEY.G);
  // No release of Tab is ever sent. The loss of focus alone has to release the menu, or it would
  // stay pressed for good.
  await viewer.page.evaluate(`dispatchEvent(new Event('blur'))`);
  await expect
    .poll(() => overlay.evaluate('heard'))
    .toEqual([{ menu: 'pressed' }, { gold: 'pressed' }, { gold: 'released' }, { menu: 'released' }]);
});

it('no picture stays behind when the page or the app hangs, and it is back when they go on', async () => {
  const { overlay, app, colourAt } = await inGameWindow({
    processEnv: { CORVANTILE_OVERLAY_HUNG_AFTER_MS: '1000' },
  });
  // The card is opaque blue, so its colour is exact whatever scene lies behind it.
  const isCardShown = async () => (await colourAt(CARD)).join() === '0,0,255';
  for (const pid of [await overlay.processId(), app.pid]) {
    // This freezes the process without ending it, first that of the page and then that of the app.
    // The second round needs the card back from the first, or its wait for the bare game would end
    // at once.
    process.kill(pid, 'SIGSTOP');
    await until('the bare game', async () => !(await isCardShown()));
    process.kill(pid, 'SIGCONT');
    await until('the overlay', isCardShown);
  }
});

it("a manifest game's overlay has the windows' hooks and cookies, also after the death of its browser", async () => {
  const story = await beginStory();
  const { games, webApp } = story.standIns;
  // Matches the browser together with its child processes, since they share this part of the
  // command line.
  const secondBrowser = () =>
    story.processes().filter(({ commandLine }) => commandLine.includes('Browser-Offscreen'));
  await story.start();
  const main = await story.window();
  await main.evaluate(`document.cookie = 'theme=dusk; path=/'`);
  // No second browser runs until a game needs an overlay. The cookie is set before that, so the
  // new browser has to be given it.
  expect(secondBrowser()).toEqual([]);

  const overlay = await playManifestGame(story);
  const expectEquipped = async () => {
    // Takes the latest request for the overlay's page, which after the reload is the one made by
    // the new browser.
    const { headers } = webApp.site.requests('/deadlock/overlay/*').at(-1)!;
    expect(headers.cookie).toContain('theme=dusk');
    expect(headers['user-agent']).toBe(webApp.site.requests()[0]!.headers['user-agent']);
    expect(await overlay.evaluate(`fetch('/').then(({ url }) => new URL(url).pathname)`)).toBe('/onboarding');
    await games.catchUp();
    const [layer] = (await games.watchScreen(-1)).layers;
    const { rgba, width } = decodePng(Buffer.from(layer!.png!, 'base64'));
    // The layer must be visible and yet fully transparent where the page draws nothing, or it
    // would cover the game.
    expect([layer!.isVisible, rgba[(NOTHING.y * width + NOTHING.x) * 4 + 3]]).toEqual([true, 0]);
  };
  await expectEquipped();
  // Chromium gives its child processes a `--type=` argument, so the one without it is the browser
  // itself. The overlay is expected to load again in a new one.
  await overlay.reloadedBy(() =>
    killIfAlive(secondBrowser().find(({ commandLine }) => !commandLine.includes('--type='))!.pid),
  );
  await expectEquipped();

  await games.exitGame(MANIFEST_GAME.classId);
  await until('the end of the second browser', () => secondBrowser().length === 0);
  // The app itself was started just once, so the death of the second browser did not take it down.
  expect(story.startCount()).toBe(1);
});

it.each(['first', 'scaled'] as const)(
  'the debug overlay shares the mouse with a game on the %s display',
  async (where) => {
    const place = GAME_PLACES[where];
    const story = await beginStory({ processEnv: TWO_DISPLAYS });
    const { games } = story.standIns;
    await story.start();
    const main = await story.window();
    await main.evaluate(
      `__DESKTOP__BRIDGE__.eventBus.addEventListener('GAME_WINDOW_UPDATED', (report) => (window.report = report))`,
    );
    // Answered only after the subscription, which travels the same way.
    expect(await main.evaluate('__DESKTOP__BRIDGE__.getOverlayWindowClientResolution()')).toBeNull();

    await games.launchGame({ ...GAME, window: { bounds: place.bounds } });
    expect(await until('the window report', () => main.evaluate('window.report'))).toMatchObject({
      gameId: GAME.classId,
      gameWindowInfo: {
        bounds: place.bounds,
        logicWidth: place.logical.width,
        logicHeight: place.logical.height,
        dpiScale: place.scale,
      },
    });

    // The first call makes the window, the second shows it.
    const open = () => story.callService('OverlayManagerService', 'openWindow', WindowKey.CORV_DEBUG_OVERLAY);
    await open();
    await open();
    const overlay = await story.window(WindowKey.CORV_DEBUG_OVERLAY);
    // The window is 1920 × 1080 physical pixels whatever the size of the game. Its logical size
    // shrinks with the scale of the display: at 1.5 it would be 1280 × 720.
    await expectOverGame(overlay, {
      ...place,
      bounds: { ...place.bounds, width: 1920, height: 1080 },
      logical: { width: 1920 / place.scale, height: 1080 / place.scale },
    });

    // Moves the pointer to the middle of a card and waits until the window has changed its
    // passthrough. A click sent earlier could still be handled in the former way.
    const pointAt = async (card: string, passthrough: string) => {
      const point = await middleOf(overlay, card);
      await games.mouse({ type: 'move', ...point });
      await until(passthrough, async () => (await games.inspect()).windows[0]?.passthrough === passthrough);
      return point;
    };
    const capturing = await pointAt('#widget2', 'noPassThrough');
    // The page is told logical coordinates, while the game's mouse works in physical ones.
    expect(await overlay.evaluate('__DESKTOP__BRIDGE__.getCursorPosition()')).toEqual({
      x: capturing.x / place.scale,
      y: capturing.y / place.scale,
    });
    // The card is gripped at its middle, so after the drag its middle must lie exactly where the
    // pointer let go, 90 px to the right and 60 px up.
    const dropped = { x: capturing.x + 90, y: capturing.y - 60 };
    expect(await games.mouse({ type: 'down', ...capturing })).toMatchObject({ reachedGame: false });
    await games.mouse({ type: 'move', ...dropped });
    await games.mouse({ type: 'up', ...dropped });
    expect(await middleOf(overlay, '#widget2')).toEqual(dropped);
    await story.screenshotGame(`debug-overlay-${where}`);

    const passing = await pointAt('#widget1', 'passThroughAndNotify');
    // Over this card the overlay is notified of the pointer but leaves the click to the game.
    expect(await games.click(passing)).toMatchObject({ reachedGame: true });
  },
);

it("a person starts a game from the web app's panel and hides its overlay with the hotkey", async () => {
  const story = await beginStory({ processEnv: TWO_DISPLAYS });
  const { games } = story.standIns;
  await story.start();
  const main = await story.window();
  await main.ready();
  await main.click('#start-game');
  // The list of windows is empty at first, so the wait ends with the first overlay, whose name
  // then leads to its page.
  const { name } = await until('the overlay', async () => (await games.inspect()).windows[0]);
  const overlay = await story.window(name);
  // The panel's button would press a key that nobody listens to if the hotkey were not registered
  // yet.
  await until('the hotkey', async () => (await games.inspect()).hotkeys.length > 0);
  await main.click('#resize-game');
  await until('the new size', async () => (await overlay.text('#size')) === '1280 × 720');
  await until('the card', async () => (await main.text('#overlay-windows')) === '1280 × 720');
  expect(await main.text('#overlay-hotkeys')).toBe('toggle-overlay');
  await main.screenshot('game-panel');

  // The hotkey is a switch: the first press hides the overlay and the second brings it back.
  for (const isHidden of [true, false]) {
    await main.click('#press-hotkey');
    await until('the switch', () =>
      overlay.evaluate(`document.querySelector('#overlay').hidden === ${isHidden}`),
    );
  }

  await main.click('#end-game');
  // The end of the game must leave nothing registered, neither its window nor its hotkeys.
  await expect.poll(() => games.inspect()).toEqual({ games: [], windows: [], hotkeys: [] });
});

it('a game that ran before the app gets its overlay, and a new one when that hangs', async () => {
  const story = await beginStory({ processEnv: TWO_DISPLAYS });
  const { games } = story.standIns;
  const { bounds } = GAME_PLACES.scaled;
  // The game is launched before the app, so the app has to discover a game that is already
  // running.
  await games.launchGame({ ...MANIFEST_GAME, window: { bounds } });
  await story.start('--ow-game-launch');
  const { name } = await until('the overlay', async () => (await games.inspect()).windows[0]);
  const hung = await story.window(name);
  await expectOverGame(hung, GAME_PLACES.scaled);

  // The timer lets the evaluation return before the endless loop blocks the page.
  await hung.evaluate('void setTimeout(() => { for (;;); })');
  // In steps, since one long leap would pass for a sleep.
  await until('the end of the hung window', () => story.jump(5000).then(async () => !(await hung.state())));
  // The replacement has the same name as the window that hung, so it can be asked for only after
  // the old one has gone.
  await expectOverGame(await story.window(name), GAME_PLACES.scaled);
});
