/*
 * Plays whole matches against the post-game controller and checks what the windows, the backend
 * and the judge get. A test builds a bed, changes the answers of its mocks, starts a match by id,
 * enters the client's phases and moves a scripted clock by hand, so pauses of minutes or weeks
 * cost no real time. Results, sent requests and judge calls are then compared, often after more
 * time has passed, to catch something done twice. Mocks keep their last answer until it is
 * replaced, so the order of the arranging lines matters.
 */
import { statSync } from 'node:fs';
import { join } from 'node:path';
import zlib from 'node:zlib';
import { MainEventBus } from '@corvantile/common/core/event-bus/main-event-bus';
import { Registry } from '@corvantile/common/core/registry/registry';
import { CoreKey } from '@corvantile/common/service-keys';
import { DAY, HOUR, MINUTE, SECOND, WEEK } from '@corvantile/corv-shared/common/consts/time';
import type { Region } from '@corvantile/corv-shared/common/types/globalTypes';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import { Channel } from '@corvantile/framework/bridge/channels';
import type { EventKey } from '@corvantile/framework/keys';
import { sleep } from '@corvantile/framework/time/waits';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import type { MatchTimelineData } from '@corvantile/game-lol/post-game/match-timeline';
import { sparse } from '@corvantile/game-lol/rules/content.fixture';
import { LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import { ScriptedRuntime } from '@corvantile/platform/runtime/scripted/scripted-runtime';
import { loggedText } from '@corvantile/testing/recorded-output';
import { spyOnNode } from '@corvantile/testing/spy-on-node';
import { describe, expect, test } from 'vitest';
import { eventually } from '../client/client-link.fixture';
import { LolServiceKey as Key } from '../service-keys';
import { endOfGameBlock, endOfGamePlayer, postGameBed, unpack } from './post-game.fixture';
import { postGameTopic } from './topic';

type Bed = Awaited<ReturnType<typeof postGameBed>>;

/** Lets every pause between tries pass until there are that many results. */
async function resultsOf({ clock, results }: Bed, count = 1) {
  // Moves in steps of five seconds and stops moving once enough results are there or no timer is
  // left. The length must match exactly, so one result too many fails as well.
  await eventually(async () => {
    if (results.length < count && clock.pendingTimers > 0) await clock.advance(5000);
    expect(results).toHaveLength(count);
  });
  return results;
}

/**
 * Stricter than waiting for a result: a match may have told its result and still have an upload or
 * clips left, and its file stays until those are done.
 */
const untilAllIsDone = ({ clock, unfinishedFiles }: Bed) =>
  eventually(async () => {
    await clock.advance(5000);
    expect(unfinishedFiles()).toEqual([]);
  });

/**
 * An end screen that can be mapped. The bare { gameId: 7 } used elsewhere is recognised as match 7
 * but breaks the mapping.
 */
const blockOf = (gameId: number) => endOfGameBlock(gameId, [endOfGamePlayer('Me')]);

test('a match is registered, recorded, uploaded without account ids and judged, and gives one result', async () => {
  const bed = await postGameBed();
  const { recording, judge, bus } = bed;
  // The capture result arrives three seconds after the capture was told to end, so the judging
  // gets the nine frames only if it waits for this.
  recording.endCapturing.mockImplementation(async () => {
    await sleep(bed.clock, 3000);
    bus.dispatchEvent(DesktopEventBusKeys.CAPTURE_RESULT_EVENT, sparse({ videoFrames: 9 }));
  });
  bed.play(7);
  // WaitingForStats comes twice on the way to the end screen, and the match must still be finished
  // once.
  bed.enter('WaitingForStats', 'PreEndOfGame', 'WaitingForStats', 'EndOfGame');

  expect(await resultsOf(bed)).toEqual([
    { matchData: { matchId: 7 }, highlights: [], dataSource: 'MATCH_DETAIL_AND_TIMELINE' },
  ]);
  const subject = { matchId: '7', region: 'EUW', queue: 'RANKED_SOLO', gameName: 'Me', tagLine: 'EUW' };
  // A missing upload falls back to an empty object and fails in the comparison below, not here.
  // The rest element catches any third request, which would be a second upload or registration.
  const [registration, { compressedMatch, compressedTimeline, ...upload } = {}, ...more] = bed.sent();
  expect([registration, upload, ...more]).toEqual([
    { ...subject, status: 'lol_game_started' },
    { ...subject, status: 'lol_game_finished' },
  ]);
  // The account id is gone and the summoner id 6 has become text.
  expect(unpack(compressedMatch)).toEqual({
    gameId: 7,
    participantIdentities: [{ player: { summonerId: '6' } }],
  });
  expect(unpack(compressedTimeline)).toEqual({ frames: [] });
  // The judge sees the match as the client gave it, with account id 5, so preparing the upload
  // must not have changed the shared object.
  expect(judge.processFinalHighlights.mock.calls).toMatchObject([
    [
      {
        capturingResult: { videoFrames: 9 },
        match: { participantIdentities: [{ player: { accountId: 5 } }] },
      },
    ],
  ]);
  // The reset comes after the result has been sent and the notes are written, so it has to be
  // waited for.
  await eventually(() => expect(judge.reset.mock.calls).toEqual([[7]]));
  // Both history records are there and the id is known, so nothing is left to ask the end screen
  // for.
  expect(bed.api.getEndOfGameStats).not.toHaveBeenCalled();
});

test('a match in a mode that the app does not know is reported as one of no known queue', async () => {
  const bed = await postGameBed();
  // The flag wins over the queue type, which without it gives RANKED_SOLO in this bed.
  bed.state.queueInfo!.unknownQueueSetToDefault = true;
  bed.play(7);
  await eventually(() => expect(bed.sent()).toMatchObject([{ queue: 'UNKNOWN' }]));
});

test('a match without the player among its teams is reported once the game tells that he plays it', async () => {
  const bed = await postGameBed();
  bed.state.allies = [];
  // As long as he watches a friend's match, this is all that comes.
  bed.play(7, 0.5);
  // The reading of 0.5 alone must not register the match, even after a second has passed. The
  // readings 2 and 3 below show that the game is moving on with him in it.
  await bed.clock.advance(SECOND);
  expect(bed.sent()).toEqual([]);
  for (const time of [2, 3]) bed.poll(time);
  await bed.clock.advance(SECOND);
  expect(bed.sent()).toMatchObject([{ matchId: '7', status: 'lol_game_started' }]);
});

test('a result waits for a page that is still loading, until the next match begins', async () => {
  const bed = await postGameBed();
  const { windows, messages } = new ScriptedRuntime();
  // The topic listens on a main bus of its own, so the two events it needs are carried over from
  // the bed's bus by hand further down.
  const [registry, mainBus] = [new Registry(), bed.own(new MainEventBus(messages))];
  registry.addInstance(CoreKey.MainEventBus, mainBus);
  registry.addInstance(Key.LolPostGameController, bed.controller);
  await postGameTopic.start!(registry);
  for (const type of [LOL_IPC_MESSAGE.LOL_LC_POST_GAME_DATA, LolEventBusKeys.LOL_MATCH_BEGUN] as EventKey[])
    bed.own(bed.bus.addEventListener(type, (...args) => mainBus.dispatchEvent(type, ...args)));
  // Opens a page that subscribes late, and gives what it has received by then. Each call makes
  // another page, so the second call shows whether a result is handed out again.
  const heardByNewPage = () => {
    const { page } = windows.create();
    messages.deliver(page.document, Channel.Subscribe, LOL_IPC_MESSAGE.LOL_LC_POST_GAME_DATA);
    return page.received.map(({ args }) => args[0]);
  };

  bed.play(7);
  bed.enter('WaitingForStats');
  await resultsOf(bed);
  // The first page takes the waiting result of match 7, and the page after it finds nothing.
  expect(heardByNewPage()).toMatchObject([{ matchData: { matchId: 7 } }]);
  expect(heardByNewPage()).toEqual([]);

  bed.play(8);
  bed.enter('WaitingForStats');
  await resultsOf(bed, 2);
  // The result of match 8 has been read by no page when match 9 begins, and from then on it is too
  // old to show.
  bed.play(9);
  expect(heardByNewPage()).toEqual([]);
});

test("the capture starts once, after the game's first second, and only while highlights are on", async () => {
  const { play, poll, enter, recording, settings, clock } = await postGameBed();
  // A game time of exactly 1 is still too early. Of the readings 1.5 and 2.5 one starts the
  // capture, and the other must not start it again.
  play(7, 1);
  expect(recording.startCapturing).not.toHaveBeenCalled();
  poll(1.5);
  poll(2.5);
  expect(recording.startCapturing).toHaveBeenCalledOnce();

  // Neither the reconnect nor switching highlights off and on may start a second capture in the
  // same match.
  enter('TerminatedInError', 'Reconnect', 'InProgress');
  settings.areHighlightsEnabled = false;
  poll(100);
  settings.areHighlightsEnabled = true;
  poll(101);
  expect(recording.startCapturing).toHaveBeenCalledOnce();
  await clock.advance(0);
});

test("only the roles that the backend could not tell come from the companion's teams", async () => {
  const bed = await postGameBed();
  // A and D are the ones to keep: A has a role from the backend although the companion says MID,
  // and D is not among the companion's teams. B with UNKNOWN and C with null take MID.
  const named = (gameName: string, role: string | null) => ({ gameName, tagLine: 'EUW', role });
  bed.backend.mockResolvedValue({
    match: {
      participants: [named('A', 'TOP'), named('B', 'UNKNOWN'), named('C', null), named('D', 'UNKNOWN')],
    },
  });
  bed.lcState.enemiesTeam = ['A', 'B', 'C'].map((name) =>
    sparse({ summoner: sparse({ riotId: `${name}#EUW`, role: 'MID' }) }),
  );
  bed.play(7);
  bed.enter('WaitingForStats');
  const [result] = await resultsOf(bed);
  expect(result?.matchData?.participants?.map((one) => one?.role)).toEqual(['TOP', 'MID', 'MID', 'UNKNOWN']);
});

/**
 * Has no error message, which toMatchObject lets pass. A test that compares with toEqual has to
 * add it.
 */
const failure = (postGameError: string, dataSource: string) => ({
  matchData: null,
  highlights: null,
  postGameError,
  dataSource,
});
/**
 * Highlights are an empty list here and not null, since the judging goes on and succeeds while the
 * upload gives no match.
 */
const WITHOUT_MATCH = { matchData: null, highlights: [], postGameError: 'NO_DATA_FROM_BE' };

/**
 * The match details are still answered. One record alone is not enough, so both have to be rebuilt
 * from the block, and without a block there is nothing to rebuild from.
 */
function lackTimeline({ api }: Bed, block?: object): void {
  api.getMatchTimeline.mockResolvedValue(undefined);
  api.getEndOfGameStats.mockResolvedValue(block);
}

// Each row changes one thing before match 7 is played. The broken end screen throws in the
// mapping, while a missing queue gives no match without a throw, hence the two different errors. A
// name without tag line stops before any upload is sent. A match without identities is still a
// record, so it passes the reader and throws only when it is prepared for the upload. A judging
// that throws leaves no highlightsError, because there is no verdict to take it from.
test.for<[string, (bed: Bed) => unknown, object]>([
  [
    'no timeline',
    (bed) => lackTimeline(bed, blockOf(7)),
    { matchData: { matchId: 7 }, dataSource: 'END_OF_GAME' },
  ],
  ['a broken end screen', (bed) => lackTimeline(bed, { gameId: 7 }), failure('RUNTIME_ERROR', 'END_OF_GAME')],
  [
    'no timeline in an unknown queue',
    (bed) => [lackTimeline(bed, blockOf(7)), (bed.state.queueInfo = null)],
    failure('DATA_MAPPING_ERROR', 'END_OF_GAME'),
  ],
  ['a backend that is down', ({ backend }) => backend.mockResolvedValue(null), WITHOUT_MATCH],
  ['a name without tag line', ({ state }) => (state.observableSummoner!.riotId = 'Me'), WITHOUT_MATCH],
  ['a match without identities', ({ api }) => api.getMatchDetails.mockResolvedValue({}), WITHOUT_MATCH],
  [
    'clips that cannot be judged',
    ({ judge }) =>
      judge.processFinalHighlights.mockResolvedValue({ error: 'DATABASE_ERROR', errorMessage: 'full' }),
    {
      matchData: { matchId: 7 },
      highlights: null,
      highlightsError: 'DATABASE_ERROR',
      highlightsErrorMessage: 'full',
    },
  ],
  [
    'a judging that throws',
    ({ judge }) => judge.processFinalHighlights.mockRejectedValue(new Error('no')),
    { matchData: { matchId: 7 }, highlights: null },
  ],
])('the result with %s', async ([, disturb, expected]) => {
  const bed = await postGameBed();
  disturb(bed);
  bed.play(7);
  bed.enter('WaitingForStats');
  // Comparing with a list of one also checks that no second result was sent.
  expect(await resultsOf(bed)).toMatchObject([expected]);
});

test("a match whose end screen can't be read is told of once, and its clips and upload wait for the history", async () => {
  const bed = await postGameBed();
  const release = withholdHistory(bed);
  // Stays false to the end, and the clips are still judged once the history is there: they never
  // had a verdict that made them wait, so this answer doesn't hold them back.
  bed.judge.canSaveClips.mockResolvedValue(false);
  bed.api.getEndOfGameStats.mockResolvedValue({ gameId: 7 });
  bed.play(7);
  bed.enter('WaitingForStats', 'EndOfGame');
  await resultsOf(bed);
  await bed.clock.advance(10 * MINUTE);
  // After the restart the client is at the same unreadable end screen again. The note that the
  // failure was told has to survive, or the windows would hear of it twice.
  await bed.restartApp();
  bed.enter('EndOfGame', 'Lobby');
  await bed.clock.advance(10 * MINUTE);
  // No upload and no reset up to here: the failure is told, but the match is kept.
  expect([bed.judge.reset.mock.calls, finishedMatches(bed)]).toEqual([[], []]);
  release();
  await untilAllIsDone(bed);
  expect([bed.judge.reset.mock.calls, finishedMatches(bed)]).toEqual([[[7]], [7]]);
  // The late success stays silent, so the early failure remains the one result.
  expect(bed.results).toEqual([
    { ...failure('RUNTIME_ERROR', 'END_OF_GAME'), postGameErrorMessage: expect.any(String) },
  ]);
});

test('a match that was joined again keeps its first half, although its history is late', async () => {
  const bed = await postGameBed();
  lackTimeline(bed, blockOf(7));
  // EventTime counts in seconds and the uploaded timestamps in milliseconds: 75 becomes 75,000.
  const kill = (EventTime: number) => ({
    EventName: 'ChampionKill',
    EventTime,
    KillerName: 'Me',
    VictimName: 'Foe',
  });
  bed.play(7);
  bed.poll(80, kill(75));
  bed.enter('Reconnect', 'InProgress');
  // This reading brings only the kill at 105. The one at 75 came before the reconnect, and is in
  // the upload only if the first half was kept.
  bed.poll(110, kill(105));
  bed.enter('WaitingForStats');
  await resultsOf(bed);
  const { frames } = unpack(bed.sent().at(-1)!.compressedTimeline) as MatchTimelineData;
  expect(frames.flatMap(({ events }) => events?.map((event) => event?.timestamp))).toEqual([75_000, 105_000]);
});

test('a record that cannot be compressed is uploaded as plain text', async () => {
  const bed = await postGameBed();
  // Fails once, which hits the match because it is packed first. The timeline after it is
  // compressed as usual, so the upload carries one record of each form.
  spyOnNode(zlib, 'gzip').mockImplementationOnce(() => {
    throw new Error('out of memory');
  });
  bed.play(7);
  bed.enter('WaitingForStats');
  expect(await resultsOf(bed)).toMatchObject([{ matchData: { matchId: 7 } }]);
  const { match, timeline, compressedMatch, compressedTimeline } = bed.sent().at(-1)!;
  expect([match, compressedMatch]).toEqual([expect.stringContaining('"gameId":7'), undefined]);
  expect([timeline, unpack(compressedTimeline)]).toEqual([undefined, { frames: [] }]);
});

test('a registration without an answer is not logged as a success', async () => {
  const { backend, play, clock } = await postGameBed();
  backend.mockResolvedValue(null);
  play(7);
  await clock.advance(60_000);
  // Makes sure that the registration was sent; otherwise the missing log line below would prove
  // nothing.
  expect(backend).toHaveBeenCalled();
  expect(loggedText()).not.toContain('successfully updated');
});

test('a match in which the game never answered has no result', async () => {
  const { enter, clock, results, judge, sent, state } = await postGameBed();
  // Sets the id without play, so no reading of a running game ever comes. One request still goes
  // out, but nothing is judged and the windows get no result.
  state.matchId = 7;
  enter('None', 'InProgress', 'WaitingForStats', 'EndOfGame');
  await clock.advance(60_000);
  expect([results, judge.processFinalHighlights.mock.calls, sent().length]).toEqual([[], [], 1]);
});

/**
 * Keeps the order and the repeats and leaves out the registrations, so it also serves to count the
 * tries of one match.
 */
const finishedMatches = ({ sent }: Bed) =>
  sent().flatMap(({ status, matchId }) => (status === 'lol_game_finished' ? Number(matchId) : []));

async function expectFinishedOnce(bed: Bed, ...matchIds: number[]): Promise<void> {
  await resultsOf(bed, matchIds.length);
  // Another minute gives a second upload, judging or result the time to show up before the lists
  // are compared.
  await bed.clock.advance(60_000);
  expect(bed.results.map(({ matchData }) => matchData?.matchId)).toEqual(matchIds);
  expect(finishedMatches(bed)).toEqual(matchIds);
  // The same ids in the same order are expected of the results, the uploads and the judgings.
  expect(bed.judge.processFinalHighlights.mock.calls.map(([{ lcuState }]) => lcuState.matchId)).toEqual(
    matchIds,
  );
}

/** The client has no record of the match until the function that this gives is called. */
function withholdHistory({ api }: Bed): () => void {
  const { getMatchDetails, getMatchTimeline } = api;
  // The answers are taken before they are replaced below, and the returned function puts both back
  // at once.
  const answers = [
    getMatchDetails.getMockImplementation()!,
    getMatchTimeline.getMockImplementation()!,
  ] as const;
  getMatchDetails.mockResolvedValue(undefined);
  getMatchTimeline.mockResolvedValue(undefined);
  return () => {
    getMatchDetails.mockImplementation(answers[0]);
    getMatchTimeline.mockImplementation(answers[1]);
  };
}

describe('a match is finished once', () => {
  // Each row is a way in which match 7 can end after it has been played. The phases differ, but
  // the outcome must be the same: one result, one upload and one judging.
  test.for<[string, (bed: Bed) => unknown]>([
    ['by a client that goes straight to the end screen', ({ enter }) => enter('EndOfGame')],
    ['by one that stops half-way', ({ enter }) => enter('PreEndOfGame', 'Lobby')],
    ['by one that is back in the lobby at once', ({ enter }) => enter('None', 'Lobby')],
    [
      'after a reconnect',
      ({ enter, poll }) => [enter('Reconnect', 'InProgress'), poll(90), enter('WaitingForStats')],
    ],
    [
      'after a reconnect to a game that has just ended',
      ({ enter }) => enter('TerminatedInError', 'Reconnect', 'InProgress', 'EndOfGame'),
    ],
    [
      'when the client quits right after the game, and is back',
      async ({ quitClient, startClient, enter }) => {
        await quitClient();
        await startClient();
        enter('None');
      },
    ],
    [
      'when the app is restarted and the match goes on',
      async ({ restartApp, enter, poll }) => {
        await restartApp();
        enter('InProgress');
        poll(90);
        enter('EndOfGame');
      },
    ],
    [
      'when the app is back only after the match',
      async ({ restartApp, enter }) => {
        await restartApp();
        enter('Lobby');
      },
    ],
    [
      'from an end screen that has closed, when the client never has its history',
      async (bed) => {
        withholdHistory(bed);
        // The end screen answers a single time while it is open, and the history never does, so
        // this one block is all there is to build a result from.
        bed.api.getEndOfGameStats.mockResolvedValueOnce(blockOf(7));
        bed.enter('EndOfGame');
        await bed.clock.advance(1000);
        bed.enter('Lobby');
        await bed.clock.advance(5 * MINUTE);
        // Once the screen is closed the history has ten minutes, so after five nothing may be told
        // yet. The shared check afterwards lets the remaining time pass.
        expect(bed.results).toEqual([]);
      },
    ],
  ])('%s', async ([, end]) => {
    const bed = await postGameBed();
    bed.play(7);
    await end(bed);
    await expectFinishedOnce(bed, 7);
    const [{ liveTimeline, capturingResult }] = bed.judge.processFinalHighlights.mock.calls[0]!;
    // The bed's first reading is at 70. Some rows add one at 90 after a reconnect or restart, so
    // the first key tells whether the earlier part was kept.
    expect([[...liveTimeline.keys()][0], capturingResult]).toEqual([70, undefined]);
  });

  test.for<[string, (bed: Bed) => unknown]>([
    ['with the end screen', ({ api }) => api.getEndOfGameStats.mockResolvedValue(blockOf(7))],
    ['while it runs', ({ enter, poll, state }) => [(state.matchId = 7), enter('InProgress'), poll(90)]],
  ])('when the client tells its id only %s', async ([, tell]) => {
    const bed = await postGameBed();
    // Played under id 0. In one row the block of the end screen names match 7, in the other the
    // client's state does while the game runs.
    bed.play(0);
    await tell(bed);
    bed.enter('WaitingForStats');
    await expectFinishedOnce(bed, 7);
  });

  test('when its history comes late and the player has left the end screen', async () => {
    const bed = await postGameBed();
    const release = withholdHistory(bed);
    bed.play(7);
    bed.enter('WaitingForStats', 'EndOfGame', 'Lobby');
    await bed.clock.advance(120_000);
    const asked = bed.api.getMatchDetails.mock.calls.length;
    await bed.clock.advance(600_000);
    // Limits how often a late history is asked for: fewer than 12 times in ten minutes, so the
    // pauses have to grow beyond a few seconds.
    expect(bed.api.getMatchDetails.mock.calls.length).toBeLessThan(asked + 12);
    release();
    await bed.clock.advance(300_000);
    await expectFinishedOnce(bed, 7);
  });
});

describe('a match that the client does not have before the next one', () => {
  async function bedAfterMatch() {
    const bed = await postGameBed();
    // Withheld before the match is played, so match 7 reaches the end screen with nothing to build
    // a result from, and stays unfinished.
    const release = withholdHistory(bed);
    bed.play(7);
    bed.enter('WaitingForStats', 'EndOfGame');
    await bed.clock.advance(1000);
    return { ...bed, release };
  }

  test('is asked for no more during that, and has its result before it', async () => {
    const bed = await bedAfterMatch();
    bed.play(8);
    // Sets the count of calls to zero and keeps the withheld answer.
    bed.api.getMatchDetails.mockClear();
    await bed.clock.advance(60_000);
    expect(bed.api.getMatchDetails).not.toHaveBeenCalled();
    // The reset of the highlights store at the start of match 8 is given the list with match 7,
    // which is still unfinished.
    expect(bed.recording.resetGameHighlightsStore.mock.lastCall).toEqual([[7]]);
    bed.release();
    bed.enter('WaitingForStats');
    // The history of both is there by now, and the older match has to come first.
    await expectFinishedOnce(bed, 7, 8);
  });

  test.for([false, true])(
    'has no result after a later one; the app is restarted: %s',
    async (isRestarted) => {
      const bed = await bedAfterMatch();
      bed.play(8);
      const { getMatchDetails, getMatchTimeline } = bed.api;
      // The client has match 8 and still lacks 7, so the later match gets its result first.
      const only8 = async (gameId: unknown) =>
        gameId === 8 ? { gameId, participantIdentities: [] } : undefined;
      getMatchDetails.mockImplementation(only8);
      getMatchTimeline.mockImplementation(only8);
      bed.enter('WaitingForStats');
      await resultsOf(bed);
      if (isRestarted) {
        await bed.restartApp();
        bed.enter('Lobby');
      }
      bed.release();
      await eventually(async () => {
        await bed.clock.advance(5000);
        // Match 7 is judged after match 8, once its history is there.
        expect(bed.judge.reset.mock.calls).toEqual([[8], [7]]);
      });
      // Both were uploaded, but a single result was sent, since a result of 7 would come after
      // that of a later match.
      expect([finishedMatches(bed), bed.results.length]).toEqual([[8, 7], 1]);
    },
  );

  // Under the same id, another region has another match.
  test.for([
    ['nobody', null, 'END_OF_GAME'],
    ['somebody in another region', 'KR', 'END_OF_GAME'],
    ['somebody in the same region', 'EUW', 'MATCH_DETAIL_AND_TIMELINE'],
  ] as const)(
    'has its result when its player leaves the end screen to %s',
    async ([, region, dataSource]) => {
      const bed = await bedAfterMatch();
      // Answers once, so the block of match 7 is remembered before the client quits and can't be
      // asked for again.
      bed.api.getEndOfGameStats.mockResolvedValueOnce(blockOf(7));
      await bed.clock.advance(1000);
      await bed.quitClient();
      if (region) {
        // The history is there for both later players, but the one in KR must not be asked for it,
        // and the result comes from the remembered end screen. The one in EUW can be asked and
        // gives the full records.
        bed.release();
        await bed.startClient();
        bed.state.observableSummoner = { ...bed.state.observableSummoner!, riotId: 'Other#1', region };
        bed.enter('None');
      }
      await expectFinishedOnce(bed, 7);
      expect(bed.results).toMatchObject([{ dataSource }]);
    },
  );

  test("waits for its player's client, for two weeks", async () => {
    const bed = await bedAfterMatch();
    const { observableSummoner } = bed.state;
    // Starts the client for the given player and tells whether it was asked for the match at all.
    // The count is cleared while no client runs, so earlier questions don't count.
    const askedAs = async (riotId: string, region: Region = 'EUW') => {
      await bed.quitClient();
      bed.api.getMatchDetails.mockClear();
      await bed.startClient();
      bed.state.observableSummoner = { ...observableSummoner!, riotId, region };
      bed.enter('None');
      await bed.clock.advance(0);
      return bed.api.getMatchDetails.mock.calls.length > 0;
    };
    // A client of another region isn't asked for the match, and that doesn't spoil the next try as
    // its own player.
    expect([await askedAs('Other#KR', 'KR'), await askedAs('Me#EUW')]).toEqual([false, true]);
    await bed.quitClient();
    // One hour short of two weeks the match is still asked for; the hour added below takes it past
    // the limit, and the question is no longer put.
    await bed.clock.advance(2 * WEEK - HOUR);
    expect(await askedAs('Me#EUW')).toBe(true);
    await bed.clock.advance(HOUR);
    expect(await askedAs('Me#EUW')).toBe(false);
  });

  test('is asked for now and then, and loses nothing when several come back at the weekend, the last one first', async () => {
    const bed = await bedAfterMatch();
    for (const matchId of [8, 9]) {
      // The game time is ten times the id, so the first readings 70, 80 and 90 tell later which
      // timeline belongs to which match.
      bed.play(matchId, 10 * matchId);
      bed.enter('WaitingForStats', 'EndOfGame');
      await bed.clock.advance(1000);
    }
    await bed.restartApp();
    await bed.clock.advance(5 * DAY);
    bed.api.getMatchDetails.mockClear();
    bed.enter('Lobby');
    await bed.clock.advance(HOUR);
    // Three matches with fewer than twelve questions each on average in an hour, so no more often
    // than about every five minutes.
    expect(bed.api.getMatchDetails.mock.calls.length).toBeLessThan(3 * 12);

    bed.release();
    const answer = bed.api.getMatchDetails.getMockImplementation()!;
    let hasLast = false;
    // Until match 9 has been asked for, the others get no record, which makes the last match come
    // back first.
    bed.api.getMatchDetails.mockImplementation(async (id) => {
      hasLast ||= id === 9;
      return hasLast ? answer(id) : undefined;
    });
    await eventually(async () => {
      await bed.clock.advance(5 * MINUTE);
      // Compared as sets, since after match 9 the order of the other two doesn't matter.
      expect(new Set(finishedMatches(bed))).toEqual(new Set([7, 8, 9]));
    });
    await untilAllIsDone(bed);
    // Match 9 is uploaded first and has the only result; 7 and 8 are older and stay silent.
    expect([finishedMatches(bed)[0], bed.results.length]).toEqual([9, 1]);
    const judged = bed.judge.processFinalHighlights.mock.calls.map(([{ liveTimeline }]) => liveTimeline);
    // Each judging got the readings of its own match, and none were lost or mixed over the restart
    // and the five days.
    expect(new Set(judged.map((timeline) => [...timeline.keys()]))).toEqual(new Set([[70], [80], [90]]));
  });
});

test('a match that the backend could not take is uploaded after the next one, and has no second result', async () => {
  const bed = await postGameBed();
  bed.play(7);
  bed.backend.mockResolvedValue(null);
  bed.enter('WaitingForStats', 'EndOfGame');
  await resultsOf(bed);
  // The clips are settled although the upload was refused, so later tries are about the upload
  // alone.
  await eventually(() => expect(bed.judge.reset).toHaveBeenCalled());
  await bed.clock.advance(10 * MINUTE);
  const triesOf7 = finishedMatches(bed).length;
  // Ten minutes bring fewer than seven tries, so a refused upload is not repeated at a steady
  // quick pace.
  expect(triesOf7).toBeLessThan(7);

  // From here on the backend takes any match. Match 7 is still offered only after match 8 has gone
  // out.
  bed.backend.mockImplementation(async ({ matchId }) => ({ match: { matchId: Number(matchId) } }));
  bed.play(8);
  bed.enter('WaitingForStats', 'EndOfGame');
  await resultsOf(bed, 2);
  expect(bed.results).toMatchObject([{ postGameError: 'NO_DATA_FROM_BE' }, { matchData: { matchId: 8 } }]);
  await eventually(async () => {
    await bed.clock.advance(1000);
    expect(finishedMatches(bed).slice(triesOf7)).toEqual([8, 7]);
  });
  await untilAllIsDone(bed);
  // Two matches, two results and two judgings: the late upload of 7 adds neither.
  expect([bed.results.length, bed.judge.processFinalHighlights.mock.calls.length]).toEqual([2, 2]);
});

test('a match that the backend always refuses is offered more and more seldom', async () => {
  const bed = await postGameBed();
  // Refuses match 7 alone and answers the others with an empty match, which counts as uploaded.
  bed.backend.mockImplementation(async ({ matchId }) => ({ match: matchId === '7' ? null : {} }));
  let expected = 0;
  const sizes = new Set<number>();
  for (let matchId = 7; matchId < 18; matchId++) {
    bed.play(matchId);
    // Eleven matches six hours apart make 66 hours, well within the two weeks for which a match is
    // kept.
    await bed.clock.advance(6 * HOUR);
    bed.enter('WaitingForStats', 'EndOfGame');
    await resultsOf(bed, matchId - 6);
    // Three quick tries each.
    if ([7, 8, 10, 14].includes(matchId)) expected += 3;
    await eventually(async () => {
      // Steps of one second with an exact length, so a fourth try in a round is noticed by the
      // time of the next one at the latest.
      await bed.clock.advance(SECOND);
      expect(finishedMatches(bed).filter((id) => id === 7)).toHaveLength(expected);
    });
    await bed.clock.advance(5 * MINUTE);
    // Measured after matches 15, 16 and 17, in which 7 is not offered. The file must have the same
    // size each time, so matches that pass it by add nothing to it.
    if (matchId > 14) sizes.add(statSync(join(bed.unfinishedFolder, '7.jsonl')).size);
  }
  expect(sizes.size).toBe(1);
});

/** The client is still writing the record of the last match, and has those of all before. */
function withholdLast({ api, state }: Bed): void {
  for (const question of [api.getMatchDetails, api.getMatchTimeline]) {
    const answer = question.getMockImplementation()!;
    // Compares with the current match id when the question is put, so a test can release the last
    // match by changing the id in the state.
    question.mockImplementation(async (id) => (id === state.matchId ? undefined : answer(id)));
  }
}

test.for([
  ['has the last match', () => {}],
  ['is still writing the last match', withholdLast],
] as const)('refused uploads hold up no later result while the client %s', async ([, arrange]) => {
  const bed = await postGameBed();
  arrange(bed);
  // This promise never settles, so each upload hangs until something else gives up on it.
  bed.backend.mockReturnValue(new Promise(() => {}));
  for (const matchId of [7, 8, 9, 10]) {
    // The end screen follows the current match, since in the second row it is the only source for
    // the result.
    bed.api.getEndOfGameStats.mockResolvedValue(blockOf(matchId));
    bed.play(matchId);
    const before = finishedMatches(bed).length;
    bed.enter('WaitingForStats', 'EndOfGame');
    await resultsOf(bed, matchId - 6);
    // The first upload after the end of a match is that match itself, not one of the older ones
    // still left.
    expect(finishedMatches(bed)[before]).toBe(matchId);
  }
});

test('a refused upload waits for the match just played, but only a minute', async () => {
  const bed = await postGameBed();
  bed.backend.mockResolvedValue(null);
  bed.play(7);
  bed.enter('WaitingForStats', 'EndOfGame');
  await resultsOf(bed);
  // Arranged after match 7 has had its result, so it is match 8 whose history will be missing.
  withholdLast(bed);
  bed.play(8);
  // The reset also forgets the earlier calls, so the list of uploads starts empty below.
  bed.backend.mockReset().mockResolvedValue({ match: {} });
  bed.enter('WaitingForStats', 'EndOfGame');
  await bed.clock.advance(59 * SECOND);
  // For 59 seconds the old upload gives way to the match just played, although the backend would
  // take it by now.
  expect(finishedMatches(bed)).toEqual([]);
  await eventually(async () => {
    await bed.clock.advance(SECOND);
    expect(finishedMatches(bed)).toEqual([7]);
  });
  // The client has it at last.
  bed.state.matchId = 0;
  await untilAllIsDone(bed);
  expect(finishedMatches(bed)).toEqual([7, 8]);
});

// Both times are longer than the four seconds that a question may take, so the history questions
// run out each time. The end screen's answer is kept when it arrives late, and counts at a later
// try.
test.for([8, 20])(
  'a client that takes %i s for an answer gives a result while its end screen is open',
  async (seconds) => {
    const bed = await postGameBed();
    bed.api.getEndOfGameStats.mockResolvedValue(blockOf(7));
    for (const question of Object.values(bed.api)) {
      const answer = question.getMockImplementation() as (id: number | string) => Promise<unknown>;
      // The question about the end screen has no argument, hence the default.
      question.mockImplementation(async (id: number | string = 0) => {
        await sleep(bed.clock, seconds * SECOND);
        return answer(id);
      });
    }
    bed.play(7);
    bed.enter('WaitingForStats', 'EndOfGame');
    const end = bed.clock.monotonic();
    await eventually(async () => {
      await bed.clock.advance(500);
      expect(bed.results).toMatchObject([{ dataSource: 'END_OF_GAME', matchData: { matchId: 7 } }]);
    });
    // The end screen has to have been asked for 35 seconds ago before it replaces the history.
    // With an answer after 20 seconds that still leaves room within the minute.
    expect(bed.clock.monotonic() - end).toBeLessThan(MINUTE);
    await bed.clock.advance(MINUTE);
  },
);

test('a match is uploaded once, although the app is quit while its clips are saved', async () => {
  const bed = await postGameBed();
  // The first judging never ends, as if the app were quit in the middle of saving. The judging
  // after the restart uses the normal answer again.
  bed.judge.processFinalHighlights.mockReturnValueOnce(new Promise(() => {}));
  bed.play(7);
  bed.enter('WaitingForStats');
  // The upload is done while the judging hangs, and must be on record before the restart.
  await eventually(() => expect(finishedMatches(bed)).toEqual([7]));
  await bed.restartApp();
  bed.enter('Lobby');
  // The match data comes from the stored answer and the highlights from the new judging, in one
  // result.
  expect(await resultsOf(bed)).toMatchObject([{ matchData: { matchId: 7 }, highlights: [] }]);
  await eventually(() => expect(bed.judge.reset.mock.calls).toEqual([[7]]));
  expect(finishedMatches(bed)).toEqual([7]);
});

test.for([false, true])(
  'clips that cannot be saved yet are saved later, without a second result or upload; the app is restarted: %s',
  async (isRestarted) => {
    const bed = await postGameBed();
    const { processFinalHighlights, canSaveClips, reset } = bed.judge;
    const blocked = { error: 'VIDEO_FILE_SAVE_ERROR', areClipsWaiting: true } as const;
    processFinalHighlights.mockResolvedValue(blocked);
    canSaveClips.mockResolvedValue(false);
    bed.play(7);
    bed.enter('WaitingForStats', 'EndOfGame');
    expect(await resultsOf(bed)).toMatchObject([{ highlightsError: 'VIDEO_FILE_SAVE_ERROR' }]);
    await bed.clock.advance(10 * MINUTE);
    // While the clips can't be saved the judge isn't called again, and the match isn't reset,
    // since its clips are still needed.
    expect([processFinalHighlights.mock.calls.length, reset.mock.calls]).toEqual([1, []]);
    if (isRestarted) {
      await bed.restartApp();
      bed.enter('Lobby');
    }

    processFinalHighlights.mockResolvedValue({ highlights: [] });
    canSaveClips.mockResolvedValue(true);
    await eventually(async () => {
      await bed.clock.advance(MINUTE);
      expect(reset.mock.calls).toEqual([[7]]);
    });
    // The late saving of the clips is silent and reuses the first upload.
    expect([bed.results.length, finishedMatches(bed)]).toEqual([1, [7]]);
  },
);

test('clips whose saving was cut short are tried once more after the next match', async () => {
  const bed = await postGameBed();
  const { processFinalHighlights, canSaveClips } = bed.judge;
  processFinalHighlights.mockResolvedValueOnce({ error: 'VIDEO_FILE_SAVE_ERROR', areClipsWaiting: true });
  // Says yes to a first try and no to the ones after it, so the clips get one chance in each
  // round.
  canSaveClips.mockImplementation(async (_, isFirstTry) => Boolean(isFirstTry));
  bed.play(7);
  bed.enter('WaitingForStats', 'EndOfGame');
  await resultsOf(bed);
  await bed.clock.advance(10 * MINUTE);
  expect(processFinalHighlights).toHaveBeenCalledOnce();
  bed.play(8);
  bed.enter('WaitingForStats', 'EndOfGame');
  await untilAllIsDone(bed);
  // The calls are the first judging of match 7, the one of match 8, and one more for the clips of
  // 7.
  expect(processFinalHighlights).toHaveBeenCalledTimes(3);
});

test('clips that wait are not dropped when the next match ends without highlights', async () => {
  const bed = await postGameBed();
  const { processFinalHighlights, canSaveClips, reset } = bed.judge;
  // With the backend refusing, match 7 keeps an upload to retry, and those tries run while its
  // clips wait and the judge gives no verdict.
  bed.backend.mockResolvedValue(null);
  processFinalHighlights.mockResolvedValueOnce({ error: 'VIDEO_FILE_SAVE_ERROR', areClipsWaiting: true });
  // No verdict, as when highlights are switched off. It must not settle match 7, whose clips have
  // waited, though it does settle match 8.
  processFinalHighlights.mockResolvedValue(null);
  canSaveClips.mockResolvedValue(false);
  for (const matchId of [7, 8]) {
    bed.play(matchId);
    bed.enter('WaitingForStats', 'EndOfGame');
    await resultsOf(bed, matchId - 6);
  }
  await eventually(async () => {
    await bed.clock.advance(SECOND);
    // Three tries after its own end and three after match 8, so the case of waiting clips without
    // a verdict has come up before the answers change.
    expect(finishedMatches(bed).filter((id) => id === 7)).toHaveLength(6);
  });
  processFinalHighlights.mockResolvedValue({ highlights: [] });
  canSaveClips.mockResolvedValue(true);
  await eventually(async () => {
    await bed.clock.advance(SECOND);
    // Match 8 is reset first, and match 7 only after its clips have really been saved.
    expect(reset.mock.calls).toEqual([[8], [7]]);
  });
  expect(processFinalHighlights).toHaveBeenCalledTimes(4);
});

test("the next match may begin while the last one's clips are saved: neither disturbs the other", async () => {
  const bed = await postGameBed();
  const { processFinalHighlights, reset } = bed.judge;
  const verdict = Promise.withResolvers<null>();
  // Holds the judging of match 7 open until the test lets it go, so that match 8 begins in the
  // middle of it.
  processFinalHighlights.mockReturnValueOnce(verdict.promise);
  bed.play(7, 1500);
  bed.enter('WaitingForStats');
  await eventually(() => expect(processFinalHighlights).toHaveBeenCalled());
  // The new game starts at a low time after one at 1500, so a timeline shared by both matches
  // would show in the keys below.
  bed.play(8, 3);
  expect(bed.recording.resetGameHighlightsStore.mock.lastCall).toEqual([[7]]);
  verdict.resolve(null);

  expect(await resultsOf(bed)).toMatchObject([{ matchData: { matchId: 7 } }]);
  // The mock keeps a reference to the timeline it was given. If the start of match 8 had emptied
  // or extended it, the keys would differ here.
  expect([...processFinalHighlights.mock.calls[0]![0].liveTimeline.keys()]).toEqual([1500]);
  await eventually(() => expect(reset.mock.calls).toEqual([[7]]));
});

test('a match that nobody can name is not taken for the finished one, whose end screen is still open', async () => {
  const bed = await postGameBed();
  const { api, backend, results, clock, play, enter } = bed;
  // The end screen goes on naming match 7 during the next match too.
  api.getEndOfGameStats.mockImplementation(async () => blockOf(7));
  play(7);
  enter('WaitingForStats', 'EndOfGame');
  await resultsOf(bed);
  await untilAllIsDone(bed);
  // Clears the counts of both mocks and keeps their answers, so what follows is counted for the
  // unnamed match alone.
  for (const mock of [api.getEndOfGameStats, backend]) mock.mockClear();
  play(0);
  enter('WaitingForStats', 'Lobby');
  await eventually(async () => {
    await clock.advance(1000);
    // The end screen has to have been asked several times first, so the empty lists below mean
    // that match 7 was turned down and not that nobody looked.
    expect(api.getEndOfGameStats.mock.calls.length).toBeGreaterThan(3);
  });
  expect([backend.mock.calls.length, results.length]).toEqual([0, 1]);
});
