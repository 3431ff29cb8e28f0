/*
 * Plays scripted games against the whole overlay platform and checks what its listeners, overlay
 * windows, hotkeys and screen make of it. `listen` subscribes to the three packages and then
 * registers the game. `inGame` builds on it: it launches the game afterwards and returns the stage
 * with `open`, which creates and shows an overlay. Most tests then act through `script` or `press`
 * and read the result from the screen's surfaces and chords, or from the inputs of a page.
 */
import { setImmediate } from 'node:timers/promises';
import { describe, expect, it, vi } from 'vitest';
import type { ScriptedOffscreenWindow } from '../../runtime/scripted/scripted-offscreen-window';
import type { PlacedOverlay } from '../rules/placed-overlay';
import {
  GAME,
  GAME_ID,
  KEY,
  ON_FIRST_DISPLAY,
  ON_SCALED_DISPLAY,
  overlayStage,
  platformHotkey,
} from './overlay-stage.fixture';

type Stage = ReturnType<typeof overlayStage>;
type InGame = Awaited<ReturnType<typeof inGame>>;
/**
 * The cast in `open` to this type gives the tests the scripted window's `view`, through which they
 * play the page.
 */
type Widget = PlacedOverlay & { window: ScriptedOffscreenWindow };

/**
 * The focus has to be denied outright, because `setGameWindow` takes a window for focused when
 * nothing is said.
 */
const UNFOCUSED = { bounds: ON_FIRST_DISPLAY, focused: false };

/** Listens as the app's services do. */
async function listen({ platform }: Stage): Promise<string[]> {
  const { gep, overlay, utility } = platform.makeReady().scripted;
  const reports: string[] = [];
  // The comma lets the listener enable the game first and note the report second, in one
  // expression.
  gep.on('game-detected', (detection) => (detection.enable(), reports.push('gep launch')));
  gep.on('game-exit', () => reports.push('gep exit'));
  overlay.on('game-launched', (launch) => (launch.inject(), reports.push('overlay launch')));
  overlay.on('game-exit', () => reports.push('overlay exit'));
  utility.on('game-launched', () => reports.push('utility launch'));
  utility.on('game-exit', () => reports.push('utility exit'));
  // Only one game is registered here, while the utility package tracks unsupported games as well.
  // The expectations for fewer packages rest on this difference.
  await overlay.registerGames({ gamesIds: [GAME_ID] });
  await utility.trackGames({ all: true, includeUnsupported: true });
  return reports;
}

async function inGame() {
  const stage = overlayStage();
  await listen(stage);
  stage.script.launchGame(GAME);
  const { scripted, screen } = stage.platform;
  // Without a `gameId` the overlay belongs to the launched game. It has no position, so it starts
  // at the game's corner and covers 300 by 150 pixels from there.
  const open = async (name: string, level?: number, gameId = GAME_ID) => {
    const widget = await scripted.overlay.createWindow({
      name,
      level,
      gameIds: [gameId],
      size: { width: 300, height: 150 },
    });
    widget.window.showInactive();
    return widget as Widget;
  };
  return { ...stage, overlay: scripted.overlay, screen, open };
}

describe('reports', () => {
  it.each(['before', 'after'])('come once from each package for a game started %s the app', async (when) => {
    const stage = overlayStage();
    if (when === 'before') stage.script.launchGame(GAME);
    const reports = await listen(stage);
    if (when === 'after') stage.script.launchGame(GAME);
    stage.script.exitGame(GAME_ID);
    // The order among the packages is left open by sorting, but a report that came twice would
    // still make the lists differ.
    expect(reports.toSorted()).toEqual(
      ['gep', 'overlay', 'utility'].flatMap((name) => [`${name} exit`, `${name} launch`]),
    );
  });

  it.each([
    ['an unregistered game', { classId: 10902 }, ['gep launch', 'utility launch']],
    ['an unsupported game', { isUnsupported: true }, ['utility launch']],
  ])('of %s come from fewer packages', async (_name, facts, expected) => {
    const stage = overlayStage();
    const reports = await listen(stage);
    stage.script.launchGame({ ...GAME, ...facts });
    expect(reports).toEqual(expected);
  });

  it('tell of the game again when its display has another scale', async () => {
    const { runtime, overlay } = await inGame();
    const scales: unknown[] = [];
    // This listener comes after the launch, so the single expected entry stems from the change of
    // scale alone.
    overlay.on('game-window-changed', ({ screen }) => scales.push(screen?.scaleFactor));
    const [first, ...others] = runtime.displays.all();
    // The game's bounds stay as they were. Only the first display is replaced by a copy with
    // another scale.
    runtime.displays.replace([{ ...first!, scaleFactor: 1.25 }, ...others]);
    expect(scales).toEqual([1.25]);
  });

  it('tell a late listener of the packages that are ready, unless it has left again', async () => {
    const { platform } = overlayStage();
    const [stays, leaves] = [vi.fn(), vi.fn()];
    platform.makeReady(['gep']).packages.on('ready', stays);
    // The subscription is given up in the same step, before a late notice can arrive.
    platform.packages.on('ready', leaves)[Symbol.dispose]();
    // Late listeners are told asynchronously. Without this wait the check that `leaves` was not
    // called would prove nothing.
    await setImmediate();
    expect(stays.mock.calls).toEqual([['gep', '1.0.0']]);
    expect(leaves).not.toHaveBeenCalled();
    expect(platform.overlay).toBeUndefined();
  });
});

