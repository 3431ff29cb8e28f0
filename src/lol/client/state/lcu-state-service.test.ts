/*
 * Drives an LcuStateServiceImpl with sessions as the client would send them and with records as
 * the running game would, then checks the states it publishes or returns. A shared builder wires
 * the service to a test bus, a test clock and stubbed answers, and small factories make payloads
 * around one cast: the user P1 on champion 11, the friend P2 on 12 and an enemy on 13. Updates run
 * one at a time, so a test that awaits each call sees a settled state. Tests about slow answers
 * leave the calls unawaited and move the clock instead.
 */
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import type { LiveTeamsData } from '@corvantile/game-lol/client/live-players';
import type {
  LcuChampSelectAction,
  LcuChampSelectMember,
  LcuChampSelectSession,
  LcuCurrentSummoner,
  LcuFlowSession,
} from '@corvantile/game-lol/client/payloads';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import type { LcuFlowSessionPhase } from '@corvantile/game-lol/types/game-flow';
import { testBed } from '@corvantile/testing/test-bed';
import { expect, test, vi } from 'vitest';
import type { LcuSummoner } from '../payloads/region-and-summoner';
import { LcuStateServiceImpl, type RunningGame, type StateApi } from './lcu-state-service';

const USER: LcuCurrentSummoner = { gameName: 'P1', tagLine: 'EUW', summonerId: 1 };
/**
 * A record from the game carries no champion ids, only names such as "Ash" in `live`, so this
 * table is what leads from there back to 11. Champion 14, which some tests seat, has no entry on
 * purpose of those cases: nothing can be found through its name.
 */
const CHAMPIONS = {
  11: { slug: 'ash', riotId: 11 },
  12: { slug: 'birch', riotId: 12 },
  13: { slug: 'cedar', riotId: 13 },
};

/**
 * The stubs answer at once and describe a client with a signed-in user but no match and no
 * selection. A test that needs another answer, or a late one, replaces that single mock before it
 * calls the service.
 */
function setUp() {
  const bed = testBed();
  const api = {
    isConnected: () => true,
    getCurrentSummoner: vi.fn<StateApi['getCurrentSummoner']>(async () => USER),
    getRegionLocale: vi.fn<StateApi['getRegionLocale']>(async () => ({ webRegion: 'EUW', region: 'EUW' })),
    getGameFlowSession: vi.fn<StateApi['getGameFlowSession']>(async () => null),
    getChampionSession: vi.fn<StateApi['getChampionSession']>(async () => null),
    getQuickPlaySettings: vi.fn<StateApi['getQuickPlaySettings']>(async () => null),
    getSummoner: vi.fn<StateApi['getSummoner']>(async (summonerId) => summonerOf(summonerId)),
  };
  // The dictionary at hand is null, so each live record has to go through `ensureChampions` and
  // its time limit before its players are applied.
  const championList = {
    getChampionsByIdDict: () => null,
    ensureChampions: async () => ({ championsByIdDict: CHAMPIONS }),
  };
  // Only `init` fetches from here; other tests hand their records to `processLiveData` themselves.
  // Although the clock of this record stands at 90, `init` does not mark the game live with it,
  // since that happens in `processLiveData`.
  const game = { fetchAllDataWithRetry: vi.fn<RunningGame['fetchAllDataWithRetry']>(async () => live(90)) };
  // An object rather than a plain boolean, because the service reads it through
  // `getGameRunningInfo` at each call and a test can switch the game on or off after the service
  // has been built.
  const program = { isRunning: false };
  const games = { getGameRunningInfo: () => (program.isRunning ? { classId: 1, name: 'LoL' } : undefined) };
  const service = new LcuStateServiceImpl(
    bed.bus,
    api,
    { processState() {} },
    bed.clock,
    championList,
    game,
    games,
  );
  // Entries stay as they were published, since the service dispatches a deep copy. An update whose
  // result equals the current state dispatches nothing, so the length of this list counts real
  // changes, and many tests rely on that.
  const published: LcuState[] = [];
  bed.own(bed.bus.addEventListener(LolEventBusKeys.LOL_LCU_STATE_CHANGED, (state) => published.push(state)));
  // Tells the two kinds of session apart by `gameData`, which only flow sessions have. Each is
  // awaited before the next, so they arrive as separate, finished updates.
  async function hear(...sessions: (LcuFlowSession | LcuChampSelectSession)[]): Promise<void> {
    for (const session of sessions)
      await ('gameData' in session
        ? service.processFlowSession(session)
        : service.processChampSelectSession(session));
  }
  return { ...bed, api, game, program, service, published, hear };
}

/**
 * Summoner 2 becomes P2#EUW, the same Riot id that `live` gives its first player, so a lookup in
 * the client and a record from the game agree on who that is.
 */
const summonerOf = (summonerId: number) => ({
  summonerId,
  displayName: '',
  gameName: `P${summonerId}`,
  tagLine: 'EUW',
});

/**
 * Defaults to queue 420 and match 77 with empty teams. The overrides are spread over `gameData`
 * one level deep: a given `queue` replaces the whole queue, so it has to be complete.
 */
