/*
 * These tests drive the socket service against the simulated client of `clientLinkBed`, and judge
 * it by what reaches the bus, the log and the server's record of requests. Most start from
 * `followingBed`, whose socket is open and whose first gameflow session has already been heard, so
 * listeners added later start out empty. They send frames, call `settle`, and only then compare,
 * which is what makes it meaningful to expect that nothing came. Tests of the opening itself take
 * `clientLinkBed` directly and call `socket.start` themselves.
 */
import { EventEmitter } from 'node:events';
import { dispose } from '@corvantile/framework/disposable';
import { LcuUri } from '@corvantile/game-lol/client/lcu-uri';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { loggedText } from '@corvantile/testing/recorded-output';
import { testBed } from '@corvantile/testing/test-bed';
import { expect, test, vi } from 'vitest';
import type { WebSocket } from 'ws';
import { getLogger, LolLoggingCategory } from '../../logging';
import { clientLinkBed, eventually } from '../client-link.fixture';
import { startHeartbeat } from './heartbeat';

const { LOL_WS_CONNECTED, LOL_WS_DISCONNECTED } = LolEventBusKeys;

/**
 * A frame is a list of three: the number 8, the topic and the payload. `JSON.stringify` keeps the
 * payload's members as written here, `data` first and `uri` last.
 */
const frameOf = (uri: string, data: unknown) =>
  JSON.stringify([8, 'OnJsonApiEvent', { data, eventType: 'Update', uri }]);

async function followingBed() {
  const bed = clientLinkBed();
  // Listening begins before `connect`; otherwise the first session could pass unheard and the wait
  // below would never end.
  const flow = bed.heard(LcuUri.FLOW_SESSION);
  await bed.connect();
  // What was so before the socket was open comes a moment after it.
  await eventually(() => expect(flow).toHaveLength(1));
  const send = (uri: string, data: unknown) => bed.client.server.sendFrame(frameOf(uri, data));
  const marks = bed.heard(LcuUri.MATCHMAKING_SEARCH);
  let lastMark = 1000;
  /** Frames keep their order, so all earlier ones are dealt with when a last one has come through. */
  async function settle(): Promise<void> {
    // Each mark must be new: 1001, then 1002 and so on. A repeated value is not dispatched, and an
    // equal mark from an earlier call would satisfy the expectation at once, before the frames in
    // between were dealt with.
    const mark = { timeInQueue: ++lastMark };
    send(LcuUri.MATCHMAKING_SEARCH, mark);
    await eventually(() => expect(marks).toContainEqual(mark));
  }
  return { ...bed, send, settle };
}

test.each([
  ['ranked', 420, { allies: 5, enemies: 5, bench: 0 }],
  ['aram', 450, { allies: 5, enemies: 5, bench: 4 }],
  ['mayhem', 2400, { allies: 5, enemies: 5, bench: 4 }],
  ['arena', 1740, { allies: 16, enemies: 0, bench: 0 }],
] as const)('a whole match of %s reaches the bus without a complaint', async (mode, id, seats) => {
  const { match, heard, settle, processes, client } = await followingBed();
  const flow = heard(LcuUri.FLOW_SESSION);
  const selections = heard(LcuUri.CHAMP_SELECT_SESSION);
  await match.open('14:00', mode);
  expect([...processes.keys()]).toEqual([10902, 5426]);
  await match.advanceTo('end-of-game');
  expect([...processes.keys()]).toEqual([10902]);
  await settle();

  // A `Set` keeps the order of first appearance, so this checks the sequence of phases while
  // allowing the client to repeat a session within one.
  expect([...new Set(flow.map(({ phase }) => phase))].join(' ')).toBe(
    'Lobby Matchmaking ReadyCheck ChampSelect GameStart InProgress WaitingForStats PreEndOfGame EndOfGame',
  );
  const { gameId, player } = match.current;
  expect(flow.at(-1)?.gameData).toMatchObject({ gameId, queue: { id, unknownQueueSetToDefault: false } });
  const { myTeam, theirTeam, benchChampions, phase } = selections.at(-1)!;
  // A queue without a bench must still give an empty list: were `benchChampions` missing, its
  // length would be undefined and not equal 0.
  expect({ allies: myTeam.length, enemies: theirTeam.length, bench: benchChampions?.length }).toEqual(seats);
  expect(phase).toBe('GAME_STARTING');
  expect(myTeam).toContainEqual(
    expect.objectContaining({ summonerId: player.account.summonerId, championId: player.championId }),
  );
  expect(loggedText()).not.toMatch(/\[(ERROR|WARN)\]/);
  for (const secret of client.secrets) expect(loggedText()).not.toContain(secret);
});

