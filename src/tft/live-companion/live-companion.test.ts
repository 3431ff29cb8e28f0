/*
 * Plays whole matches against the live companion controller and the overlay profile controller,
 * and checks the events on the bus and the calls to the mocks. Both controllers share one bus and
 * one client state, so a single list of steps tests starts, reports and profile refreshes
 * together. The tests advance the clock and hold back sign-in answers themselves, which makes the
 * order of late answers repeatable.
 */
import { TFT_IPC_MESSAGE, TftEventBusKeys } from '@corvantile/game-tft/events';
import type { TftPlayerTagline } from '@corvantile/game-tft/live-data/records';
import type { GameSet } from '@corvantile/game-tft/types/game-set';
import { testBed } from '@corvantile/testing/test-bed';
import { expect, test, vi } from 'vitest';
import { sessionOn } from '../client/session.fixture';
import { type LiveCompanionServices, TftLiveCompanionControllerImpl } from './live-companion-controller';
import { TftOverlayProfileControllerImpl } from './overlay-profile-controller';

async function setUp() {
  const bed = testBed();
  const session = sessionOn(bed);
  const { clientState, auth } = session;
  const getGameSet = vi.fn((): GameSet | null => 'set18');
  const preGame = { reset: vi.fn(), setCurrentSummoner: vi.fn(), fetchData: vi.fn() };
  const histories = { reset: vi.fn() };
  // The controller reads this through a closure at each call, so it sees whatever list meet put
  // here last.
  let players: TftPlayerTagline[] = [];
  const reportedIds: unknown[] = [];
  const controller = bed.own(
    new TftLiveCompanionControllerImpl(bed.bus, {
      clientState,
      auth,
      preGame,
      histories,
      liveData: { getPlayers: () => players },
      data: { getGameSet },
      metrics: { start: vi.fn(), stop: vi.fn() },
      settings: { get: () => true } as LiveCompanionServices['settings'],
      bridge: { tftLcAsSeparateWindowEnabled: () => false, getTftCurrentDefaultSet: () => null },
      analytics: { matchStarted: ({ matchId }) => void reportedIds.push(matchId) },
    }),
  );
  // Both controllers listen before the client state starts, so that its first state reaches them.
  // Advancing the clock by 0 then lets work that is already due finish.
  await controller.onGameStarted();
  await bed.own(new TftOverlayProfileControllerImpl(clientState, bed.bus)).onGameStarted();
  await clientState.start();
  await bed.clock.advance(0);
  function meet(...names: string[]): void {
    // Replaced before the event goes out, because a listener may read the list through getPlayers
    // rather than from the payload.
    players = names.map((playerName) => ({ playerName, tagline: '7' }));
    bed.bus.dispatchEvent(TftEventBusKeys.TFT_PLAYERS_TAGLINE, players);
  }
  return { ...bed, ...session, controller, getGameSet, preGame, histories, reportedIds, meet };
}