function flow(
  phase: LcuFlowSessionPhase,
  id = 420,
  gameData: Partial<LcuFlowSession['gameData']> = {},
): LcuFlowSession {
  // Type and mode are the same for each id, so where a test expects ARAM for 450 or RANKED_SOLO
  // for 420, the service can have told them apart by the id alone.
  const queue = { id, type: 'NORMAL', gameMode: 'CLASSIC', unknownQueueSetToDefault: false } as const;
  return {
    phase,
    gameData: { gameId: 77, queue, teamOne: [], teamTwo: [], playerChampionSelections: [], ...gameData },
  };
}

function seat(
  cellId: number,
  summonerId: number,
  championId: number,
  assignedPosition: LcuChampSelectMember['assignedPosition'] = null,
): LcuChampSelectMember {
  return {
    cellId,
    summonerId,
    championId,
    assignedPosition,
    championPickIntent: 0,
    spell1Id: 4,
    spell2Id: 0,
  };
}

/**
 * Cells below 5 belong to the user's side. An action is either completed or in progress here, so
 * several unfinished ones in a list all claim to be in progress at the same time.
 */
function action(
  type: 'ban' | 'pick',
  actorCellId: number,
  championId: number,
  completed = true,
): LcuChampSelectAction {
  return {
    type,
    actorCellId,
    championId,
    completed,
    isAllyAction: actorCellId < 5,
    isInProgress: !completed,
  };
}

/**
 * The user sits in cell 1 and P2 in cell 2, against an enemy whose summoner id of 0 leaves him
 * unnamed. There is no `gameId` by default, which switches off the service's checks for a
 * selection that was left or replaced; tests of those pass an id. Changes replace whole arrays.
 */
function selection(changes: Partial<LcuChampSelectSession> = {}): LcuChampSelectSession {
  return {
    phase: 'BAN_PICK',
    myTeam: [seat(1, 1, 11), seat(2, 2, 12)],
    theirTeam: [seat(5, 0, 13)],
    actions: [],
    ...changes,
  };
}

/**
 * The optional ids rename the friend first and the enemy second, while the user stays P1#EUW. A
 * hidden player is passed as "#", and an id that ends in BOT makes a bot. All three report the
 * position TOP, so only tests that change it get distinct roles from the game.
 */
function live(gameTime: number, ...riotIds: string[]): LiveTeamsData {
  const players = [
    [riotIds[0] ?? 'P2#EUW', 'CHAOS', 'Birch'],
    [riotIds[1] ?? 'Foe#EUW', 'ORDER', 'Cedar'],
    ['P1#EUW', 'CHAOS', 'Ash'],
  ] as const;
  return {
    gameData: { gameTime },
    activePlayer: { riotId: 'P1#EUW' },
    allPlayers: players.map(([riotId, team, champion]) => ({
      riotId,
      team,
      isBot: riotId.endsWith('BOT'),
      position: 'TOP',
      rawChampionName: `game_character_displayname_${champion}`,
      summonerSpells: { one: { rawDisplayName: `${champion}Spell` } },
    })),
  };
}

test('champion select gives teams, names, bans and pick progress, and asks for each unknown name once', async () => {
  const { service, api, published } = setUp();
  await service.processFlowSession(flow('Lobby'));
  // Of these, only 31 and 32 may be listed as bans: cell 2 finished its turn with champion 0,
  // which is no ban. The unfinished ban of 33 that is added below must not be listed either, but
  // it makes the phase BAN.
  const bans = [action('ban', 1, 31), action('ban', 2, 0), action('ban', 5, 32)];
  await service.processChampSelectSession(
    selection({ actions: [...bans, action('ban', 2, 33, false)], benchChampions: [8] }),
  );
  expect(published.at(-1)).toMatchObject({
    flowPhase: 'ChampSelect',
    phase: 'BAN',
    bans: { allies: [31], enemies: [32] },
    benchChampions: [8],
  });

  // The bans are done and cell 5 is still picking, so the phase moves on. The same session is then
  // sent twice, and the second must publish nothing: one state for the lobby, one for the bans and
  // one for this make three.
  const picking = selection({ actions: [...bans, action('pick', 1, 11), action('pick', 5, 0, false)] });
  await service.processChampSelectSession(picking);
  await service.processChampSelectSession(picking);
  expect(published).toHaveLength(3);
  expect(published.at(-1)).toMatchObject({
    phase: 'CHOOSE_CHAMP',
    allies: [
      { riotId: 'P1#EUW', championLocked: true, spells: [4] },
      { gameName: 'P2', championLocked: false },
    ],
    enemies: [{ gameName: null, picking: true }],
  });
  // Checked apart because `toMatchObject` overlooks extra keys, and a bench left over from the
  // session before would pass unnoticed.
  expect(published.at(-1)).not.toHaveProperty('benchChampions');
  // One lookup in three sessions: summoner 1 is the user, whose name is known from elsewhere, and
  // the enemy's id of 0 gives nothing to ask for.
  expect(api.getSummoner.mock.calls).toEqual([[2]]);
});

