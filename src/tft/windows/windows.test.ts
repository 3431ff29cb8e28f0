/*
 * Drives the windows controller through the phases of a session and checks which windows are open,
 * where they lie and when they are raised. `setUp` joins the controller to a bed of windows,
 * displays, store and clock, with a real bridge and a faked source of game sets. Tests move on
 * with `enter`, and advance the clock by hand wherever a delayed close has to come due. Most of
 * the rules under test hang on the phase before the current one, so the order of the phases
 * matters.
 */
import { DisplaysServiceImpl } from '@corvantile/common/services/displays-service/displays-service.impl';
import { AWAY_MS } from '@corvantile/common/services/windows-manager-service/unasked-windows';
import {
  display,
  windowsBed,
} from '@corvantile/common/services/windows-manager-service/windows-manager-service.fixture';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameWindowInfo } from '@corvantile/corv-shared/desktop/types/game-window';
import type { TftDesktopServices } from '@corvantile/game-tft/desktop-bridge';
import { TFT_IPC_MESSAGE } from '@corvantile/game-tft/events';
import { TftWindowKey } from '@corvantile/game-tft/manifest';
import { TftSettingsKey } from '@corvantile/game-tft/types/desktop/settings.types';
import type { GameSet } from '@corvantile/game-tft/types/game-set';
import { expect, test, vi } from 'vitest';
import { IN_LOBBY, sessionOn, TFT } from '../client/session.fixture';
import { createDesktopBridge } from './desktop-bridge';
import { GameSetUpdates } from './game-set-updates';
import { COMPANION_CLOSE_DELAY_MS, TftStoreKeys, TftWindowsControllerImpl } from './windows-controller';

const { CORV_WEB_TFT: MAIN, CORV_LC_TFT: COMPANION } = TftWindowKey;

/**
 * The snapshot is what the client reports at first. Tests leave the queue or the summoner out of
 * it to get a session that the controller does not follow yet.
 */
async function setUp(snapshot = IN_LOBBY) {
  const bed = await windowsBed();
  const { bus, manager, runtime, settings, store } = bed;
  const session = sessionOn(bed, snapshot);
  const { clientState, auth, games } = session;
  const displays = new DisplaysServiceImpl(runtime);
  // The cast covers for the services left out: the bridge operations used here get by with
  // settings and displays.
  const services = { settingsService: settings, displaysService: displays } as unknown as TftDesktopServices;
  const bridge = createDesktopBridge(services, runtime.desktop);
  // One holder for the current set, so that `applyGameVersion` changes what `getGameSet` answers
  // afterwards.
  const sets = { default: 'set18' as GameSet };
  const data = {
    getGameSet: () => sets.default,
    defineGameSet: vi.fn(async () => sets.default),
    applyGameVersion: vi.fn(async (): Promise<GameSet> => (sets.default = 'set19')),
  };
  const gameSets = new GameSetUpdates(bus, clientState, { getCurrentDefaultSet: data.getGameSet }, data);
  // `focusGame` changes this very object, which the overlay fake hands out at each call.
  const gameWindow = { focused: true };
  const controller = bed.own(
    new TftWindowsControllerImpl(bus, bed.clock, {
      clientState,
      auth,
      games,
      overlays: { getActiveGameWindowInfo: () => gameWindow },
      displays,
      store,
      bridge,
      data,
      gameSets,
      windows: manager,
    }),
  );
  // The controller's listeners for the version and the game window are in place before the client
  // state starts.
  await controller.onGameStarted();
  await clientState.start();
  await bed.settle();
  /** The player goes to the game's window, or to another. */
  async function focusGame(focused: boolean): Promise<void> {
    // Set before the event goes out, because the controller reads the focus from the overlay
    // service while handling it. The report carries no window info for that reason.
    gameWindow.focused = focused;
    const report = { gameId: TFT.classId, gameWindowInfo: null, gameInputInfo: null };
    bus.dispatchEvent(DesktopEventBusKeys.GAME_WINDOW_UPDATED, report);
    await bed.settle();
  }
  const opened = () => [MAIN, COMPANION].filter((key) => manager.isOpened(key));
  return { ...bed, ...session, bridge, data, controller, focusGame, opened };
}