// Columns: name, steps, number of starts, reported ids, and the sources of the refreshes in order.
// A string step enters a phase, a number reports a match id. After the error, 42 is not reported
// again although the companion starts twice, because MatchStartReport still holds it as the last
// id.
test.each<[string, (string | number)[], number, unknown[], string]>([
  ['an id that comes late', ['ChampSelect', 'GameStart', 42, 'Ingame'], 1, [42], 'PREGAME'],
  ['no id at all', ['Ingame', 'WaitingForStats', 'EndOfGame'], 1, [null], 'PREGAME POSTGAME'],
  [
    'a return after an error',
    ['Ingame', 42, 'TerminatedInError', 'Ingame', 'EndOfGame'],
    2,
    [42],
    'PREGAME POSTGAME',
  ],
  ['a match that is left', ['Ingame', 1, 'Lobby', 'Loading', 2], 2, [1, 2], 'PREGAME PREGAME'],
  ['a reconnect', ['Ingame', 1, 'Reconnect', 'Ingame'], 1, [1], 'PREGAME'],
  // The provider names no id again.
  [
    'a return from the lobby',
    ['Ingame', 1, 'Lobby', 'Ingame', 'EndOfGame'],
    2,
    [1],
    'PREGAME PREGAME POSTGAME',
  ],
  ['two matches', ['Ingame', 1, 'EndOfGame', 'Lobby', 'Loading', 2], 2, [1, 2], 'PREGAME POSTGAME PREGAME'],
])('starts, reports and profile refreshes of %s', async (_name, steps, startCount, ids, refreshes) => {
  const { heard, report, enter, clock, reportedIds } = await setUp();
  const starts = heard(TFT_IPC_MESSAGE.TFT_LIVE_COMPANION_STARTED);
  const requests = heard(TftEventBusKeys.TFT_REFRESH_PROFILE);
  for (const step of steps) {
    if (typeof step === 'string') await enter(step);
    else report('match_info/match_id', step);
  }
  await clock.advance(0);
  expect(starts).toHaveLength(startCount);
  expect(reportedIds).toEqual(ids);
  expect(requests.map(({ source }) => source).join(' ')).toBe(refreshes);
  expect(requests[0]).toMatchObject({ gameName: 'Ana', tagLine: '123', region: 'EUW' });
});

test('the profiles of each list of players are asked for once in each set, as soon as one is known', async () => {
  const { bus, enter, meet, getGameSet, preGame } = await setUp();
  // While no set is known the lists wait, and Bo's replaces Cy's. Once set18 is there only Bo is
  // asked for, and the second, identical event adds no call.
  getGameSet.mockReturnValue(null);
  await enter('Loading');
  meet('Cy');
  meet('Bo');
  expect(preGame.fetchData).not.toHaveBeenCalled();
  getGameSet.mockReturnValue('set18');
  for (const _ of [1, 2]) bus.dispatchEvent(TftEventBusKeys.TFT_GAME_SET_CHANGED, 'set18');
  meet('Bo', 'Di');
  getGameSet.mockReturnValue('set19');
  bus.dispatchEvent(TftEventBusKeys.TFT_GAME_SET_CHANGED, 'set19');
  await enter('EndOfGame');
  meet('Ed');

  const bo = { name: 'Bo', tagLine: '7', summonerId: 0, riotId: 'Bo#7', region: 'EUW', riotRegion: 'EUW1' };
  const di = { ...bo, name: 'Di', riotId: 'Di#7' };
  // Bo in set18, then the longer list in set18, then that same list for set19. Ed is met after the
  // match and causes no call.
  expect(preGame.fetchData.mock.calls).toEqual([[[bo]], [[bo, di]], [[bo, di]]]);
});

test('a slow sign-in check lets no later state overtake, so the next match starts anew', async () => {
  const { enter, delaySignInCheck, preGame, histories } = await setUp();
  // Keeps the check open while Ingame and EndOfGame both arrive; calling answer lets it finish.
  const answer = delaySignInCheck();
  await enter('Ingame', 'EndOfGame');
  await answer();
  await enter('Lobby', 'Loading');
  // One reset for each of the two matches.
  for (const { reset } of [preGame, histories]) expect(reset).toHaveBeenCalledTimes(2);
});

test('nothing starts after the game has stopped, for a signed-out user or in a queue of LoL', async () => {
  const { enter, report, delaySignInCheck, controller, auth, histories } = await setUp();
  const answer = delaySignInCheck();
  await enter('Loading');
  await controller.onGameStopped();
  await answer();

  // This answer serves a single check, after which the mock returns to its default. The queue id
  // reported below covers the other case in the test's name.
  auth.isAuthorized.mockResolvedValueOnce(false);
  await controller.onGameStarted();
  report('lobby_info/queueId', 420);
  await enter('Ingame');
  expect(histories.reset).not.toHaveBeenCalled();
});