test('in the draft of Clash, bans and picks take turns', async () => {
  const { service } = setUp();
  await service.processFlowSession(flow('ChampSelect', 700));
  const phases: unknown[] = [];
  for (const done of [0, 1, 2, 3, 4]) {
    const turns = [['ban', 1] as const, ['pick', 1] as const, ['ban', 5] as const, ['pick', 5] as const];
    // With `done` at 1 the first ban is complete and the other three actions are open, yet the
    // phase has to be CHOOSE_CHAMP: the first open action decides, not the ban after it. With
    // `done` at 4 nothing is open and the phase stays CHOOSE_CHAMP.
    const actions = turns.map(([type, cellId], index) => action(type, cellId, 0, index < done));
    await service.processChampSelectSession(selection({ actions }));
    phases.push(service.getState().phase);
  }
  expect(phases).toEqual(['BAN', 'CHOOSE_CHAMP', 'BAN', 'CHOOSE_CHAMP', 'CHOOSE_CHAMP']);
});

test.each<[string, (LcuFlowSession | LcuChampSelectSession)[]]>([
  ['a selection before any queue', [selection()]],
  ['a selection in an unsupported queue', [flow('Lobby', 1840), selection()]],
  ['a selection without a phase', [flow('Lobby'), selection({ phase: '' })]],
  [
    'a selection after the game has started',
    [flow('Lobby'), selection({ phase: 'GAME_STARTING' }), selection()],
  ],
  ['a late selection on the loading screen', [flow('InProgress'), selection()]],
  ['the late word of a loading screen that is over', [flow('InProgress'), flow('GameStart')]],
  ["another queue's session during a match", [flow('ChampSelect'), flow('InProgress', 400)]],
])('%s changes nothing', async (_, sessions) => {
  const { published, hear } = setUp();
  await hear(...sessions);
  // In each row the last session is the one to be ignored, while those before it publish one state
  // each. A row with one session therefore expects none, and the row with three expects two.
  expect(published).toHaveLength(sessions.length - 1);
});

test.each<[string, (service: LcuStateServiceImpl) => Promise<void>]>([
  [
    'in champion select',
    async (service) => {
      await service.processFlowSession(flow('ChampSelect', 3110));
      await service.processChampSelectSession(selection({ isSpectating: true }));
    },
  ],
  [
    'by the game',
    async (service) => {
      // The match has to be running first, because `processSpectatedGame` leaves the state alone
      // outside the phases of a match.
      await service.processFlowSession(flow('InProgress', 3110));
      await service.processSpectatedGame();
    },
  ],
])('a spectator who is known %s stays in the lobby, and plays the next game', async (_, watch) => {
  const { service, published } = setUp();
  await watch(service);
  const seen = published.length;
  for (const phase of ['GameStart', 'InProgress', 'EndOfGame'] as const)
    await service.processFlowSession(flow(phase, 3110));
  // The slice starts at the last state from before the loop, so a single entry means that the
  // start, the match and its end published nothing. The service returns early from them while it
  // holds the user for a spectator.
  expect(published.slice(seen - 1)).toMatchObject([{ flowPhase: 'Lobby', phase: 'INITIAL', allies: [] }]);
  // Back in the menus the service forgets that the user was watching. Without this step the
  // champion select below would be ignored like the phases above.
  await service.processFlowSession(flow('Lobby', 3110));
  await service.processFlowSession(flow('ChampSelect', 3110));
  await service.processChampSelectSession(selection());
  expect(published.at(-1)).toMatchObject({ flowPhase: 'ChampSelect', allies: [{}, {}] });
});

test('each match is loading until its clock runs, and the lobby clears it', async () => {
  const { service, published } = setUp();
  // The second round shows that the lobby takes back the mark of a live game. If it outlasted the
  // first match, the next would be LIVE at 0.5 seconds instead of loading.
  for (let match = 0; match < 2; match++) {
    await service.processFlowSession(flow('InProgress'));
    await service.processLiveData(live(0.5));
    expect(service.getState()).toMatchObject({ phase: 'LOADING_SCREEN', matchId: 77 });
    const before = published.length;
    // The clock passes the limit of one second at 1.5, which publishes LIVE. The records at 2.5
    // and 3.5 bring the same players and phase, so they add nothing to the list.
    for (const time of [1.5, 2.5, 3.5]) await service.processLiveData(live(time));
    expect(published.slice(before)).toMatchObject([{ phase: 'LIVE' }]);
    await service.processFlowSession(flow('Lobby', 420));
    expect(service.getState()).toMatchObject({ phase: 'INITIAL', matchId: null, allies: [], enemies: [] });
  }
});

