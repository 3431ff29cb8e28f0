import { reportOf, StepController } from '@corvantile/common/game-controllers/game-run.fixture';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import { LcuUri } from '@corvantile/game-lol/client/lcu-uri';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import { ScriptedSystem } from '@corvantile/platform/system/scripted/scripted-system';
import { publishFlow } from '@corvantile/stand-ins/lol/match/flow-track';
import { MODES } from '@corvantile/stand-ins/lol/match/modes';
import { trackedEvents } from '@corvantile/testing/tracked-events';
import { expect, test, vi } from 'vitest';
import { ClientConnection } from './client-connection';
import { clientLinkBed, eventually } from './client-link.fixture';
import { ClientFollowers } from './flow/client-followers';
import { LolFlowServiceImpl } from './flow/lol-flow-service';
import { LOLLauncherControllerImpl } from './launcher-controller';
import { LcuStateServiceImpl } from './state/lcu-state-service';
import { RiotSummonerServiceImpl } from './state/riot-summoner-service';

const { LCU, LCU_Launcher } = OwGameId;

/** Everything between the stand-in client and the followers is real. */
function setUp() {
  const bed = clientLinkBed();
  const { bus, clock, api, own, processes } = bed;
  const steps: string[] = [];
  const followers = new ClientFollowers();
  followers.add({ onState: () => Promise.reject(new Error("a follower's own trouble")) });
  followers.add({
    onClientStarted: () => steps.push('client started'),
    onPhaseEntered: (phase) => steps.push(phase),
    onMatchStarted: () => steps.push('match started'),
    onMatchInterrupted: () => steps.push('match interrupted'),
    onMatchOver: () => steps.push('match over'),
    onClientStopped: () => steps.push('client stopped'),
  });
  const summoners = new RiotSummonerServiceImpl(bus);
  const champions = {
    getChampionsByIdDict: () => null,
    ensureChampions: async () => ({ championsByIdDict: null }),
  };
  const silentGame = { fetchAllDataWithRetry: async () => null };
  const games = {
    getRunningGames: () => [...processes.values()],
    getGameRunningInfo: (id: number) => processes.get(id),
  };
  const state = new LcuStateServiceImpl(bus, api, summoners, clock, champions, silentGame, games);
  const gameSettings = { reset: vi.fn() };
  const system = new ScriptedSystem();
  const flow = own(new LolFlowServiceImpl(bus, state, followers, summoners, gameSettings, system));
  const settings = { set: vi.fn() };
  const services = {
    connection: new ClientConnection(api, state, bed.socket, bed),
    flow,
    followers,
    settings,
    games,
  };
  const controller = new StepController('controller', (step) => steps.push(step));
  const launcher = own(new LOLLauncherControllerImpl(bus, clock, services, [['controller', controller]]));
  const twice = (type: typeof DesktopEventBusKeys.GAME_EXIT, report: GameLaunchedEvent) => {
    bus.dispatchEvent(type, report);
    bus.dispatchEvent(type, report);
  };
  return {
    ...bed,
    steps,
    state,
    system,
    settings,
    gameSettings,
    launcher,
    reportLaunch: (id: number) => twice(DesktopEventBusKeys.GAME_LAUNCHED, processes.get(id)!),
    reportExit: (id: number) => twice(DesktopEventBusKeys.GAME_EXIT, reportOf(id)),
    followed: () => eventually(() => expect(bed.client.server.isFollowed).toBe(true)),
    reached: (phase: string) => eventually(() => expect(flow.getPhase()).toBe(phase)),
  };
}

