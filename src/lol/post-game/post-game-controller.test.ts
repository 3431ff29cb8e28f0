import zlib from 'node:zlib';
import { MainEventBus } from '@corvantile/common/core/event-bus/main-event-bus';
import { Registry } from '@corvantile/common/core/registry/registry';
import { CoreKey } from '@corvantile/common/service-keys';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import { Channel } from '@corvantile/framework/bridge/channels';
import type { EventKey } from '@corvantile/framework/keys';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { sparse } from '@corvantile/game-lol/rules/content.fixture';
import { LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import { ScriptedRuntime } from '@corvantile/platform/runtime/scripted/scripted-runtime';
import { loggedText } from '@corvantile/testing/recorded-output';
import { spyOnNode } from '@corvantile/testing/spy-on-node';
import { describe, expect, test } from 'vitest';
import { eventually } from '../client/client-link.fixture';
import { endOfGameBlock, endOfGamePlayer, postGameBed, unpack } from './post-game.fixture';
import { postGameTopic } from './topic';

type Bed = Awaited<ReturnType<typeof postGameBed>>;

/** Lets every pause between tries pass until there are that many results. */
async function resultsOf({ clock, results }: Bed, count = 1) {
  await eventually(async () => {
    if (results.length < count && clock.pendingTimers > 0) await clock.advance(5000);
    expect(results).toHaveLength(count);
  });
  return results;
}

const blockOf = (gameId: number) => endOfGameBlock(gameId, [endOfGamePlayer('Me')]);

test('a match is registered, recorded, uploaded without account ids and judged, and gives one result', async () => {
  const bed = await postGameBed();
  const { recording, judge, bus } = bed;
  recording.stopCapturing.mockImplementation(() =>
    bus.dispatchEvent(DesktopEventBusKeys.CAPTURE_RESULT_EVENT, sparse({ videoFrames: 9 })),
  );
  bed.play(7);
  bed.enter('WaitingForStats', 'PreEndOfGame', 'WaitingForStats', 'EndOfGame');

  expect(await resultsOf(bed)).toEqual([
    { matchData: { matchId: 7 }, highlights: [], dataSource: 'MATCH_DETAIL_AND_TIMELINE' },
  ]);
  const subject = { matchId: '7', region: 'EUW', queue: 'RANKED_SOLO', gameName: 'Me', tagLine: 'EUW' };
  const [registration, { compressedMatch, compressedTimeline, ...upload } = {}, ...more] = bed.sent();
  expect([registration, upload, ...more]).toEqual([
    { ...subject, status: 'lol_game_started' },
    { ...subject, status: 'lol_game_finished' },
  ]);
  expect(unpack(compressedMatch)).toEqual({
    gameId: 7,
    participantIdentities: [{ player: { summonerId: '6' } }],
  });
  expect(unpack(compressedTimeline)).toEqual({ frames: [] });
  expect(judge.processFinalHighlights.mock.calls).toMatchObject([
    [
      {
        capturingResult: { videoFrames: 9 },
        match: { participantIdentities: [{ player: { accountId: 5 } }] },
      },
    ],
  ]);
  expect(judge.reset.mock.calls).toEqual([[7, false]]);
  expect(bed.api.getEndOfGameStats).not.toHaveBeenCalled();
});

test('a result waits for a page that is still loading, until the next match begins', async () => {
  const bed = await postGameBed();
  const { windows, messages } = new ScriptedRuntime();
  const [registry, mainBus] = [new Registry(), bed.own(new MainEventBus(messages))];
  registry.addInstance(CoreKey.MainEventBus, mainBus);
  await postGameTopic.start!(registry);
  for (const type of [LOL_IPC_MESSAGE.LOL_LC_POST_GAME_DATA, LolEventBusKeys.LOL_MATCH_BEGUN] as EventKey[])
    bed.own(bed.bus.addEventListener(type, (...args) => mainBus.dispatchEvent(type, ...args)));
  const heardByNewPage = () => {
    const { page } = windows.create();
    messages.deliver(page, Channel.Subscribe, LOL_IPC_MESSAGE.LOL_LC_POST_GAME_DATA);
    return page.received.map(({ args }) => args[0]);
  };

  bed.play(7);
  bed.enter('WaitingForStats');
  await resultsOf(bed);
  expect(heardByNewPage()).toMatchObject([{ matchData: { matchId: 7 } }]);
  expect(heardByNewPage()).toEqual([]);

  bed.play(8);
  bed.enter('WaitingForStats');
  await resultsOf(bed, 2);
  bed.play(9);
  expect(heardByNewPage()).toEqual([]);
});

test("the capture starts once, after the game's first second, and only while highlights are on", async () => {
  const { play, poll, enter, recording, settings, clock } = await postGameBed();
  play(7, 1);
  expect(recording.startCapturing).not.toHaveBeenCalled();
  poll(1.5);
  poll(2.5);
  expect(recording.startCapturing).toHaveBeenCalledOnce();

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

const failure = (postGameError: string, dataSource: string) => ({
  matchData: null,
  highlights: null,
  postGameError,
  dataSource,
});
const WITHOUT_MATCH = { matchData: null, highlights: [], postGameError: 'NO_DATA_FROM_BE' };

function lackTimeline({ api }: Bed, block?: object): void {
  api.getMatchTimeline.mockResolvedValue(undefined);
  api.getEndOfGameStats.mockResolvedValue(block);
}

test.for<[string, (bed: Bed) => unknown, object]>([
  [
    'no timeline',
    (bed) => lackTimeline(bed, blockOf(7)),
    { matchData: { matchId: 7 }, dataSource: 'END_OF_GAME' },
  ],
  [
    'no timeline and no end screen',
    (bed) => lackTimeline(bed),
    failure('NO_DATA_FROM_RIOT_CLIENT_API', 'NONE'),
  ],
  [
    'the end screen of another match',
    (bed) => lackTimeline(bed, blockOf(6)),
    failure('NO_DATA_FROM_RIOT_CLIENT_API', 'NONE'),
  ],
  ['a broken end screen', (bed) => lackTimeline(bed, { gameId: 7 }), failure('RUNTIME_ERROR', 'END_OF_GAME')],
  [
    'no timeline in an unknown queue',
    (bed) => [lackTimeline(bed, blockOf(7)), (bed.state.queueInfo = null)],
    failure('DATA_MAPPING_ERROR', 'END_OF_GAME'),
  ],
  [
    'no match id before the end screen',
    ({ api, state }) => [api.getEndOfGameStats.mockResolvedValue(blockOf(8)), (state.matchId = 0)],
    { matchData: { matchId: 8 } },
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
  bed.play(7);
  disturb(bed);
  bed.enter('WaitingForStats');
  expect(await resultsOf(bed)).toMatchObject([expected]);
});

test('a record that cannot be compressed is uploaded as plain text', async () => {
  const bed = await postGameBed();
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
  expect(backend).toHaveBeenCalled();
  expect(loggedText()).not.toContain('successfully updated');
});

test.for<[string, (bed: Bed) => unknown]>([
  [
    'the game never answered',
    ({ enter }) => enter('TerminatedInError', 'Reconnect', 'InProgress', 'WaitingForStats'),
  ],
  [
    'the client quits before it has told the match',
    ({ enter, quitClient }) => [enter('WaitingForStats'), quitClient()],
  ],
  ['the client reports a phase out of turn', ({ enter }) => enter('Lobby', 'WaitingForStats')],
])('nothing is uploaded or judged when %s', async ([, act]) => {
  const bed = await postGameBed();
  bed.play(7);
  act(bed);
  await bed.clock.advance(60_000);
  expect(bed.judge.processFinalHighlights).not.toHaveBeenCalled();
  expect(bed.results).toEqual([]);
});

describe('when the next match has begun', () => {
  test.for([7, 0])("the client's late answer about match %i does not become its data", async (earlierId) => {
    const bed = await postGameBed();
    const late = Promise.withResolvers<object>();
    bed.api[earlierId ? 'getMatchDetails' : 'getEndOfGameStats'].mockReturnValueOnce(late.promise);
    bed.play(earlierId);
    bed.enter('WaitingForStats');
    bed.play(8);
    late.resolve({ ...blockOf(7), participantIdentities: [] });
    await bed.clock.advance(0);

    bed.enter('WaitingForStats');
    expect(await resultsOf(bed)).toMatchObject([{ matchData: { matchId: 8 } }]);
    expect(unpack(bed.sent().at(-1)?.compressedMatch)).toMatchObject({ gameId: 8 });
  });

  test('the client is asked no more about the earlier one', async () => {
    const bed = await postGameBed();
    lackTimeline(bed);
    bed.play(7);
    bed.enter('WaitingForStats');
    bed.play(8);
    await bed.clock.advance(60_000);
    expect(bed.api.getMatchTimeline).toHaveBeenCalledOnce();
    expect(bed.api.getEndOfGameStats).not.toHaveBeenCalled();
  });

  test("the earlier one is judged by its own timeline, and its clean-up spares the new one's clips", async () => {
    const bed = await postGameBed();
    const { processFinalHighlights, reset } = bed.judge;
    const verdict = Promise.withResolvers<null>();
    processFinalHighlights.mockReturnValueOnce(verdict.promise);
    bed.play(7, 1500);
    bed.enter('WaitingForStats');
    await eventually(() => expect(processFinalHighlights).toHaveBeenCalled());
    bed.play(8, 3);
    verdict.resolve(null);

    expect(await resultsOf(bed)).toMatchObject([{ matchData: { matchId: 7 } }]);
    expect([...processFinalHighlights.mock.calls[0]![0].liveTimeline.keys()]).toEqual([1500]);
    expect(reset.mock.calls).toEqual([[7, true]]);
  });
});