// The columns are the last phase heard of match 77, then the phase and the game id with which the
// client is heard again. The id is 0 while no new match exists yet, and 78 where there is one.
test.each<[string, LcuFlowSessionPhase, LcuFlowSessionPhase, number]>([
  ['its search', 'InProgress', 'Matchmaking', 0],
  ['its champion select', 'InProgress', 'ChampSelect', 0],
  ['the end of its champion select', 'EndOfGame', 'ChampSelect', 78],
  ['the middle of its game', 'InProgress', 'InProgress', 78],
])(
  'a client that can be heard again only in the next match, in %s, tells of that one',
  async (_, ...steps) => {
    const [last, phase, gameId] = steps;
    const { service, published } = setUp();
    await service.processFlowSession(
      flow('InProgress', 420, { teamOne: [{ summonerId: 1, championId: 13 }] }),
    );
    await service.processLiveData(live(1500));
    await service.processFlowSession(flow(last));
    published.length = 0;

    await service.processFlowSession(flow(phase, 450, { gameId }));
    // The lobby was not heard, so the service publishes it itself in the middle of the update. It
    // still names the old queue, 420, because it is made from the old state; the new queue, 450,
    // comes with the state after it. Listeners thus learn that the old match is over before they
    // see the next.
    expect(published[0]).toMatchObject({
      flowPhase: 'Lobby',
      queueType: 'RANKED_SOLO',
      matchId: null,
      allies: [],
    });
    expect(published[1]).toMatchObject({ flowPhase: phase, queueType: 'ARAM', allies: [] });
    // A selection that arrives during a running match is ignored, so the rest applies only to the
    // rows that end before the game.
    if (phase === 'InProgress') return;
    await service.processChampSelectSession(selection());
    expect(service.getState()).toMatchObject({
      phase: 'CHOOSE_CHAMP',
      allies: [{ selectedChampion: 11 }, {}],
    });
  },
);

test('after a dodge nothing is left of the selection, and the search in another queue counts', async () => {
  const { service } = setUp();
  await service.processFlowSession(flow('ChampSelect'));
  await service.processChampSelectSession(selection({ benchChampions: [8] }));
  await service.processFlowSession(flow('Matchmaking', 450));
  const { flowPhase, queueType, allies, benchChampions } = service.getState();
  expect([flowPhase, queueType, allies, benchChampions]).toEqual(['Matchmaking', 'ARAM', [], undefined]);
});

// The service notes the game id before it looks further into a selection, so even a word without a
// phase is enough to recognise selection 5 later. The rows differ in whether that word has a phase
// and in whether it comes before the flow.
test.each<[string, (LcuFlowSession | LcuChampSelectSession)[]]>([
  ['with its teams', [flow('ChampSelect'), selection({ gameId: 5 })]],
  ['with its first word, which has no phase yet', [flow('ChampSelect'), selection({ gameId: 5, phase: '' })]],
  ['with that word before its flow', [selection({ gameId: 5, phase: '' }), flow('ChampSelect')]],
])(
  'a selection dodged %s is over whatever it still says, and the next counts before its flow',
  async (_, sessions) => {
    const { service, hear } = setUp();
    // Gives the state a queue. A selection that comes before any queue changes nothing, and the
    // row that starts with a selection would then test nothing.
    await service.processFlowSession(flow('ReadyCheck'));
    // Matchmaking marks id 5 as left, so the repeated session with that id is dropped. Id 6 below
    // differs from it and is taken at once, although the last flow heard is still the search.
    await hear(...sessions, flow('Matchmaking'), selection({ gameId: 5 }));
    expect(service.getState()).toMatchObject({ flowPhase: 'Matchmaking', allies: [] });
    await service.processChampSelectSession(selection({ gameId: 6 }));
    expect(service.getState()).toMatchObject({ flowPhase: 'ChampSelect', allies: [{}, {}] });
  },
);

test('a search that ended unheard is over, and a selection that began unheard is another', async () => {
  const { service, published, hear } = setUp();
  const tft = flow('Lobby', 1090).gameData.queue;
  await hear(flow('Matchmaking'), flow('Lobby', 1090, { queue: { ...tft, gameMode: 'TFT' } }));
  // Queue 420 was being searched when a lobby of queue 1090 appeared. The end of that search is
  // published as a lobby of its own first, so the two queues do not run into each other.
  expect(published.slice(-2)).toMatchObject([
    { flowPhase: 'Lobby', queueInfo: { id: 420 } },
    { flowPhase: 'Lobby', queueInfo: { id: 1090 } },
  ]);

  await hear(flow('ChampSelect'), selection({ gameId: 5 }), flow('ReadyCheck'));
  expect(service.getState()).toMatchObject({ flowPhase: 'ReadyCheck', allies: [] });
  // Selection 6 needs no lobby before it, since the ready check has already emptied the teams.
  // Selection 7 meets a filled team in ChampSelect under another id, so somebody must have dodged
  // in between, and the service publishes the lobby that the client did not tell of.
  await hear(flow('ChampSelect'), selection({ gameId: 6 }), flow('ChampSelect'), selection({ gameId: 7 }));
  expect(published.slice(-3)).toMatchObject([
    { flowPhase: 'ChampSelect', allies: [{}, {}] },
    { flowPhase: 'Lobby', allies: [] },
    { flowPhase: 'ChampSelect', allies: [{}, {}] },
  ]);
});

test('the words of a selection count from before its flow until the game is starting', async () => {
  const { service } = setUp();
  await service.processFlowSession(flow('ReadyCheck'));
  await service.processChampSelectSession(selection({ gameId: 78, phase: '' }));
  await service.processChampSelectSession(selection({ gameId: 78, myTeam: [seat(1, 1, 0)] }));
  await service.processChampSelectSession(selection({ gameId: 78, myTeam: [seat(1, 1, 11)] }));
  expect(service.getState()).toMatchObject({ flowPhase: 'ChampSelect', allies: [{ selectedChampion: 11 }] });

  await service.processFlowSession(flow('GameStart'));
  // The default phase of this session would lead back to ChampSelect. The service still takes the
  // champion from it, 14 instead of 11, but sets the flow phase to GameStart again.
  await service.processChampSelectSession(selection({ gameId: 78, myTeam: [seat(1, 1, 14)] }));
  expect(service.getState()).toMatchObject({ flowPhase: 'GameStart', allies: [{ selectedChampion: 14 }] });
});

