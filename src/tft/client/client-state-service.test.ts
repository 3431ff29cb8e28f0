/*
 * Tests the client state service against a test bed with a hand-driven clock, a bus and a mocked
 * provider. `setUp` starts the service and lets the first snapshot in, which by default shows a
 * lobby with queue 1100. Tests then send single reports or further snapshots, and check the
 * resulting state, the events that pages hear, or the outcome of a wait. Time passes only through
 * `clock.advance`, so retries, ticks and time-outs happen at exact points.
 */
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import { resetState } from '@corvantile/game-lol/client/lcu-state';
import { TftClientEventKeys } from '@corvantile/game-tft/client/events';
import { TFT_IPC_MESSAGE } from '@corvantile/game-tft/events';
import type { GameInfoSnapshot } from '@corvantile/platform/overlay/game-events-provider.types';
import { testBed } from '@corvantile/testing/test-bed';
import { expect, test } from 'vitest';
import { GAME_SET_INPUT_TIMEOUT_MS } from './client-state-service.types';
import { IN_LOBBY, sessionOn, TFT } from './session.fixture';

async function setUp(snapshot?: GameInfoSnapshot) {
  const bed = testBed();
  const session = sessionOn(bed, snapshot);
  await session.clientState.start();
  // `start` does not wait for the snapshot. Advancing by 0 lets the answer arrive, so that tests
  // begin in the lobby.
  await bed.clock.advance(0);
  return { ...bed, ...session };
}

/**
 * The name joins feature and key with a slash. The tuple is spread into `report`, which can also
 * take a game id as its third argument.
 */
type Report = [name: string, value: unknown];
const phase = (value: string): Report => ['game_flow/phase', value];
const status = (value: string): Report => ['game_info/queue_status', { status: value }];
const queue = (id: unknown): Report => ['lobby_info/queueId', id];
const matchId = (id: unknown): Report => ['match_info/match_id', id];
const matchState = (isOn: boolean): Report => ['match_info/match_state', { in_progress: isOn }];
const region = (text: string): Report => ['summoner_info/region', text];

// Each row begins in the lobby, sends its reports in order and names only the fields it cares
// about. Order carries the meaning: with match 42, going from Ingame to Lobby clears the id and a
// return to Ingame restores it, but a search in between makes it null for good. Likewise a match
// state of true moves a loading match to LIVE, and the false after it does not take that back.
test.each<[string, Report[], object]>([
  ['loading', [phase('Loading')], { flowPhase: 'InProgress', phase: 'LOADING_SCREEN' }],
  ['"InProgress" from the lobby', [phase('InProgress')], { phase: 'LOADING_SCREEN' }],
  ['"InProgress" in the game', [phase('Ingame'), phase('InProgress')], { phase: 'LIVE' }],
  ['a reconnect', [phase('Ingame'), phase('Reconnect')], { flowPhase: 'Reconnect', phase: 'LIVE' }],
  ['a match that is on', [phase('Loading'), matchState(true), matchState(false)], { phase: 'LIVE' }],
  ['a match state in the lobby', [matchState(true)], { phase: null }],
  ['an unknown phase', [phase('lobby?')], { flowPhase: 'Lobby' }],
  ['a found match', [status('finding_match'), status('match_found')], { flowPhase: 'ReadyCheck' }],
  ["the queue's status in a match", [phase('Ingame'), status('none')], { flowPhase: 'InProgress' }],
  ['the end', [matchId(42), phase('Ingame'), phase('End_of_game')], { flowPhase: 'EndOfGame', matchId: 42 }],
  ['the way back to the lobby', [phase('Ingame'), matchId(42), phase('Lobby')], { matchId: null }],
  ['a return from it', [phase('Ingame'), matchId(42), phase('Lobby'), phase('Ingame')], { matchId: 42 }],
  ['a new search', [matchId(42), status('finding_match')], { matchId: null }],
  [
    'the match after it',
    [matchId(42), phase('Ingame'), phase('Lobby'), status('finding_match'), phase('Ingame')],
    { matchId: null },
  ],
  ['ids that are none', [matchId(0), matchId(-5), matchId(12.5), matchId('EUW1_7')], { matchId: null }],
  ['a queue without a type', [queue(1180)], { queueInfo: { type: null }, queueType: 'TFT_SOUL_BRAWL' }],
  [
    'a game mode',
    [['game_info/selected_gamemode', { queue_id: 1220 }]],
    { queueInfo: { type: 'PVE_PUZZLE_TFT' } },
  ],
  ['a queue of LoL', [queue(420)], { flowPhase: 'Lobby', isGameSupported: false }],
  [
    'an unknown queue',
    [queue(1240), phase('Ingame')],
    { flowPhase: 'None', phase: null, isGameSupported: false },
  ],
  [
    "an unknown queue in the game's own log",
    [['game_log/queueId', 1240], phase('Ingame')],
    { flowPhase: 'InProgress', isGameSupported: true, queueInfo: { id: 1240 }, queueType: 'NORMAL_TFT' },
  ],
  [
    'a known queue after an unknown one',
    [queue(1240), phase('Ingame'), queue(1100)],
    { flowPhase: 'InProgress', phase: 'LIVE' },
  ],
  [
    'a queue that is emptied in mid-match',
    [phase('Ingame'), queue(null), queue(''), ['game_info/selected_gamemode', { queue_id: null }]],
    { flowPhase: 'InProgress', queueInfo: { id: 1100 }, isGameSupported: true },
  ],
  [
    'regions',
    [region('na'), region('me1'), region('XX9')],
    { observableSummoner: { region: 'ME', riotRegion: 'ME1' } },
  ],
  ['the test server', [region('pbe1'), region('NA1')], { observableSummoner: { region: 'PBE' } }],
  [
    'a player in twice-written JSON, then half a one',
    [
      ['lobby_info/player_info', JSON.stringify('{"game_name":"Bo","tag_line":"7"}')],
      ['lobby_info/player_info', { game_name: 'Cy' }],
    ],
    { observableSummoner: { riotId: 'Bo#7', region: 'EUW' } },
  ],
])('%s', async (_name, reports, expected) => {
  const { clientState, report } = await setUp();
  // Nothing is awaited between the reports, as each one is applied while it is being dispatched.
  for (const one of reports) report(...one);
  expect(clientState.getState()).toMatchObject(expected);
});