describe('an overlay window', () => {
  it('stays at its place in the game when the game moves to a scaled display', async () => {
    const { open, script, screen } = await inGame();
    const widget = await open('a');
    widget.setBounds({ x: 30, y: 60 });
    // The widget's 30, 60 counts from the game's corner, which therefore lies at 100, 50 on the
    // screen.
    expect(screen.surfaces[0]?.bounds).toEqual({ x: 130, y: 110, width: 300, height: 150 });

    script.setGameWindow(GAME_ID, { bounds: ON_SCALED_DISPLAY });
    // The offset is still 30, 60, now from a corner at 2220, 150. Neither the offset nor the size
    // is multiplied by the scale of 1.5, as these bounds count physical pixels.
    expect(screen.surfaces[0]?.bounds).toEqual({ x: 2250, y: 210, width: 300, height: 150 });
    expect(widget.getBounds()).toEqual({ x: 30, y: 60, width: 300, height: 150 });
    expect(widget.getDisplay().scaleFactor).toBe(1.5);
  });

  it('lies on its level, also when it was opened again', async () => {
    const { open, overlay } = await inGame();
    for (const [name, level] of [['upper', 2], ['lower', 1], ['none'], ['middle', 1]] as const)
      await open(name, level);
    // The list runs from the lowest window to the highest, here none, lower, middle, upper, so
    // index 1 is `lower`. Opened again on level 1, it comes to lie above `middle`, which has been
    // there longer.
    overlay.getAllWindows()[1]!.window.destroy();
    await open('lower', 1);
    expect(overlay.getAllWindows().map(({ name }) => name)).toEqual(['none', 'middle', 'lower', 'upper']);
  });

  it.each<[string, (game: InGame, widget: Widget) => void]>([
    ['it is hidden', (_game, { window }) => window.hide()],
    ['its page hangs', (_game, { window }) => window.view.setAnswering(false)],
    ['the game loses the focus', ({ script }) => script.setGameWindow(GAME_ID, UNFOCUSED)],
    ['the game ends', ({ script }) => script.exitGame(GAME_ID)],
  ])('leaves the screen and lets go of a drag when %s', async (_name, happen) => {
    const game = await inGame();
    const widget = await game.open('a');
    // The button is not released by the script, so the drag is still going on when the overlay
    // leaves the screen.
    await game.script.mouse({ type: 'down', x: 10, y: 10 });
    expect(game.screen.surfaces).toMatchObject([{ isVisible: true, pointer: 'captured' }]);

    happen(game, widget);
    expect(game.screen.surfaces).toMatchObject([{ isVisible: false, pointer: 'watched' }]);
    // The page gets a release that the script did not send. Without it the page would believe the
    // button to be held still.
    expect(widget.window.view.inputs.at(-1)).toMatchObject({ type: 'up' });
  });
});