test('a client that ran before the app is followed through a match and to its end', async () => {
  const { launcher, match, client, system, steps, gameSettings, heard, followed, reached, ...bed } = setUp();
  const events = trackedEvents();
  system.programs.answer('tasklist', { stdout: '"game.exe","42"' });
  const summoners = heard(CommonEventBusKeys.SUMMONER_NAME_DETECTED);
  const exits = heard(LolEventBusKeys.LOL_GAME_EXIT);
  await match.begin();
  await launcher.run();
  await followed();
  await match.advanceTo('loading');
  bed.reportLaunch(LCU);
  await match.advanceTo('end-of-game');
  bed.reportExit(LCU);
  await reached('EndOfGame');
  await client.quit();
  bed.reportExit(LCU_Launcher);

  await eventually(() => expect(launcher.isGameRunning).toBe(false));
  expect(steps.join(', ')).toBe(
    'start controller, client started, Lobby, Matchmaking, ReadyCheck, ChampSelect, GameStart, InProgress, ' +
      'match started, match over, WaitingForStats, PreEndOfGame, EndOfGame, client stopped, stop controller',
  );
  expect(summoners[0]).toEqual({ riotId: 'Night Owl#EUW', region: 'EUW' });
  expect(events).toEqual([['List of processes', { 'Additional info': ['game.exe'] }]]);
  expect(gameSettings.reset).toHaveBeenCalled();
  expect(exits).toHaveLength(1);
  expect([bed.state.getFlowPhase(), bed.api.isConnected()]).toEqual([null, false]);
});

test('a client that restarts while the app is still connecting to it is not missed', async () => {
  const { launcher, client, steps, reportLaunch, reportExit, followed, clock } = setUp();
  await launcher.run();
  await client.start({ fault: 'stall' });
  reportLaunch(LCU_Launcher);
  await eventually(() => expect(client.server.site.requests()).not.toEqual([]));
  await client.quit();
  reportExit(LCU_Launcher);
  await client.start();
  reportLaunch(LCU_Launcher);
  await eventually(async () => {
    await clock.advance(1000);
    expect(steps.filter((step) => step.includes('st'))).toEqual([
      'start controller',
      'client started',
      'client stopped',
      'stop controller',
      'start controller',
      'client started',
    ]);
  });
  await followed();
  // What was still asked of the first client runs out.
  await clock.advance(60_000);
});

test('a client that is seen before it has replaced the lockfile of one that crashed is followed', async () => {
  const { launcher, client, reached } = setUp();
  await client.start();
  await client.crash();
  await client.start({ lockfile: 'late' });
  publishFlow(client, 'Lobby');
  void launcher.run();
  await reached('Lobby');
});

test.each(['nothing', 'the lockfile of one that crashed'])(
  'a client whose command line cannot be read is followed once it has written its lockfile, where %s lay',
  async (before) => {
    const { launcher, client, processes, clock, api, reportExit } = setUp();
    if (before !== 'nothing') {
      await client.start();
      await client.crash();
    }
    await client.start({ lockfile: 'late' });
    processes.set(LCU_Launcher, { ...processes.get(LCU_Launcher)!, commandLine: '' });
    const launch = launcher.run();
    await eventually(async () => {
      await clock.advance(1000);
      expect(api.isConnected()).toBe(before !== 'nothing');
    });
    client.writeLockfile();
    await eventually(async () => {
      await clock.advance(1000);
      expect(client.server.isFollowed).toBe(true);
    });
    await launch;
    await client.quit();
    reportExit(LCU_Launcher);
    await eventually(async () => {
      await clock.advance(1000);
      expect(clock.pendingTimers).toBe(0);
    });
  },
);

test('a game that starts without its client is joined by the client later', async () => {
  const { launcher, match, client, steps, reportLaunch, followed, reached } = setUp();
  await match.open('loading');
  await client.quit();
  await launcher.run();
  expect(steps).toEqual(['start controller', 'client started']);
  await client.start();
  reportLaunch(LCU_Launcher);
  await followed();
  await reached('InProgress');
  expect(steps.slice(2)).toEqual(['InProgress', 'match started']);
});

test('a match that has lost its client ends with the game, and the next client begins afresh', async () => {
  const { launcher, match, client, socket, steps, reportLaunch, reportExit, followed, reached } = setUp();
  await match.open('loading');
  await launcher.run();
  await followed();
  await client.crash();
  reportExit(LCU_Launcher);
  await eventually(() => expect(socket.isConnected()).toBe(false));
  expect(steps.splice(0).at(-1)).toBe('match started');

  await match.advanceTo('back-in-lobby');
  reportExit(LCU);
  await client.start();
  reportLaunch(LCU_Launcher);
  await reached('Lobby');
  expect(steps.join(', ')).toBe(
    'match interrupted, client stopped, stop controller, start controller, client started, match over, Lobby',
  );
});