// The numbers are the queue ids of the lobby, of the champion select and of the match. The middle
// one has to remain: the flow corrects the queue under which the selection was first heard, and a
// match that reports -1 does not count as another queue.
test.each([
  ['of the queue before', 450, 420, 420],
  ['of a custom lobby that has no queue yet', -1, 3110, 3110],
  ['whose queue the client forgets in the match', 420, 420, -1],
])('a selection that is heard first, %s, costs no match', async (_, lobby, selected, playing) => {
  const { service } = setUp();
  await service.processFlowSession(flow('Lobby', lobby));
  await service.processChampSelectSession(selection());
  await service.processFlowSession(flow('ChampSelect', selected));
  await service.processFlowSession(flow('InProgress', playing));
  expect(service.getState()).toMatchObject({ flowPhase: 'InProgress', queueInfo: { id: selected } });
});

test('a client that offers to reconnect beside the running game is in the match, until the game has ended', async () => {
  const { service, api, program } = setUp();
  // With the game running, Reconnect is read as InProgress. Once it is switched off below, the
  // same word from the client is taken literally.
  program.isRunning = true;
  await service.processFlowSession(flow('Reconnect'));
  expect(service.getState()).toMatchObject({ flowPhase: 'InProgress', matchId: 77 });
  program.isRunning = false;
  api.getGameFlowSession.mockResolvedValue(flow('Reconnect'));
  await service.askForFlow();
  expect(service.getFlowPhase()).toBe('Reconnect');

  // What the client said before its last word no longer counts.
  const answer = Promise.withResolvers<LcuFlowSession>();
  api.getGameFlowSession.mockReturnValue(answer.promise);
  // The request must be under way before EndOfGame arrives. That session makes the request
  // outdated, so its answer, InProgress, is thrown away when it finally comes instead of bringing
  // the match back.
  const asked = service.askForFlow();
  await service.processFlowSession(flow('EndOfGame'));
  answer.resolve(flow('InProgress'));
  await asked;
  expect(service.getFlowPhase()).toBe('EndOfGame');
});

test('the running game completes a named team in place, and builds a hidden one anew', async () => {
  const { service } = setUp();
  await service.processFlowSession(flow('ChampSelect'));
  const myTeam = [seat(1, 1, 11, 'MIDDLE'), seat(2, 2, 12, 'JUNGLE')];
  await service.processChampSelectSession(selection({ myTeam }));
  // The record names P2 first and puts everybody on TOP. The allies nevertheless keep the order,
  // roles and summoner ids of the selection and only gain what was missing, such as slugs and
  // spells. The enemy had no name to match, so he is built from the record.
  await service.processLiveData(live(5));
  expect(service.getState()).toMatchObject({
    allies: [
      { riotId: 'P1#EUW', role: 'MID', summonerId: 1, selectedChampionSlug: 'ash', spellSlugs: ['AshSpell'] },
      { riotId: 'P2#EUW', role: 'JUNGLE', summonerId: 2, selectedChampionSlug: 'birch' },
    ],
    enemies: [{ riotId: 'Foe#EUW', gameName: 'Foe', selectedChampion: 13, championLocked: true }],
  });
});

test("enemies whom the client has named before the game does still take the game's positions", async () => {
  const { service } = setUp();
  await service.processFlowSession(flow('ChampSelect'));
  const theirTeam = [seat(5, 3, 13), seat(6, 4, 14)];
  await service.processChampSelectSession(selection({ theirTeam }));
  // No seat has an assigned position, so these roles are only a first filling. The game's own
  // positions have to replace them below, where TOP becomes SUPPORT and JUNGLE becomes TOP.
  expect(service.getState().enemies).toMatchObject([{ riotId: 'P3#EUW', role: 'TOP' }, { role: 'JUNGLE' }]);

  const { allPlayers, ...record } = live(5, 'P2#EUW', 'P3#EUW');
  const [ally, enemy, user] = allPlayers!.map((player) => ({ ...player, position: 'UTILITY' }));
  // Dogwood is not in the champion table, so his champion cannot lead to the enemy on 14. What the
  // record and the client's seat have in common is the Riot id P4#EUW.
  const other = { ...enemy!, riotId: 'P4#EUW', position: 'TOP', rawChampionName: 'Character_Dogwood_Name' };
  await service.processLiveData({ ...record, allPlayers: [ally!, enemy!, other, user!] });
  expect(service.getState().enemies).toMatchObject([{ role: 'SUPPORT' }, { role: 'TOP' }]);
});