it('of two games each has only its own overlays and keys, whichever has the focus', async () => {
  const { overlay, script, screen, press, open } = await inGame();
  const OTHER = { ...GAME, classId: 5426, window: { bounds: ON_SCALED_DISPLAY } };
  await overlay.registerGames({ gamesIds: [GAME_ID, OTHER.classId] });
  const heard: string[] = [];
  const hear = (whose: string) => (_hotkey: unknown, state: string) => heard.push(`${whose} ${state}`);
  const own = await open('own');
  await open('other', undefined, OTHER.classId);
  // Both games use the same name and key for a hotkey, so only the game ids tell the two
  // registrations apart.
  overlay.hotkeys.register(platformHotkey('toggle', KEY.G), hear('own'), [GAME_ID]);
  overlay.hotkeys.register(platformHotkey('toggle', KEY.G), hear('other'), [OTHER.classId]);
  overlay.hotkeys.register(platformHotkey('more', KEY.H), hear('other'), [OTHER.classId]);
  const look = () => ({ isSeen: screen.surfaces[0]?.isVisible, keys: screen.chords.length });
  // H belongs to the other game alone, so here it reaches the game, and the screen knows a single
  // chord.
  expect([look(), press(KEY.H)?.reachedGame]).toEqual([{ isSeen: true, keys: 1 }, true]);

  script.keyDown(KEY.G);
  // The launch takes the focus while G is still down, which has to release the first game's
  // hotkey. `splice` then empties the list for the next check.
  script.launchGame(OTHER);
  expect(heard.splice(0)).toEqual(['own pressed', 'own released']);
  // The chords are now the other game's two, and its `toggle` takes G.
  expect([look(), press(KEY.G)?.reachedGame]).toEqual([{ isSeen: false, keys: 2 }, false]);
  expect(heard.splice(0)).toEqual(['other pressed', 'other released']);
  // The hidden overlay stays with its own game on the unscaled display, though the active game
  // lies on the scaled one.
  expect(own.getDisplay().scaleFactor).toBe(1);

  // Removes the name for the other game only, and the last check shows that the first game's
  // `toggle` still works.
  overlay.hotkeys.unregister('toggle', [OTHER.classId]);
  script.exitGame(OTHER.classId);
  script.setGameWindow(GAME_ID, GAME.window);
  press(KEY.G);
  expect([look(), heard]).toEqual([{ isSeen: true, keys: 1 }, ['own pressed', 'own released']]);
});

describe('the pointer', () => {
  // The overlay covers x 0 to 299. At 10 the page takes the pointer, at 200 the window sees it but
  // its page lets it through, and 300 is just outside.
  it.each([
    ['passThrough', 10, { isSeen: false, reachedGame: true }],
    ['passThroughAndNotify', 10, { isSeen: true, reachedGame: true }],
    ['noPassThrough', 10, { isSeen: true, reachedGame: false }],
    ['noPassThrough', 200, { isSeen: true, reachedGame: true }],
    ['noPassThrough', 300, { isSeen: false, reachedGame: true }],
  ] as const)('in mode %s, at x %i, on a page that takes it left of 100', async (mode, x, expected) => {
    const { open, script } = await inGame();
    const { overlayOptions, window } = await open('a');
    overlayOptions.passthrough = mode;
    window.view.takesPointer = (point) => point.x < 100;
    await script.mouse({ type: 'move', x, y: 10 });
    // Read before the press, so that it tells of the move alone. The move shows up in `hovered`
    // and not in `inputs`, which is why one input at most is expected below.
    const isSeen = window.view.hovered !== undefined;
    const { reachedGame } = await script.mouse({ type: 'down', x, y: 10 });
    expect({ isSeen, reachedGame }).toEqual(expected);
    expect(window.view.inputs).toHaveLength(reachedGame ? 0 : 1);
  });

  it('falls through the upper window to a lower one, which loses it to whatever appears above', async () => {
    const { open, script } = await inGame();
    // Both have the same level, so the one opened later lies above.
    const [lower, upper] = [await open('lower'), await open('upper')];
    upper.window.view.takesPointer = () => false;
    expect(await script.mouse({ type: 'wheel', x: 10, y: 10, deltaY: 100 })).toMatchObject({
      receivers: ['lower'],
    });

    upper.window.view.takesPointer = () => true;
    // The pointer does not move here. The new frame is what makes the platform ask again who is
    // under it, and the answer needs a turn of the event loop.
    upper.window.view.emit('frame', new Uint8Array());
    await setImmediate();
    expect([upper, lower].map(({ window }) => window.view.hovered)).toEqual([{ x: 10, y: 10 }, undefined]);
  });

  // The overlay ends at x 300, so 500 is over the game alone. Whoever got the press keeps the
  // moves and the release, and the next press goes by position again, hence the negated
  // expectation.
  it.each([
    ['the game', 500, 10, true],
    ['a window', 10, 500, false],
  ])('stays with %s from press to release', async (_name, from, to, reachedGame) => {
    const { open, script } = await inGame();
    await open('a');
    await script.mouse({ type: 'down', x: from, y: 10 });
    expect(await script.mouse({ type: 'move', x: to, y: 10 })).toMatchObject({ reachedGame });
    expect(await script.mouse({ type: 'up', x: to, y: 10 })).toMatchObject({ reachedGame });
    expect(await script.mouse({ type: 'down', x: to, y: 10 })).toMatchObject({ reachedGame: !reachedGame });
  });
});

