/*
 * Drives the overlay through a scripted game and checks what a player or a page would notice: open
 * windows and their sizes, loads of data, hotkeys, navigation and tracked events. A test launches
 * the game, enters client phases one after another, and then looks at the result. Changes made
 * outside a phase, such as a setting or a key press, need settle before they can be checked.
 */
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { TFT_IPC_MESSAGE, TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import { TftInGameOverlayHotkeys as Hotkey } from '@corvantile/game-tft/overlay/hotkeys';
import { TftOverlayWidgetNameElectron as Window } from '@corvantile/game-tft/overlay/widgets';
import { TftSettingsKey as Key } from '@corvantile/game-tft/types/desktop/settings.types';
import { DEFAULT_GAME_SET } from '@corvantile/game-tft/types/game-set';
import { KEY, ON_SCALED_DISPLAY } from '@corvantile/platform/overlay/scripted/overlay-stage.fixture';
import { trackedEvents } from '@corvantile/testing/tracked-events';
import { describe, expect, it } from 'vitest';
import { calcBestScale } from './overlay-controller';
import { TFT_GAME, tftOverlayBed } from './overlay.fixture';

/**
 * GameStart is enough to open the overlay. Tests that must prepare a mock or a listener before the
 * launch take the bed directly instead.
 */
async function inMatch() {
  const bed = await tftOverlayBed();
  await bed.launch();
  await bed.enter('GameStart');
  return bed;
}

it("reports the overlay's end once", async () => {
  // Tracking begins before the launch, so the empty list below also proves that a start reports
  // nothing.
  const events = trackedEvents();
  const { enter, stop } = await inMatch();
  expect(events).toEqual([]);
  await enter('EndOfGame');
  // The overlay is already closed here, so the stop of the game must not report its end a second
  // time.
  await stop();
  expect(events.map(([name]) => name)).toEqual(['TFT overlay unloaded']);
});

describe('placement', () => {
  it('chooses the first scale, and tells the pages of a game window that was there before the app', async () => {
    const { launch, enter, openWindows, appSettings, dimensions } = await tftOverlayBed();
    // This display has a factor of 1.5: the game's 1500 × 900 are 1000 × 600 in logical units.
    await launch(ON_SCALED_DISPLAY);
    await enter('InProgress');
    expect(appSettings.get(Key.TFT_OVERLAY_SCALE)).toBe(1);
    expect(dimensions.getGameScreenInfo()).toEqual({
      width: 1500,
      height: 900,
      logicalWidth: 1000,
      logicalHeight: 600,
    });
    // The game's height leaves the live companion less than that scale.
    expect(openWindows().map(({ bounds }) => [bounds.width, bounds.height])).toEqual([
      [1500, 900],
      [979, 660],
      [1500, 900],
    ]);
  });

  it("follows the game's size and the user's scale, which no size changes again", async () => {
    const { script, settle, settings, openWindows } = await inMatch();
    // Windows are listed as main, live companion, highlights, so index 1 is the companion. It is a
    // function because the bounds change during the test.
    const companion = () => openWindows()[1]!.bounds;
    expect(companion()).toMatchObject({ width: 830, height: 560 });
    // The larger game lets the companion grow from 830 × 560 to 1290 × 870. It stays centred
    // across: 1920 less 1290 leaves 630, half of which is the 315 of x.
    script.setGameWindow(TFT_GAME.classId, { bounds: { x: 0, y: 0, width: 1920, height: 1080 } });
    await settle();
    expect(companion()).toEqual({ x: 315, y: 65, width: 1290, height: 870 });
    // Two thirds of 1290 × 870 is 860 × 580.
    settings.setDefaultScale(2 / 3);
    await settle();
    expect(companion()).toMatchObject({ width: 860, height: 580 });
  });

  // The values fit the smaller of width / 1920 and height / 1080, held between 1 and 2. So 2160 ×
  // 3840 gives 1.125 by its width, 5120 × 2880 stops at 2, and an empty size gives 1.
  it.each([
    [5120, 2880, 2],
    [2880, 1620, 1.5],
    [3840, 1080, 1],
    [2160, 3840, 1.125],
    [1280, 720, 1],
    [0, 0, 1],
  ])('gives a game of %i × %i the scale %d', (width, height, scale) => {
    expect(calcBestScale({ width, height })).toBe(scale);
  });
});

describe('start and end', () => {
  it.each([
    'PreEndOfGame',
    'EndOfGame',
    'TerminatedInError',
    'WaitingForStats',
    'Lobby',
    'ReadyCheck',
  ] as const)('starts once, and ends at %s', async (phase) => {
    const { enter, openWindows, data } = await inMatch();
    // The overlay has been open since GameStart, so this second match phase must not load again:
    // init still shows a single call.
    await enter('InProgress');
    expect([openWindows().length, data.init.mock.calls]).toEqual([3, [['16.24', 1100]]]);
    // Forgets the calls made during the start, so the count below belongs to the end alone.
    data.clear.mockClear();
    await enter(phase);
    expect([openWindows().length, data.clear.mock.calls.length]).toEqual([0, 1]);
  });

  it.each([
    ['a reconnect', ['Reconnect', 'InProgress'], 3],
    ['a return after an error', ['TerminatedInError', 'InProgress'], 3],
    ['a match that ends while the player is disconnected', ['Reconnect', 'EndOfGame'], 0],
    ['the match after that', ['Reconnect', 'EndOfGame', 'Lobby', 'InProgress'], 3],
  ] as const)('after %s', async (_, phases, windowCount) => {
    const { enter, openWindows, data } = await inMatch();
    // Counted after the first start. The last row is the one with more than two phases, and its
    // new match must add exactly one load.
    const loads = data.init.mock.calls.length;
    for (const phase of phases) await enter(phase);
    expect(openWindows()).toHaveLength(windowCount);
    if (phases.length > 2) expect(data.init.mock.calls.length).toBe(loads + 1);
  });

  it('waits for no load: neither the close, nor the next match, nor the stop of the game', async () => {
    const { launch, enter, stop, openWindows, data } = await tftOverlayBed();
    // A promise that never settles: any step that waited for the load would hang.
    data.init.mockReturnValue(new Promise(() => {}));
    await launch();
    await enter('InProgress');
    await enter('EndOfGame');
    expect(openWindows()).toEqual([]);
    await enter('Lobby');
    await enter('GameStart');
    // The second match loads for itself, though the first load is still pending.
    expect([openWindows().length, data.init.mock.calls.length]).toEqual([3, 2]);
    await stop();
    expect(openWindows()).toEqual([]);
  });

  it('loads nothing for a match that ends before its version is known', async () => {
    const { launch, enter, client, data, openWindows } = await tftOverlayBed();
    // Resolves at the abort and not before, so the version stays unknown until the overlay gives
    // up the match.
    client.waitForGameSetInputs.mockImplementation(
      (signal) => new Promise((resolve) => signal.addEventListener('abort', () => resolve(null))),
    );
    await launch();
    await enter('InProgress');
    // The phase stays the same, but the queue turns out not to be supported, which ends the start
    // while it waits for the version.
    await enter('InProgress', { isGameSupported: false });
    expect([openWindows(), data.init.mock.calls]).toEqual([[], []]);
  });

  it('closes after a start that failed, and starts again at the next phase', async () => {
    const { launch, enter, client, openWindows } = await tftOverlayBed();
    // Fails once; the next phase finds the mock working again.
    client.waitForGameSetInputs.mockRejectedValueOnce(new Error('broken'));
    await launch();
    await enter('GameStart');
    expect(openWindows()).toEqual([]);
    await enter('InProgress');
    expect(openWindows()).toHaveLength(3);
  });

  it('follows its switch, however quickly it is thrown, and a reset of the settings', async () => {
    const { appSettings, settle, enter, openWindows, data, bus } = await inMatch();
    // Not followed by settle, because entering the next phase comes after it. That phase must not
    // reopen what the switch has closed.
    appSettings.set(Key.TFT_OVERLAY_IS_ENABLED, false);
    await enter('InProgress');
    expect(openWindows()).toEqual([]);
    // The three changes come without a pause. The last one counts, and they cost one further load,
    // not two.
    for (const isEnabled of [true, false, true]) appSettings.set(Key.TFT_OVERLAY_IS_ENABLED, isEnabled);
    await settle();
    expect([openWindows().length, data.init.mock.calls.length]).toEqual([3, 2]);
    appSettings.set(Key.TFT_OVERLAY_IS_ENABLED, false);
    // After the reset the switch is back at its default, which is on. The overlay learns of it
    // from the bus event.
    appSettings.resetToDefault();
    bus.dispatchEvent(CommonEventBusKeys.RESET_APP_SETTINGS);
    await settle();
    expect(openWindows()).toHaveLength(3);
  });

  it('switched on between two matches, opens with the next', async () => {
    const { appSettings, settle, enter, openWindows } = await inMatch();
    appSettings.set(Key.TFT_OVERLAY_IS_ENABLED, false);
    await enter('EndOfGame');
    await enter('Lobby');
    // No match is running, so the switch alone opens nothing.
    appSettings.set(Key.TFT_OVERLAY_IS_ENABLED, true);
    await settle();
    expect(openWindows()).toEqual([]);
    await enter('GameStart');
    expect(openWindows()).toHaveLength(3);
  });

  it("closes one of its own windows at a page's wish, and no other", async () => {
    const { overlay, overlays, settle, openWindows } = await inMatch();
    // A window that the overlay did not open. It is asked to close as well and has to survive.
    await overlays.openWindow('a');
    for (const name of [Window.HIGHLIGHTS, 'a']) await overlay.closeWidgetWindow(name);
    await settle();
    expect(openWindows().map(({ name }) => name)).toEqual([
      Window.MAIN_WINDOW,
      Window.LIVE_COMPANION_WINDOW,
      'a',
    ]);
  });
});

it('opens the guide of the selected composition on the second screen if that is shown, else in the main window', async () => {
  const { bus, heard, settings, windows } = await inMatch();
  const [main, second] = [
    heard(CommonEventBusKeys.ON_NAVIGATE),
    heard(TFT_IPC_MESSAGE.TFT_LIVE_COMPANION_NAVIGATE),
  ];
  // No composition is selected yet, so this must lead to no navigation.
  bus.dispatchEvent(Event.TFT_GUIDE_SELECTED);
  // The second screen gets the guide only when its window is both open and not hidden, as for C. A
  // is not open and the next one is hidden, so both go to the main window.
  for (const [slug, isOpened, isHidden] of [
    ['A', false, false],
    ['../B?', true, true],
    ['C', true, false],
  ] as const) {
    settings.setSelectedTeamCompositionSlug(slug);
    windows.isOpened.mockReturnValue(isOpened);
    windows.isHidden.mockReturnValue(isHidden);
    bus.dispatchEvent(Event.TFT_GUIDE_SELECTED);
  }
  // The slug is encoded as one part of the path: '../B?' becomes '..%2FB%3F', so its slash and
  // question mark cannot change the route.
  expect([main, second]).toEqual([
    ['A', '..%2FB%3F'].map((slug) => `/tft/${DEFAULT_GAME_SET}/comps-guide/${slug}`),
    [`/tft/${DEFAULT_GAME_SET}/comps-guide/C`],
  ]);
});

it('without reports from the match has one window and one key, also for a player whom nobody names', async () => {
  const { launch, enter, client, openWindows, script } = await tftOverlayBed();
  // Set before the launch, since both the windows and the default keys depend on it.
  client.hasMatchReports.mockReturnValue(false);
  await launch();
  await enter('InProgress', { observableSummoner: null, queueInfo: null });
  expect(openWindows().map(({ name }) => name)).toEqual([Window.MAIN_WINDOW]);
  expect(script.inspect().hotkeys).toEqual([Hotkey.OVERLAY_TOGGLE]);

  await enter('PreEndOfGame');
  expect(openWindows()).toEqual([]);
  // The player had only lost the connection.
  await enter('InProgress');
  expect(openWindows()).toHaveLength(1);
});

describe('hotkeys', () => {
  it('are installed once for each run of the game, at the first supported queue', async () => {
    const { launch, enter, stop, heard, script } = await tftOverlayBed();
    const notices = heard(Event.TFT_OVERLAY_HOTKEY_CHANGED_ELECTRON);
    await launch();
    // In a lobby an unknown queue does not count as TFT, and neither does an unsupported one.
    for (const isGameSupported of [null, false]) await enter('Lobby', { isGameSupported });
    expect(notices).toEqual([]);
    await enter('Lobby', { observableSummoner: null });
    // A second supported phase in the same run, which must bring no second notice.
    await enter('Matchmaking');
    expect(notices).toMatchObject([[{ binding: 'Ctrl+Z', keycode: 90, modifier: 0 }, { binding: 'Ctrl+X' }]]);
    await stop();
    expect(script.inspect().hotkeys).toEqual([]);
    // The stop has cleared the flag, so a new run installs and announces the keys again.
    await launch();
    await enter('Lobby');
    expect(notices).toHaveLength(2);
  });

  it("toggle at the press, with the user's keys in place of the defaults", async () => {
    const events = trackedEvents();
    const { bus, press, enter, settle, heard } = await inMatch();
    const toggles = heard(Event.TFT_OVERLAY_TOGGLE_CHANGED);
    const own = { title: '', keyCode: KEY.G, modifiers: { alt: true } };
    // Alt+G takes the place of Ctrl+Z for the overlay's toggle; the companion keeps Ctrl+X.
    bus.dispatchEvent(CommonEventBusKeys.HOTKEY_CHANGED_ELECTRON, { [Hotkey.OVERLAY_TOGGLE]: own });
    for (const keys of [
      [KEY.CTRL, 90],
      [KEY.ALT, KEY.G],
      [KEY.CTRL, 88],
      [KEY.CTRL, 88],
    ])
      press(...keys);
    await settle();
    // Ctrl+Z no longer does anything and Alt+G hides the overlay once, hence a single false. The
    // two presses of Ctrl+X, key code 88, load the companion and unload it again.
    expect(toggles).toEqual([false]);
    expect(events).toEqual([
      ['TFT Live companion loaded', { Game: 'tft', 'Is Overlay': 'Overlay', 'Quick combination used': true }],
      ['TFT live companion unloaded', { Game: 'tft', 'Is Overlay': 'Overlay' }],
    ]);

    // In the menus they would change what the next match begins with.
    await enter('EndOfGame');
    // Emptied in place, because the tracker goes on filling this same array.
    events.length = 0;
    press(KEY.ALT, KEY.G);
    press(KEY.CTRL, 88);
    await settle();
    // The toggles still hold the one value from the match, so neither press got through.
    expect([toggles, events]).toEqual([[false], []]);
  });
});