test('a player whom the game does not name is looked up in the client, and a role is given once', async () => {
  const { service } = setUp();
  const teamTwo = [1, 2].map((summonerId) => ({ summonerId, championId: 10 + summonerId }));
  const playerChampionSelections = teamTwo.map(({ championId }) => ({
    championId,
    spell1Id: 4,
    spell2Id: 7,
  }));
  await service.processFlowSession(flow('InProgress', 420, { teamTwo, playerChampionSelections }));
  // The friend's name is hidden, but his champion, Birch, is 12, which the client's team lists for
  // summoner 2, and the client knows him as P2. Both allies claim TOP: the first in the record
  // gets it, and the user is left with UNKNOWN.
  await service.processLiveData(live(5, '#'));
  expect(service.getState().allies).toMatchObject([
    { riotId: 'P2#EUW', selectedChampion: 12, role: 'TOP' },
    { riotId: 'P1#EUW', selectedChampion: 11, role: 'UNKNOWN' },
  ]);
});

test("players whom the game hides stay in their teams, whatever the client's next session omits", async () => {
  const { service } = setUp();
  await service.processFlowSession(flow('ChampSelect'));
  await service.processChampSelectSession(selection({ myTeam: [seat(1, 1, 11), seat(2, 0, 12)] }));
  // Lists the user alone, without the friend on 12 or any enemy. The teams known from the
  // selection must not shrink to that.
  const session = flow('InProgress', 420, { teamOne: [{ summonerId: 1, championId: 11 }] });
  await service.processFlowSession(session);
  expect(service.getState()).toMatchObject({ allies: [{}, { selectedChampion: 12 }], enemies: [{}] });

  await service.processLiveData(live(5, '#', '#'));
  const teams = {
    allies: [
      { riotId: '', gameName: null, selectedChampion: 12, isBot: false },
      { riotId: 'P1#EUW', selectedChampion: 11 },
    ],
    enemies: [{ riotId: '', selectedChampion: 13 }],
  };
  expect(service.getState()).toMatchObject(teams);
  // The same incomplete session comes twice more after the record has been applied, as after a
  // lost connection. Neither it nor another hidden record may drop a player or alter the teams.
  for (const phase of ['Reconnect', 'InProgress'] as const)
    await service.processFlowSession({ ...session, phase });
  await service.processLiveData(live(6, '#', '#'));
  expect(service.getState()).toMatchObject(teams);
});

test("a user whom the game hides is found by the selection's champion", async () => {
  const { service } = setUp();
  await service.processFlowSession(flow('ChampSelect'));
  await service.processChampSelectSession(selection());
  const [friend, foe] = [
    { summonerId: 2, championId: 12 },
    { summonerId: 3, championId: 13 },
  ];
  await service.processFlowSession(flow('InProgress', 420, { teamOne: [friend], teamTwo: [foe] }));
  const { allPlayers, ...record } = live(5);
  // The user's own entry loses its name here, and the flow session above leaves him out as well.
  // His seat in the selection, on champion 11, is what ties the entry for Ash to him.
  const players = allPlayers!.map((player) =>
    player.riotId === 'P1#EUW' ? { ...player, riotId: '#' } : player,
  );
  await service.processLiveData({ ...record, allPlayers: players });
  expect(service.getState()).toMatchObject({
    allies: [{ riotId: 'P2#EUW' }, { riotId: 'P1#EUW', selectedChampion: 11 }],
    enemies: [{ riotId: 'Foe#EUW' }],
  });
});

test('the game has the last word on a champion, and Arena is one team without bots', async () => {
  const { service } = setUp();
  await service.processFlowSession(flow('ChampSelect', 450));
  await service.processChampSelectSession(selection({ myTeam: [seat(1, 1, 13), seat(2, 2, 12)] }));
  await service.processLiveData(live(5));
  // The selection ended with the user on 13, but the running game shows him as Ash, so 11 replaces
  // it.
  expect(service.getState().allies).toMatchObject([{ selectedChampion: 11 }, { selectedChampion: 12 }]);

  await service.processFlowSession(flow('Lobby', 1700));
  const sides = {
    teamOne: [{ summonerId: 3, championId: 13 }],
    teamTwo: [{ summonerId: 1, championId: 11 }],
  };
  await service.processFlowSession(flow('InProgress', 1700, sides));
  expect(service.getState()).toMatchObject({ allies: [{}, {}], enemies: [] });
  // The game lists Foe on the other side and a bot on the user's side. In queue 1700 the sides are
  // merged into the allies, and the bot is left out of them.
  await service.processLiveData(live(5, 'Unknown#BOT'));
  expect(service.getState()).toMatchObject({
    allies: [{ riotId: 'Foe#EUW' }, { riotId: 'P1#EUW' }],
    enemies: [],
  });
});

test("Arena's selection has the user's partners alone, and the match names the champion of a brave one", async () => {
  const { service } = setUp();
  await service.processFlowSession(flow('ChampSelect', 1700));
  // Seats without a summoner or a champion, which stand in the user's own team here. They must not
  // turn up as nameless allies.
  const strangers = [3, 4, 5].map((cellId) => seat(cellId, 0, 0));
  const myTeam = [seat(1, 1, -3), seat(2, 2, 12), ...strangers];
  await service.processChampSelectSession(selection({ myTeam, theirTeam: [] }));
  expect(service.getState()).toMatchObject({
    allies: [{ riotId: 'P1#EUW' }, { riotId: 'P2#EUW' }],
    enemies: [],
  });

  const playerChampionSelections = [{ championId: 13, spell1Id: 4, spell2Id: 7 }];
  const teamOne = [{ summonerId: 1, championId: 13 }];
  await service.processFlowSession(flow('InProgress', 1700, { teamOne, playerChampionSelections }));
  expect(service.getState().allies).toMatchObject([{ riotId: 'P1#EUW', selectedChampion: 13 }, {}]);
});