test('the search puts the companion on the second display, where it stays as the user leaves it', async () => {
  const { enter, opened, manager, store, clock } = await setUp();
  // This is the spy's live list, so it also holds the calls made after this line.
  const raised = vi.spyOn(manager, 'bringToFront').mock.calls;
  const displayOfCompanion = () => manager.getWindowDisplayId(COMPANION)?.handle;
  await enter('Matchmaking');
  expect(opened()).toEqual([MAIN, COMPANION]);
  expect([displayOfCompanion(), store.get(TftStoreKeys.TFT_LC_WINDOW_DEFAULT_MONITORS_TOTAL)]).toEqual([
    2,
    '2',
  ]);

  // Stands for the user's own move. The companion is placed just when the controller opens it, so
  // no later phase brings it back to display 2.
  manager.moveToDisplay(COMPANION, 1);
  await enter('ReadyCheck', 'Loading', 'GameStart', 'Ingame', 'End_of_game');
  expect(displayOfCompanion()).toBe(1);
  // One raise for the whole match, and without the focus, as the second argument says.
  expect(raised).toEqual([[COMPANION, false]]);
  await clock.advance(COMPANION_CLOSE_DELAY_MS);
  expect(opened()).toEqual([MAIN]);
});

// Either cause denies the companion a window of its own, so a new search closes it and places the
// main window on the primary display. Its right edge, x plus width, then lies at 1920.
test.each(['one display', 'the setting'])(
  'with %s, the main window goes into the corner instead',
  async (cause) => {
    const { enter, opened, manager, runtime, settings } = await setUp();
    if (cause === 'one display') runtime.displays.replace([display(1, 0, 1920, 1080)]);
    else settings.set(TftSettingsKey.TFT_LC_DISABLE_MULTIPLE_SCREENS, true);
    await enter('Matchmaking');
    const { x, width } = manager.getWindowRect(MAIN)!;
    expect([opened(), x + width]).toEqual([[MAIN], 1920]);
  },
);

test('a maximised main window behind the game is not moved, since that would give it the focus', async () => {
  const { enter, runtime, open } = await setUp();
  runtime.displays.replace([display(1, 0, 1920, 1080)]);
  const window = await open(MAIN);
  window.maximize();
  // Watched from after `maximize`, so that only moves made by the search count.
  const moves = vi.spyOn(window, 'setBounds');
  await enter('Matchmaking');
  expect(moves).not.toHaveBeenCalled();
});

// Two things come apart here: MAIN becomes the active window at once, while the window itself is
// held back as long as the game runs. The placing has to wait with it, since it is passed as the
// callback for when the window is shown.
test("the main window covers none of the game's own menus: it takes its place once the player has left them", async () => {
  const { enter, opened, manager, runtime, bus, clock } = await setUp();
  runtime.displays.replace([display(1, 0, 1920, 1080)]);
  bus.dispatchEvent(DesktopEventBusKeys.GAME_LAUNCHED, TFT);
  await enter('Matchmaking', 'Lobby', 'Matchmaking', 'Ingame', 'End_of_game');
  await clock.advance(AWAY_MS);
  expect([opened(), manager.getActiveWindow()]).toEqual([[], MAIN]);
  bus.dispatchEvent(DesktopEventBusKeys.GAME_EXIT, TFT);
  await clock.advance(AWAY_MS);
  const { x, width } = manager.getWindowRect(MAIN)!;
  expect([opened(), x + width]).toEqual([[MAIN], 1920]);
});

// A search that falls back to the lobby closes the companion at once, but after ReadyCheck the
// previous phase is no longer Matchmaking, so it stays. The end of a match closes it after the
// delay, and a search begun within that delay cancels the close. In the last row the player sits
// at the focused game, where nothing may take the focus.
test.each([
  ['a cancelled search', ['Matchmaking', 'Lobby'], [MAIN]],
  ['a declined match', ['Matchmaking', 'ReadyCheck', 'Lobby'], [MAIN, COMPANION]],
  ['a match that is left', ['Matchmaking', 'Ingame', 'Lobby'], [MAIN]],
  ['a match that is left, on a real PC', ['Matchmaking', 'Ingame', 'PreEndOfGame', 'Lobby'], [MAIN]],
  ['a break there', ['Matchmaking', 'Ingame', 'PreEndOfGame', 'Ingame'], [MAIN, COMPANION]],
  ['a lost connection', ['Matchmaking', 'Ingame', 'Reconnect'], [MAIN, COMPANION]],
  ['a match that is given up', ['Matchmaking', 'Ingame', 'Reconnect', 'Lobby'], [MAIN]],
  ['a search right after the end', ['Matchmaking', 'End_of_game', 'Matchmaking'], [MAIN, COMPANION]],
  ['a match that was running before the app', ['Loading', 'Ingame', 'Reconnect', 'Ingame'], []],
])('the windows after %s', async (_name, phases, expected) => {
  const { enter, opened, clock } = await setUp();
  await enter(...phases);
  await clock.advance(COMPANION_CLOSE_DELAY_MS);
  expect(opened()).toEqual(expected);
});