test.each(['its socket', 'its process'])(
  'a hung client that dies after the game ends the help, with the loss of %s seen first',
  async (first) => {
    const { launcher, match, client, socket, steps, processes, reportExit, followed, reached } = setUp();
    await match.open('loading');
    await launcher.run();
    await followed();
    await reached('InProgress');
    processes.delete(LCU);
    reportExit(LCU);
    if (first === 'its process') reportExit(LCU_Launcher);
    await client.crash();
    await eventually(() => expect(socket.isConnected()).toBe(false));
    if (first === 'its socket') reportExit(LCU_Launcher);

    await eventually(() => expect(launcher.isGameRunning).toBe(false));
    expect(steps.slice(-4)).toEqual([
      'match started',
      'match interrupted',
      'client stopped',
      'stop controller',
    ]);
  },
);

test.each([
  ['None', undefined],
  ['Lobby', 'ranked'],
  ['Lobby', 'arena'],
] as const)('a match whose client goes straight to %s (%s) has ended', async (phase, mode) => {
  const { launcher, match, client, steps, followed, reached } = setUp();
  await match.open('loading');
  await launcher.run();
  await followed();
  await reached('InProgress');
  publishFlow(client, phase, mode ? { queue: MODES[mode].queue } : {});
  await reached(phase);
  expect(steps.slice(-3)).toEqual(['match started', 'match over', phase]);
});

test.each([LcuUri.SWIFTPLAY_PREFERENCES, LcuUri.SWIFTPLAY_SETTINGS_UPDATE])(
  "Swiftplay's chosen champions are known before every match, from %s",
  async (uri) => {
    const { launcher, client, state, followed, reached } = setUp();
    const settings = client.resources.get(LcuUri.SWIFTPLAY_PREFERENCES);
    client.resources.delete(LcuUri.SWIFTPLAY_PREFERENCES);
    client.resources.set(uri, settings);
    const queue = { id: 480, type: 'SWIFTPLAY', gameMode: 'SWIFTPLAY' };
    await client.start();
    await launcher.run();
    await followed();
    for (const phase of ['Lobby', 'InProgress', 'EndOfGame', 'Lobby'] as const) {
      publishFlow(client, phase, { queue });
      await reached(phase);
      await eventually(() =>
        expect(state.getState().quickPlayChampionsSlots).toHaveLength(phase === 'EndOfGame' ? 0 : 2),
      );
    }
  },
);

test('a client that only closes its window for the match is followed without a break', async () => {
  const { launcher, match, state, processes, reportExit, followed, reached } = setUp();
  await match.open('loading');
  await launcher.run();
  await followed();
  reportExit(LCU_Launcher);
  reportExit(LCU);
  await match.advanceTo('end-of-game');
  await reached('EndOfGame');
  await launcher.onGameLaunch(processes.get(LCU_Launcher)!);
  expect(state.getState().matchId).toBe(match.current.gameId);
});

test('who closes the client in champion select is back on the profile page', async () => {
  const { launcher, match, client, heard, reportExit, reached } = setUp();
  const paths = heard(CommonEventBusKeys.ON_NAVIGATE);
  await match.open('bans');
  await launcher.run();
  await reached('ChampSelect');
  await client.quit();
  reportExit(LCU_Launcher);
  await eventually(() => expect([paths, launcher.isGameRunning]).toEqual([['/lol/profile'], false]));
});

test("a page's overlay switch is stored while no client runs", () => {
  const { bus, settings } = setUp();
  bus.dispatchEvent(LOL_IPC_MESSAGE.LOL_OVERLAY_ENABLED, false);
  expect(settings.set).toHaveBeenCalledWith('lol-overlay-is-enabled', false);
});