test('in Arena, a hidden player does not get the name of another one on the same champion', async () => {
  const { service } = setUp();
  const listed = [
    { summonerId: 1, championId: 11 },
    { summonerId: 3, championId: 12 },
  ];
  const playerChampionSelections = [11, 12, 12].map((championId) => ({
    championId,
    spell1Id: 4,
    spell2Id: 7,
  }));
  await service.processFlowSession(flow('InProgress', 1700, { teamOne: listed, playerChampionSelections }));
  const { allPlayers, ...record } = live(5, '#', 'P3#EUW');
  // Puts P3 on Birch, the champion of the hidden player, who comes first in the record. A match by
  // champion alone would give him the name of summoner 3, which belongs to the entry that tells
  // its name openly.
  const players = allPlayers!.map((player) =>
    player.riotId === 'P3#EUW' ? { ...player, rawChampionName: allPlayers![0]!.rawChampionName } : player,
  );
  // The second pass meets a team that the first has already built, and it must not hand out the
  // name after all.
  for (const _ of [1, 2]) await service.processLiveData({ ...record, allPlayers: players });
  expect(service.getState().allies).toMatchObject([
    { riotId: '', gameName: null, selectedChampion: 12 },
    { riotId: 'P3#EUW', selectedChampion: 12 },
    { riotId: 'P1#EUW' },
  ]);
});

test("a player called after a champion is not taken for that champion's bot", async () => {
  const { service } = setUp();
  await service.processFlowSession(flow('InProgress'));
  // The ally is a real bot on Birch, while the enemy merely has that word in his name and plays
  // Cedar. The record is applied twice, so that the finished team is tested as well as the first
  // build.
  for (const time of [5, 6]) await service.processLiveData(live(time, 'Birch bot#BOT', 'BirchFan#EUW'));
  expect(service.getState().enemies).toMatchObject([
    { selectedChampionSlug: 'cedar', spellSlugs: ['CedarSpell'] },
  ]);
});

test('a user who has changed his name goes by the one that the game tells, until the client is opened anew', async () => {
  const { service, hear } = setUp();
  const old = { ...USER, gameName: 'Old' };
  await service.processCurrentSummoner(old);
  await hear(flow('ChampSelect'), selection(), flow('InProgress'));
  const named = (riotId: string) => ({
    observableSummoner: { riotId },
    allies: [{ riotId }, { riotId: 'P2#EUW' }],
  });
  expect(service.getState()).toMatchObject(named('Old#EUW'));
  await service.processLiveData(live(90));
  // The client repeats the old name after the game has told the new one. The service has kept the
  // pair, Old#EUW to P1#EUW, and translates it, so the user and his entry among the allies stay
  // renamed.
  await service.processCurrentSummoner(old);
  expect(service.getState()).toMatchObject(named('P1#EUW'));

  // The pair belongs to one run of the client. After a reset its word is taken as it is again.
  service.reset();
  await service.processCurrentSummoner(old);
  expect(service.getState().observableSummoner).toMatchObject({ riotId: 'Old#EUW' });
});

test('a start in the middle of a match publishes the whole state at once', async () => {
  const { service, api, published } = setUp();
  api.getRegionLocale.mockResolvedValue({ webRegion: 'NA', region: 'PBE' });
  api.getGameFlowSession.mockResolvedValue(flow('InProgress'));
  await service.init();
  // Exactly one state: `init` gathers user, region, flow and players in a single update, and the
  // reset before it publishes nothing because the state was empty already. The region is PBE, not
  // the web region NA.
  expect(published).toMatchObject([
    {
      observableSummoner: { riotId: 'P1#EUW', region: 'PBE' },
      allies: [{}, {}],
      enemies: [{ riotId: 'Foe#EUW' }],
    },
  ]);
});

test('a start on the loading screen, where the client alone tells who plays, finds the user in the team', async () => {
  const { service, api, game } = setUp();
  game.fetchAllDataWithRetry.mockResolvedValue(null);
  const teamOne = [2, 1].map((summonerId) => ({ summonerId, championId: 10 + summonerId }));
  api.getGameFlowSession.mockResolvedValue(flow('InProgress', 420, { teamOne }));
  await service.init();
  expect(service.getState().allies).toMatchObject([{ summonerId: 2 }, { riotId: 'P1#EUW', gameName: 'P1' }]);
});

test('a user who is still signing in is waited for, and never goes by "#"', async () => {
  const { service, api, clock, published } = setUp();
  const nameless = { gameName: '', tagLine: '', summonerId: 0 };
  // The first two answers are no use, one null and one without a name; the third falls back to the
  // default, P1. The clock has to move for the service to ask again, so the call above is not
  // awaited.
  api.getCurrentSummoner.mockResolvedValueOnce(null).mockResolvedValueOnce(nameless);
  void service.processCurrentSummoner(nameless);
  await clock.advance(1500);
  expect(published).toMatchObject([{ observableSummoner: { riotId: 'P1#EUW', summonerId: 1 } }]);
});