describe('the presenter', () => {
  it('exists only while a window does, and hears keys only while the game has the focus', async () => {
    const { open, script, screen } = await inGame();
    expect(screen.isOpen).toBe(false);
    const { window } = await open('a');
    expect(screen).toMatchObject({ isOpen: true, hearsKeys: true });
    // Losing the focus stops the keys but leaves the presenter open. Closing the last window is
    // what ends it.
    script.setGameWindow(GAME_ID, UNFOCUSED);
    expect(screen.hearsKeys).toBe(false);
    window.close();
    expect(screen.isOpen).toBe(false);
  });

  it('releases the held keys when it dies, and the next one is told everything', async () => {
    const { open, overlay, screen } = await inGame();
    const states: string[] = [];
    overlay.hotkeys.register(platformHotkey('a', KEY.G), (_hotkey, state) => states.push(state), [GAME_ID]);
    // The bytes 1, 2, 3 are `AQID` in Base64, which identifies this frame in the new presenter.
    (await open('a')).window.view.emit('frame', Uint8Array.of(1, 2, 3));
    // The key comes from the presenter itself and not from the script, since the presenter is what
    // dies while it is held.
    screen.emit('key', KEY.G, true);

    screen.emit('died', 'killed');
    expect([screen.isOpen, states]).toEqual([false, ['pressed', 'released']]);
    // The presenter is opened again after a pause, so the test polls for it, for at most 20
    // seconds.
    await vi.waitUntil(() => screen.isOpen, 20_000);
    // The page has drawn nothing since, so the picture must have been kept and handed over again,
    // as must the chords.
    expect(screen.layers(ON_FIRST_DISPLAY, 0)).toMatchObject([{ isVisible: true, png: 'AQID' }]);
    expect(screen.chords).toMatchObject([{ keyCode: KEY.G }]);
  });
});

describe('hotkeys', () => {
  // Modifiers have to match exactly: Ctrl+G fires `ctrl` and not `plain`, and Alt+G fires neither.
  // H counts only while Tab is held.
  it.each([
    [[KEY.G], ['plain']],
    [[KEY.CTRL, KEY.G], ['ctrl']],
    [[KEY.ALT, KEY.G], []],
    [[KEY.H], []],
    [[KEY.TAB, KEY.H], ['with-tab']],
  ])('keys %j fire %j, and only other keys reach the game', async (keys, receivers) => {
    const { overlay, press, open } = await inGame();
    // Hotkeys keep their keys from the game only while an overlay is open, so the expectation on
    // `reachedGame` needs one.
    await open('a');
    overlay.hotkeys.register(platformHotkey('plain', KEY.G), vi.fn(), [GAME_ID]);
    overlay.hotkeys.register(platformHotkey('ctrl', KEY.G, { ctrl: true }), vi.fn(), [GAME_ID]);
    overlay.hotkeys.register(platformHotkey('with-tab', KEY.H, { custom: KEY.TAB }), vi.fn(), [GAME_ID]);
    expect(press(...keys)).toEqual({ receivers, reachedGame: receivers.length === 0 });
  });

  it('take no key from the game while an overlay hangs, or there is none', async () => {
    const { overlay, open, press, screen } = await inGame();
    overlay.hotkeys.register(platformHotkey('a', KEY.G), vi.fn(), [GAME_ID]);
    const { window } = await open('a');
    const { view } = window;
    view.setAnswering(false);
    expect([screen.chords, press(KEY.G)?.reachedGame]).toEqual([[], true]);
    // The chords return as soon as the page answers again, without a new registration.
    view.setAnswering(true);
    expect([screen.chords.length, press(KEY.G)?.reachedGame]).toEqual([1, false]);
    window.destroy();
    expect([screen.chords, press(KEY.G)?.reachedGame]).toEqual([[], true]);
  });

  it('replace the hotkey of the same name', async () => {
    const { overlay, press } = await inGame();
    const [old, current] = [vi.fn(), vi.fn()];
    overlay.hotkeys.register(platformHotkey('a', KEY.G), old, [GAME_ID]);
    // The name decides and not the key: after this G belongs to no hotkey, though the second
    // registration uses H.
    overlay.hotkeys.register(platformHotkey('a', KEY.H), current, [GAME_ID]);
    press(KEY.G);
    press(KEY.H);
    expect(old).not.toHaveBeenCalled();
    expect(current.mock.calls.map(([, state]) => state)).toEqual(['pressed', 'released']);
  });

  it('are released when the game loses the focus, and silent without it', async () => {
    const { overlay, script, press } = await inGame();
    const states: string[] = [];
    overlay.hotkeys.register(platformHotkey('a', KEY.TAB), (_hotkey, state) => states.push(state), [GAME_ID]);
    script.keyDown(KEY.TAB);
    // A second press without a release is what a held key sends. It must not be heard as another
    // `pressed`.
    script.keyDown(KEY.TAB);
    script.setGameWindow(GAME_ID, UNFOCUSED);
    // The press without focus adds nothing, so the release comes from the loss of focus. No
    // overlay is open here, which shows that hotkeys are heard without one.
    press(KEY.TAB);
    expect(states).toEqual(['pressed', 'released']);
  });
});
