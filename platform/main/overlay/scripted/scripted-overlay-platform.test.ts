import { setImmediate } from 'node:timers/promises';
import { describe, expect, it, vi } from 'vitest';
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

/** Listens as the app's services do. */
async function listen({ platform }: Stage): Promise<string[]> {
  const { gep, overlay, utility } = platform.makeReady().scripted;
  const reports: string[] = [];
  gep.on('game-detected', (detection) => (detection.enable(), reports.push('gep launch')));
  gep.on('game-exit', () => reports.push('gep exit'));
  overlay.on('game-launched', (launch) => (launch.inject(), reports.push('overlay launch')));
  overlay.on('game-exit', () => reports.push('overlay exit'));
  utility.on('game-launched', () => reports.push('utility launch'));
  utility.on('game-exit', () => reports.push('utility exit'));
  await overlay.registerGames({ gamesIds: [GAME_ID] });
  await utility.trackGames({ all: true, includeUnsupported: true });
  return reports;
}

async function inGame() {
  const stage = overlayStage();
  await listen(stage);
  stage.script.launchGame(GAME);
  return { ...stage, overlay: stage.platform.scripted.overlay };
}

describe('reports', () => {
  it.each(['before', 'after'])('come once from each package for a game started %s the app', async (when) => {
    const stage = overlayStage();
    if (when === 'before') stage.script.launchGame(GAME);
    const reports = await listen(stage);
    if (when === 'after') stage.script.launchGame(GAME);
    stage.script.exitGame(GAME_ID);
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

  it('tell a late listener of the packages that are ready, unless it has left again', async () => {
    const { platform } = overlayStage();
    const [stays, leaves] = [vi.fn(), vi.fn()];
    platform.makeReady(['gep']).packages.on('ready', stays);
    platform.packages.on('ready', leaves)[Symbol.dispose]();
    await setImmediate();
    expect(stays.mock.calls).toEqual([['gep', '1.0.0']]);
    expect(leaves).not.toHaveBeenCalled();
    expect(platform.overlay).toBeUndefined();
  });
});

describe('an overlay window', () => {
  it('stays at its place in the game when the game moves to a scaled display', async () => {
    const { overlay, script } = await inGame();
    const widget = await overlay.createWindow({ name: 'a', size: { width: 300, height: 150 } });
    widget.setBounds({ x: 30, y: 60 });
    expect(widget.window.getBounds()).toEqual({ x: 130, y: 110, width: 300, height: 150 });

    script.setGameWindow(GAME_ID, { bounds: ON_SCALED_DISPLAY });
    expect(widget.window.getBounds()).toEqual({ x: 2140, y: 140, width: 200, height: 100 });
    expect(widget.getBounds()).toEqual({ x: 30, y: 60, width: 300, height: 150 });
  });

  it.each([
    ['passThrough', 10, { reachedGame: true, receivers: [] }],
    ['passThroughAndNotify', 10, { reachedGame: true, receivers: ['a'] }],
    ['noPassThrough', 10, { reachedGame: false, receivers: ['a'] }],
    ['noPassThrough', 300, { reachedGame: true, receivers: [] }],
  ] as const)('in mode %s shares a click at x %i as it should', async (mode, x, expected) => {
    const { overlay, script } = await inGame();
    const widget = await overlay.createWindow({ name: 'a', size: { width: 300, height: 150 } });
    widget.overlayOptions.passthrough = mode;
    expect(await script.mouse({ type: 'move', x, y: 10 })).toEqual({ reachedGame: true, receivers: [] });
    widget.window.showInactive();
    expect(await script.mouse({ type: 'down', x, y: 10 })).toEqual(expected);
  });
});

describe('hotkeys', () => {
  it.each([
    [[KEY.G], ['plain']],
    [[KEY.CTRL, KEY.G], ['ctrl']],
    [[KEY.ALT, KEY.G], []],
    [[KEY.H], []],
    [[KEY.TAB, KEY.H], ['with-tab']],
  ])('keys %j fire %j, and only other keys reach the game', async (keys, receivers) => {
    const { overlay, press } = await inGame();
    overlay.hotkeys.register(platformHotkey('plain', KEY.G), vi.fn());
    overlay.hotkeys.register(platformHotkey('ctrl', KEY.G, { ctrl: true }), vi.fn());
    overlay.hotkeys.register(platformHotkey('with-tab', KEY.H, { custom: KEY.TAB }), vi.fn());
    expect(press(...keys)).toEqual({ receivers, reachedGame: receivers.length === 0 });
  });

  it('replace the hotkey of the same name', async () => {
    const { overlay, press } = await inGame();
    const [old, current] = [vi.fn(), vi.fn()];
    overlay.hotkeys.register(platformHotkey('a', KEY.G), old);
    overlay.hotkeys.register(platformHotkey('a', KEY.H), current);
    press(KEY.G);
    press(KEY.H);
    expect(old).not.toHaveBeenCalled();
    expect(current.mock.calls.map(([, state]) => state)).toEqual(['pressed', 'released']);
  });

  it('are released when the game loses the focus, and silent without it', async () => {
    const { overlay, script, press } = await inGame();
    const states: string[] = [];
    overlay.hotkeys.register(platformHotkey('a', KEY.TAB), (_hotkey, state) => states.push(state));
    script.keyDown(KEY.TAB);
    script.keyDown(KEY.TAB);
    script.setGameWindow(GAME_ID, { bounds: ON_FIRST_DISPLAY, focused: false });
    press(KEY.TAB);
    expect(states).toEqual(['pressed', 'released']);
  });
});