// The match state comes as JSON text here, whereas `matchState` above reports an object; both
// forms must be understood.
test("a snapshot gives a running match, but not the last match's id in the lobby", async () => {
  const match_info = { match_info: { match_id: '42', match_state: '{"in_progress":true}' } };
  // The phase says Loading, but the match state says in progress, and that wins: the game phase is
  // LIVE.
  const inMatch = await setUp({ ...IN_LOBBY, game_flow: { phase: 'Loading' }, match_info });
  expect(inMatch.clientState.getLcState()).toMatchObject({
    lcStep: 'pre-game',
    gamePhase: 'LIVE',
    matchId: 42,
    isTFTGameMode: true,
    player: { riotId: 'Ana#123', summonerRegion: 'EUW' },
  });
  // The same match info with the lobby's phase: the id belongs to a match that is over, so it must
  // not show.
  expect((await setUp({ ...IN_LOBBY, match_info })).clientState.getState().matchId).toBeNull();
});

// Both rows must end in Matchmaking. In the first, the queue's status stands before the Lobby
// phase, so applying the entries simply in order would end in Lobby.
test.each<[string, GameInfoSnapshot, object]>([
  [
    'the search, whatever stands first',
    { game_info: { queue_status: '{"status":"finding_match"}' }, game_flow: { phase: 'Lobby' } },
    { flowPhase: 'Matchmaking', matchId: null },
  ],
  [
    'the search under its own name',
    { game_flow: { phase: 'Matchmaking' } },
    { flowPhase: 'Matchmaking', matchId: null },
  ],
])('a snapshot shows %s', async (_name, snapshot, expected) => {
  // Match id 42 is added to each row's snapshot, and the expected null shows that a search
  // discards it.
  const { clientState, provider, bus, clock } = await setUp({ ...snapshot, match_info: { match_id: '42' } });
  expect(clientState.getState()).toMatchObject(expected);
  // Another game has started.
  bus.dispatchEvent(DesktopEventBusKeys.GAME_DATA_AVAILABLE);
  await clock.advance(0);
  // One read at the start and one for the event. Without this check, the next line could pass
  // because nothing was read again.
  expect(provider.getInfo).toHaveBeenCalledTimes(2);
  // The same snapshot a second time must not bring back id 42 or change the phase.
  expect(clientState.getState()).toMatchObject(expected);
});

test('a provider that does not answer is asked again, and holds up nothing', async () => {
  const { clientState, provider, clock } = await setUp();
  clientState.stop();
  // Affects just the next read, which never settles; reads after it get the usual lobby.
  provider.getInfo.mockReturnValueOnce(new Promise(() => {}));
  await clientState.start();
  // `start` has returned although its read hangs, and the state is still the one `stop` left.
  expect(clientState.getState().flowPhase).toBeNull();
  // Long enough for the hanging read to be given up and a new one to be answered.
  await clock.advance(10_000);
  expect(clientState.getState().flowPhase).toBe('Lobby');
});