test('a repeat and a deletion are no news, but a return to an earlier value is', async () => {
  const { send, heard, settle } = await followingBed();
  const checks = heard(LcuUri.MATCHMAKING_READY_CHECK);
  // Of six frames three are news. The second equals the first, the null is skipped, and the fourth
  // is still compared with the 1 from before the null, so it is a repeat too. Then 2 differs from
  // 1, and the last 1 differs from 2.
  for (const data of [{ timer: 1 }, { timer: 1 }, null, { timer: 1 }, { timer: 2 }, { timer: 1 }]) {
    send(LcuUri.MATCHMAKING_READY_CHECK, data);
  }
  await settle();
  expect(checks).toEqual([{ timer: 1 }, { timer: 2 }, { timer: 1 }]);
});

// The last column tells whether a parsing error is logged. Malformed frames are reported, while
// well-formed ones that are of no interest pass silently.
test.each([
  ['text that is no JSON', '<html>', true],
  ['a frame cut off behind a token', '[8,"OnJsonApiEvent",{"data":{"accessToken":"hunter2', true],
  ['a frame without a topic', '[0]', true],
  ['a frame that is no list', 'null', true],
  ['a payload that is no record', '[8,"OnJsonApiEvent",7]', true],
  ['another topic', '[8,"OnLog",7]', false],
  ['a resource that is not followed', frameOf('/lol-match-history/v1/games/4711', {}), false],
  ['the same with its members in another order', '[8,"OnJsonApiEvent",{"uri":"/lol-chat","data":1}]', false],
])('%s dispatches nothing, and the next frame comes through', async (_, frame, isLogged) => {
  const { client, settle } = await followingBed();
  client.server.sendFrame(frame);
  await settle();
  expect(loggedText().includes('An error occurred while WS message parsing')).toBe(isLogged);
  // The single match is the mark sent by `settle`, which shows that the frame before it did not
  // block the queue.
  expect(loggedText().match(/LCU message: executed.*matchmaking/g)).toHaveLength(1);
  expect(loggedText()).not.toContain('hunter2');
});

test('an unusable payload is read from the API instead, and later ones wait for it', async () => {
  const { match, client, send, heard, settle } = await followingBed();
  await match.open('bans');
  await settle();
  const selections = heard(LcuUri.LOBBY_BUILDER_CHAMP_SELECT_SESSION);
  // The API's answer now takes longer than the mark that `settle` sends right behind the payload.
  // If later frames did not wait for it, `settle` would return while `selections` was still empty.
  client.server.site.misbehave({ lateMs: 50 });
  send(LcuUri.LOBBY_BUILDER_CHAMP_SELECT_SESSION, { chatDetails: { multiUserChatPassword: 'hunter2' } });
  await settle();
  expect(selections).toMatchObject([{ phase: 'BAN_PICK' }]);
  expect(loggedText()).toContain('Lcu data validation by schema failed');
  expect(loggedText()).not.toContain('hunter2');
});

test('an unusable payload that the API cannot replace is dropped, and logged once', async () => {
  const { send, heard, settle } = await followingBed();
  const updates = heard(LcuUri.SWIFTPLAY_SETTINGS_UPDATE);
  send(LcuUri.SWIFTPLAY_SETTINGS_UPDATE, { data: {} });
  send(LcuUri.SWIFTPLAY_SETTINGS_UPDATE, { data: {} });
  await settle();
  expect(updates).toEqual([]);
  expect(loggedText().match(/Api data processing failed/g)).toHaveLength(1);
});

test('a listener that throws does not stop the queue', async () => {
  const { bus, send, settle } = await followingBed();
  // `settle` can return only if the queue goes on after this error.
  const listening = bus.addEventListener(LcuUri.MATCHMAKING_READY_CHECK, () => {
    throw new Error('broken listener');
  });
  send(LcuUri.MATCHMAKING_READY_CHECK, { timer: 1 });
  await settle();
  dispose(listening);
  expect(loggedText()).toContain('broken listener');
});

test('a crash is told once; the client that comes back is followed, even in what the old one said last', async () => {
  const { client, socket, connect, heard, send, settle } = await followingBed();
  const [connections, losses] = [heard(LOL_WS_CONNECTED), heard(LOL_WS_DISCONNECTED)];
  const checks = heard(LcuUri.MATCHMAKING_READY_CHECK);
  send(LcuUri.MATCHMAKING_READY_CHECK, { timer: 1 });
  await settle();

  await client.crash();
  await eventually(() => expect(losses).toHaveLength(1));
  expect([socket.isConnected(), socket.wasConnected()]).toEqual([false, true]);

  await connect();
  send(LcuUri.MATCHMAKING_READY_CHECK, { timer: 1 });
  await settle();
  // One connection, as the first was made before anybody listened. Two checks, though both carry
  // `{ timer: 1 }`: what the old client said last is not held against the new one.
  expect([connections.length, losses.length, checks.length]).toEqual([1, 1, 2]);
});

