/*
 * Runs the status service on a real event bus and a temporary game folder, with small objects in
 * place of the settings, running games, socket and client state. These objects read one mutable
 * `world`, so a test can change the situation between two calls or during a check. The table fixes
 * which status wins when several apply; the later tests cover the folder, the announcements and
 * overlapping checks.
 */
import { mkdirSync, readFileSync } from 'node:fs';
import type { LiveCompanionOverallStatus as Status } from '@corvantile/corv-shared/common-lol-tft/types/analytics.types';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import type { SettingsAccess } from '@corvantile/corv-shared/desktop/bridge/settings-access';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import { SubscriptionScope } from '@corvantile/framework/subscription-scope';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import type { LcuFlowSessionPhase } from '@corvantile/game-lol/types/game-flow';
import { LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import { gameFilesIn } from '@corvantile/platform/system/game-files';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { testBed } from '@corvantile/testing/test-bed';
import { expect, test } from 'vitest';
import { LolLcStatusServiceImpl } from './status-service';

const { LCU_Launcher: CLIENT, LCU_PBE: MATCH } = OwGameId;
const { LOL_GAME_FOLDER_PATH: FOLDER_KEY } = LolSettingsKey;

interface World {
  folder: string | null;
  isEnabled: boolean;
  running: number[];
  socket: 'open' | 'lost' | 'not yet open';
  phase: LcuFlowSessionPhase | null;
}

function setUp(changes: Partial<World> = {}) {
  const world: World = {
    folder: 'C:\\Game',
    isEnabled: true,
    running: [CLIENT],
    socket: 'open',
    phase: null,
    ...changes,
  };
  const { bus, own } = testBed();
  const gameFiles = gameFilesIn(tempFolder());
  // Only this folder exists on disk, so the write probe succeeds for 'C:\\Game' and fails for
  // 'C:\\Gone'.
  mkdirSync(gameFiles.locate('C:\\Game'), { recursive: true });
  const service = new LolLcStatusServiceImpl(
    bus,
    { get: (key: string) => (key === FOLDER_KEY ? world.folder : world.isEnabled) } as SettingsAccess,
    { getGameRunningInfo: (id) => (world.running.includes(id) ? ({} as GameLaunchedEvent) : undefined) },
    {
      isConnected: () => world.socket === 'open',
      // A lost socket was connected once, and that alone makes it count as lost here, since
      // `shouldBeConnected` stays false.
      wasConnected: () => world.socket !== 'not yet open',
      shouldBeConnected: () => false,
    },
    { getFlowPhase: () => world.phase },
    { gameFiles },
  );
  const told: Status[] = [];
  own(bus.addEventListener(LOL_IPC_MESSAGE.LOL_LC_OVERALL_STATUS, (status) => told.push(status)));
  return { world, service, bus, told, gameFiles, scope: own(new SubscriptionScope(bus)) };
}

// Rows with several troubles pin the order of the checks. In the fifth, the socket is lost and the
// folder is gone, and the lost socket is reported because it is looked at before the probe. The
// last row expects null because Reconnect has no status and none was set before.
test.each<[Partial<World>, Status | null]>([
  [{ folder: null, isEnabled: false }, 'GAME_PATH_NOT_SET'],
  [{ isEnabled: false, running: [] }, 'OW_GAME_SUPPORT_IS_DISABLED'],
  [{ running: [], socket: 'lost', phase: 'Lobby' }, 'GAME_CLIENT_IS_NOT_RUNNING'],
  [{ running: [], phase: 'InProgress' }, 'GAME_LIVE'],
  [{ socket: 'lost', folder: 'C:\\Gone' }, 'LCU_CONNECTION_LOST'],
  [{ socket: 'lost', running: [MATCH], phase: 'InProgress' }, 'GAME_LIVE'],
  [{ folder: 'C:\\Gone', phase: 'Lobby' }, 'NO_ACCESS_TO_WRITE_FILES'],
  [{ socket: 'not yet open' }, 'IDLE'],
  [{ phase: 'ReadyCheck' }, 'GAME_FOUND'],
  [{ phase: 'Reconnect' }, null],
])('%j gives %s', async (world, status) => {
  expect(await setUp(world).service.getStatus()).toBe(status);
});

test('a game folder counts as soon as it is known, also while the client is closed', async () => {
  const { service, world } = setUp({ folder: null, running: [] });
  expect(await service.getStatus()).toBe('GAME_PATH_NOT_SET');
  world.folder = 'C:\\Game';
  expect(await service.getStatus()).toBe('GAME_CLIENT_IS_NOT_RUNNING');
});

test('while it is started, news are evaluated and every verdict reaches the pages', async () => {
  // With the socket lost, each check reaches its verdict before its first await, so the statuses
  // arrive in the order of the calls below.
  const { service, scope, bus, told, gameFiles } = setUp({ socket: 'lost' });
  // This verdict isn't told, as nothing passes it on before `start`.
  await service.checkStatus();
  service.start(scope);
  bus.dispatchEvent(LolEventBusKeys.LOL_WS_DISCONNECTED);
  // Of these three, the first alone leads to a check: the second has an empty folder, the third
  // another key.
  for (const [key, data] of [
    [FOLDER_KEY, 'C:\\Game'],
    [FOLDER_KEY, ''],
    ['language', 'de'],
  ] as const)
    bus.dispatchEvent(CommonEventBusKeys.APP_SETTINGS_SET, { key, data });
  service.processLcuState('Matchmaking');
  service.processLcuState('Reconnect');
  // From here on a phase still changes the stored status, as the GAME_OVER below shows, but is no
  // longer passed on.
  scope.clear();
  service.processLcuState('EndOfGame');

  expect(told).toEqual(['LCU_CONNECTION_LOST', 'LCU_CONNECTION_LOST', 'SEARCHING_FOR_GAME']);
  expect(await service.getStatus()).toBe('GAME_OVER');
  expect(() => readFileSync(gameFiles.locate('C:\\Game\\corv_test.txt'))).toThrow('ENOENT');
});

test('what happens during the probe wins over it', async () => {
  const { service, world } = setUp({ phase: 'Lobby' });
  // The call runs up to the write probe before it returns, so the phase changes while the probe is
  // under way.
  const first = service.getStatus();
  world.phase = 'Matchmaking';
  expect(await first).toBe('SEARCHING_FOR_GAME');

  // This check is waiting for its probe when the next one finds the client closed. It must then
  // leave that verdict alone instead of setting SEARCHING_FOR_GAME over it.
  const overtaken = service.checkStatus();
  world.running = [];
  await Promise.all([overtaken, service.checkStatus()]);
  expect(await service.getStatus()).toBe('GAME_CLIENT_IS_NOT_RUNNING');
});