test('a companion that missed the search comes up once the player is not at the game, and once closed stays closed', async () => {
  const { enter, opened, focusGame, auth, bus, manager, clock, settle } = await setUp();
  auth.isAuthorized.mockResolvedValue(false);
  await enter('Matchmaking', 'Loading', 'Ingame');
  auth.isAuthorized.mockResolvedValue(true);
  bus.dispatchEvent(CommonEventBusKeys.SIGN_IN, { accessToken: '' });
  await settle();
  expect(opened()).toEqual([]);
  // The focus change has the last state handled again, now with the player away. The main window
  // stays out, since a match is still on.
  await focusGame(false);
  expect([opened(), manager.getWindowDisplayId(COMPANION)?.handle]).toEqual([[COMPANION], 2]);

  // Closing goes past the controller, which still counts the companion as opened for this match.
  // Neither focus changes nor a reconnect bring it back.
  manager.close(COMPANION);
  for (const focused of [true, false]) await focusGame(focused);
  await enter('Reconnect', 'Ingame');
  expect(opened()).toEqual([]);
  // The delayed close also clears that mark. The player is still away since the last
  // `focusGame(false)`, so the next match may open the companion.
  await enter('End_of_game');
  await clock.advance(COMPANION_CLOSE_DELAY_MS);
  await enter('Ingame');
  expect(opened()).toContain(COMPANION);
});

test.each(['close', 'minimize'] as const)(
  'a companion that the player has sent away (%s) stays so, but for the next loading screen or search',
  async (sendAway) => {
    const { enter, report, manager, clock } = await setUp();
    const isShown = () => manager.getWindow(COMPANION)?.isVisible() ?? false;
    await enter('Matchmaking');
    manager[sendAway](COMPANION);
    report('lobby_info/queueId', 1090);
    await enter('ReadyCheck', 'Matchmaking');
    expect(isShown()).toBe(false);

    // The loading screen raises a window that is still open, which a minimised one is and a closed
    // one is not.
    await enter('Loading');
    expect(isShown()).toBe(sendAway === 'minimize');
    manager[sendAway](COMPANION);
    await enter('Ingame', 'Reconnect', 'Ingame');
    expect(isShown()).toBe(false);

    await enter('End_of_game');
    await clock.advance(COMPANION_CLOSE_DELAY_MS);
    await enter('Lobby', 'Matchmaking');
    expect(isShown()).toBe(true);
  },
);

// The main window is missing from the results because such a session goes to `processUnfollowed`,
// which opens nothing. It closes a companion between matches only if the app opened it or a match
// left it behind, but the end of a match closes it whoever opened it.
test('a companion that the player has opened himself outlasts the match start when nobody tells who plays', async () => {
  const { enter, opened, manager, clock } = await setUp({ ...IN_LOBBY, summoner_info: {} });
  await enter('Matchmaking', 'Loading');
  await clock.advance(COMPANION_CLOSE_DELAY_MS);
  manager.restore(COMPANION, false);
  await enter('Ingame');
  await clock.advance(COMPANION_CLOSE_DELAY_MS);
  expect(opened()).toEqual([COMPANION]);
  await enter('End_of_game');
  await clock.advance(COMPANION_CLOSE_DELAY_MS);
  expect(opened()).toEqual([]);
});

test('a companion that the player has opened stays until a match leaves it behind, or a search begins with one display', async () => {
  const { enter, report, opened, manager, clock, controller, runtime, bus } = await setUp({
    ...IN_LOBBY,
    lobby_info: {},
  });
  // Waits out the delay first, as a close that is merely pending would otherwise pass for a window
  // that stays.
  const isOpenSoon = async () => {
    await clock.advance(COMPANION_CLOSE_DELAY_MS);
    return opened().includes(COMPANION);
  };
  manager.restore(COMPANION, false);
  await enter('None', 'Lobby');
  expect(await isOpenSoon()).toBe(true);
  await controller.onGameStopped();
  await controller.onGameStarted();
  expect(await isOpenSoon()).toBe(true);

  report('lobby_info/queueId', 1100);
  await enter('Matchmaking', 'Ingame', 'End_of_game');
  expect(await isOpenSoon()).toBe(false);
  manager.restore(COMPANION, false);
  // The state of the end screen counts once more.
  bus.dispatchEvent(CommonEventBusKeys.SIGN_IN, { accessToken: '' });
  // The end screen is handled a second time with End_of_game as the previous phase too. That is no
  // new end of a match, so no close is set off.
  await clock.advance(0);
  expect(await isOpenSoon()).toBe(true);

  runtime.displays.replace([display(1, 0, 1920, 1080)]);
  // Stopping the game closes the companion in both cases, for different reasons. From Ingame, the
  // stop itself counts as the end of the match. After End_of_game the delayed close has not come
  // due, but the companion is already marked as the app's own.
  for (const last of ['Ingame', 'End_of_game']) {
    await enter('Lobby');
    // Lets a close from the round before run out, so that it cannot hit the window opened next.
    await clock.advance(COMPANION_CLOSE_DELAY_MS);
    manager.restore(COMPANION, false);
    await enter('Matchmaking');
    expect(opened()).toEqual([MAIN]);
    manager.restore(COMPANION, false);
    // Back in Matchmaking from ReadyCheck it is the same search, so the companion that the player
    // reopened is left alone.
    await enter('ReadyCheck', 'Matchmaking', 'Ingame');
    expect(await isOpenSoon()).toBe(true);
    await enter(last);
    await controller.onGameStopped();
    expect(opened()).toEqual([MAIN]);
    await controller.onGameStarted();
  }
});