test('names that the client does not tell hold up a match for a second, once, and count when they come', async () => {
  const { service, api, clock } = setUp();
  const answers = new Map([2, 3].map((id) => [id, Promise.withResolvers<LcuSummoner | null>()]));
  api.getSummoner.mockImplementation((id) => answers.get(id)!.promise);
  await service.processFlowSession(flow('Lobby'));
  const sessions = (['PLANNING', 'BAN_PICK', 'FINALIZATION', 'GAME_STARTING'] as const).map((phase) =>
    selection({ phase, myTeam: [seat(1, 1, 11), seat(2, 2, 12)], theirTeam: [seat(5, 3, 13)] }),
  );
  // Four selections wait in the queue ahead of the match, all lacking the same two names. One
  // second in total must be enough, so the wait cannot start again with each of them.
  for (const session of sessions) void service.processChampSelectSession(session);
  void service.processFlowSession(flow('InProgress'));
  await clock.advance(1000);
  expect(service.getState()).toMatchObject({
    flowPhase: 'InProgress',
    allies: [{ riotId: 'P1#EUW' }, { gameName: null }],
  });

  answers.get(2)!.resolve(summonerOf(2));
  answers.get(3)!.resolve(null);
  // Moves no time, but lets the resolved lookups run on. The name of summoner 2 is added to a
  // match that has started without it, and the null for summoner 3 does no harm.
  await clock.advance(0);
  expect(service.getState().allies).toMatchObject([{ riotId: 'P1#EUW' }, { riotId: 'P2#EUW' }]);
});

test("a match waits two seconds for the user's own name, which then still finds the user's team", async () => {
  const { service, api, clock } = setUp();
  const answer = Promise.withResolvers<LcuCurrentSummoner>();
  api.getCurrentSummoner.mockReturnValue(answer.promise);
  // The user is in the second team. While his summoner id is unknown the first team counts as his,
  // so summoner 2 stands among the allies; when the answer comes, the service finds him among the
  // enemies and swaps the sides.
  const [teamOne, teamTwo] = [[{ summonerId: 2, championId: 12 }], [{ summonerId: 1, championId: 11 }]];
  void service.processFlowSession(flow('ChampSelect'));
  void service.processFlowSession(flow('InProgress', 420, { teamOne, teamTwo }));
  await clock.advance(2000);
  expect(service.getState()).toMatchObject({ flowPhase: 'InProgress', allies: [{ summonerId: 2 }] });
  answer.resolve(USER);
  await clock.advance(0);
  expect(service.getState()).toMatchObject({
    observableSummoner: { riotId: 'P1#EUW', region: 'EUW' },
    allies: [{ summonerId: 1, riotId: 'P1#EUW' }],
    enemies: [{ summonerId: 2 }],
  });
});

test.each([
  [
    'a dodge',
    (service: LcuStateServiceImpl) => service.processFlowSession(flow('Matchmaking')),
    'Matchmaking',
  ],
  ["the client's end", (service: LcuStateServiceImpl) => service.reset(), null],
])('a slow name lookup does not undo %s', async (_, overtake, flowPhase) => {
  const { service, api, clock } = setUp();
  await service.processFlowSession(flow('ChampSelect'));
  const lookup = Promise.withResolvers<null>();
  api.getSummoner.mockReturnValue(lookup.promise);
  void service.processChampSelectSession(selection());
  // Lets the selection begin its lookup before it is overtaken. A dodge then waits its turn behind
  // it and clears the teams afterwards, while a reset makes the service discard the result of the
  // update under way.
  await clock.advance(0);
  void overtake(service);
  await clock.advance(0);
  lookup.resolve(null);
  await clock.advance(0);
  expect(service.getState()).toMatchObject({ flowPhase, allies: [] });
});

test('quick play has the slots of its queue in each lobby anew, and no copy leads back to the state', async () => {
  const { service, api, published } = setUp();
  const slots = [{ championId: 11, positionPreference: 'TOP' as const }];
  const settings = { data: { slotsByQueueId: new Map([[480, slots]]) } };
  api.getQuickPlaySettings.mockResolvedValue(settings);
  await service.loadQuickPlaySettings();
  // The slots are kept for later, but without a queue there is none to show them for, so the state
  // does not change.
  expect(published).toEqual([]);
  await service.processFlowSession(flow('Lobby', 420));
  expect(service.getState().quickPlayChampionsSlots).toBe(null);
  await service.processFlowSession(flow('EndOfGame', 480));
  await service.clearQuickPlayChampionsSlots();
  expect(service.getState().quickPlayChampionsSlots).toEqual([]);
  await service.processFlowSession(flow('Lobby', 480));
  // Shortens both the last published copy and a returned one. The state has to keep its slot,
  // since each of them was copied in depth.
  for (const copy of [published.at(-1)!, service.getState()]) copy.quickPlayChampionsSlots?.pop();
  expect(service.getState().quickPlayChampionsSlots).toEqual(slots);
});
