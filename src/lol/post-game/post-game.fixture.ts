/*
 * Builds end screens for tests, and a bed in which the real storage, finisher, collector and
 * controller run between doubles. A test sets the answers of the doubles, drives the client with
 * enter, poll or play, and reads the outcome from results, sent and the folder of unfinished
 * matches. The clock, bus, live service, doubles and folder outlive restartApp, while storage and
 * controller are built anew, so only the files carry a match over to the new storage.
 */
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { gunzipSync } from 'node:zlib';
import type {
  GqlApiService,
  GraphqlRequestConnector,
} from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import { deepCopy } from '@corvantile/corv-shared/common/utils/deep-copy';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { INITIAL_LC_STATE } from '@corvantile/game-lol/live-companion/lc-state';
import type { EndOfGamePlayer, EndOfGameStatsBlock } from '@corvantile/game-lol/post-game/end-of-game-stats';
import { sparse } from '@corvantile/game-lol/rules/content.fixture';
import type { LcuFlowSessionPhase } from '@corvantile/game-lol/types/game-flow';
import { LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { vi } from 'vitest';
import type { LolGameUpdateVariables } from '../api/dynamic-requests';
import { clientStateOf, ITEMS, liveGameBed, recordAt, type Sketch } from '../live-data/live-data.fixture';
import { ClientMatchReader, type MatchHistoryApi } from './client-data';
import { GameUpdates } from './game-update';
import { type Judge, MatchFinisher } from './match-finisher';
import { LolPostGameControllerImpl } from './post-game-controller';
import { LolLcPostGameDataStorageImpl } from './post-game-storage';
import { ResultCollector } from './result-collector';

/**
 * The tag is always EUW unless overridden, so the name "Bob" becomes the Riot ID "Bob#EUW" when
 * the record is made. Whatever is in more wins over the defaults.
 */
export function endOfGamePlayer(
  riotIdGameName: string,
  more: Partial<EndOfGamePlayer> = {},
): EndOfGamePlayer {
  return sparse({
    riotIdGameName,
    riotIdTagLine: 'EUW',
    summonerId: 1,
    teamId: 100,
    items: [],
    stats: {},
    ...more,
  });
}

/** The first team has won. */
export function endOfGameBlock(gameId: number, ...teams: EndOfGamePlayer[][]): EndOfGameStatsBlock {
  // Team ids follow from the order of the arguments: the first list gets 100, the second 200.
  return sparse({
    gameId,
    teams: teams.map((players, index) => ({
      teamId: 100 + 100 * index,
      isWinningTeam: index === 0,
      players,
      stats: { TURRETS_KILLED: 3 },
    })),
  });
}

/**
 * Reverses base64, then gzip, then JSON, to let a test look into a packed field.
 */
export function unpack(compressed: unknown): unknown {
  return JSON.parse(gunzipSync(Buffer.from(String(compressed), 'base64')).toString());
}

/** The real post-game and live state, between doubles of the client, the backend and the highlights. */
export async function postGameBed() {
  const { service: liveGame, storage: staticData, ...bed } = liveGameBed();
  const { bus, clock } = bed;
  staticData.setStaticData(ITEMS, [], [], {});
  // A copy, since the lines below and the tests write to it, and the constant is shared.
  const lcState = deepCopy(INITIAL_LC_STATE);
  lcState.queueType = 'RANKED_SOLO';
  lcState.player.summonerRegion = 'EUW';
  // Read anew at each request for a setting, so a test may switch it in the middle of a match.
  const settings = { areHighlightsEnabled: true };

  // By default the match history knows any match at once, with one participant and an empty
  // timeline, while the end screen is missing. A test that needs one has to set getEndOfGameStats.
  const api = {
    getMatchDetails: vi.fn<MatchHistoryApi['getMatchDetails']>(async (gameId) => ({
      gameId,
      participantIdentities: [{ player: { accountId: 5, currentAccountId: 5, summonerId: 6 } }],
    })),
    getMatchTimeline: vi.fn<MatchHistoryApi['getMatchTimeline']>(async () => ({ frames: [] })),
    getEndOfGameStats: vi.fn<MatchHistoryApi['getEndOfGameStats']>(async () => undefined),
  };
  // Echoes the match id as a number, which stands for an accepted update. A test can return null
  // instead, and rawRequest then passes that null on without the wrapping.
  const backend = vi.fn(async ({ matchId }: LolGameUpdateVariables): Promise<object | null> => ({
    match: { matchId: Number(matchId) },
  }));
  const connection = {
    // Resolves at once, so no test has to wait for the connection.
    async outwaitPause() {},
    async rawRequest({ variables }: { variables: LolGameUpdateVariables }) {
      const gameUpdate = await backend(variables);
      return gameUpdate && { lol: { gameUpdate } };
    },
  };
  const gql: GqlApiService = { getConnection: async () => connection as unknown as GraphqlRequestConnector };
  const recording = {
    start: vi.fn(),
    stop: vi.fn(),
    startCapturing: vi.fn(),
    endCapturing: vi.fn(async () => {}),
    resetGameHighlightsStore: vi.fn(),
    removeOldRawClips: vi.fn(),
    rejoinMatch: vi.fn(),
  };
  const judge = {
    processFinalHighlights: vi.fn<Judge['processFinalHighlights']>(async () => ({ highlights: [] })),
    canSaveClips: vi.fn<Judge['canSaveClips']>(async () => true),
    reset: vi.fn<Judge['reset']>(),
  };

  // This and the folder must exist before startApp is first called, since it reads both. They are
  // made once, and so are shared by all runs of the app.
  const updates = new GameUpdates(gql, clock);
  const userData = tempFolder();
  const unfinishedFolder = join(userData, 'unfinished-matches');
  let app = startApp();

  // The stack disposes in reverse order: the controller goes first, while its storage still works,
  // and the storage then writes what is left.
  function startApp() {
    const owned = bed.own(new AsyncDisposableStack());
    const storage = owned.use(new LolLcPostGameDataStorageImpl({ getAppStoragePath: () => userData }, clock));
    const client = new ClientMatchReader(api, clock);
    const finisher = new MatchFinisher(bus, updates, client, judge, storage);
    const collector = new ResultCollector(clock, client, storage, finisher);
    const controller = owned.use(
      new LolPostGameControllerImpl(bus, clock, {
        settings: { get: () => settings.areHighlightsEnabled as never },
        companion: { viewState: () => lcState },
        liveGame,
        recording,
        storage,
        updates,
        collector,
      }),
    );
    return { owned, controller };
  }
  await app.controller.onGameStarted();

  const state: LcuState = {
    ...clientStateOf('Me#EUW'),
    queueType: 'RANKED_SOLO',
    queueInfo: sparse({ id: 420 }),
  };
  state.observableSummoner!.region = 'EUW';
  // The phase that the client is in, which the next event names as the one it leaves.
  let from: LcuFlowSessionPhase = 'None';

  // Goes through the phases in the given order, with a change of state and then a change of phase
  // for each. After 'None', a call with 'None' and 'InProgress' reports None to None, then None to
  // InProgress.
  function enter(...phases: LcuFlowSessionPhase[]): void {
    for (const to of phases) {
      // The live service must not carry data of the last match into a new one.
      if (to === 'InProgress') liveGame.reset();
      liveGame.setLcuStateData(state);
      state.flowPhase = to;
      // Listeners get copies, because state itself is altered by the next phase and by the tests.
      bus.dispatchEvent(LolEventBusKeys.LOL_LCU_STATE_CHANGED, deepCopy(state));
      bus.dispatchEvent(LolEventBusKeys.LOL_PHASE_CHANGED, { from, to, state: deepCopy(state) });
      from = to;
    }
  }

  // The events are handed to the live service alone; the record on the bus has the same game time
  // but is built without them.
  function poll(gameTime: number, ...events: NonNullable<Sketch['events']>): void {
    liveGame.setLiveGameData(recordAt(gameTime, { events }));
    bus.dispatchEvent(LolEventBusKeys.LOL_LIVE_DATA, recordAt(gameTime));
  }

  return {
    ...bed,
    api,
    backend,
    recording,
    judge,
    settings,
    state,
    lcState,
    enter,
    poll,
    results: bed.heard(LOL_IPC_MESSAGE.LOL_LC_POST_GAME_DATA),
    // In the order of the calls, with those included that the backend refused.
    sent: () => backend.mock.calls.map(([variables]) => variables),
    /** What is remembered of matches over a restart. */
    unfinishedFolder,
    // Throws as long as the folder does not exist, which the storage creates with its first write.
    unfinishedFiles: () => readdirSync(unfinishedFolder),
    controller: app.controller,
    // Looks up app when called, and so reaches the new controller after a restart.
    quitClient: () => app.controller.onGameStopped({} as GameLaunchedEvent),
    startClient: () => app.controller.onGameStarted(),

    async restartApp(): Promise<void> {
      // An orderly end: disposal writes what is pending before the next storage reads the same
      // folder.
      await app.owned.disposeAsync();
      liveGame.reset();
      from = 'None';
      app = startApp();
      await app.controller.onGameStarted();
    },

    /** Until the game has answered once, at this time. */
    play(matchId: number, gameTime = 70): void {
      // Set before the phases, so that the events of both already carry the id.
      state.matchId = matchId;
      enter('None', 'InProgress');
      poll(gameTime);
    },
  };
}