test('with one display, a search whose queue is named late brings the main window into the corner too', async () => {
  const { enter, manager, report, runtime, clock } = await setUp({ ...IN_LOBBY, lobby_info: {} });
  runtime.displays.replace([display(1, 0, 1920, 1080)]);
  // No queue is known yet, so the search goes unfollowed and the previous phase is kept as null.
  // Were it kept as Matchmaking, the state with the queue would not pass for a new search and the
  // main window would not be placed.
  await enter('Matchmaking');
  report('lobby_info/queueId', 1100);
  await clock.advance(0);
  const { x, width } = manager.getWindowRect(MAIN)!;
  expect(x + width).toBe(1920);
});

type Bed = Awaited<ReturnType<typeof setUp>>;

// The state handled late still says Matchmaking. The controller therefore also asks for the
// session's present phase and for other running games before it lets a window take the focus.
test.each<[string, (bed: Bed) => unknown]>([
  ['the game has stopped', ({ controller }) => controller.onGameStopped()],
  ['the match has begun', ({ enter }) => enter('Ingame')],
  ['a LoL match runs', ({ running }) => running.push({ classId: OwGameId.LCU, name: '' })],
  ['a further game runs', ({ running }) => running.push({ classId: OwGameId.Deadlock, name: '' })],
])('a search that is handled late opens no window once %s', async (_name, meanwhile) => {
  const bed = await setUp();
  const answer = bed.delaySignInCheck();
  await bed.enter('Matchmaking');
  await meanwhile(bed);
  await answer();
  expect(bed.opened()).toEqual([]);
});

test('a further game that the player has left open behind holds up no window of a search', async () => {
  const { enter, opened, running, games } = await setUp();
  running.push({ classId: OwGameId.Deadlock, name: '' });
  // Unlike in the table above, the further game is known to lack the focus, so it does not count
  // as a match being played.
  games.getGameWindowInfo.mockReturnValue({ focused: false } as GameWindowInfo);
  await enter('Matchmaking');
  expect(opened()).toEqual([MAIN, COMPANION]);
});

// The set in the answer comes from `getGameSet`, not from the path, so the address with a set and
// the one without give the same result. The query is dropped before the route is matched.
test.each([
  ['/tft/set18/comps-guide/moonblade', { set: 'set18', compositionSlug: 'moonblade' }],
  ['/tft/comps-guide/moonblade?tab=1', { set: 'set18', compositionSlug: 'moonblade' }],
  ['/tft/team-comps', null],
])('the companion starts from %s', async (path, expected) => {
  const { enter, manager, bridge } = await setUp();
  // Left over from before, to show that a page without a guide clears it to null.
  bridge.setTftLCInitialParams({ compositionSlug: 'earlier' });
  vi.spyOn(manager, 'getWindowPath').mockReturnValue(`https://app.example${path}`);
  await enter('Matchmaking');
  expect(bridge.getTftLCInitialParams()).toEqual(expected);
});

test('the set follows a queue that only the search names', async () => {
  const { enter, report, data } = await setUp();
  await enter('Matchmaking');
  report('lobby_info/queueId', 6110);
  // ReadyCheck asks for no update of the set, so the call with 6110 belongs to the search.
  await enter('ReadyCheck');
  expect(data.defineGameSet).toHaveBeenLastCalledWith(null, 6110);
});

test('a new version announces its set once, and a backend that hangs or fails holds up no window', async () => {
  const { heard, report, enter, data, opened } = await setUp();
  const defaults = heard(TFT_IPC_MESSAGE.TFT_CURRENT_DEFAULT_SET_CHANGED);
  const active = heard(TFT_IPC_MESSAGE.TFT_ACTIVE_GAME_SET_CHANGED);
  report('game_info/game_version', '17.1.1.1');
  await enter('None', 'Lobby');
  expect({ defaults, active }).toEqual({ defaults: ['set19'], active: ['set19'] });

  // The first answer fails and the second never comes. The controller does not wait for either, so
  // the phases run on, and the last Lobby closes the companion as usual.
  data.defineGameSet.mockRejectedValueOnce(new Error('down')).mockReturnValueOnce(new Promise(() => {}));
  await enter('Matchmaking', 'Lobby', 'Matchmaking', 'Lobby');
  expect(opened()).toEqual([MAIN]);
});
