import { DisplaysServiceImpl } from '@corvantile/common/services/displays-service/displays-service.impl';
import { AWAY_MS } from '@corvantile/common/services/windows-manager-service/unasked-windows';
import {
  display,
  windowsBed,
} from '@corvantile/common/services/windows-manager-service/windows-manager-service.fixture';
import type { LiveCompanionOverallStatus } from '@corvantile/corv-shared/common-lol-tft/types/analytics.types';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameWindowInfo } from '@corvantile/corv-shared/desktop/types/game-window';
import { type LcuState, type LcuTeamMember, resetState } from '@corvantile/game-lol/client/lcu-state';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { LolWindowKey } from '@corvantile/game-lol/manifest';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import type { LcuFlowSessionPhase } from '@corvantile/game-lol/types/game-flow';
import { LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import { expect, test, vi } from 'vitest';
import { followClient } from '../client/flow/flow.fixture';
import { ClientGreeter } from './client-greeter';
import { LolDesktopBridgeServiceImpl } from './lol-desktop-bridge-service';
import { CHAMP_SELECT_DELAY_MS, LolWindowControllerImpl } from './lol-window-controller';

const { CORV_WEB_LOL: MAIN, CORV_LC_LOL: COMPANION } = LolWindowKey;

const RANKED: Partial<LcuState> = {
  queueType: 'RANKED_SOLO',
  queueInfo: { id: 420, type: 'NORMAL', gameMode: 'CLASSIC', unknownQueueSetToDefault: false },
  observableSummoner: { riotId: 'Me#EUW', summonerId: 1, region: 'EUW', riotRegion: 'EUW' },
};
/**
 * The `riotId` equals that of `observableSummoner` in `RANKED`, so the member who has locked in is
 * the player himself. The cast lets the other fields of a team member be left out.
 */
const LOCKED_IN = { allies: [{ riotId: 'Me#EUW', championLocked: true } as LcuTeamMember] };

/**
 * A null token means signed out, and both auth answers follow from it: `isAuthorized` gives false
 * and the credentials are null.
 */
async function setUp({ token = 'token' as string | null } = {}) {
  const bed = await windowsBed();
  const { bus, manager, runtime, settings, system } = bed;
  const displays = new DisplaysServiceImpl(runtime);
  const auth = { isAuthorized: async () => token !== null, getCurrentAuthCredentials: async () => token };
  const games = { getGameRunningInfo: vi.fn() };
  const unused = undefined as never;
  const bridge = new LolDesktopBridgeServiceImpl(
    settings,
    displays,
    auth,
    manager,
    unused,
    unused,
    runtime,
    system,
    games,
  );
  const controller = bed.own(
    new LolWindowControllerImpl(bus, bridge, manager, auth, displays, bed.store, bed.clock),
  );
  await controller.onGameStarted();
  // This is the spy's own growing array, so `raised.splice(0)` both reads the calls so far and
  // clears them for the next check. The spy is set after `onGameStarted`, so a raise during that
  // call would not be counted.
  const raised = vi.spyOn(manager, 'bringToFront').mock.calls;
  followClient(bed, controller);

  // Later spreads win, so `changes` can override the ranked defaults and even the phase. Each
  // state starts from `resetState()`, and nothing carries over from the previous call: a test that
  // wants the champion to stay locked has to pass `LOCKED_IN` again.
  async function enter(to: LcuFlowSessionPhase, changes: Partial<LcuState> = {}) {
    const state = { ...resetState(), ...RANKED, flowPhase: to, ...changes };
    bus.dispatchEvent(LolEventBusKeys.LOL_LCU_STATE_CHANGED, state);
    await bed.settle();
  }

  // The result is in this fixed order, whichever window opened first, so tests can compare it with
  // a plain list.
  const opened = () => [MAIN, COMPANION].filter((key) => manager.isOpened(key));
  return { ...bed, auth, games, bridge, raised, enter, opened };
}

// The columns are the title, the access token, the changes to the ranked state and the windows
// expected. The spread in `enter` is shallow, so a row that alters `queueInfo` has to repeat the
// rest of it.
test.each<[string, string | null, Partial<LcuState>, string[]]>([
  ['a ranked game', 'token', {}, [MAIN, COMPANION]],
  ['ARAM', 'token', { queueType: 'ARAM' }, [MAIN]],
  ['no real queue', 'token', { queueInfo: { ...RANKED.queueInfo!, id: -1, gameMode: '' } }, []],
  ['a user who is signed out', null, {}, []],
])('the windows of a search for %s', async (_, token, changes, keys) => {
  const { enter, opened } = await setUp({ token });
  await enter('Matchmaking', changes);
  expect(opened()).toEqual(keys);
});

test('each moment of a match raises a window once, and none takes the focus from the game', async () => {
  const { enter, opened, raised, clock, manager } = await setUp();
  await enter('Matchmaking');
  // Six frames, a quarter of the delay apart, cover one and a half delays. A wait restarted by
  // each frame would never run out, and a separate wait per frame would raise the window three
  // times, after the fourth, fifth and sixth advance. One wait that starts with the first frame
  // gives the single raise expected below.
  for (let frame = 0; frame < 6; frame++) {
    await enter('ChampSelect');
    await clock.advance(CHAMP_SELECT_DELAY_MS / 4);
  }
  expect(raised.splice(0)).toEqual([[COMPANION, true]]);
  await enter('ChampSelect', LOCKED_IN);
  await enter('ChampSelect', LOCKED_IN);
  expect(raised.splice(0)).toEqual([[COMPANION, true]]);

  // The window is minimized so that the match has something to restore. Both kinds of call are
  // then counted together: four in all for the loading screen and the live game, each with false
  // as its second argument, where champion select passed true. The second `LIVE` is a repeat and
  // must add none.
  manager.minimize(COMPANION);
  const restored = vi.spyOn(manager, 'restore').mock.calls;
  for (const phase of ['LOADING_SCREEN', 'LIVE', 'LIVE'] as const) await enter('InProgress', { phase });
  expect([...raised.splice(0), ...restored]).toEqual(Array.from({ length: 4 }, () => [COMPANION, false]));

  await enter('WaitingForStats');
  expect(opened()).toEqual([MAIN]);
  await enter('EndOfGame');
  await enter('EndOfGame');
  expect(raised).toEqual([[MAIN, true]]);
  // The lobby ends the previous match, so the search after it opens the companion again.
  await enter('Lobby');
  await enter('Matchmaking');
  expect(opened()).toEqual([MAIN, COMPANION]);
  // A client that was asleep tells of the end screen alone.
  await enter('EndOfGame');
  expect(opened()).toEqual([MAIN]);
});

test('a search beside another game opens nothing over that, until the player turns to the client', async () => {
  const { enter, opened, raised, clock, bus, manager } = await setUp();
  const game = { classId: OwGameId.Deadlock, name: 'Deadlock' };
  bus.dispatchEvent(DesktopEventBusKeys.GAME_LAUNCHED, game);
  await enter('Matchmaking');
  await enter('ChampSelect', LOCKED_IN);
  // Both waits run out while the other game still has the focus, so an empty result shows that the
  // windows are held back and not merely late.
  await clock.advance(CHAMP_SELECT_DELAY_MS + AWAY_MS);
  expect([opened(), raised]).toEqual([[], []]);

  // The game loses the focus without closing. After `AWAY_MS` the windows that were held back
  // open, the companion on the display with handle 2.
  const gameWindowInfo = { focused: false } as GameWindowInfo;
  bus.dispatchEvent(DesktopEventBusKeys.GAME_WINDOW_UPDATED, {
    gameId: game.classId,
    gameWindowInfo,
    gameInputInfo: null,
  });
  await clock.advance(AWAY_MS);
  expect([opened(), manager.getWindowDisplayId(COMPANION)?.handle]).toEqual([[MAIN, COMPANION], 2]);
});

test('nothing opens over a match: no companion, late timer, returning client or reloaded page', async () => {
  const { enter, opened, clock, games, bridge, bus, manager, auth, own } = await setUp();
  // Champion select leaves a wait pending when the match begins. The clock runs it out at the end
  // of the test, where it must no longer open anything.
  await enter('ChampSelect');
  games.getGameRunningInfo.mockImplementation((id) => id === OwGameId.LCU);
  for (const phase of ['LOADING_SCREEN', 'LIVE'] as const) await enter('InProgress', { phase });
  const client = { showLeagueClient: vi.fn() };
  // The status given here is `IDLE` although a match is on. In the table at the end of the file
  // that status lets the main window open, so here something other than the status has to hold the
  // greeter back. The bus also serves as the greeter's mail, its last argument.
  own(new ClientGreeter(bus, manager, auth, client, { getStatus: async () => 'IDLE' }, games, bus)).start();
  bus.dispatchEvent(DesktopEventBusKeys.GAME_LAUNCHED, { classId: OwGameId.LCU_Launcher, name: 'Client' });
  // The page still gets its token, but the main window stays closed. Outside a match the same call
  // opens it, as the table of starting pages below shows.
  expect(await bridge.windowInitialize('web-lol-token', 'MAIN')).toEqual({ token: 'token' });
  await clock.advance(CHAMP_SELECT_DELAY_MS);
  expect([opened(), client.showLeagueClient.mock.calls]).toEqual([[], []]);
});

test('a sign-in server that hangs brings no window up for a phase that has passed, and loses no reset', async () => {
  const { enter, opened, raised, clock, auth, manager } = await setUp();
  await enter('Matchmaking');
  // The search has opened both windows. They are closed by hand so that whatever is open later
  // must come from the phases that follow.
  manager.close(MAIN);
  manager.close(COMPANION);
  const answers: ((isSignedIn: boolean) => void)[] = [];
  // The controller and the bridge hold this same `auth` object, so replacing the method reaches
  // them too. Each question now waits until the test calls the resolver stored in `answers`.
  auth.isAuthorized = () => {
    const { promise, resolve } = Promise.withResolvers<boolean>();
    answers.push(resolve);
    return promise;
  };
  await enter('ChampSelect', LOCKED_IN);
  await enter('InProgress');
  // The answers arrive when the match is already running, so the windows wanted for champion
  // select are out of date. `splice(0)` empties the list, which leaves the second half of the test
  // with its own questions alone.
  for (const answer of answers.splice(0)) answer(true);
  await clock.advance(CHAMP_SELECT_DELAY_MS);
  expect([opened(), raised]).toEqual([[], []]);

  // Three phases pass while sign-in is silent. The end of the game and the lobby must still count
  // as a reset once the answers come, or the new search would not open both windows.
  for (const phase of ['EndOfGame', 'Lobby', 'Matchmaking'] as const) await enter(phase);
  for (const answer of answers.splice(0)) answer(true);
  await clock.advance(0);
  expect(opened()).toEqual([MAIN, COMPANION]);
});

test('a dodge cancels the wait for champion select, and the next one gets its own', async () => {
  const { enter, opened, raised, clock } = await setUp();
  await enter('Matchmaking');
  await enter('ChampSelect');
  await enter('Matchmaking');
  await clock.advance(CHAMP_SELECT_DELAY_MS);
  // The first search had opened the companion as well. After the dodge it is gone, and going back
  // to `Matchmaking` does not bring it up again, nor does the old wait.
  expect([opened(), raised]).toEqual([[MAIN], []]);
  await enter('ChampSelect');
  await clock.advance(CHAMP_SELECT_DELAY_MS);
  expect(raised).toEqual([[COMPANION, true]]);
});

test('without a separate companion, locking in raises the main window', async () => {
  const { enter, opened, raised, settings, bus, settle } = await setUp();
  await enter('Matchmaking');
  // The setting is stored before the message goes out, because the message itself carries no
  // value.
  settings.set(LolSettingsKey.LOL_LC_DISABLE_MULTIPLE_SCREENS, true);
  bus.dispatchEvent(LOL_IPC_MESSAGE.LOL_MULTIPLE_SCREEN_TOGGLE);
  await settle();
  expect(opened()).toEqual([MAIN]);
  await enter('ChampSelect', LOCKED_IN);
  expect(raised).toEqual([[MAIN, true]]);
});

test('windows are placed the first time, and the companion again when the displays have changed', async () => {
  const { enter, manager, runtime } = await setUp();
  // Passing through the lobby makes the next `Matchmaking` count as a new search. Without it the
  // phase would merely repeat and tell nothing about placing.
  const searchAgain = async () => {
    await enter('Lobby');
    await enter('Matchmaking');
  };
  await searchAgain();
  const main = manager.getWindowRect(MAIN)!;
  // The main window ends flush with the right edge of the first display, at 1920, and the
  // companion starts at or beyond that edge.
  expect(main.x + main.width).toBe(1920);
  expect(manager.getWindowRect(COMPANION)!.x).toBeGreaterThanOrEqual(1920);

  // The spies are set after the first placement, so they count later moves alone. An unchanged set
  // of displays gives none, and a third display then leads to one `moveToDisplay`.
  const moves = [vi.spyOn(manager, 'moveToDisplay'), vi.spyOn(manager, 'changePositionByAnchor')];
  await searchAgain();
  for (const move of moves) expect(move).not.toHaveBeenCalled();
  runtime.displays.replace([
    display(1, 0, 1920, 1080),
    display(2, 1920, 1920, 1080),
    display(3, 3840, 1920, 1080),
  ]);
  await searchAgain();
  expect(moves[0]).toHaveBeenCalledOnce();
});

// The columns are the access token, the page's own token name, its window type, the answer, the
// active game afterwards and the windows open. A main page gets an object and a companion page the
// bare token. With nobody signed in, the main page also clears the active game, while the
// companion page leaves it at `lol`.
test.each([
  ['token', 'web-lol-token', 'MAIN', { token: 'token' }, 'lol', [MAIN]],
  ['token', 'lc-tft-token', 'LC', 'token', 'lol', []],
  [null, 'lc-lol-token', 'LC', null, 'lol', []],
  [null, 'web-lol-token', 'MAIN', null, null, []],
])('with the access token %s, the page %s starts', async (token, windowToken, type, answer, game, keys) => {
  const { bridge, manager, opened } = await setUp({ token });
  manager.changeActiveWindowByGame('lol');
  expect(await bridge.windowInitialize(windowToken, type)).toEqual(answer);
  expect([manager.getActiveGame(), opened()]).toEqual([game, keys]);
  await expect(bridge.windowInitialize(windowToken, 'OVERLAY')).rejects.toThrow('only MAIN or LC');
});

// The columns are the live status, the active game before, the access token, the active game after
// and the paths navigated to. Navigation happens in the first row alone: signed in, idle and with
// no game's pages showing. The main window opens in all four.
test.each<[LiveCompanionOverallStatus, string | null, string | null, string | null, string[]]>([
  ['IDLE', null, 'token', 'lol', ['/lol/profile']],
  ['GAME_CLIENT_IS_NOT_RUNNING', 'lol', null, null, []],
  ['IDLE', 'tft', 'token', 'tft', []],
  ['GAME_LIVE', null, 'token', null, []],
])(
  'a client that starts at %s, on the pages of %s, with the token %s',
  async (status, before, token, after, paths) => {
    const { bus, manager, auth, games, own, heard, settle } = await setUp({ token });
    // Listening starts before the greeter does, so that no navigation is missed.
    const navigations = heard(CommonEventBusKeys.ON_NAVIGATE);
    manager.changeActiveWindowByGame(before);
    const client = { showLeagueClient: vi.fn(async () => true) };
    const greeter = new ClientGreeter(
      bus,
      manager,
      auth,
      client,
      { getStatus: async () => status },
      games,
      bus,
    );
    own(greeter).start();
    bus.dispatchEvent(DesktopEventBusKeys.GAME_LAUNCHED, { classId: OwGameId.LCU_Launcher, name: 'Client' });
    await settle();
    expect([manager.isOpened(MAIN), manager.getActiveGame(), navigations]).toEqual([true, after, paths]);
    // It cannot be asked yet.
    expect(client.showLeagueClient).not.toHaveBeenCalled();
    // The launcher event comes first and the client can be asked later, so the request to show it
    // waits for this call. It is then made once, except during a live game.
    greeter.onClientReachable();
    await settle();
    expect(client.showLeagueClient).toHaveBeenCalledTimes(status === 'GAME_LIVE' ? 0 : 1);
  },
);