test("the command line's id counts, another game's reports do not", async () => {
  const { bus, clientState, report } = await setUp();
  // An id of 0 is valid on the command line, while the table above shows that a reported 0 is no
  // match id.
  bus.dispatchEvent(DesktopEventBusKeys.GAME_LAUNCHED, { ...TFT, commandLine: 'tft.exe "-gameid=0"' });
  // Sent under another game's id, so Ingame is ignored and the phase stays Lobby.
  report('game_flow/phase', 'Ingame', OwGameId.LCU);
  expect(clientState.getState()).toMatchObject({ matchId: 0, flowPhase: 'Lobby' });
});

test('pages hear each change once, and the waiting time every second', async () => {
  const { clock, heard, report, enter, clientState, running } = await setUp();
  const statuses = heard(TFT_IPC_MESSAGE.TFT_LC_OVERALL_STATUS);
  const search = heard(TFT_IPC_MESSAGE.TFT_LC_GAME_SEARCH_TIME_PAST);
  const readyCheck = heard(TFT_IPC_MESSAGE.TFT_LC_READY_CHECK_TIME_PAST);
  // The search is announced at once with 0 and then by the timer at 1000 and 2000. The found match
  // ends that timer and starts its own count at 0.
  report(...status('finding_match'));
  await clock.advance(2000);
  report(...status('match_found'));
  // Adds no second 0 to the ready check, so accepting leaves the published state as it was.
  report(...status('match_accepted'));
  await clock.advance(1000);
  // Loading is entered twice but gives one status. The second GAME_LIVE below comes from
  // Reconnect, and IDLE from TerminatedInError.
  await enter('Loading', 'Loading', 'Reconnect', 'TerminatedInError', 'End_of_game');
  // No phase with a waiting message is on, so these five seconds must add nothing to either list.
  await clock.advance(5000);
  // The game leaves the list before `stop`, so the status sent with the reset says that the client
  // is not running.
  running.pop();
  clientState.stop();
  // Statuses are dispatched after an await, so the last one needs this step to arrive.
  await clock.advance(0);

  expect({ search, readyCheck }).toEqual({ search: [0, 1000, 2000], readyCheck: [0, 1000] });
  expect(statuses.join()).toBe(
    'SEARCHING_FOR_GAME,GAME_FOUND,GAME_LIVE,GAME_LIVE,IDLE,GAME_OVER,GAME_CLIENT_IS_NOT_RUNNING',
  );
  expect(clientState.getState()).toEqual(resetState());
});

test('a snapshot that was asked for before a restart is dropped, and one that fails is asked for again', async () => {
  const { clientState, provider, clock } = await setUp();
  const late = Promise.withResolvers<GameInfoSnapshot>();
  // The read begun before the restart gets the late promise, and the first read after it fails.
  provider.getInfo.mockReturnValueOnce(late.promise).mockRejectedValueOnce(new Error('not ready'));
  const reading = clientState.initialize(TFT.classId);
  clientState.stop();
  await clientState.start();
  late.resolve(IN_LOBBY);
  await reading;
  // The late snapshot showed a lobby, so an empty state proves it was dropped. The new run's retry
  // has not come yet.
  expect(clientState.getState()).toEqual(resetState());
  // Gives the retry time to run, and it gets the usual lobby.
  await clock.advance(2000);
  expect(clientState.getState().flowPhase).toBe('Lobby');
});

test('the wait for version and queue ends with both, with its time or with its abort', async () => {
  const { clientState, clock, heard, report } = await setUp();
  const versions = heard(TftClientEventKeys.TFT_CLIENT_VERSION_CHANGED);
  // The default controller is one nobody aborts, so such a wait ends by its inputs or its time.
  const wait = (abort = new AbortController()) => clientState.waitForGameSetInputs(abort.signal);
  const abort = new AbortController();
  // Both begin with the queue known and the version not, so neither can finish at once.
  const [aborted, timedOut] = [wait(abort), wait()];
  abort.abort();
  await clock.advance(GAME_SET_INPUT_TIMEOUT_MS);
  // Begun after the time-out, so that only the reports below can complete it.
  const answered = wait();
  // 14.1 is not taken as a version, and the repeated one is no change, so three reports give a
  // single event.
  for (const version of ['14.1', '16.24.1.2', '16.24.1.2']) report('game_info/game_version', version);

  expect(await aborted).toBeNull();
  // A time-out yields what is known: queue 1100 from the lobby, and null for the version.
  expect(await timedOut).toEqual({ gameVersion: null, queueId: 1100 });
  expect(await answered).toEqual({ gameVersion: '16.24.1.2', queueId: 1100 });
  expect(versions).toEqual(['16.24.1.2']);
});