test('a stop is no loss', async () => {
  const { client, socket, heard } = await followingBed();
  const losses = heard(LOL_WS_DISCONNECTED);
  socket.stop();
  // The server must have seen the socket go before the absence of a loss means anything.
  await eventually(() => expect(client.server.subscriberCount).toBe(0));
  expect([losses.length, socket.isConnected(), socket.wasConnected()]).toEqual([0, false, false]);
});

test('the password travels in the header alone, and a wrong one is no loss', async () => {
  const { client, socket, startClient, heard } = clientLinkBed();
  const losses = heard(LOL_WS_DISCONNECTED);
  socket.start({ ...(await startClient()), password: 'hunter2' });
  await eventually(() => expect(loggedText()).toContain('Unexpected server response: 401'));
  // The refusal ends `isConnecting`, which covers only the first attempt. A loss needs a socket
  // that was open before.
  expect([socket.isConnecting(), socket.wasConnected(), losses.length]).toEqual([false, false, 0]);
  expect(client.server.site.requests().map(({ url }) => url.href)).toEqual([`${client.server.site.origin}/`]);
  expect(loggedText()).not.toContain('hunter2');
});

test('a socket that is still opening is not opened twice, but can be stopped and begun anew', async () => {
  const { client, socket, startClient } = clientLinkBed();
  const credentials = await startClient({ fault: 'stall' });
  const { site } = client.server;
  socket.start(credentials);
  socket.start(credentials);
  await eventually(() => expect(site.requests()).toHaveLength(1));
  expect(socket.isConnecting()).toBe(true);

  // Stopping makes the connector forget its credentials. Without that, starting with equal ones
  // would be ignored, as the second `start` above was.
  socket.stop();
  site.behave();
  socket.start(credentials);
  await eventually(() => expect(client.server.subscriberCount).toBe(1));
  expect(site.requests('/')).toHaveLength(2);
});

test('what changed before the socket was open is told too', async () => {
  const { match, socket, startClient, heard } = clientLinkBed();
  const selections = heard(LcuUri.CHAMP_SELECT_SESSION);
  const credentials = await startClient();
  await match.open('bans');
  socket.start(credentials);
  await eventually(() => expect(selections).toMatchObject([{ phase: 'BAN_PICK' }]));
});

test('a socket that is lost or refused is opened again, and what was missed meanwhile is told', async () => {
  const { client, clock, match, socket, heard, settle } = await followingBed();
  await match.open('lobby');
  await settle();
  const flow = heard(LcuUri.FLOW_SESSION);
  const selections = heard(LcuUri.CHAMP_SELECT_SESSION);
  client.server.dropSockets();
  client.server.site.misbehave('refuse');
  await eventually(() => expect(socket.isConnected()).toBe(false));
  await match.open('bans');
  // Each round moves the clock by 10 s, the longest pause between two attempts. The requests
  // counted include the first, successful opening.
  await eventually(async () => {
    await clock.advance(10_000);
    expect(client.server.site.requests('/').length).toBeGreaterThan(5);
  });
  expect([socket.shouldBeConnected(), socket.isConnecting(), flow]).toEqual([true, false, []]);

  client.server.site.behave();
  await eventually(async () => {
    await clock.advance(10_000);
    expect(selections).toMatchObject([{ phase: 'BAN_PICK' }]);
  });
  // Exactly one session: the phases passed through meanwhile are not replayed, only the present
  // one is told.
  expect(flow).toMatchObject([{ phase: 'ChampSelect' }]);
});

test('the heartbeat beats every 5 s, also after a night of sleep', async () => {
  const { client, clock, socket } = await followingBed();
  await clock.advance(10_000);
  clock.jump(8 * 3_600_000);
  await clock.advance(5000);
  // Eight hours would hold 5760 beats at 5 s each. Only four are expected in all, so those slept
  // through are not made up for, and the long gap does not count as a dead socket.
  await eventually(() =>
    expect(client.server.heard).toEqual(['[5,"OnJsonApiEvent"]', ...Array(4).fill('[0]')]),
  );
  expect(socket.isConnected()).toBe(true);
});

test('a socket that takes and gives nothing for 30 s is ended', async () => {
  const { clock, own } = testBed();
  const silent = Object.assign(new EventEmitter(), { ping: vi.fn(), send: vi.fn(), terminate: vi.fn() });
  own(startHeartbeat(silent as unknown as WebSocket, clock, getLogger(LolLoggingCategory.LcuRdtService)));
  await clock.advance(20_000);
  silent.emit('pong');
  // The pong at 20 s starts the count again, so at 50 s the silence has lasted exactly 30 s, which
  // is still tolerated. The beat at 55 s finds it exceeded.
  await clock.advance(30_000);
  expect(silent.terminate).not.toHaveBeenCalled();
  await clock.advance(5000);
  expect(silent.terminate).toHaveBeenCalledOnce();
});
