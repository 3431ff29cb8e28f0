import assert from 'node:assert/strict';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { test, type TestContext } from 'node:test';
import { pathToFileURL } from 'node:url';
import { isDeepStrictEqual } from 'node:util';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { GameWindowReport } from '@corvantile/corv-shared/desktop/types/game-window';
import { BaseEventBus } from '@corvantile/framework/event-bus';
import { createPlatform } from '@corvantile/platform/create-platform';
import {
  type GameOptions,
  installGame,
} from '@corvantile/platform/overlay/windows/testing/stand-in-game.fixture';
import { createSystem } from '@corvantile/platform/system/create-system';
import { SWP_NOACTIVATE } from '@corvantile/platform/system/native/native-constants';
import { win32 } from '@corvantile/platform/system/native/win32';
import { folderFor, until } from '@corvantile/testing/windows/helpers';
import { GameEventServiceImpl } from './game-event-service.impl';

const { native, programs } = createSystem();
const beside = (name: string) => join(import.meta.dirname, name);
const BOUNDS = { x: 40, y: 30, width: 640, height: 360 };

/** Gives a way to run the stand-in game under any name. All have ended before their folder is removed. */
function gamesFolder(t: TestContext) {
  const ends: (() => Promise<unknown>)[] = [];
  // Registered before the folder is made, since `node:test` runs these hooks in the order of their
  // registration.
  t.after(() => Promise.all(ends.map((end) => end())));
  const folder = folderFor(t);
  return async (name: string, options?: Partial<GameOptions>) => {
    // The program is the running Node executable under the game's name. What it does comes from
    // the fixture script in its first argument.
    const path = installGame(process.execPath, join(folder, name));
    // The options come last, so a test can override the title, the bounds or the place behind
    // other windows.
    const argument = JSON.stringify({ title: name, bounds: BOUNDS, isBehind: true, ...options });
    const program = programs.start(path, [beside('game.windows.fixture.mjs'), argument]);
    // Asks the program to end and returns the promise of its end. A test may call it early, and
    // the hook above then calls it again.
    const end = () => (program.kill(), program.ended);
    ends.push(end);
    // Without this wait the window looked up in the next line could still be missing.
    await until(() => native.findWindowByPid(program.pid!));
    return { path, pid: program.pid!, window: native.findWindowByPid(program.pid!), end };
  };
}

/** The platform of a build without stand-ins, and the service that tells the app of its games. */
async function startApp(t: TestContext) {
  const appFolder = folderFor(t);
  const watch = pathToFileURL(beside('game-watch.windows.fixture.mjs'));
  // A file URL is needed because `import()` does not take a Windows path with a drive letter.
  writeFileSync(join(appFolder, 'game-watch-script.js'), `import('${watch}')`);
  const build = { name: 'Corvantile', version: '1.0.0', isPackaged: true, appFolder };
  const { overlay: platform, system, clock } = createPlatform(build, undefined);

  const bus = new BaseEventBus();
  const launches: GameLaunchedEvent[] = [];
  const exits: number[] = [];
  const tracked = new Set<number>();
  const windows: GameWindowReport[] = [];
  bus.addEventListener(DesktopEventBusKeys.GAME_LAUNCHED, (game) => launches.push(game));
  bus.addEventListener(DesktopEventBusKeys.GAME_EXIT, ({ classId }) => exits.push(classId));
  new GameEventServiceImpl(bus, platform, system, clock);
  // Launchers are left out here, which is why a running client leaves `tracked` empty.
  platform.utility!.on('game-launched', ({ id, type }) => type === 'Game' && tracked.add(id));
  platform.utility!.on('game-exit', ({ id }) => tracked.delete(id));
  platform.overlay!.on('game-launched', (launch) => launch.inject());
  platform.overlay!.on('game-window-changed', (report) => windows.push(report));
  // All listeners are in place before these two calls, so a game that was already running cannot
  // be reported unheard.
  await platform.utility!.trackGames({ all: true, includeUnsupported: true });
  await platform.overlay!.registerGames({ gamesIds: [5426, 22848] });
  return { launches, exits, tracked, windows };
}

void test('a client that ran before the app and a match after it are found, followed and seen to end', async (t) => {
  const run = gamesFolder(t);
  // The folder has a space and letters outside ASCII, and the path reported later must still equal
  // this one.
  const client = await run('Spiele größer 大\\LeagueClientUx.exe');
  // A further process of the client with a similar name. It must cause no launch: the full list
  // below has only the client and the match.
  await run('LeagueClientUxRender.exe');
  const { launches, exits, tracked, windows } = await startApp(t);
  await until(() => launches.length === 1);
  assert.deepEqual([...tracked], []);
  assert.ok(native.claimForeground());

  const match = await run('Game\\League of Legends.exe');
  assert.ok(!native.claimForeground());
  await until(() => windows.length > 0);
  assert.deepEqual(
    launches.map(({ classId, pid, path }) => [classId, pid, path]),
    [
      [10902, client.pid, client.path],
      [5426, match.pid, match.path],
    ],
  );
  // Wine does not tell command lines.
  assert.match(launches[1]!.commandLine!, /^$|game\.windows\.fixture/);
  // The window has no frame, so the reported bounds equal the requested ones, and it was opened
  // behind others, so it is not focused.
  assert.deepEqual([windows[0]!.bounds, windows[0]!.focused, [...tracked]], [BOUNDS, false, [5426]]);

  win32().SetWindowPos(match.window, 0, 100, 90, 800, 450, SWP_NOACTIVATE);
  // Looks at the newest report only, because a move and a resize may be told in several steps.
  await until(() => isDeepStrictEqual(windows.at(-1)?.bounds, { x: 100, y: 90, width: 800, height: 450 }));

  await match.end();
  // Waiting for the first exit before the client is ended fixes the order of the two ids compared
  // below.
  await until(() => exits.length === 1);
  await client.end();
  await until(() => exits.length === 2);
  assert.deepEqual([exits, [...tracked]], [[5426, 10902], []]);
});

void test('a framed PBE match is measured inside its frame, and a second one waits for its end', async (t) => {
  const run = gamesFolder(t);
  const first = await run('League (PBE)\\Game\\League of Legends.exe', { isFramed: true });
  const { launches, exits, windows } = await startApp(t);
  await until(() => windows.length > 0);
  const { y = 0, height = 0 } = windows[0]!.bounds!;
  // The requested window spans 30 to 390 vertically. The measured area must start below 40 and end
  // above 390, so it leaves out the title bar and the lower border. A missing `y` counts as 0 and
  // fails.
  assert.ok(y > BOUNDS.y + 10 && y + height < BOUNDS.y + BOUNDS.height);

  // Starts while the first match still runs and has the same game id, so its launch is expected
  // only after the first has ended.
  const second = await run('PBE\\League of Legends.exe');
  await first.end();
  await until(() => launches.length === 2);
  assert.deepEqual(
    launches.map(({ classId, pid }) => [classId, pid]),
    [
      [22848, first.pid],
      [22848, second.pid],
    ],
  );
  // Just the first match has exited. The second still runs, and the hook of `gamesFolder` ends it.
  assert.deepEqual(exits, [22848]);
});
